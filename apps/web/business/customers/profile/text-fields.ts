/*
 * Builds the shared props of a text input, so that its value, length limit and change handler all
 * follow from one field name.
 */
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';

type TextField = keyof typeof CRM_LENGTHS;

interface TextForm<Name extends TextField> {
  values: Record<Name, string>;
  change(changes: Partial<Record<Name, string>>): void;
}

/** `<TextInput {...field('city')} />` */
export function textFieldsOf<Name extends TextField>(form: TextForm<Name>) {
  return (name: Name) => ({
    value: form.values[name],
    maxLength: CRM_LENGTHS[name],
    // TypeScript widens a computed key to a plain string, so the cast restores the link to `Name`.
    // Only this one field is passed on.
    onChange: (text: string) => form.change({ [name]: text } as Record<Name, string>),
  });
}
