/*
 * Offers three controls for picking from a fixed set: an alignment, an option of a select, and a
 * merge tag to insert. They hold no value of their own; the first two show what they are given,
 * and all report a choice through a callback. Labels for alignments and tags are looked up as text
 * keys when rendering.
 */
import type { Alignment } from '#contracts/mail/design/email-blocks.ts';
import { MERGE_TAGS, type MergeTag, mergeTag } from '#contracts/mail/design/merge-tags.ts';
import { CommandMenu } from '#core/kit/menus/command-menu.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ToggleButton, ToggleGroup } from '#core/kit/page/tabs.tsx';
import { type EditorTextKey, useEditorText } from '#mail/editor/editor-texts.ts';

/**
 * The const assertion keeps values and labels as literals. As plain strings they would fit neither
 * Alignment nor the text keys that t expects.
 */
const ALIGNMENTS = [
  { value: 'left', label: 'bAlignLeft' },
  { value: 'center', label: 'bAlignCenter' },
  { value: 'right', label: 'bAlignRight' },
] as const;

interface PropertyAlignInputProps {
  value: Alignment | undefined;
  onChange(value: Alignment | undefined): void;
}

/** Choosing the chosen one again leaves it to the mail's direction. */
export function PropertyAlignInput({ value, onChange }: PropertyAlignInputProps) {
  const { t } = useEditorText();
  return (
    <div className="app-field">
      <span>{t('bAlign')}</span>
      <ToggleGroup label={t('bAlign')}>
        {ALIGNMENTS.map((one) => (
          <ToggleButton
            key={one.value}
            pressed={one.value === value}
            onChange={(pressed) => onChange(pressed ? one.value : undefined)}
          >
            {t(one.label)}
          </ToggleButton>
        ))}
      </ToggleGroup>
    </div>
  );
}

interface PropertySelectProps<Value extends string> {
  label: string;
  value: Value;
  options: readonly (readonly [Value, label: string])[];
  onChange(value: Value): void;
}

/**
 * Label and options are taken out, and the rest, value and onChange, goes to the select untouched.
 * A pair such as ['sm', 'Small'] becomes { value: 'sm', label: 'Small' }.
 */
export function PropertySelect<Value extends string>(props: PropertySelectProps<Value>) {
  const { label, options, ...select } = props;
  return (
    <Field label={label}>
      <Select {...select} options={options.map(([value, name]) => ({ value, label: name }))} />
    </Field>
  );
}

/**
 * Being a full Record, it stops compiling when a merge tag is added without a label.
 */
const TAG_LABELS: Record<MergeTag, EditorTextKey> = {
  first_name: 'bVarFirstName',
  last_name: 'bVarLastName',
  email: 'bVarEmail',
  company: 'bVarCompany',
  unsubscribe_url: 'bVarUnsubscribe',
  preference_url: 'bVarPreference',
  brand_name: 'bVarBrandName',
  company_address: 'bVarAddress',
};

/**
 * The callback receives the result of mergeTag, not the bare name from the menu, so a caller can
 * insert it as it comes.
 */
export function VariableInsertSelect({ onInsert }: { onInsert(tag: string): void }) {
  const { t } = useEditorText();
  return (
    <CommandMenu
      size="sm"
      label={t('bInsertVariable')}
      options={MERGE_TAGS.map((value) => ({ value, label: t(TAG_LABELS[value]) }))}
      onChoose={(name) => onInsert(mergeTag(name))}
    />
  );
}
