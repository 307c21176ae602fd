import { CustomMarquee } from '@/components/headers/CustomMarquee';
import { RecordsScreen } from '@/lists/RecordsScreen';
import type { ScreenProps } from '@/routes';
import { useOnline } from '@/server/useOnline';

import { hbncCards, hbycCards } from './cards';
import { hbnc, hbyc } from './kinds';

const Events = () => (useOnline() ? <CustomMarquee /> : null);

export const HbncFormsListPage = ({ route }: ScreenProps<'HbncFormsListPage'>) => (
  <RecordsScreen kind={hbnc} list={hbncCards} back="home" params={route.params}>
    <Events />
  </RecordsScreen>
);

export const HbycFormsListPage = ({ route }: ScreenProps<'HbycFormsListPage'>) => (
  <RecordsScreen kind={hbyc} list={hbycCards} back="entryForms" params={route.params}>
    <Events />
  </RecordsScreen>
);
