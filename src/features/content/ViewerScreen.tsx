import { useEffect, useState } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, View } from 'react-native';

import { Overlay } from '@/base/Overlay';
import { isWebAddress } from '@/base/links';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { backToApproval, returnTo, type ScreenProps } from '@/routes';

import { addressOf, ContentTypeId, library, openItem, typeOf, type IECContentItem } from './library';

/** A small picture that fills the screen when it is pressed. */
function Preview({ address, name }: { address: string; name: string }) {
  const { t } = useLanguage();
  const [isLarge, setLarge] = useState(false);
  const source = isWebAddress(address) ? { uri: address } : undefined;
  const close = () => setLarge(false);
  return (
    <>
      <Pressable role="button" aria-label={t('Enlarge the picture')} onPress={() => setLarge(true)}>
        <Image source={source} alt={name} resizeMode="contain" style={styles.small} />
      </Pressable>
      {isLarge ? (
        <Overlay transparent animationType="slide" onRequestClose={close}>
          <View style={styles.backdrop}>
            <Image source={source} alt={name} resizeMode="contain" style={styles.large} />
            <AppButton title={t('Close')} icon="x" onPress={close} style={styles.close} />
          </View>
        </Overlay>
      ) : null}
    </>
  );
}

function Item({ item }: { item: IECContentItem }) {
  const { t, language } = useLanguage();
  const type = typeOf(item);
  const address = addressOf(item);
  const name = item.contentName ?? '';
  const path = [t(library.title), (language === 'hi' ? item.contentTypeHn : item.contentType) || '-', name];
  return (
    <ScrollView contentContainerStyle={styles.content}>
      <Datashow />
      <AppText preset="HEADING_B_14" color="text" tx={path.join(' >> ')} />
      {type && address !== null ? (
        <View style={styles.block}>
          {type.id === ContentTypeId.IMAGE ? <Preview address={address ?? ''} name={name} /> : null}
          <AppButton title={t(type.opens)} icon={type.icon} onPress={() => void openItem(item)} />
        </View>
      ) : null}
    </ScrollView>
  );
}

/** One item of the library. Opened without one, it gives way to the library. */
export function IECContentManagementModuleRegistrationScreen({
  route: { params },
  navigation,
}: ScreenProps<'IECContentManagementModuleRegistrationScreen'>) {
  const { t } = useLanguage();
  const item = params?.formData;
  useEffect(() => {
    if (!item) navigation.replace('IECContentManagementModuleListScreen', { formId: 35 });
  }, [item, navigation]);
  const toLibrary = () => returnTo('IECContentManagementModuleListScreen', { formId: 35 });
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(library.title)} onBack={params?.approval ? backToApproval : toLibrary} />
      {item ? <Item item={item} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, gap: space.m },
  block: { alignItems: 'center', gap: space.m, paddingVertical: space.l },
  small: { width: 150, height: 150, backgroundColor: tone.surface },
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.9)',
  },
  large: { width: '90%', height: '70%' },
  close: { position: 'absolute', top: space.xl * 2, right: space.l },
});
