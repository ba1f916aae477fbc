/*
 * Shows a customer's contacts and, for those who may edit, the tools to add, change, remove or
 * make one primary. Adding and editing go through a dialog and end in `onSaved`; the two direct
 * actions go through one runner and end in `onChanged`. The card keeps no copy of the contacts: it
 * draws from the given view and relies on the parent to reload it.
 */
import { Mail, Pencil, Phone, Plus, Star, Trash2, UserRound } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useCustomerApi, useCustomersRunner } from '#business/customers/customer-hooks.ts';
import { dialLink } from '#business/customers/customer-rules.ts';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { Dotted, ListCard, Problem } from '#business/customers/parts.tsx';
import type { CustomerContact, CustomerCrmView } from '#contracts/customers/customers.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { CardLink } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { ContactDialog } from './contact-dialog.tsx';

interface ContactsCardProps {
  view: CustomerCrmView;
  canEdit: boolean;
  /** After the dialog has saved. */
  onSaved(): void;
  /** After a contact was made primary or removed. */
  onChanged(): void;
}

export function ContactsCard({ view, canEdit, onSaved, onChanged }: ContactsCardProps) {
  const { customer, contacts, contactsHidden } = view;
  const { c } = useCustomersText();
  const api = useCustomerApi();
  // Shared by both direct actions, so while one is running the star and bin buttons of all rows
  // are disabled. Its failure appears once, below the list.
  const runner = useCustomersRunner(onChanged);
  const confirm = useConfirm();
  // The wrapper object tells three states apart: null is closed, `{ contact: null }` adds a new
  // contact, and a filled contact edits that one.
  const [editing, setEditing] = useState<{ contact: CustomerContact | null } | null>(null);

  // Sends just the flag and the version the row was drawn with, leaving the other fields out of
  // the request.
  function makePrimary({ id, version }: CustomerContact) {
    runner.run(() => api.updateContact(id, { version, isPrimary: true }));
  }

  // Nothing is sent until the question is confirmed. The name is put into the text so the user can
  // see which contact is meant.
  function remove({ id, name }: CustomerContact) {
    const lead = c('removeContactConfirm', { name });
    confirm.ask(
      { title: c('removeContact'), lead, confirm: c('removeContact'), danger: true },
      () => runner.run(() => api.removeContact(id)),
    );
  }

  // The primary contact has no star button, as it already holds that place. The labels are alike
  // in every row, so `aria-description` adds the contact's name to tell them apart for screen
  // readers.
  const rows = contacts.map((contact) => (
    <ContactRow key={contact.id} contact={contact}>
      {canEdit && (
        <>
          {!contact.is_primary && (
            <IconButton
              size="sm"
              label={c('makePrimary')}
              aria-description={contact.name}
              icon={<Star />}
              disabled={runner.busy}
              onClick={() => makePrimary(contact)}
            />
          )}
          <IconButton
            size="sm"
            label={c('editContact')}
            aria-description={contact.name}
            icon={<Pencil />}
            onClick={() => setEditing({ contact })}
          />
          <IconButton
            size="sm"
            label={c('removeContact')}
            aria-description={contact.name}
            icon={<Trash2 />}
            disabled={runner.busy}
            onClick={() => remove(contact)}
          />
        </>
      )}
    </ContactRow>
  ));
  const add = (
    <CardLink onClick={() => setEditing({ contact: null })}>
      <Plus /> {c('addContact')}
    </CardLink>
  );
  // Hidden contacts get their own text instead of "none yet", and no add button. The edited
  // contact is looked up again by id in the current list, so after a reload the dialog receives
  // the newer data; if it is no longer listed, the one first clicked is kept. For a new contact
  // nothing matches and null is passed on.
  return (
    <ListCard
      title={c('contacts')}
      action={canEdit && !contactsHidden && add}
      empty={c(contactsHidden ? 'contactsHidden' : 'noContacts')}
      rows={rows}
    >
      <Problem of={runner} />
      {confirm.dialog}
      {editing && (
        <ContactDialog
          customerId={customer.id}
          listed={contacts}
          contact={contacts.find(({ id }) => id === editing.contact?.id) ?? editing.contact}
          onClose={() => setEditing(null)}
          onSaved={onSaved}
        />
      )}
    </ListCard>
  );
}

function ContactRow({ contact, children }: { contact: CustomerContact; children: ReactNode }) {
  const { c } = useCustomersText();
  const { name, title, email, phone, preferred_channel, is_primary } = contact;
  // Decides where the number appears: with a dial link it is a phone icon among the tools, without
  // one it is plain text in the note line. It is never shown in both places.
  const dialled = phone ? dialLink(phone) : undefined;
  return (
    <li className="cu-contact">
      <UserRound />
      <span className="app-list-entry">
        <b>
          <bdi>{name}</bdi> {is_primary && <Chip tone="success">{c('primary')}</Chip>}
        </b>
        <small className="app-note">
          <Dotted parts={[title, c(`ch_${preferred_channel}`), !dialled && phone]} />
        </small>
      </span>
      <span className="cu-contact-tools">
        {email && (
          <a href={`mailto:${email}`} title={email} aria-label={`${c('email')} ${email}`}>
            <Mail />
          </a>
        )}
        {phone && dialled && (
          <a href={dialled} title={isolateText(phone)} aria-label={`${c('phone')} ${phone}`}>
            <Phone />
          </a>
        )}
        {children}
      </span>
    </li>
  );
}
