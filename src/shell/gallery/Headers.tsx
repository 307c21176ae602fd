import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { Datashow, DataShowNew, KorvelProfileHeading } from '@/components/headers/Datashow';
import {
  HeaderComponent,
  HeaderComponentNew,
  NavigationDrawerHeader,
} from '@/components/headers/HeaderComponent';
import { HealthProfileHeader } from '@/components/headers/HealthProfileHeader';
import { Common, IconsImage } from '@/components/theme/images';
import { SpecializationHeader } from '@/components/tiles/SpecializationHeader';

import { sample, worker } from './samples';

export function Headers() {
  const { language } = useLanguage();
  const words = sample(language);
  const back = () => showToast('onPress');
  return (
    <View style={styles.page}>
      <HeaderComponent
        name="arrowleft"
        onPress={back}
        title={worker.name}
        title1={worker.userCode}
        title2={words.role}
        languagePressed={(next) => showToast(next)}
      />
      <HeaderComponent
        name="arrowleft"
        onPress={back}
        title={worker.name}
        title1={worker.userCode}
        title2={words.role}
        title3={words.workerName}
        title4="KR-204777"
        isNotKorvel
        languagePressed={() => {}}
      />
      <HeaderComponent name="arrowleft" onPress={back} title={words.village} title1={null} />
      <NavigationDrawerHeader navigationProps={{ toggleDrawer: () => showToast('toggleDrawer') }} />
      <HeaderComponentNew name="arrowleft" onPress={back} title={worker.name} title1={worker.userCode} />
      <SpecializationHeader title={words.profile} />
      <Datashow />
      <DataShowNew formData={{ monthName: 'June', monthNameHn: 'जून' }} />
      <KorvelProfileHeading text={words.profile} source={Common.PERSONAL_ICON} />
      <View style={styles.coloured}>
        <HealthProfileHeader
          badgePath={IconsImage.IcGoldUser}
          onViewProfile={() => showToast('onViewProfile')}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16, marginHorizontal: -16 },
  coloured: { backgroundColor: '#0F6B30' },
});
