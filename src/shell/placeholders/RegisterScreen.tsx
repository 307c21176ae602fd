import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { Image, Keyboard, ScrollView, StyleSheet, type TextInput, type TextInputProps } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { settings } from '@/base/settings';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { Loader, useLoading } from '@/components/frames/Loader';
import { AppText } from '@/components/theme/AppText';
import { Common } from '@/components/theme/images';
import { space } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { routeActions } from '@/routes';

const names = ['name', 'email', 'password', 'age', 'address'] as const;
type Name = (typeof names)[number];

const fields: Record<Name, TextInputProps & { placeHolder: string }> = {
  name: { placeHolder: text('Enter Name'), autoCapitalize: 'sentences' },
  email: { placeHolder: text('Enter Email'), keyboardType: 'email-address', autoCapitalize: 'none' },
  password: { placeHolder: text('Enter Password'), secureTextEntry: true },
  age: { placeHolder: text('Enter Age'), keyboardType: 'numeric' },
  address: { placeHolder: text('Enter Address'), autoCapitalize: 'sentences' },
};

/** What is asked for, and sent, in this order. */
const missing: readonly [Name, string][] = [
  ['name', text('Please fill Name')],
  ['email', text('Please fill Email')],
  ['age', text('Please fill Age')],
  ['address', text('Please fill Address')],
  ['password', text('Please fill Password')],
];

/**
 * Placeholder for a self-registration. No route leads here: it would send a password to a development
 * server.
 */
export function RegisterScreen() {
  const navigation = useNavigation();
  const { t } = useLanguage();
  const [loading, during] = useLoading();
  const [values, setValues] = useState<Partial<Record<Name, string>>>({});
  const [problem, setProblem] = useState('');
  const [isDone, setDone] = useState(false);
  const inputs = useRef<Partial<Record<Name, TextInput | null>>>({});

  const register = async () => {
    setProblem('');
    const lacking = missing.find(([name]) => !values[name]);
    if (lacking) return AppOkAlert(t(lacking[1]));
    const body = missing.map(([name]) => `${name}=${encodeURIComponent(values[name] ?? '')}`).join('&');
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded;charset=UTF-8' };
    try {
      const response = await fetch(`${settings.DEVELOPMENT_URL}/api/user/register`, {
        method: 'POST',
        headers,
        body,
      });
      const { status, msg } = await response.json();
      if (status === 'success') setDone(true);
      else setProblem(msg);
    } catch {
      setProblem(t('Something went wrong'));
    }
  };

  if (isDone) {
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <Image source={Common.NEW_LOGO} style={styles.logo} />
        <AppText tx={t('Registration Successful')} />
        <AppButton
          title={t('Login Now')}
          onPress={() => navigation.dispatch(routeActions.open('LoginScreen'))}
        />
      </ScrollView>
    );
  }
  return (
    <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
      <Image source={Common.NEW_LOGO} style={styles.logo} />
      {names.map((name, place) => (
        <AppTextField
          key={name}
          {...fields[name]}
          placeHolder={t(fields[name].placeHolder)}
          value={values[name] ?? ''}
          onChangeText={(typed) => setValues({ ...values, [name]: typed })}
          ref={(input) => {
            inputs.current[name] = input;
          }}
          returnKeyType="next"
          onSubmitEditing={() => {
            const next = names[place + 1];
            if (next) inputs.current[next]?.focus();
            else Keyboard.dismiss();
          }}
        />
      ))}
      {problem ? <AppText color="red" tx={problem} /> : null}
      <AppButton title={t('REGISTER')} onPress={() => during(register)} />
      <Loader loading={loading} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.s, padding: space.l },
  logo: { width: rfv(96), height: rfv(96), alignSelf: 'center' },
});
