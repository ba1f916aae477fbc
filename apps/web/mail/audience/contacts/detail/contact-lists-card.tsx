/*
 * Shows the lists a contact is on and those they left, and lets permitted users remove them from a
 * list or add them to another. What is shown comes from the contact passed in, and each request
 * ends by asking the parent to load it again. The card itself remembers only which list is chosen.
 * Adding someone back to a list they left needs a confirmation first, and the request then says
 * that it was asked for.
 */
import { useState } from 'react';
import { Link } from 'react-router';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { isolateText } from '#rules/texts/bidi.ts';

interface ContactListsCardProps {
  contact: Contact;
  lists: readonly ContactList[];
  onChanged(): void;
}

export function ContactListsCard({ contact, lists, onChanged }: ContactListsCardProps) {
  const { t } = useContactText();
  const api = useContactsApi();
  const mailPath = useMailPath();
  const mayChange = useMay()('marketing.update');
  // An empty string means that no list is chosen, and it keeps the add button disabled.
  const [listId, setListId] = useState('');
  const { run, busy, error } = useAction();
  const joined = contact.lists ?? [];
  // Offers only lists the contact isn't on yet: with lists a, b and c and the contact on b, the
  // select shows a and c.
  const others = lists.filter(({ id }) => joined.every((list) => list.id !== id));
  // The join and leave calls take several contacts, so the one shown here is wrapped in an array.
  const contactIds = [contact.id];
  const left = contact.reach?.leftLists ?? [];
  const { ask, dialog } = useConfirm();
  /** Somebody else may have changed the lists, so they are loaded again after a failure too. */
  const change = (send: () => Promise<unknown>) => run(() => send().finally(onChanged));
  // Spreading false adds nothing, so a plain join sends contactIds alone, and only a confirmed one
  // carries askedFor: true.
  const join = (askedFor = false) =>
    change(() => api.joinList(listId, { contactIds, ...(askedFor && { askedFor }) }));
  return (
    <Card title={t('navLists')}>
      {joined.length === 0 && <p className="app-note">{t('noListsForContact')}</p>}
      <ul className="mail-rows">
        {joined.map(({ id, name }) => (
          <li key={id}>
            <Link to={mailPath(`lists/${encodeURIComponent(id)}`)}>
              <bdi>{name}</bdi>
            </Link>
            {mayChange && (
              <SecondaryButton
                size="sm"
                aria-label={`${t('removeFromList')}: ${name}`}
                disabled={busy}
                onClick={() => change(() => api.leaveList(id, { contactIds }))}
              >
                {t('removeFromList')}
              </SecondaryButton>
            )}
          </li>
        ))}
      </ul>
      {left.length > 0 && (
        <p className="app-note">
          {t('leftLists', { lists: left.map(({ name }) => isolateText(name)).join(' · ') })}
        </p>
      )}
      {mayChange && (
        <div className="mail-joining">
          <Select
            label={t('addToList')}
            value={listId}
            onChange={setListId}
            options={others.map(({ id, name }) => ({ value: id, label: name }))}
            placeholder={t('chooseList')}
          />
          <SecondaryButton
            disabled={busy || !listId}
            onClick={() => {
              // Empties the select at once, even if the question below is then cancelled. The join
              // still gets the right list, because this handler and the functions it calls keep
              // the listId of the render they were made in.
              setListId('');
              // A list the contact never left is joined straight away; with no left lists, every
              // is true. Otherwise the join waits for the dialog.
              if (left.every(({ id }) => id !== listId)) return void join();
              ask({ title: t('leftListConfirm'), confirm: t('addAgain') }, () => void join(true));
            }}
          >
            {t('addToList')}
          </SecondaryButton>
        </div>
      )}
      <InlineError error={error} />
      {dialog}
    </Card>
  );
}
