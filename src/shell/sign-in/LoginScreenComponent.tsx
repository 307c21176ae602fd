import { useEffect, useRef, useState, type RefObject } from 'react';
import {
  ActivityIndicator,
  Animated,
  Image,
  ImageBackground,
  Pressable,
  ScrollView,
  StyleSheet,
  TextInput,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AppOkAlert } from '@/base/alerts';
import { fnEncryptionLogin } from '@/base/cipher';
import { useLanguage } from '@/base/texts';
import { searchedFor } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { FloatingTitleTextInputField } from '@/components/fields/FloatingTitleTextInputField';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { Common } from '@/components/theme/images';
import { radius, space, tone, TOUCH } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';

import type { Captcha } from './useCaptcha';

export interface LoginValues {
  userCode: string;
  /** Encrypted while it is typed: the form never holds what stands on the screen. */
  password: string;
  captchaId: string;
  captchaAnswer: string;
}

type Props = {
  onSignIn: (values: LoginValues) => void;
  isConnected?: boolean;
  /** Whether the phone's last user gets in without a network. */
  isKnown?: boolean;
  /** Absent while it is fetched, and null where it did not come. */
  captchaRes?: Captcha | null;
  getCaptcha: () => void;
  loginAttemptCount: number;
  loginAttemptLimit: number;
};

/** The most characters that the fields take. */
export const LONGEST = 12;

const common = { maxLength: LONGEST, autoCapitalize: 'none', autoCorrect: false } as const;
const nothing = () => {};

type CaptchaProps = {
  captcha: Props['captchaRes'];
  getCaptcha: () => void;
  answer: string;
  onType: (answer: string) => void;
  inputRef: RefObject<TextInput | null>;
  onSubmit: () => void;
};

/** The picture, the button for another one, and the field for what stands in it. */
function CaptchaField({ captcha, getCaptcha, answer, onType, inputRef, onSubmit }: CaptchaProps) {
  const { t } = useLanguage();
  return (
    <View style={styles.captcha}>
      {captcha ? (
        <Image
          source={{ uri: `data:image/png;base64,${captcha.captchaImg}` }}
          style={styles.picture}
          resizeMode="contain"
          accessibilityLabel={t('Captcha code')}
        />
      ) : captcha === null ? (
        <View style={[styles.picture, styles.missing]}>
          <AppText preset="PARAGRAPH_2R_14" color="red" tx={t('The picture did not come')} />
        </View>
      ) : (
        <ActivityIndicator color={tone.main} style={styles.picture} />
      )}
      <Pressable
        onPress={getCaptcha}
        accessibilityRole="button"
        accessibilityLabel={t('Another captcha code')}
        style={styles.refresh}
      >
        <Icon name="refresh-cw" color={tone.mainDark} />
      </Pressable>
      <FloatingTitleTextInputField
        attrName="captchaAnswer"
        title={t('Enter Captcha code')}
        value={answer}
        updateMasterState={(_, text) => onType(text)}
        updateIconState={nothing}
        container={styles.fill}
        otherTextInputProps={{
          ...common,
          ref: inputRef,
          autoComplete: 'off',
          returnKeyType: 'done',
          onSubmitEditing: onSubmit,
        }}
      />
    </View>
  );
}

/** Stands in the captcha's place, and says who can sign in without a network. */
function OfflineNote({ isKnown }: Pick<Props, 'isKnown'>) {
  const { t } = useLanguage();
  return (
    <View style={styles.offline} accessibilityRole="alert">
      <Icon name="wifi-off" color={tone.waiting} />
      <View style={styles.fill}>
        <AppText preset="PARAGRAPH_1M_16" color="text" tx={t('No Internet Connection')} />
        {isKnown === undefined ? null : (
          <AppText
            preset="PARAGRAPH_2R_14"
            color="text"
            tx={
              isKnown
                ? t('If you were the last to sign in on this phone, you can sign in without it.')
                : t('Signing in needs the network. Please connect and try again.')
            }
          />
        )}
      </View>
    </View>
  );
}

/** The fields of the sign-in. They hold what she types; the screen around them does the rest. */
export function LoginScreenComponent({
  onSignIn,
  isConnected = true,
  isKnown,
  captchaRes,
  getCaptcha,
  loginAttemptCount,
  loginAttemptLimit,
}: Props) {
  const { t } = useLanguage();
  const insets = useSafeAreaInsets();
  const [userCode, setUserCode] = useState('');
  const [typed, setTyped] = useState('');
  const [password, setPassword] = useState('');
  const [viewPassword, setViewPassword] = useState(false);
  const [answer, setAnswer] = useState<{ to?: Captcha | null; text: string }>();
  // A new captcha picture clears the typed answer.
  const captchaAnswer = answer && answer.to === captchaRes ? answer.text : '';
  const passwordField = useRef<TextInput>(null);
  const answerField = useRef<TextInput>(null);

  const [raised] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(raised, { toValue: 1, duration: 250, useNativeDriver: false }).start();
  }, [raised]);
  const translateY = raised.interpolate({ inputRange: [0, 1], outputRange: [rfv(60), 0] });

  const submit = () => {
    // Keyboards add a blank behind a word, and Hindi ones type digits of their own.
    const code = searchedFor(userCode);
    if (!code) return AppOkAlert(t('Please Enter User Id'));
    if (!password) return AppOkAlert(t('Please Enter Password'));
    onSignIn({
      userCode: code,
      password,
      captchaId: isConnected ? (captchaRes?.captchaId ?? '') : '',
      captchaAnswer,
    });
  };

  return (
    <ImageBackground source={Common.SPLASH_BACKGROUND1} style={styles.page} imageStyle={styles.background}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingTop: insets.top }]}
      >
        <View style={styles.top}>
          <View style={styles.ring}>
            <Image source={Common.NEW_LOGO} style={styles.emblem} />
          </View>
        </View>
        <Animated.View style={[styles.panel, { transform: [{ translateY }] }]}>
          <View style={styles.heading}>
            <Image source={Common.NEW_LOGO} style={styles.logo} />
            <View style={styles.fill}>
              <AppText color="text" style={styles.title} tx="Sign-in to your Account" />
              <AppText color="text" style={styles.title} tx="अपने अकाउंट में साइन-इन करें" />
            </View>
          </View>
          <FloatingTitleTextInputField
            attrName="userCode"
            title={t('Enter User Id')}
            value={userCode}
            updateMasterState={(_, text) => setUserCode(text)}
            updateIconState={nothing}
            otherTextInputProps={{
              ...common,
              autoFocus: true,
              autoComplete: 'username',
              returnKeyType: 'next',
              submitBehavior: 'submit',
              onSubmitEditing: () => passwordField.current?.focus(),
            }}
          />
          <FloatingTitleTextInputField
            attrName="password"
            title={t('Enter Password')}
            value={typed}
            updateMasterState={(_, text) => {
              setTyped(text);
              setPassword(text && fnEncryptionLogin(text));
            }}
            updateIconState={() => setViewPassword(!viewPassword)}
            enableViewPassword
            viewPassword={viewPassword}
            secureTextEntry={!viewPassword}
            otherTextInputProps={{
              ...common,
              ref: passwordField,
              autoComplete: 'current-password',
              returnKeyType: isConnected ? 'next' : 'done',
              submitBehavior: 'submit',
              onSubmitEditing: () => (isConnected ? answerField.current?.focus() : submit()),
            }}
          />
          {isConnected ? (
            <CaptchaField
              captcha={captchaRes}
              getCaptcha={getCaptcha}
              answer={captchaAnswer}
              onType={(text) => setAnswer({ to: captchaRes, text })}
              inputRef={answerField}
              onSubmit={submit}
            />
          ) : (
            <OfflineNote isKnown={isKnown} />
          )}
          {loginAttemptCount > 0 ? (
            <AppText
              preset="PARAGRAPH_2M_14"
              color="red"
              tx={`${t('Number of Incorrect Password Attempts:')} ${loginAttemptCount}/${loginAttemptLimit}`}
            />
          ) : null}
          <AppButton title={t('SIGN IN')} onPress={submit} />
        </Animated.View>
      </ScrollView>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  background: { width: '100%', height: '100%' },
  page: { flex: 1, backgroundColor: tone.mainSoft },
  fill: { flex: 1 },
  content: { flexGrow: 1, justifyContent: 'flex-end' },
  // The emblem gives way to the keyboard.
  top: { height: 0, flexGrow: 1, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  ring: { padding: rfv(5), backgroundColor: tone.surface, borderRadius: radius.round },
  emblem: { width: rfv(88), height: rfv(88) },
  panel: {
    gap: space.m,
    padding: space.l,
    backgroundColor: tone.surface,
    borderTopLeftRadius: radius.m * 2,
    borderTopRightRadius: radius.m * 2,
    paddingBottom: space.l,
  },
  heading: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  logo: { width: rfv(44), height: rfv(44) },
  title: { fontSize: rfv(17), fontWeight: 'bold' },
  captcha: { flexDirection: 'row', alignItems: 'center' },
  picture: { width: rfv(120), height: TOUCH },
  missing: { alignItems: 'center', justifyContent: 'center' },
  refresh: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  offline: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.m,
    backgroundColor: tone.waitingSoft,
    borderRadius: radius.m,
  },
});
