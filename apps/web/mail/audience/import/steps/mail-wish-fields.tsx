/*
 * Asks who in the file wants marketing mail and, where a column tells it, what each answer in that
 * column means. No state is held here: each change leaves through onChange as a whole MailWish and
 * comes back as value. The last line counts the rows that want mail, or says that something is
 * still missing.
 */
import { ANSWER_MEANINGS, type ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';
import {
  answersOf,
  decided,
  type MailWish,
  rowsThatWant,
  wishByColumn,
} from '#mail/audience/import/mail-wish.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';

const WHO = ['wants', 'declines', 'column', 'silent'] as const;

interface MailWishFieldsProps {
  job: ImportJob;
  columns: readonly string[];
  value: MailWish;
  onChange(value: MailWish): void;
}

export function MailWishFields({ job, columns, value, onChange }: MailWishFieldsProps) {
  const { t, language } = useImportText();
  const { who, column, meanings } = value;
  // Stays undefined until one of the plain choices is made, or a column is chosen and each of its
  // answers has a meaning.
  const said = decided(value);
  const count = (number: number) => formatMailNumber(number, language);
  // The place of an answer ties its row to the entry of meanings at the same index, so rows must
  // keep the order of answersOf. Only answers of kind text show their own words; the others get a
  // translated label.
  const rows = answersOf(job, column).map(({ kind, text = '', ...answer }, place) => ({
    ...answer,
    id: `${place}`,
    place,
    label: kind === 'text' ? text : t(`importAnswer_${kind}`),
  }));
  // Switching who keeps column and meanings, so a return to "column" finds the earlier choices.
  // Choosing a column replaces the meanings with those that wishByColumn suggests.
  return (
    <>
      <RadioGroup<MailWish['who']>
        label={t('importWish')}
        options={WHO.map((one) => ({ value: one, label: t(`importWish_${one}`) }))}
        value={who}
        onChange={(chosen) => onChange({ ...value, who: chosen })}
      />
      {who === 'column' && (
        <Field label={t('importColumn')}>
          <Select
            value={column}
            onChange={(chosen) => onChange(wishByColumn(job, chosen))}
            options={columns.map((one) => ({ value: one, label: one }))}
            placeholder={t('importChooseColumn')}
          />
        </Field>
      )}
      {who === 'column' && column && (
        <DataTable
          label={t('importAnswer')}
          rows={rows}
          columns={[
            {
              key: 'answer',
              label: t('importAnswer'),
              className: 'app-td-title',
              // An answer may run right to left, and bdi keeps it from reordering what stands
              // around it.
              render: ({ label }) => <bdi>{label}</bdi>,
            },
            {
              key: 'count',
              label: t('importTotal_rows'),
              className: 'app-td-muted',
              render: (answer) => count(answer.count),
            },
            {
              key: 'meaning',
              label: t('importMeaning'),
              // The method with returns a copy: place 1 set to "left" turns ["wants", ""] into
              // ["wants", "left"] and leaves value untouched. It throws for an index out of range,
              // so meanings needs an entry for each answer, as wishByColumn provides.
              render: ({ label, place }) => (
                <Select
                  size="sm"
                  label={`${t('importMeaning')}: ${label}`}
                  value={meanings[place] ?? ''}
                  onChange={(meaning) =>
                    onChange({ ...value, meanings: meanings.with(place, meaning) })
                  }
                  options={ANSWER_MEANINGS.map((one) => ({
                    value: one,
                    label: t(`importMeaning_${one}`),
                  }))}
                  placeholder={t('importChooseMeaning')}
                />
              ),
            },
          ]}
        />
      )}
      <p className="app-note" role="status">
        {said
          ? t('importWanted', {
              wanted: count(rowsThatWant(job, said)),
              all: count(job.totalRows ?? 0),
            })
          : t('importWishMissing')}
      </p>
    </>
  );
}
