/*
 * Trims and lowercases what is typed before the parent sees it; the pattern then accepts
 * "north-office" but neither "-north" nor "north--office", since hyphens may only stand singly
 * between words.
 */
import { useSettingsText } from '#admin/settings-texts.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';

/** One word of an address, the company's or an office's. */
export function SlugInput({ value, onChange }: { value: string; onChange(slug: string): void }) {
  const { s } = useSettingsText();
  return (
    <TextInput
      dir="ltr"
      required
      autoFocus
      maxLength={63}
      pattern="[a-z0-9]+(-[a-z0-9]+)*"
      title={s('addressHint')}
      autoCapitalize="none"
      spellCheck={false}
      value={value}
      onChange={(typed) => onChange(typed.trim().toLowerCase())}
    />
  );
}
