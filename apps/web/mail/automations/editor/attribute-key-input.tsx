/*
 * Renders the controlled text field for a contact attribute's key and flags a key that breaks the
 * contract's pattern, while still passing it on to the parent.
 */
import { ATTRIBUTE_KEY_PATTERN } from '#contracts/mail/audience/contacts.ts';
import { ATTRIBUTE_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';

/**
 * Anchored at both ends: otherwise a key with just one fitting part would pass.
 */
const KEY = new RegExp(`^${ATTRIBUTE_KEY_PATTERN}$`);

interface AttributeKeyInputProps {
  value: string;
  hint?: string;
  onChange(key: string): void;
}

/**
 * An empty key is left to `required` and not flagged as malformed.
 */
export function AttributeKeyInput({ value, hint, onChange }: AttributeKeyInputProps) {
  const { t } = useAutomationText();
  return (
    <Field label={t('attributeKey')} hint={hint}>
      <TextInput
        dir="ltr"
        required
        maxLength={ATTRIBUTE_LENGTHS.key}
        autoCapitalize="none"
        spellCheck={false}
        aria-invalid={value !== '' && !KEY.test(value)}
        value={value}
        onChange={onChange}
      />
    </Field>
  );
}
