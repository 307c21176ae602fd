import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { digitsOf } from '@/base/values';
import { AttachmentPicker, IMAGE_SLOT } from '@/components/attachments/AttachmentPicker';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { OtpInput } from '@/components/fields/OtpInput';
import { TickBox } from '@/components/fields/TickBox';
import { Loader, useLoading } from '@/components/frames/Loader';
import { SafeAreaCompact } from '@/components/frames/SafeAreaCompact';
import { Portrait } from '@/components/headers/Portrait';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { IconsImage } from '@/components/theme/images';
import { radius, space, tone } from '@/components/theme/look';
import { aadhaarNumber } from '@/forms/rules';
import type { ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { callEkyc, callOtpValidation, uploadImageToServer } from './ekyc';

const OTP_LENGTH = 6;

/** The check of one person: her number and consent, the one-time password sent to her mobile, and her photo. */
function useIdentityCheck(onVerified: () => void) {
  const { t } = useLanguage();
  const [loading, during] = useLoading();
  const [beneficiaryId, setBeneficiaryId] = useState('');
  const [hasUserConsent, setConsent] = useState(false);
  const [txnId, setTxnId] = useState<string>();
  const [mobileOtp, setMobileOtp] = useState('');
  const [photo, setPhoto] = useState<string>();

  const typeNumber = (typed: string) => {
    setBeneficiaryId(digitsOf(typed));
    // A password that was sent belongs to the number before.
    setTxnId(undefined);
    setMobileOtp('');
  };

  /** Says what is missing before anything can be asked about the member. */
  const missing = () => {
    if (!beneficiaryId) return t('Please Enter Aadhar Number');
    const wrong = aadhaarNumber(beneficiaryId);
    if (wrong) return t(wrong);
    return hasUserConsent ? undefined : t('Please ask for her consent first');
  };

  const askForOtp = async () => {
    const problem = missing();
    if (problem) return AppOkAlert(problem);
    const answer = await during(() => callOtpValidation(beneficiaryId));
    // While the authority is not reached, the password that she has is still good.
    if (answer.isAnswered) {
      setTxnId(answer.txnId);
      setMobileOtp('');
    }
    AppOkAlert(answer.message);
  };

  const verify = async () => {
    const problem = missing() ?? (mobileOtp.length < OTP_LENGTH ? t('OTP must be 6 digits') : undefined);
    if (problem || !txnId) return AppOkAlert(problem ?? t('Ask for the OTP first'));
    const { message, isDone, isWrong } = await during(() => callEkyc({ beneficiaryId, mobileOtp, txnId }));
    // After a lost connection she tries the same password again.
    if (isWrong) setMobileOtp('');
    AppOkAlert(message, isDone ? onVerified : undefined);
  };

  const sendPhoto = async (uri: string, mimeType: string) => {
    const problem = missing();
    if (problem) return AppOkAlert(problem);
    const { message, isSent } = await during(() => uploadImageToServer(uri, mimeType, beneficiaryId));
    if (!isSent) return AppOkAlert(message);
    setPhoto(uri);
    showToast(message);
  };

  return {
    loading,
    beneficiaryId,
    typeNumber,
    hasUserConsent,
    setConsent,
    isOtpSent: !!txnId,
    askForOtp,
    mobileOtp,
    setMobileOtp,
    verify,
    photo,
    sendPhoto,
  };
}

/** Checks who a member of the ration card is: with her consent, by a password sent to her mobile. */
export function RationCardEKYCDetailPage({
  navigation,
  route: { params },
}: ScreenProps<'RationCardEKYCDetailPage'>) {
  const { language, t } = useLanguage();
  const check = useIdentityCheck(() => navigation.navigate('RationCardAndAadhaarEkycPage', params));
  useBackQuestion();
  const { formData: member } = params;
  return (
    <SafeAreaCompact style={styles.page}>
      <ScreenHeader title={t('E-KYC')} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <View style={styles.person}>
          <Portrait photo={check.photo} placeholder={IconsImage.IcUser} />
          <View style={styles.lines}>
            <AppText
              preset="HEADING_B_16"
              color="text"
              tx={(language === 'hi' && member.member_name_regional) || member.member_name_eng || ''}
            />
            <AppText
              preset="PARAGRAPH_2R_14"
              color="text"
              tx={`${t('Ration card')}: ${params.rationCardID ?? ''}`}
            />
          </View>
        </View>
        <AppTextField
          title={t('Aadhaar Number')}
          mandatory="*"
          value={check.beneficiaryId}
          onChangeText={check.typeNumber}
          enablePassword
          secureTextEntry
          showsEnd
          maxLength={12}
          keyboardType="numeric"
          autoComplete="off"
        />
        <TickBox
          label={t('The member agrees that the Aadhaar details are fetched and kept')}
          checked={check.hasUserConsent}
          onChange={check.setConsent}
        />
        <AppButton
          title={check.isOtpSent ? t('Resend OTP') : t('Get OTP')}
          kind={check.isOtpSent ? 'quiet' : 'main'}
          onPress={check.askForOtp}
          style={styles.button}
        />
        {check.isOtpSent ? (
          <>
            <OtpInput name={t('Enter OTP')} value={check.mobileOtp} onChange={check.setMobileOtp} />
            <AppButton title={t('Verify OTP')} onPress={check.verify} style={styles.button} />
          </>
        ) : null}
        <AttachmentPicker
          buttonText={t('Take a Picture')}
          heading={t('Photo')}
          slot={IMAGE_SLOT}
          accept={[]}
          cameraOnly
          onPicked={({ uri, type }) => void check.sendPhoto(uri, type)}
        />
      </ScrollView>
      <Loader loading={check.loading} />
    </SafeAreaCompact>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, paddingTop: 0, gap: space.s },
  person: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.m,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  lines: { flex: 1, gap: space.xs },
  button: { marginVertical: space.s },
});
