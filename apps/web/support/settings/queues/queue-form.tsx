/*
 * Edits one support queue, new or stored, in a drawer. useQueueForm builds the form state from the
 * starting values, the field checks and the request body, and QueueForm passes that one form
 * object to its sections. Simple inputs are bound by spreading field(name); controls with their
 * own shape, such as the switch, the mode and the members, send a patch through change. The AI
 * employees are shown but are not part of the values, so saving the queue does not change them.
 */
import {
  ROUTING_MODES,
  type RoutingMode,
  type SupportQueue,
} from '#contracts/support/desk-setup.ts';
import type { QueueValues } from '#contracts/support/setup-calls.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { labelOf } from '#core/administration/label-maps.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { NumberField, SettingsSwitch } from '#support/settings/kit/fields.tsx';
import { DescriptionField, NameField } from '#support/settings/kit/records/name-fields.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  startingValues,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import { type SettingsLookups, useCompanyTeams } from '#support/settings/kit/settings-lookups.ts';
import { useFieldProblems } from '#support/settings/kit/use-field-problems.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { QueueAiEmployees, QueuePeople } from './queue-recipients.tsx';
import { hasNoRecipient, MODE_LABELS } from './queue-rules.ts';

/**
 * A new queue starts with these values, and fields left alone are sent as they stand here. The
 * null ids are valid choices: the form shows a null defaultSlaId as the company default and null
 * businessHoursId as always open.
 */
const NEW_QUEUE: QueueValues = {
  name: '',
  description: '',
  inboxId: null,
  teamId: null,
  defaultSlaId: null,
  businessHoursId: null,
  routingMode: 'least_busy',
  capacityPerAgent: 5,
  routingPriority: 100,
  isDefault: false,
  members: [],
};

interface QueueFormProps extends RecordFormProps<SupportQueue> {
  lookups: SettingsLookups;
  /** Null while they are not known. */
  aiEmployees: readonly SupportAgent[] | null;
}

interface SectionProps {
  /**
   * Taken from the hook itself, so the sections follow when the form gains or loses a value.
   */
  form: ReturnType<typeof useQueueForm>;
}

export function QueueForm({ lookups, aiEmployees, ...props }: QueueFormProps) {
  const { sa } = useSupportAdminText();
  const form = useQueueForm(props);
  const { values, field, change } = form;
  // The recipient warning reads the edited members, not the stored ones, so it goes away as soon
  // as a person is picked. It is advice only: problemsOf has no entry for members. A new queue
  // with known AI employees starts with an empty list of them and therefore with the warning;
  // while they are null it stays hidden.
  return (
    <RecordDrawer size="lg" title={sa(props.record ? 'editQueue' : 'newQueue')} form={form}>
      <NameField {...field('name')} />
      <DescriptionField {...field('description')} />
      <References form={form} lookups={lookups} />
      <Routing form={form} />
      <SettingsSwitch
        label={sa('isDefaultQueue')}
        hint={sa('isDefaultQueueHint')}
        checked={values.isDefault}
        onChange={(isDefault) => change({ isDefault })}
      />
      {hasNoRecipient(values.members, aiEmployees) && (
        <Callout tone="warning">{sa('queueNoRecipient')}</Callout>
      )}
      <QueuePeople members={values.members} onChange={(members) => change({ members })} />
      <QueueAiEmployees employees={aiEmployees} isNewQueue={!props.record} />
    </RecordDrawer>
  );
}

function useQueueForm(props: RecordFormProps<SupportQueue>) {
  const { required, inRange } = useFieldProblems();
  // The same hook serves both cases: startingValues gets the record, if there is one, together
  // with the defaults for a new queue.
  return useRecordForm(props, {
    calls: useSupportApi().queues,
    initial: startingValues(NEW_QUEUE, props.record),
    // Keys must match the names of the values, since each problem belongs to the input bound under
    // that name. Values missing here have no check in this form.
    problemsOf: ({ name, capacityPerAgent, routingPriority }) => ({
      name: required(name),
      capacityPerAgent: inRange('capacityPerAgent', capacityPerAgent),
      routingPriority: inRange('routingPriority', routingPriority),
    }),
    // Trimming waits until the body is built, so spaces are not taken away while someone types: "
    // Sales " stays in the input and is sent as "Sales".
    bodyOf: (values): QueueValues => ({ ...values, name: values.name.trim() }),
  });
}

function References({ form: { field }, lookups }: SectionProps & { lookups: SettingsLookups }) {
  const { sa } = useSupportAdminText();
  // Empty while the teams load and when the company has none; the select is hidden in both cases.
  // A stored teamId stays in the values all the same and is sent back on save.
  const teams = useCompanyTeams().data ?? [];
  return (
    <>
      <div className="sups-field-row">
        <RecordSelect
          label={sa('inbox')}
          options={lookups.inboxes}
          placeholder={sa('none')}
          {...field('inboxId')}
        />
        {teams.length > 0 && (
          <RecordSelect
            label={sa('team')}
            options={teams}
            placeholder={sa('none')}
            {...field('teamId')}
          />
        )}
      </div>
      <div className="sups-field-row">
        <RecordSelect
          label={sa('defaultSla')}
          options={lookups.slas}
          placeholder={sa('companyDefault')}
          {...field('defaultSlaId')}
        />
        <RecordSelect
          label={sa('businessHours')}
          hint={sa('queueHoursHint')}
          options={lookups.hours}
          placeholder={sa('alwaysOpen')}
          {...field('businessHoursId')}
        />
      </div>
    </>
  );
}

function Routing({ form: { values, field, change } }: SectionProps) {
  const { sa } = useSupportAdminText();
  const { routingMode } = values;
  // The current mode is added in case ROUTING_MODES does not list it, so the select can still show
  // the stored value. The Set keeps a mode that is already listed from appearing twice.
  const modes = [...new Set<RoutingMode>([...ROUTING_MODES, routingMode])].map((value) => ({
    value,
    label: labelOf(sa, MODE_LABELS, value),
  }));
  // The hint key is built from the label key, for example least_busy gives modeLeastBusyHint. A
  // mode outside the list has no such key, so it gets no hint.
  const known = ROUTING_MODES.find((mode) => mode === routingMode);
  return (
    <>
      <Field label={sa('routingMode')} hint={known && sa(`${MODE_LABELS[known]}Hint`)}>
        <Select
          label={sa('routingMode')}
          options={modes}
          value={routingMode}
          onChange={(mode) => change({ routingMode: mode })}
        />
      </Field>
      {routingMode === 'manual' && <Callout tone="warning">{sa('queueManualWarn')}</Callout>}
      <div className="sups-field-row">
        <NumberField
          label={sa('capacityPerAgent')}
          hint={sa('capacityHint')}
          {...field('capacityPerAgent')}
        />
        <NumberField
          label={sa('routingPriority')}
          hint={sa('routingPriorityHint')}
          {...field('routingPriority')}
        />
      </div>
    </>
  );
}
