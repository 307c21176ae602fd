import { useState } from 'react';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';

import { sample } from './samples';

export function Typing() {
  const { language } = useLanguage();
  const words = sample(language);
  const [name, setName] = useState('');
  const [note, setNote] = useState('');
  return (
    <>
      <AppTextField
        title={words.name}
        mandatory="*"
        placeHolder={words.enterName}
        value={name}
        onChangeText={setName}
      />
      <AppTextField
        title={words.mobile}
        mandatory="*"
        placeHolder={words.mobile}
        value="98765"
        keyboardType="numeric"
        touched
        error={words.wrongMobile}
      />
      <AppTextField title={words.village} value={words.villageName} disabled />
      <AppTextField title={words.worker} value={words.workerName} editable={false} />
      <AppTextField
        title={words.note}
        placeHolder={words.note}
        value={note}
        onChangeText={setNote}
        multiline
      />
      <AppButton title={words.save} onPress={() => {}} />
      <AppButton title={words.save} onPress={() => {}} busy style={{ marginTop: 8 }} />
      <AppButton title={words.save} onPress={() => {}} disabled style={{ marginTop: 8 }} />
      <AppButton
        kind="quiet"
        icon="plus"
        title={words.addMember}
        onPress={() => {}}
        style={{ marginTop: 8 }}
      />
      <AppButton kind="wrong" icon="x" title={words.reject} onPress={() => {}} style={{ marginTop: 8 }} />
    </>
  );
}
