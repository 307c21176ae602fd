import { RecordsScreen } from '@/lists/RecordsScreen';
import type { ScreenProps } from '@/routes';

import { hbncCards, hbycCards } from './cards';
import { hbnc, hbyc } from './kinds';

export const HbncFormsListPage = ({ route }: ScreenProps<'HbncFormsListPage'>) => (
  <RecordsScreen kind={hbnc} list={hbncCards} back="home" params={route.params} />
);

export const HbycFormsListPage = ({ route }: ScreenProps<'HbycFormsListPage'>) => (
  <RecordsScreen kind={hbyc} list={hbycCards} back="entryForms" params={route.params} />
);
