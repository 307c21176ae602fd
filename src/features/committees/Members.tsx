import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Facts } from '@/components/frames/Facts';
import type { PickItem } from '@/components/pickers/items';
import { IconButton } from '@/components/theme/IconButton';
import { radius, space, tone } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { toastIfEmpty } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';
import { useFormHand } from '@/forms/useFormHand';
import { getLabelByIdAndMasters } from '@/state/labels';
import { usePickList } from '@/state/pickLists';

import { handleSave, MOST_MEMBERS, withoutMember, type Committee, type Member } from './committee';

interface MemberGiven {
  designations: readonly PickItem[];
}

const memberForm: FormDeclaration<Member, MemberGiven> = {
  name: 'committeeMember',
  fields: [
    { kind: 'text', name: 'mbrName', label: text('Member Name'), star: true },
    { kind: 'digits', name: 'mbrMob', label: text('Mobile Number'), maxLength: 10, isPhone: true },
    { kind: 'options', name: 'mbrGenderId', label: text('Gender'), items: 'gendersList', star: true },
    {
      kind: 'choice',
      name: 'currentDesignationId',
      label: text('Current Designation'),
      items: ({ given }) => given.designations,
    },
  ],
  checks: [
    toastIfEmpty('mbrName', text('Please Enter Member Name')),
    toastIfEmpty('mbrGenderId', text('Please Select Member Gender')),
  ],
};

const nobody: Member = { mbrName: '', mbrMob: '', mbrGenderId: null, currentDesignationId: null };

/** The further members of a committee, each on a card. They are saved with the committee. */
export function Members() {
  const { t } = useLanguage();
  const { values, mode, given, set } = useFormHand<Committee, MemberGiven>();
  const genders = usePickList('gendersList');
  /** The member in the open dialog. Without a place, one is being added. */
  const [open, setOpen] = useState<{ place?: number }>();
  const members = values.vhsncMemberList;
  const canChange = mode === 'new' || mode === 'edit';

  const add = () =>
    members.length >= MOST_MEMBERS ? AppOkAlert(t("You can't Add more than 21 Members")) : setOpen({});
  const deleteCreateRecord = (place: number) =>
    AppOkCancelAlert(t('Do You Want to Delete The Member?'), () =>
      set({ vhsncMemberList: withoutMember(members, place, Number(values.id) > 0) }),
    );

  const renderItem = (member: Member, place: number) => {
    const heading = `${t('Member')} ${place + 1}`;
    const lines = [
      [text('Member Name'), member.mbrName],
      [text('Mobile Number'), member.mbrMob],
      [text('Gender'), getLabelByIdAndMasters(genders, member.mbrGenderId)],
      [text('Current Designation'), getLabelByIdAndMasters(given.designations, member.currentDesignationId)],
    ] as const;
    return (
      <View key={place} style={styles.card}>
        <Pressable
          role={mode === 'edit' ? 'button' : undefined}
          disabled={mode !== 'edit'}
          onPress={() => setOpen({ place })}
          style={styles.lines}
        >
          <Facts title={heading} lines={lines} />
        </Pressable>
        {canChange ? (
          <IconButton
            icon="trash-2"
            name={`${t('Remove')}: ${heading}`}
            onPress={() => deleteCreateRecord(place)}
          />
        ) : null}
      </View>
    );
  };

  const edited = open?.place === undefined ? undefined : members[open.place];
  return (
    <View style={styles.all}>
      {members.map((member, place) => (member.isDeleted ? null : renderItem(member, place)))}
      {canChange ? <AppButton title={t('Add Member')} kind="quiet" icon="plus" onPress={add} /> : null}
      {open ? (
        <FormDialog
          title={text('Member')}
          form={memberForm}
          start={edited ? { ...edited, mbrMob: String(edited.mbrMob ?? '') } : nobody}
          given={given}
          onSubmit={(typed) => set({ vhsncMemberList: handleSave(members, typed, open.place) })}
          onClose={() => setOpen(undefined)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  all: { width: '100%', gap: space.s, paddingVertical: space.s },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  lines: { flex: 1, padding: space.m },
});
