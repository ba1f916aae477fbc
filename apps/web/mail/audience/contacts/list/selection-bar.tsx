/*
 * Connects the selection with the bulk bar and tells how the last bulk change went. The selected
 * ids come from the parent, and each change goes back to it as a new set; the last outcome is the
 * one state kept here. While something is selected the bulk bar shows, and once the selection is
 * empty the outcome takes its place.
 */
import { useState } from 'react';
import type { BulkOutcome } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { ContactBulkBar } from './contact-bulk-bar.tsx';

interface SelectionBarProps {
  /** All that are loaded. */
  contacts: readonly Contact[];
  /**
   * Undefined until it is known; the count is then left out, where 0 would be a number to show.
   */
  total: number | undefined;
  /** Also contacts that a filter hides now. */
  selected: ReadonlySet<string>;
  onSelect(selected: ReadonlySet<string>): void;
  lists: readonly ContactList[];
  onChanged(): void;
}

export function SelectionBar(props: SelectionBarProps) {
  const { contacts, total, selected, onSelect, lists, onChanged } = props;
  const { t, language } = useContactText();
  const mayChange = useMay()('marketing.update');
  // Kept here and not in the bulk bar, which is gone as soon as the selection is empty.
  const [changed, setChanged] = useState<BulkOutcome>();
  const ids = contacts.map(({ id }) => id);
  // `every` is true for an empty list, hence the check of the length. With a and b loaded and a, b
  // and c selected this is true, as c need not be loaded. Checking the box selects exactly the
  // loaded ids; clearing it empties the whole selection.
  const hasAll = ids.length > 0 && ids.every((id) => selected.has(id));
  const count = (number: number) => formatMailNumber(number, language);
  return (
    <>
      {changed && selected.size === 0 && (
        <p className="app-note mail-done" role="status">
          {t('bulkDone', { count: count(changed.affected) })}{' '}
          {!!changed.left && t('bulkLeft', { count: count(changed.left) })}
        </p>
      )}
      {mayChange && selected.size > 0 && (
        <ContactBulkBar
          contactIds={[...selected]}
          lists={lists}
          onClear={() => onSelect(new Set())}
          onDone={(outcome) => {
            // The outcome is stored before the parent is told, which then empties the selection
            // and so makes the message visible.
            setChanged(outcome);
            onChanged();
          }}
        />
      )}
      {(ids.length > 0 || Boolean(total)) && (
        <div className="mail-selection">
          {mayChange && (
            <CheckField
              label={t('selectAll')}
              checked={hasAll}
              onChange={(isChecked) => onSelect(new Set(isChecked ? ids : []))}
            />
          )}
          {typeof total === 'number' && (
            <span className="app-note">{t('contactsTotal', { count: count(total) })}</span>
          )}
        </div>
      )}
    </>
  );
}
