import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { ReadLine } from '@/components/fields/ReadLine';
import { TickBox } from '@/components/fields/TickBox';
import { labelOf, type PickItem } from '@/components/pickers/items';
import { isAmong, openPicker } from '@/components/pickers/openPicker';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { usePickList } from '@/state/pickLists';

import {
  entriesOf,
  hasStatus,
  ILL,
  illnessesIn,
  NORMAL,
  normalBirth,
  statusesIn,
  TWINS,
  withIllnesses,
  withStatuses,
  type BirthStatusEntry,
} from './statuses';

interface Values {
  birthStatusList: readonly BirthStatusEntry[];
}

interface Props {
  /** Called when twins are picked. Given where a birth is first entered: elsewhere twins are not offered. */
  onTwins?: () => void;
}

/** The statuses of the first child or of its twin: a normal birth, or what was picked in its place. */
export function StatusChoice({ onTwins }: Props) {
  const { values, mode, set } = useFormHand<Values>();
  const { form } = useOpenForm();
  const { language, t } = useLanguage();
  const statuses = usePickList('birthStatusesList');
  const illnessTypes = usePickList('illnessTypesList');
  const entries = values.birthStatusList;
  const stored = (form.start as unknown as Values).birthStatusList;
  const locked = mode === 'view' || mode === 'approve';
  const isNormal = hasStatus(entries, NORMAL);
  // Stored twins always stay, since the picker does not offer them.
  const storedTwins = entriesOf(stored, TWINS);

  const pick = async (before: Values['birthStatusList']) => {
    const items = statuses.filter(({ id }) => !isAmong(onTwins ? [NORMAL] : [NORMAL, TWINS], id));
    const checked = statusesIn(before).map(({ id }) => id);
    const picked = await openPicker('PickerModalSymptomsContainer', {
      title: t('Pick Items'),
      items,
      checked,
      asTicked: true,
    });
    if (!picked) return;
    const birthStatusList = [...storedTwins, ...withStatuses(before, picked)];
    set({ birthStatusList });
    if (hasStatus(birthStatusList, TWINS) && !hasStatus(before, TWINS)) onTwins?.();
  };
  const tickNormal = (isTicked: boolean) => {
    set({ birthStatusList: isTicked ? [normalBirth(statuses)] : storedTwins });
    if (!isTicked) void pick(storedTwins);
  };

  const ticked = illnessesIn(entries);
  const isIn = (items: readonly PickItem[], { label }: PickItem) => items.some((one) => one.label === label);
  const illnesses = [...illnessTypes, ...illnessesIn(stored).filter((one) => !isIn(illnessTypes, one))];
  const tickIllness = (illness: PickItem, isTicked: boolean) => {
    const chosen = illnesses.filter((one) => (one.label === illness.label ? isTicked : isIn(ticked, one)));
    set({ birthStatusList: withIllnesses(entries, chosen) });
  };
  const named = (items: readonly PickItem[]) => items.map((item) => labelOf(item, language));

  if (locked) {
    return (
      <View style={styles.whole}>
        <ReadLine
          title={t('Birth Status')}
          value={isNormal ? t('Normal Birth') : named(statusesIn(entries)).join('; ')}
        />
        {hasStatus(entries, ILL) ? (
          <ReadLine title={t('Type of Illness')} value={named(ticked).join('; ')} />
        ) : null}
      </View>
    );
  }
  return (
    <View style={styles.whole} ref={(view) => void (view && form.views.set('birthStatusList', view))}>
      <FieldFrame title={t('Birth Status')} mandatory="*">
        <TickBox label={t('Normal Birth')} checked={isNormal} onChange={tickNormal} />
        {isNormal
          ? null
          : named(statusesIn(entries)).map((name, place) => (
              <AppText
                key={name}
                preset="PARAGRAPH_1M_16"
                color="text"
                style={styles.line}
                tx={`${place + 1}. ${name}`}
              />
            ))}
        {isNormal ? null : (
          <AppButton title={t('Pick Items')} kind="quiet" onPress={() => pick(entries)} style={styles.line} />
        )}
      </FieldFrame>
      {hasStatus(entries, ILL) ? (
        <FieldFrame title={t('Type of Illness')} mandatory="*">
          <View style={styles.columns}>
            {illnesses.map((illness) => (
              <TickBox
                key={illness.id}
                label={labelOf(illness, language)}
                checked={isIn(ticked, illness)}
                onChange={(isTicked) => tickIllness(illness, isTicked)}
                style={styles.half}
              />
            ))}
          </View>
        </FieldFrame>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { width: '100%' },
  line: { marginTop: space.s },
  columns: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s },
  half: { flexGrow: 1, flexBasis: '40%' },
});
