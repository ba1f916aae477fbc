import { CONTENT_LANGUAGES, type ContentLanguage } from '#contracts/support/knowledge.ts';
import { type Priority, TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { Select } from '#core/kit/page/fields.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { SettingsField } from './fields.tsx';

interface Chosen<Value> {
  value: Value;
  onChange(value: NoInfer<Value>): void;
  hint?: string;
}

interface ChoiceFieldProps<Value> extends Chosen<Value> {
  label: string;
  choices: readonly NoInfer<Value>[];
  nameOf(choice: NoInfer<Value>): string;
}

/** One of a few fixed values. */
export function ChoiceField<Value extends string>(props: ChoiceFieldProps<Value>) {
  const { label, hint, value, onChange, choices, nameOf } = props;
  const options = choices.map((choice) => ({ value: choice, label: nameOf(choice) }));
  return (
    <SettingsField {...{ label, hint }}>
      <Select {...{ label, value, onChange, options }} />
    </SettingsField>
  );
}

interface OpenChoiceProps<Value> extends Omit<ChoiceFieldProps<Value>, 'nameOf'> {
  /** Of the choices' text keys. */
  prefix: string;
}

/** Of a set to which the service may add: what is stored is offered too, known here or not. */
export function OpenChoiceField<Value extends string>(props: OpenChoiceProps<Value>) {
  const { prefix, choices, ...field } = props;
  const { word } = useSupportAdminText();
  return (
    <ChoiceField
      {...field}
      choices={[...new Set([...choices, field.value])]}
      nameOf={(choice) => word(prefix, choice)}
    />
  );
}

export function ContentLanguageField(field: Chosen<ContentLanguage>) {
  const { sa } = useSupportAdminText();
  return (
    <ChoiceField
      {...field}
      label={sa('language')}
      choices={CONTENT_LANGUAGES}
      nameOf={(language) => sa(`language_${language}`)}
    />
  );
}

export function PriorityChangeField(field: Chosen<Priority | ''>) {
  const { sa } = useSupportAdminText();
  return (
    <ChoiceField
      {...field}
      label={sa('priority')}
      choices={['', ...TICKET_PRIORITIES]}
      nameOf={(priority) => (priority ? sa(`pr_${priority}`) : sa('noChange'))}
    />
  );
}

export function directionOf(language: ContentLanguage) {
  return ({ any: 'auto', ar: 'rtl', en: 'ltr' } as const)[language];
}
