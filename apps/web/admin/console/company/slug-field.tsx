/*
 * Puts the fixed part of an address in front of a slug input, for companies and worlds alike, and
 * keeps both reading from left to right in either language.
 */
import { SlugInput } from '#admin/addresses/slug-input.tsx';
import { Code } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { Field } from '#core/kit/page/fields.tsx';

interface SlugFieldProps {
  label: string;
  /** The part of the address that stays. */
  prefix: string;
  /**
   * The slug alone. The prefix and the slash are shown but are never part of the value.
   */
  value: string;
  onChange(slug: string): void;
}

export function SlugField({ label, prefix, ...input }: SlugFieldProps) {
  const { s } = useSettingsText();
  return (
    <Field label={label} hint={s('addressHint')}>
      <span className="ad-prefixed" dir="ltr">
        <Code>{`${prefix}/`}</Code>
        <SlugInput {...input} />
      </span>
    </Field>
  );
}
