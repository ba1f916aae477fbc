/*
 * Defines the columns for tables of contacts and the small parts that draw their cells.
 * useContactColumns puts the full set in order, taking the e-mail, name and status columns from
 * usePersonColumns, which other lists of people can use too. Texts that members or contacts wrote
 * are wrapped in bdi, so that their direction does not disturb the text around them.
 */
import { Link } from 'react-router';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { PersonStatus } from '#mail/audience/contacts/person-status.tsx';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { useMailPath } from '#mail/mail-links.ts';

export function useContactColumns(): TableColumn<Contact>[] {
  const { t } = useContactText();
  const { email, name, status } = usePersonColumns();
  const { created } = useRecordColumns();
  return [
    email,
    name,
    { key: 'company', label: t('company'), render: ({ company }) => <bdi>{company || '—'}</bdi> },
    status,
    { key: 'tags', label: t('tags'), render: ({ tags }) => <TagChips tags={tags} /> },
    created,
  ];
}

/**
 * Just the fields the shared columns read, so a list can use them without having whole contacts.
 */
type Person = Pick<Contact, 'id' | 'email' | 'firstName' | 'lastName' | 'status' | 'pendingReason'>;

/** What every list of people tells of them. */
export function usePersonColumns(): Record<'email' | 'name' | 'status', TableColumn<Person>> {
  const { t } = useContactText();
  const mailPath = useMailPath();
  return {
    email: {
      key: 'email',
      label: t('email'),
      className: 'app-td-title',
      // The row may have a click handler of its own, as in the contacts table, where the click
      // would otherwise open the contact a second time. The address is always laid out from left
      // to right.
      render: ({ id, email }) => (
        <Link
          to={mailPath(`contacts/${encodeURIComponent(id)}`)}
          onClick={(event) => event.stopPropagation()}
        >
          <bdi dir="ltr">{email}</bdi>
        </Link>
      ),
    },
    name: {
      key: 'name',
      label: t('name'),
      render: (person) => <bdi>{nameOf(person) || '—'}</bdi>,
    },
    status: {
      key: 'status',
      label: t('status'),
      render: (person) => <PersonStatus person={person} />,
    },
  };
}

/**
 * The trim removes the space that is left when one name is missing: 'Ann' and '' give 'Ann'. With
 * neither name the result is '', which the name column shows as a dash.
 */
export function nameOf({ firstName, lastName }: Pick<Contact, 'firstName' | 'lastName'>): string {
  return `${firstName} ${lastName}`.trim();
}

/**
 * The tag itself is the React key, so a tag should occur once in the list.
 */
export function TagChips({ tags }: { tags: readonly string[] }) {
  if (tags.length === 0) return '—';
  return (
    <span className="mail-chips">
      {tags.map((tag) => (
        <Chip key={tag}>
          <bdi>{tag}</bdi>
        </Chip>
      ))}
    </span>
  );
}
