import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { AppTextFieldAbha } from '@/components/fields/AppTextFieldAbha';
import { AppTextFieldPassword } from '@/components/fields/AppTextFieldPassword';
import { FloatingTitleTextInputField } from '@/components/fields/FloatingTitleTextInputField';
import { GeneralAppInputField, GeneralAppText } from '@/components/fields/General';
import { FloatingLabelInput } from '@/components/spare-fields/FloatingLabelInput';

import { sample } from './samples';

export function Typing() {
  const { language } = useLanguage();
  const words = sample(language);
  const [name, setName] = useState('');
  const [note, setNote] = useState('');
  const [aadhaar, setAadhaar] = useState('U2FsdGVkX1');
  const [abha, setAbha] = useState('');
  const [password, setPassword] = useState('secret');
  const [shown, setShown] = useState(false);
  return (
    <>
      <AppTextField
        iconType="NAME"
        title={words.name}
        mandatory="*"
        placeHolder={words.enterName}
        value={name}
        onChangeText={setName}
      />
      <AppTextField
        title={words.mobile}
        mandatory="*"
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
      <AppTextField
        iconType="AADHAR"
        title={words.aadhaar}
        value={aadhaar}
        onChangeText={setAadhaar}
        keyboardType="numeric"
        maxLength={12}
        enablePassword
        secureTextEntry
        encCode={aadhaar}
      />
      <AppTextField title={`${words.aadhaar} (offline)`} value="offline" enablePassword encCode="offline" />
      <AppTextFieldAbha title={words.abha} value={abha} onChangeText={setAbha} verifyText={words.verify} />
      <AppTextFieldAbha
        title={words.abha}
        value={abha}
        onChangeText={setAbha}
        enableCreate
        createText={words.create}
      />
      <AppTextFieldPassword title={words.password} value={password} changeText={setPassword} />
      <FloatingTitleTextInputField
        attrName="password"
        title={words.password}
        value={password}
        updateMasterState={(_, text) => setPassword(text)}
        updateIconState={() => setShown(!shown)}
        enableViewPassword
        viewPassword={shown}
        secureTextEntry={!shown}
      />
      <FloatingLabelInput label={words.worker} value={name} defaultValue="" onChangeText={setName} />
      <GeneralAppInputField
        statetitle={words.state}
        stateplaceHolder={words.stateName}
        districtTitle={words.district}
        districtPlaceHolder={words.districtName}
        villageTitle={words.village}
        villagePlaceHolder={words.villageName}
      />
      <GeneralAppText
        defaultText1={`${words.state}: `}
        label1={words.stateName}
        defaultText2={`${words.district}: `}
        label2={words.districtName}
        defaultText3={`${words.village}: `}
        label3={words.villageName}
      />
      <View style={styles.buttons}>
        <AppButton title={words.save} onPress={() => {}} />
        <AppButton title={words.save} onPress={() => {}} busy />
        <AppButton title={words.save} onPress={() => {}} disabled />
        <AppButton kind="quiet" icon="plus" title={words.addMember} onPress={() => {}} />
        <AppButton kind="wrong" icon="x" title={words.reject} onPress={() => {}} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({ buttons: { gap: 12, marginTop: 16 } });
