/*
 * Applies one bulk action to the selected contacts. The chosen action decides which further input
 * appears, whether the button is ready and whether a question comes first. Both ways end in apply,
 * which sends the ids with just the detail that the action needs and passes the outcome to onDone.
 * The selection itself belongs to the parent, which is asked to empty it through onClear.
 */
import { useState } from 'react';
import type { BulkOutcome } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { BULK_ACTIONS, type BulkAction } from '#contracts/mail/audience/contacts.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';

interface ContactBulkBarProps {
  contactIds: string[];
  lists: readonly ContactList[];
  /**
   * Called with the outcome of the request; an error is shown in the bar instead.
   */
  onDone(outcome: BulkOutcome): void;
  onClear(): void;
}

export function ContactBulkBar({ contactIds, lists, onDone, onClear }: ContactBulkBarProps) {
  const { t, language } = useContactText();
  const api = useContactsApi();
  const mayArchive = useMay()('marketing.delete');
  const { run, busy, error } = useAction();
  const { ask, dialog } = useConfirm();
  useFocusReturn();
  // The action, the list and the tag are separate states, so a list or tag once chosen is still
  // there after switching to another action and back.
  const [action, setAction] = useState<BulkAction>('add_to_list');
  const [listId, setListId] = useState('');
  const [tag, setTag] = useState('');
  // The ending of the action's name decides: 'add_to_list' ends in '_list' and therefore asks for
  // a list. A new action that needs a list or a tag has to keep to these endings, or its input
  // does not appear and its detail is not sent.
  const needsList = action.endsWith('_list');
  const needsTag = action.endsWith('_tag');
  // An input counts only if the action needs it. A tag of nothing but spaces is not ready, since
  // it would be empty after the trim in apply.
  const isReady = (!needsList || listId) && (!needsTag || tag.trim());
  const count = formatMailNumber(contactIds.length, language);

  function apply() {
    // A list chosen earlier stays in the state after a switch to a tag action, so the detail is
    // built from what is needed now. Spreading false adds nothing.
    const detail = { ...(needsList && { listId }), ...(needsTag && { tag: tag.trim() }) };
    const change = { contactIds, action, ...detail };
    const send = () => api.change(change);
    void run(send, { onDone });
  }
  // Archiving needs the right to delete, so it is not even offered without it.
  const offered = BULK_ACTIONS.filter((value) => value !== 'archive' || mayArchive);
  const title = `${t(`bulk_${action}`)}: ${t('selectedCount', { count })}`;
  // Neither can be taken back for many at once.
  const asksFirst = action === 'archive' || action === 'unsubscribe';
  const lead = action === 'unsubscribe' && { lead: t('bulkUnsubscribeLead') };
  // The question gets apply as its callback, so nothing is sent until it is called. For 'archive'
  // lead is false, and the question has a title but no further text.
  const askFirst = () => ask({ title, ...lead, confirm: t(`bulk_${action}`), danger: true }, apply);
  return (
    <div className="mail-bulk">
      <strong>{t('selectedCount', { count })}</strong>
      <Select
        label={t('bulkActions')}
        value={action}
        onChange={setAction}
        options={offered.map((value) => ({ value, label: t(`bulk_${value}`) }))}
      />
      {needsList && (
        <Select
          label={t('chooseList')}
          value={listId}
          onChange={setListId}
          options={lists.map(({ id, name }) => ({ value: id, label: name }))}
          placeholder={t('chooseList')}
        />
      )}
      {needsTag && (
        <TextInput
          aria-label={t('tag')}
          placeholder={t('tag')}
          maxLength={CONTACT_LENGTHS.tag}
          value={tag}
          onChange={setTag}
        />
      )}
      <PrimaryButton disabled={busy || !isReady} onClick={asksFirst ? askFirst : apply}>
        {t('apply')}
      </PrimaryButton>
      <SecondaryButton onClick={onClear}>{t('clearSelection')}</SecondaryButton>
      <InlineError error={error} />
      {dialog}
    </div>
  );
}
