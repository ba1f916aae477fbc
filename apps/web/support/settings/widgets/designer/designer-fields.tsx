/*
 * Supplies the inputs that the widget designer's steps share: a colour, a text in two languages,
 * an ordered list of boxes and a list of domains. The parent owns the values, and changes go up
 * through onChange as new values, never by altering the arrays passed in. OrderedItems wraps the
 * other fields: it hands its children a change function, which BilingualFields can take directly
 * as its onChange. Only DomainsField keeps state of its own, for the entry still being typed.
 */
import { X } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { isDomain, normalizeDomain } from '#contracts/domain-names.ts';
import { isWidgetColour } from '#contracts/support/widget-colours.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { TextField } from '#support/settings/kit/fields.tsx';
import { FieldProblem, type Problem } from '#support/settings/kit/lines.tsx';
import { MoveButtons } from '#support/settings/kit/move-buttons.tsx';
import { moveItem } from '#support/settings/move-item.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface ColourFieldProps {
  label: string;
  hint: string;
  value: string;
  /** What the picker shows while the text is no colour. */
  fallback: string;
  problem?: Problem;
  onChange(colour: string): void;
}

/**
 * The text box and the native picker edit the same value. A colour input accepts only a full
 * colour, so while the text is unfinished, such as "#12", the picker shows the fallback and the
 * typed text stays as it is. Seven characters are room for "#" and six digits.
 */
export function ColourField({ fallback, onChange, ...field }: ColourFieldProps) {
  const { sa } = useSupportAdminText();
  return (
    <div className="supw-colour">
      <TextField
        {...field}
        dir="ltr"
        maxLength={7}
        placeholder={fallback}
        onChange={(text) => onChange(text.trim())}
      />
      <input
        type="color"
        aria-label={sa('itemAction', { action: sa('pickColour'), name: field.label })}
        value={isWidgetColour(field.value) ? field.value : fallback}
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  );
}

interface BilingualProps<Field extends string> {
  /**
   * NoInfer makes the field prop alone decide the type, and the record must then fit it: field
   * "label" demands both labelEn and labelAr.
   */
  record: Record<`${NoInfer<Field>}${'En' | 'Ar'}`, string>;
  field: Field;
  /** The text keys, without their "En" and "Ar". */
  label: 'launcherLabel' | 'starterLabel' | 'starterHint' | 'greeting' | 'intro';
  maxLength: number;
  isInvalid?: boolean;
  /**
   * Receives just the one key that was edited, such as labelAr, so the receiver must merge it into
   * the record and not replace the record with it.
   */
  onChange(changes: Record<string, string>): void;
}

/**
 * The stored name and the text name are passed apart because they can differ: a page rule uses
 * field "lead" with label "intro", so leadEn is edited under the text introEn.
 */
export function BilingualFields<Field extends string>(props: BilingualProps<Field>) {
  const { record, field, label, maxLength, isInvalid, onChange } = props;
  const { sa } = useSupportAdminText();
  return (
    <div className="sups-field-row">
      {(['En', 'Ar'] as const).map((language) => (
        <TextField
          key={language}
          label={sa(`${label}${language}`)}
          lang={language.toLowerCase()}
          dir={language === 'Ar' ? 'rtl' : 'ltr'}
          maxLength={maxLength}
          aria-invalid={isInvalid}
          value={record[`${field}${language}`]}
          onChange={(text) => onChange({ [`${field}${language}`]: text })}
        />
      ))}
    </div>
  );
}

interface OrderedItemsProps<Item> {
  items: Item[];
  numbered: 'starterN' | 'pageRuleN';
  onChange(items: Item[]): void;
  /**
   * The change function merges into the item as it stood at this render, so fields that change
   * together belong in one call; a second call in the same event would start from the old item.
   */
  children(item: Item, change: (more: Partial<Item>) => void, index: number): ReactNode;
}

/** Each in a box of its own, to be moved and removed. */
export function OrderedItems<Item extends { id: string }>(props: OrderedItemsProps<Item>) {
  const { items, numbered, onChange, children } = props;
  const { sa } = useSupportAdminText();
  // The id as key keeps an item's inputs, and the cursor in them, with the item when it moves. An
  // index would tie them to the position.
  return items.map((item, index) => {
    // Numbers follow the position, not the item: once the first of three is removed, the former
    // second is called 1.
    const name = sa(numbered, { n: index + 1 });
    return (
      <fieldset key={item.id} className="supw-item" aria-label={name}>
        <div className="supw-item-head">
          <b>{name}</b>
          <MoveButtons
            {...{ name, index }}
            count={items.length}
            onMove={(step) => onChange(moveItem(items, index, step))}
          />
          <IconButton
            size="sm"
            icon={<X />}
            label={sa('itemAction', { action: sa('remove'), name })}
            onClick={() => onChange(items.toSpliced(index, 1))}
          />
        </div>
        {children(item, (more) => onChange(items.with(index, { ...item, ...more })), index)}
      </fieldset>
    );
  });
}

/** Leaving the field adds what stands in it, so that saving does not pass it over. */
export function DomainsField({
  value,
  onChange,
}: {
  value: string[];
  onChange(domains: string[]): void;
}) {
  const { sa } = useSupportAdminText();
  // Text and refusal share one state so that typing again clears the refusal in the same update.
  const [{ typed, isRefused }, setEntry] = useState({ typed: '', isRefused: false });

  // Runs on blur, on Enter and on the button. Clicking the button blurs the field first, so this
  // can run twice for one entry; after a success the second run finds no text and stops at the
  // first line.
  function add() {
    if (!typed.trim()) return;
    const domain = normalizeDomain(typed);
    // A refused entry stays in the box to be corrected, and the list is left alone.
    if (!isDomain(domain)) return setEntry({ typed, isRefused: true });
    // Comparing after normalising drops a domain that is already listed, however it was typed. The
    // list below uses the name as its key and for removal, so names must be unique.
    onChange([...new Set([...value, domain])]);
    setEntry({ typed: '', isRefused: false });
  }

  return (
    <div ref={keepFocusInList} className="sups-field">
      <div className="sups-removable">
        <TextField
          label={sa('allowedDomains')}
          dir="ltr"
          placeholder="www.example.com"
          aria-invalid={isRefused}
          value={typed}
          onChange={(text) => setEntry({ typed: text, isRefused: false })}
          onBlur={add}
          onKeyDown={({ key }) => key === 'Enter' && add()}
        />
        <SecondaryButton onClick={add}>{sa('add')}</SecondaryButton>
      </div>
      <FieldProblem message={isRefused && sa('domainInvalid')} />
      <small className="app-note">{sa('allowedDomainsHint')}</small>
      {value.map((name) => (
        <span key={name} className="sups-inline">
          <code dir="ltr">{name}</code>
          <IconButton
            size="sm"
            icon={<X />}
            label={sa('itemAction', { action: sa('remove'), name })}
            onClick={() => onChange(value.filter((domain) => domain !== name))}
          />
        </span>
      ))}
    </div>
  );
}
