import { memo, useState } from 'react';

import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';

import { useKit } from '../kit';
import { AppText } from '../theme/AppText';
import { IconButton } from '../theme/IconButton';

import { BoxedTextInput, type TextFieldProps } from './BoxedTextInput';

export type AppTextFieldProps = TextFieldProps & {
  /** Draws the eye that masks and shows the text. */
  enablePassword?: boolean;
  /** The stored record whose Aadhaar number the field shows, encrypted as the server gave it. */
  formData?: { encrAadharNo?: string | null } | null;
  /** A newer encrypted number than the record's. */
  encCode?: string | null;
  /** The last four digits stay readable, and all of them while she types. */
  showsEnd?: boolean;
  /** A line of help behind an info icon. */
  info?: string;
};

/** The standard field of the record forms. The form owns the value. */
export const AppTextField = memo(function AppTextField({ info, ...props }: AppTextFieldProps) {
  if (info) return <FieldWithInfo {...props} info={info} />;
  return props.enablePassword ? <MaskedTextField {...props} /> : <BoxedTextInput {...props} />;
});

function FieldWithInfo({ info, ...field }: TextFieldProps & { info: string }) {
  const { t } = useLanguage();
  const [isShown, setShown] = useState(false);
  return (
    <>
      <BoxedTextInput
        {...field}
        right={<IconButton icon="info" name={t('What to enter')} onPress={() => setShown(!isShown)} />}
      />
      {isShown ? <AppText preset="PARAGRAPH_2M_14" color="text" role="tooltip" tx={info} /> : null}
    </>
  );
}

const MASK = '•'.repeat(12);
const endOf = (number: string) => number.slice(-4).padStart(number.length, '•');
/** The server sends some numbers as such, whatever the types of the form say. */
const asText = (value: string | null | undefined) => (typeof value === 'number' ? String(value) : value);
const isTyped = (value: string | null | undefined) => typeof value === 'string' && /^\d*$/.test(value);

/**
 * A field with an eye. Where it stands for an encrypted Aadhaar number, the eye asks the server for the
 * clear one, which lives in this field alone and only while it is shown: the form keeps what it had.
 */
function MaskedTextField({
  enablePassword: _,
  formData,
  encCode,
  value: held,
  text: live,
  onChangeText,
  secureTextEntry,
  showsEnd = false,
  onFocus,
  onBlur,
  ...field
}: AppTextFieldProps) {
  const { t } = useLanguage();
  const { decryptAadhaar } = useKit();
  const [masked, setMasked] = useState(!!secureTextEntry);
  const [typing, setTyping] = useState(false);
  const [revealed, setRevealed] = useState<{ encrypted: string; number: string }>();
  const [loading, setLoading] = useState(false);

  const value = asText(held);
  // A number typed by hand is clear as it is, whatever the record holds.
  const encrypted = isTyped(value) ? undefined : encCode || formData?.encrAadharNo || undefined;
  const clear = revealed && revealed.encrypted === encrypted ? revealed.number : undefined;
  const hidden = encrypted ? clear === undefined : masked && !(showsEnd && typing);

  const press = async () => {
    setRevealed(undefined);
    if (!encrypted) setMasked(!masked);
    if (!encrypted || clear !== undefined) return;
    setLoading(true);
    const number = await decryptAadhaar(encrypted).catch(() => undefined);
    setLoading(false);
    if (number) setRevealed({ encrypted, number });
    else showToast(t('The number cannot be shown now. Please try again when there is network.'));
  };

  const shown = (text: string | null | undefined) => {
    // A live text is read before `encrypted` has caught up: the old digits would send her cursor to the end.
    if (encrypted && !isTyped(text)) return clear ?? MASK;
    return hidden && showsEnd ? endOf(text ?? '') : (text ?? '');
  };

  return (
    <BoxedTextInput
      {...field}
      value={encrypted || (hidden && showsEnd) ? shown(value) : value}
      text={live && { follow: live.follow, read: () => shown(asText(live.read())) }}
      onFocus={(event) => {
        setTyping(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        setTyping(false);
        onBlur?.(event);
      }}
      onChangeText={(text) => {
        // What is typed over an encrypted number replaces it whole, and is read while it is typed.
        if (encrypted) setMasked(false);
        onChangeText?.(text.replaceAll('•', ''));
      }}
      secureTextEntry={!encrypted && !showsEnd && masked}
      right={
        <IconButton
          icon={hidden ? 'eye-slash' : 'eye'}
          name={hidden ? t('Show what is hidden') : t('Hide')}
          onPress={press}
          busy={loading}
        />
      }
    />
  );
}
