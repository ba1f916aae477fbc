/*
 * Drawer for making or changing one routing rule. `useRuleForm` turns the record into form values,
 * checks them and builds the body to send, while `RuleEditor` draws the fields over those values.
 * Conditions and actions live in the form as strings, with an empty string for "not set", and pass
 * through the converters of `rule-forms.ts` on the way in and out.
 */
import type { RoutingRule } from '#contracts/support/routing.ts';
import { MAX_CONDITIONS } from '#contracts/support/support-limits.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { areTagsValid } from '#support/settings/field-rules.ts';
import { PriorityChangeField } from '#support/settings/kit/choice-fields.tsx';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { SettingsSwitch, TextField } from '#support/settings/kit/fields.tsx';
import { FieldProblem } from '#support/settings/kit/lines.tsx';
import { NameField } from '#support/settings/kit/records/name-fields.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import { useFieldProblems } from '#support/settings/kit/use-field-problems.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { ConditionRows } from './condition-rows.tsx';
import type { RuleLookups } from './rule-describer.ts';
import {
  actionsFromForm,
  actionsToForm,
  conditionFromForm,
  conditionToForm,
} from './rule-forms.ts';

interface RuleEditorProps extends RecordFormProps<RoutingRule> {
  lookups: RuleLookups;
  /**
   * Used only when there is no record; an existing rule keeps its own position.
   */
  newPosition: number;
}

export function RuleEditor(props: RuleEditorProps) {
  // With no teams the team select is not drawn, but a `teamId` the rule already has stays in the
  // values and is sent again.
  const { inboxes, queues, teams, slas, choices } = props.lookups;
  const { sa } = useSupportAdminText();
  const form = useRuleForm(props);
  const { values, field, change } = form;
  const { actions } = values;
  // `actions` is one value of the form, so a change has to carry the other actions along. Passing
  // only the new part would drop the rest.
  const act = (more: Partial<typeof actions>) => change({ actions: { ...actions, ...more } });
  // Binds a select to one action. Clearing it gives null, which is stored as an empty string, and
  // `actionsFromForm` later leaves that key out.
  const target = (key: 'inboxId' | 'queueId' | 'teamId' | 'slaId') => ({
    empty: sa('noChange'),
    value: actions[key],
    onChange: (id: string | null) => act({ [key]: id ?? '' }),
  });
  return (
    <RecordDrawer title={sa(props.record ? 'editRule' : 'newRule')} size="lg" form={form}>
      <NameField {...field('name')} />
      <SettingsSwitch
        label={sa('enabled')}
        checked={values.enabled}
        onChange={(enabled) => change({ enabled })}
      />
      <SettingsSwitch
        label={sa('stopProcessing')}
        hint={sa('stopProcessingHint')}
        checked={values.stopProcessing}
        onChange={(stopProcessing) => change({ stopProcessing })}
      />
      <ConditionRows {...field('conditions')} choices={choices} />
      <FieldGroup title={sa('actions')}>
        <div className="sups-field-row">
          <RecordSelect label={sa('inbox')} options={inboxes} {...target('inboxId')} />
          <RecordSelect label={sa('queue')} options={queues} {...target('queueId')} />
          {teams.length > 0 && (
            <RecordSelect label={sa('team')} options={teams} {...target('teamId')} />
          )}
          <RecordSelect label={sa('sla')} options={slas} {...target('slaId')} />
          <PriorityChangeField
            value={actions.priority}
            onChange={(priority) => act({ priority })}
          />
        </div>
        <TextField
          label={sa('addTags')}
          hint={sa('tagsHint')}
          value={actions.tags}
          onChange={(tags) => act({ tags })}
        />
        <FieldProblem message={form.problems.actions} />
      </FieldGroup>
    </RecordDrawer>
  );
}

function useRuleForm(props: RuleEditorProps) {
  // Without a record the form starts enabled, stops further processing on a match, and has no
  // conditions and no actions.
  const { record, newPosition } = props;
  const { sa } = useSupportAdminText();
  const { required } = useFieldProblems();
  return useRecordForm(props, {
    calls: useSupportApi().routingRules,
    initial: {
      name: record?.name ?? '',
      position: record?.position ?? newPosition,
      enabled: record?.enabled ?? true,
      stopProcessing: record?.stopProcessing ?? true,
      conditions: record?.conditions.map(conditionToForm) ?? [],
      actions: actionsToForm(record?.actions ?? {}),
    },
    // A falsy entry means no problem. Conditions are tested with the same `conditionFromForm` that
    // builds the body, so what passes here is also what gets sent. An empty list of conditions
    // passes, but a rule without any action does not: with only a `queueId` chosen there is one
    // key and the check passes. Tags are judged first, since invalid ones make the count
    // pointless.
    problemsOf: ({ name, conditions, actions }) => ({
      name: required(name),
      conditions:
        (conditions.length > MAX_CONDITIONS || !conditions.every(conditionFromForm)) &&
        sa('conditionIncomplete'),
      actions: areTagsValid(actions.tags)
        ? Object.keys(actionsFromForm(actions)).length === 0 && sa('actionRequired')
        : sa('tagsInvalid'),
    }),
    // The spread carries along `position`, which no field of the drawer changes. `flatMap` with an
    // empty list drops a null from `conditionFromForm`, and so also rids the type of null; after
    // the check above there should be none to drop.
    bodyOf: (values): Omit<RoutingRule, 'id' | 'version'> => ({
      ...values,
      name: values.name.trim(),
      conditions: values.conditions.flatMap((condition) => conditionFromForm(condition) ?? []),
      actions: actionsFromForm(values.actions),
    }),
  });
}
