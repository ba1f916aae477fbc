/*
 * Lists the file's columns with samples and lets the member choose what each one becomes. The
 * mapping belongs to the parent: a choice goes out through onChange as a new mapping, and the
 * table shows what comes back. Confirming is possible only once hasOneEmail accepts the mapping;
 * until then a warning stands above the button.
 */
import { IMPORT_TARGETS, type ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { hasOneEmail, type Mapping, samplesOf } from '#mail/audience/import/chosen-mapping.ts';
import { useImportText } from '#mail/audience/import/import-texts.ts';

interface MappingStepProps {
  job: ImportJob;
  attributes: readonly ContactAttribute[];
  mapping: Mapping;
  onChange(mapping: Mapping): void;
  onConfirm(): void;
}

export function MappingStep(props: MappingStepProps) {
  const { job, attributes, mapping, onChange, onConfirm } = props;
  const { t } = useImportText();
  // The prefix keeps a contact's own attributes apart from the fixed targets: a key "city" becomes
  // "attr:city".
  const targets = [
    ...IMPORT_TARGETS.map((value) => ({ value, label: t(`importTarget_${value}`) })),
    ...attributes.map(({ key, name }) => ({ value: `attr:${key}` as const, label: name })),
  ];
  const isReady = hasOneEmail(mapping);
  // A column's name is both the row's id and the key in mapping, so this relies on names being
  // distinct. Samples are found by the column's place instead.
  return (
    <>
      <DataTable
        label={t('importStep_map')}
        rows={job.columns.map((id, place) => ({ id, samples: samplesOf(job, place) }))}
        columns={[
          {
            key: 'column',
            label: t('importColumn'),
            className: 'app-td-title',
            render: ({ id }) => <bdi>{id}</bdi>,
          },
          {
            key: 'samples',
            label: t('importSample'),
            className: 'app-td-muted',
            render: ({ samples }) => <bdi>{samples}</bdi>,
          },
          {
            key: 'target',
            label: t('importTarget'),
            // A column without an entry shows as "skip", but nothing is written to mapping until
            // the member chooses. The spread keeps the choices for all other columns.
            render: ({ id }) => (
              <Select
                size="sm"
                label={`${t('importTarget')}: ${id}`}
                value={mapping[id] ?? 'skip'}
                onChange={(target) => onChange({ ...mapping, [id]: target })}
                options={targets}
              />
            ),
          },
        ]}
      />
      {!isReady && <Callout tone="warning">{t('importNeedsEmail')}</Callout>}
      <div className="mail-buttons">
        <PrimaryButton disabled={!isReady} onClick={onConfirm}>
          {t('importConfirmMapping')}
        </PrimaryButton>
      </div>
    </>
  );
}
