import { NavigationContext } from '@react-navigation/native';
import { use } from 'react';
import { StyleSheet } from 'react-native';

import { useKit, useRoleName } from '../kit';
import { AppText } from '../theme/AppText';
import { space } from '../theme/look';

import { HeaderComponent } from './HeaderComponent';

interface Props {
  /** What the screen is about, under the names of the user and of the worker for whom she acts. */
  title: string;
  /** Leaves the screen; one step back unless told. */
  onBack?: () => void;
  /** Leaves out the button that changes the language. */
  withoutLanguage?: boolean;
}

/** The top of every form and list. */
export function ScreenHeader({ title, onBack, withoutLanguage }: Props) {
  const { loginData, worker } = useKit();
  const roleName = useRoleName();
  const navigation = use(NavigationContext);
  return (
    <>
      <HeaderComponent
        name="arrowleft"
        onPress={onBack ?? (() => navigation?.goBack())}
        title={loginData?.name}
        title1={loginData?.userCode}
        title2={roleName}
        title3={worker?.name}
        title4={worker?.userCode}
        languagePressed={withoutLanguage ? undefined : ignore}
      />
      <AppText preset="HEADING_B_16" color="text" role="heading" style={styles.title} tx={title} />
    </>
  );
}

// A switch of the language needs nothing here: texts render again by themselves.
const ignore = () => {};

const styles = StyleSheet.create({ title: { padding: space.xs, lineHeight: 24, textAlign: 'center' } });
