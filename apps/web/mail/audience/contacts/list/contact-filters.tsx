/*
 * Keeps the filters of the contact list and shows the inputs for them. useContactFilters joins the
 * search with the address filters, checks them against the known values and derives both the query
 * and a key for it. ContactFilters draws what the hook returns and reports each change back to it,
 * so the two share one state.
 */
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import {
  CONTACT_SORTS,
  CONTACT_STATUSES,
  type ContactSort,
  type ContactStatus,
} from '#contracts/mail/audience/contacts.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { mailStatusKey } from '#mail/mail-texts.ts';

/**
 * An empty text means "no filter". The sort has no empty state: its default also stands in for an
 * unknown value.
 */
const NO_FILTERS = { status: '', listId: '', tag: '', sort: 'created_desc' } as const;

/** `query` is what the service is asked, without what is empty. */
export function useContactFilters() {
  const search = useMailSearch();
  const [address, change] = useAddressFilters(NO_FILTERS);
  const { listId } = address;
  // The address holds plain texts, so a status that is not in CONTACT_STATUSES is treated as no
  // filter instead of being sent.
  const status: ContactStatus | '' = CONTACT_STATUSES.find((one) => one === address.status) ?? '';
  const sort = CONTACT_SORTS.find((one) => one === address.sort) ?? NO_FILTERS.sort;
  // The query gets the trimmed tag, while `chosen` keeps it as typed: with 'new ' in the input the
  // service is asked for 'new', and the member can go on to write 'new customers'.
  const tag = address.tag.trim();
  const query = {
    ...(search.query && { q: search.query }),
    ...(status && { status }),
    ...(listId && { listId }),
    ...(tag && { tag }),
    sort,
  };
  // The typed text counts as well as the search that is in force, so the filters are set as soon
  // as somebody types. The sort is left out, as it hides no contact.
  const isSet = [search.text, search.query, status, listId, tag].some(Boolean);
  // The query is a new object on every render. The key is its text, which stays equal while the
  // filters do, so it can serve as a dependency.
  return {
    search,
    chosen: { ...address, status, sort },
    change,
    query,
    isSet,
    key: JSON.stringify(query),
  };
}

interface ContactFiltersProps {
  filters: ReturnType<typeof useContactFilters>;
  lists: readonly ContactList[];
}

export function ContactFilters({ filters, lists }: ContactFiltersProps) {
  const { t } = useContactText();
  const { search, chosen, change } = filters;
  return (
    <MailSearch search={search} placeholder={t('searchContacts')}>
      <Select<ContactStatus | ''>
        label={t('status')}
        value={chosen.status}
        onChange={(status) => change({ status })}
        options={CONTACT_STATUSES.map((value) => ({ value, label: t(mailStatusKey(value)) }))}
        placeholder={t('allStatuses')}
      />
      <Select
        label={t('filterList')}
        value={chosen.listId}
        onChange={(listId) => change({ listId })}
        options={lists.map(({ id, name }) => ({ value: id, label: name }))}
        placeholder={t('allLists')}
      />
      <TextInput
        aria-label={t('filterTag')}
        placeholder={t('filterTag')}
        value={chosen.tag}
        onChange={(tag) => change({ tag })}
      />
      <Select<ContactSort>
        label={t('sort')}
        value={chosen.sort}
        onChange={(sort) => change({ sort })}
        options={CONTACT_SORTS.map((value) => ({ value, label: t(`sort_${value}`) }))}
      />
    </MailSearch>
  );
}
