import { useEffect, useRef, useState } from 'react';
import { Animated, ScrollView, StyleSheet, View, type TextInput } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { log } from '@/base/log';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextFieldPassword } from '@/components/fields/AppTextFieldPassword';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { radius, space, tone } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { api, isOk, isUnanswered, messageOf } from '@/server/api';
import { useAppSelector } from '@/state';

import { LONGEST } from '../sign-in/LoginScreenComponent';
import { keepOfflinePassword } from '../sign-in/offlinePassword';

/** The old and the new password, under the keys that the server expects. */
const ResetInitialValues = { userCode: '', resettedBy: '' };

const mayHold = text(
  'The server did not answer. Your new password may hold already: try it at the next sign-in, and the old one if it fails.',
);

/** Lets the signed-in user change her password. */
export function ResetPasswordScreen() {
  const { t } = useLanguage();
  const signedIn = useAppSelector(({ auth }) => auth.loginData?.userCode);
  const [values, setValues] = useState(ResetInitialValues);
  const [touched, setTouched] = useState(false);
  const [sending, setSending] = useState(false);
  const next = useRef<TextInput>(null);

  const [raised] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(raised, { toValue: 1, duration: 250, useNativeDriver: false }).start();
  }, [raised]);
  const translateY = raised.interpolate({ inputRange: [0, 1], outputRange: [rfv(60), 0] });

  const saveResetValues = async () => {
    setTouched(true);
    if (sending || !values.userCode || !values.resettedBy || !signedIn) return;
    setSending(true);
    const reply = await api.user.saveResetPassword({}, {}, values);
    if (isOk(reply)) {
      setValues(ResetInitialValues);
      setTouched(false);
      // From now on the new password opens the app without a network.
      await keepOfflinePassword(signedIn, values.resettedBy).catch(() => log('the new password is not kept'));
    }
    setSending(false);
    AppOkAlert(isUnanswered(reply) ? t(mayHold) : messageOf(reply));
  };

  return (
    <View style={styles.page}>
      <ScreenHeader title={t('Change Password')} />
      <Animated.View style={[styles.panel, { opacity: raised, transform: [{ translateY }] }]}>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
          <AppTextFieldPassword
            title={t('Old Password')}
            placeHolder={t('Old Password')}
            value={values.userCode}
            changeText={(userCode) => setValues((before) => ({ ...before, userCode }))}
            touched={touched}
            error={values.userCode ? undefined : t('Please Enter Old Password')}
            autoComplete="current-password"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => next.current?.focus()}
          />
          <AppTextFieldPassword
            ref={next}
            title={t('New Password')}
            placeHolder={t('New Password')}
            value={values.resettedBy}
            changeText={(resettedBy) => setValues((before) => ({ ...before, resettedBy }))}
            touched={touched}
            error={values.resettedBy ? undefined : t('Please Enter New Password')}
            // The sign-in takes no longer password than this.
            maxLength={LONGEST}
            autoComplete="new-password"
            returnKeyType="done"
            onSubmitEditing={saveResetValues}
          />
          <AppButton title={t('Submit')} onPress={saveResetValues} busy={sending} />
        </ScrollView>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.mainSoft },
  panel: {
    flex: 1,
    backgroundColor: tone.surface,
    borderTopLeftRadius: radius.m * 2,
    borderTopRightRadius: radius.m * 2,
  },
  form: { gap: space.m, padding: space.l },
});
