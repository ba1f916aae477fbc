/*
 * Text inputs for the fields that many records share, each bound to its own label and length
 * limit. The caller's props are spread last, so they win over what is set here.
 */
import { SETUP_LENGTHS } from '#contracts/support/support-limits.ts';
import { LongTextField, TextField } from '#support/settings/kit/fields.tsx';
import type { Problem } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface TextProps {
  value: string;
  onChange(text: string): void;
  problem?: Problem;
  placeholder?: string;
}

/**
 * `aria-required` only announces the field as required. The browser does not block an empty name
 * for it, so the form's own rules have to.
 */
export function NameField(field: TextProps) {
  const { sa } = useSupportAdminText();
  return (
    <TextField
      label={sa('name')}
      maxLength={SETUP_LENGTHS.name}
      aria-required
      data-autofocus
      {...field}
    />
  );
}

export function DescriptionField(field: TextProps) {
  const { sa } = useSupportAdminText();
  return (
    <LongTextField label={sa('description')} maxLength={SETUP_LENGTHS.description} {...field} />
  );
}

export function BrandField(field: TextProps) {
  const { sa } = useSupportAdminText();
  return (
    <TextField
      label={sa('brand')}
      hint={sa('brandHint')}
      maxLength={SETUP_LENGTHS.brand}
      {...field}
    />
  );
}
