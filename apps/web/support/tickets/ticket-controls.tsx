/*
 * Holds what the ticket pages share: the options for their selects, the check of a typed tag and
 * the small form for adding one. Tags are normalized before they are tested, so the check judges
 * the form that is handed on and not the raw typing.
 */
import { TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { normalizeTag, SUPPORT_TAG_PATTERN, TAG_INPUT_LENGTH } from '#rules/support/tag-rules.ts';
import { useSupportLookupContext } from '#support/frame/support-context.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';

/** What the selects of the ticket pages offer. */
export function useTicketChoices() {
  const { s } = useSupportText();
  const { queues, agents } = useSupportLookupContext();
  // Turns a list of codes into options whose labels are looked up by prefix and code, for example
  // "pr" with a priority. The generic type keeps the exact codes as values.
  const labelled = <Value extends string>(prefix: string, values: readonly Value[]) =>
    values.map((value) => ({ value, label: s(supportTextKey(prefix, value)) }));
  return {
    labelled,
    priorities: labelled('pr', TICKET_PRIORITIES),
    queues: queues.map(({ id, name }) => ({ value: id, label: name })),
    agents: agents.map(({ userId, name }) => ({ value: userId, label: name })),
  };
}

/**
 * Blank text is not called invalid, so an untouched box shows no error.
 */
export function isInvalidTag(text: string): boolean {
  return text.trim() !== '' && !SUPPORT_TAG_PATTERN.test(normalizeTag(text));
}

interface TagAdderProps {
  label: string;
  /**
   * The text belongs to the parent, which also has to empty it after a tag was added.
   */
  text: string;
  disabled: boolean;
  onChange(text: string): void;
  onAdd(tag: string): void;
}

export function TagAdder({ label, text, disabled, onChange, onAdd }: TagAdderProps) {
  const { t } = useText();
  const tag = normalizeTag(text);
  // Tests the pattern directly, because isInvalidTag lets blank text pass. Sending the form checks
  // this too, so it does not rely on the disabled button alone.
  const canAdd = !disabled && SUPPORT_TAG_PATTERN.test(tag);
  return (
    <Form className="sup-inline-form" onSend={() => canAdd && onAdd(tag)}>
      <TextInput
        className="app-input-sm sup-tag-box"
        aria-label={label}
        aria-invalid={isInvalidTag(text)}
        placeholder={label}
        maxLength={TAG_INPUT_LENGTH}
        // A disabled box would lose the focus between two tags.
        readOnly={disabled}
        value={text}
        onChange={onChange}
      />
      <SecondaryButton type="submit" size="sm" disabled={!canAdd}>
        {t('add')}
      </SecondaryButton>
    </Form>
  );
}
