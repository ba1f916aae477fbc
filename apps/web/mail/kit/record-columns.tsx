/*
 * Builds the table columns that lists of mail records have in common, with labels and dates in the
 * reader's language. `name` and `time` are functions, as they need a section or a field; the
 * others are ready to use. Each column's type asks only for the fields it reads, so tables of
 * different records can combine them.
 */
import { Link } from 'react-router';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { formatMediumDate, formatWorkDateTime } from '#rules/texts/formats.ts';
import { MailStatusChip } from './status-chip.tsx';

/** Columns that tables of different records share. */
export function useRecordColumns() {
  const { t, language } = useMailText();
  const mailPath = useMailPath();

  /** The name opens the record, whose page lies below `section`, such as "forms". */
  const name = (section: string): TableColumn<{ id: string; name: string }> => ({
    key: 'name',
    label: t('name'),
    className: 'app-td-title',
    // Encoding keeps an id with a slash in it to one segment of the path.
    render: (record) => (
      <Link to={mailPath(`${section}/${encodeURIComponent(record.id)}`)}>
        <bdi>{record.name}</bdi>
      </Link>
    ),
  });
  /** For lists that lead nowhere. */
  const email: TableColumn<{ email: string }> = {
    key: 'email',
    label: t('email'),
    className: 'app-td-title',
    // An address reads from left to right on an Arabic page too.
    render: (record) => <bdi dir="ltr">{record.email}</bdi>,
  };
  const status: TableColumn<{ status: string }> = {
    key: 'status',
    label: t('status'),
    render: (record) => <MailStatusChip value={record.status} />,
  };
  const created: TableColumn<{ createdAt: string }> = {
    key: 'created',
    label: t('created'),
    className: 'app-td-muted',
    render: ({ createdAt }) => formatMediumDate(createdAt, language),
  };
  // `key` names both the column and the field it reads, and the type ties the two together: the
  // record's field may be a string, null or absent.
  const time = <Key extends string>(
    key: Key,
    label: string,
  ): TableColumn<{ [key in Key]?: string | null }> => ({
    key,
    label,
    className: 'app-td-muted',
    render: (record) => formatWorkDateTime(record[key], language),
  });
  return { name, email, status, created, time };
}
