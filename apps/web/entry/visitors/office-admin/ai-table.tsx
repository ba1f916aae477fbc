/*
 * Lists the AI receptionists of the office and edits one at a time in a dialog. The desk data
 * given to the tab supplies the rows, the queues to choose from and the world whose rooms and
 * zones can be picked as an area. A row opens the dialog with a versioned form over its fields,
 * and saving sends those fields with the version through the visitors API.
 */
import { Bot } from 'lucide-react';
import type { AiDeskRow } from '#contracts/visitors/office-admin.ts';
import { AI_DESK_SERVICES } from '#contracts/visitors/vocabulary.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { CountInput } from '#entry/visitors/kit/form-parts.tsx';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { usePlaces } from '#entry/visitors/kit/world-snapshot.ts';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import { DeskDialog, DeskTable, type DeskTabProps, mark } from './desk-parts.tsx';
import { Switches } from './switches.tsx';

/**
 * `as const` keeps the exact text keys, so `t` can check them.
 */
const AI_SERVICE_LABELS = {
  reception: 'serviceReception',
  sales: 'serviceSales',
  support: 'serviceSupport',
  general: 'serviceGeneral',
} as const;

/**
 * The keys are fields of the form's values, the values are the text keys of their labels.
 */
const SWITCHES = { visible: 'aiVisible', voice: 'voice', text: 'text' } as const;

/**
 * The table needs an `id`, and the agent's id serves as one.
 */
type Row = AiDeskRow & { id: string };

export function AiReceptionistTable({ data, reload }: DeskTabProps) {
  const { t } = useOfficeAdminText();
  return (
    <>
      <p className="app-note">{t('knowledgeNote')}</p>
      <DeskTable
        label={t('tabAi')}
        icon={<Bot />}
        rows={data.ai.map((row) => ({ ...row, id: row.agentId }))}
        columns={useAiColumns()}
        dialog={(row, onClose) => <AiReceptionistDialog {...{ row, data, reload, onClose }} />}
      />
    </>
  );
}

/**
 * Called while the table renders, not in a callback, because it reads texts through a hook.
 */
function useAiColumns(): TableColumn<Row>[] {
  const { t } = useOfficeAdminText();
  return [
    {
      key: 'name',
      label: t('ai'),
      className: 'app-td-title',
      render: ({ name }) => <bdi>{name}</bdi>,
    },
    {
      key: 'visible',
      label: t('aiVisible'),
      // Being disabled outranks being visible: a row with `enabled` false shows the disabled chip
      // even when `visible` is true.
      render: ({ enabled, visible }) =>
        enabled ? (
          <Chip dot tone={visible ? 'success' : 'muted'}>
            {mark(visible)}
          </Chip>
        ) : (
          <Chip>{t('disabledAi')}</Chip>
        ),
    },
    { key: 'service', label: t('service'), render: ({ service }) => t(AI_SERVICE_LABELS[service]) },
    { key: 'voice', label: t('voice'), render: ({ voice }) => mark(voice) },
    {
      key: 'desk',
      label: t('desk'),
      // The desk is told by the id of its entity, set left to right; without one a text says so.
      render: ({ desk }) => (desk ? <bdi dir="ltr">{desk.deskEntityId}</bdi> : t('noDeskAi')),
    },
  ];
}

function AiReceptionistDialog({
  row,
  data,
  reload,
  onClose,
}: DeskTabProps & { row: Row; onClose(): void }) {
  const { t } = useOfficeAdminText();
  const visitors = useVisitorsApi();
  // Takes out what is not edited here, so that `loaded` holds only what the form keeps and sends.
  // `agentId` stays in it and tells the server whose settings are saved; the added `id` would only
  // repeat it.
  const { id: _id, enabled: _enabled, name, desk, version, ...loaded } = row;
  // A version of 0 is handed over as undefined, and `save` falls back to 0 when it gets no
  // version, so a row without a saved version sends 0. The draft is kept per row, so two
  // receptionists do not share one.
  const form = useVersionedForm({
    values: loaded,
    version: version || undefined,
    keptAs: `ai-desk/${row.id}`,
    loaded: data,
    reload,
    // The greeting is trimmed only on saving; trimming on each change would swallow the space
    // typed between two words.
    save: (values, seen = 0) =>
      visitors.savePublicAi({ ...values, greeting: values.greeting.trim(), version: seen }),
  });
  const { values, change } = form;
  // With no world chosen, or none loaded yet, there are no places, and the area select gets
  // undefined instead of an empty list.
  const { places } = usePlaces(data.settings.worldId);
  // The order of choices follows `AI_DESK_SERVICES`, not the table of labels.
  const services = AI_DESK_SERVICES.map((value) => ({ value, label: t(AI_SERVICE_LABELS[value]) }));
  // Rooms and zones share one select and one field, `areaId`, which stores the bare id without
  // saying which kind it is. A receptionist without a desk can still be edited; the note only
  // tells of it.
  return (
    <DeskDialog title={t('editAi', { name })} form={form} onClose={onClose}>
      {!desk && <p className="app-note">{t('noDeskAi')}</p>}
      <Switches labels={SWITCHES} values={values} change={change} />
      <div className="vs-field-row">
        <Field label={t('service')}>
          <Select
            options={services}
            value={values.service}
            onChange={(service) => change({ service })}
          />
        </Field>
        <RecordSelect
          label={t('area')}
          placeholder={t('anyArea')}
          options={places ? [...places.rooms, ...places.zones] : undefined}
          value={values.areaId}
          onChange={(areaId) => change({ areaId })}
        />
      </div>
      <Field label={t('greeting')}>
        <TextInput
          maxLength={300}
          value={values.greeting}
          onChange={(greeting) => change({ greeting })}
        />
      </Field>
      <div className="vs-field-row">
        <RecordSelect
          label={t('escalation')}
          placeholder={t('noQueue')}
          options={data.options.queues}
          value={values.escalationQueueId}
          onChange={(escalationQueueId) => change({ escalationQueueId })}
        />
        <CountInput
          label={t('dailyMinutes')}
          max={10_000}
          value={values.dailyVoiceMinutes}
          onChange={(dailyVoiceMinutes) => change({ dailyVoiceMinutes })}
        />
      </div>
    </DeskDialog>
  );
}
