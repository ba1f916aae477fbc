/*
 * Searches the contacts and lets one be chosen whose values fill a preview or a test mail. The
 * parent holds only the id, while this component remembers the whole contact so that it can still
 * be listed when the search no longer finds it.
 */
import { useState } from 'react';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { useDialogText } from './dialog-texts.ts';

const MOST_FOUND = '20';

interface SampleContactPickerProps {
  /** Empty for none. */
  value: string;
  onChange(contactId: string): void;
}

/** Whose values fill the tags of a mail that is only looked at. */
export function SampleContactPicker({ value, onChange }: SampleContactPickerProps) {
  const { t } = useDialogText();
  const [search, setSearch] = useState('');
  const api = useContactsApi();
  // An empty search sends no q.
  const { data } = useResource(
    () => api.contacts({ limit: MOST_FOUND, ...(search && { q: search }) }),
    [api, search],
  );
  // Data may be absent, for instance before the first answer, and the list is then empty.
  const found = data?.items ?? [];
  const [chosen, setChosen] = useState<Contact>();
  // What was chosen stays on offer while somebody else is looked for.
  const isMissing = value && chosen?.id === value && !found.some(({ id }) => id === value);
  // With Sam chosen and a search that finds only Kim, the options are Sam and Kim. Once Sam is
  // among those found, he is not added a second time.
  const offered = isMissing ? [chosen, ...found] : found;

  function choose(id: string) {
    // Choosing the placeholder matches no contact, so the remembered one is cleared too.
    setChosen(offered.find((contact) => contact.id === id));
    onChange(id);
  }

  return (
    <FieldGroup label={t('bPreviewSampleContact')}>
      <div className="mail-sample-contact">
        <SearchInput
          label={t('bPreviewSearchContacts')}
          placeholder={t('bPreviewSearchContacts')}
          value={search}
          onChange={setSearch}
        />
        <Select
          label={t('bPreviewSampleContact')}
          value={value}
          onChange={choose}
          placeholder={t('bPreviewNoContact')}
          options={offered.map((contact) => ({ value: contact.id, label: contactLabel(contact) }))}
        />
      </div>
    </FieldGroup>
  );
}

function contactLabel({ firstName, lastName, email }: Contact): string {
  // A first name alone gives "Sam · " and the email, with no stray blank; without both names the
  // email takes their place.
  return `${[firstName, lastName].filter(Boolean).join(' ') || email} · ${email}`;
}
