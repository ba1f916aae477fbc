/*
 * Edits the rules for check-ins: whether they run, when they are sent and whom they reach. The
 * page loads the settings, and the form splits them into the rules being edited and the lists to
 * choose from. The two cards hold no state: they draw from the form's values and send back partial
 * changes. The checks that block saving are the same ones that mark the faulty card, so a blocked
 * button comes with a visible cause.
 */
import { AiCheckList } from '#assistant/admin/kit/fields.tsx';
import { RecordForm, useRecordForm } from '#assistant/admin/kit/record-form.tsx';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { Named } from '#contracts/assistant/ai-employees.ts';
import type { CheckinRules, CheckinSettings } from '#contracts/assistant/checkins.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isScopeValid, isTimingValid } from '#rules/assistant/checkin-settings-rules.ts';

/**
 * The version is not something to edit. The form keeps it beside the values and hands it to save.
 */
type Rules = Omit<CheckinRules, 'version'>;

interface CardProps {
  values: Rules;
  /**
   * Takes only the fields that changed, so a card need not know the rules that the other card
   * edits.
   */
  change(changes: Partial<Rules>): void;
}

export function CheckinSettingsPage() {
  const { c } = useCheckinText();
  const api = useAssistantApi();
  const settings = useResource(() => api.checkinSettings(), [api]);
  return (
    <AdminPageFrame path="ai/checkins" title={c('setTitle')} lead={c('setLead')}>
      <ResourceView resource={settings} keep>
        {(loaded) => <CheckinSettingsForm settings={loaded} reload={settings.reload} />}
      </ResourceView>
    </AdminPageFrame>
  );
}

function CheckinSettingsForm({ settings, reload }: { settings: CheckinSettings; reload(): void }) {
  const { c } = useCheckinText();
  const api = useAssistantApi();
  // What remains after taking out the version and the two option lists becomes the form's values
  // and is sent on saving. A new field in the settings that is not a rule has to be taken out here
  // too, or it would be sent along.
  const { version: loadedVersion, departmentOptions, members, ...rules } = settings;
  const form = useRecordForm<Rules>({
    values: rules,
    keptAs: 'checkin-settings',
    isSettings: true,
    version: loadedVersion,
    save(values, version) {
      // With the scope 'everyone' the picked people and departments are sent as empty lists,
      // whatever the form still holds: people ['a', 'b'] goes out as []. With 'selected' this is
      // false, and spreading false adds nothing. The form's own values are not touched, so
      // switching the scope back before saving brings the picks back.
      const nobody = values.scope === 'everyone' && { people: [], departments: [] };
      return api.saveCheckinSettings({ ...values, ...nobody, version });
    },
    reload,
  });
  const { values, change } = form;
  // Timing and scope must both be valid, also when only one of them was edited. Members are turned
  // into id and name pairs, because the check list knows people by id while the settings call it
  // userId.
  return (
    <RecordForm
      form={form}
      canSave={isTimingValid(values) && isScopeValid(values)}
      words={{ save: c('save'), saving: c('saving'), saved: c('saved'), conflict: c('conflict') }}
    >
      <Card title={c('setOnTitle')} lead={c('setLead')}>
        <Toggle
          label={c('setOn')}
          hint={c('setOnHint')}
          checked={values.enabled}
          onChange={(enabled) => change({ enabled })}
        />
      </Card>
      <WhenCard values={values} change={change} />
      <WhoCard
        values={values}
        change={change}
        departments={departmentOptions}
        people={members.map(({ userId, name }) => ({ id: userId, name }))}
      />
    </RecordForm>
  );
}

function WhenCard({ values, change }: CardProps) {
  const { c } = useCheckinText();
  // Judged on all the values, so a change of the timing or the fixed time can make the last call
  // invalid without anyone touching it. The hint and the aria-invalid mark both follow from this.
  const isValid = isTimingValid(values);
  // The fixed time is drawn only for 'fixed'. Choosing the start of the workday hides it but
  // changes nothing except timing, so the hour is still there on switching back.
  return (
    <Card title={c('setWhen')}>
      <div className="aie-fields">
        <RadioCards
          label={c('setWhen')}
          options={[
            { value: 'workday_start', label: c('setWorkdayStart'), note: c('setWorkdayStartHint') },
            { value: 'fixed', label: c('setFixed') },
          ]}
          value={values.timing}
          onChange={(timing) => change({ timing })}
        />
        <div className="aie-columns">
          {values.timing === 'fixed' && (
            <Field label={c('setFixedTime')}>
              <TimeSelect
                size="md"
                label={c('setFixedTime')}
                value={values.fixedTime}
                onChange={(fixedTime) => change({ fixedTime })}
              />
            </Field>
          )}
          <Field label={c('setLastCall')} hint={!isValid && c('setLater')}>
            <TimeSelect
              size="md"
              label={c('setLastCall')}
              aria-invalid={!isValid}
              value={values.lastCall}
              onChange={(lastCall) => change({ lastCall })}
            />
          </Field>
        </div>
      </div>
    </Card>
  );
}

function WhoCard({
  values,
  change,
  departments,
  people,
}: CardProps & { departments: Named[]; people: Named[] }) {
  const { c } = useCheckinText();
  // The pickers appear only for 'selected'. An empty department list is left out altogether, while
  // the people list stays, so there is still something to pick from in a company without
  // departments. Each picker hands back the full new list of ids, which replaces the old one. The
  // error line stands outside that condition and follows isScopeValid alone.
  return (
    <Card title={c('setWho')}>
      <div className="aie-fields">
        <RadioCards
          label={c('setWho')}
          options={[
            { value: 'everyone', label: c('setEveryone') },
            { value: 'selected', label: c('setSelected') },
          ]}
          value={values.scope}
          onChange={(scope) => change({ scope })}
        />
        {values.scope === 'selected' && (
          <div className="aie-columns">
            {departments.length > 0 && (
              <AiCheckList
                label={c('setDepartments')}
                items={departments}
                selected={values.departments}
                onChange={(ids) => change({ departments: ids })}
              />
            )}
            <AiCheckList
              label={c('setPeople')}
              items={people}
              selected={values.people}
              onChange={(ids) => change({ people: ids })}
            />
          </div>
        )}
        {!isScopeValid(values) && <InlineError error={{ message: c('setPickSome') }} />}
        <Toggle
          label={c('setManager')}
          checked={values.notifyManager}
          onChange={(notifyManager) => change({ notifyManager })}
        />
        <Toggle
          label={c('setWalk')}
          hint={c('setWalkHint')}
          checked={values.walkInOffice}
          onChange={(walkInOffice) => change({ walkInOffice })}
        />
      </div>
    </Card>
  );
}
