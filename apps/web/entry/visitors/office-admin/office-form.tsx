/*
 * The form for the public office, split into cards for the door, the places, the contact options
 * and sales. One versioned form holds all values, and each card reads from it and writes partial
 * changes back, so a single save sends everything. Saving runs the values through
 * officeFormToBody, posts them with their version and then calls onSaved. Those who cannot manage
 * visitors see the same fields in a disabled fieldset, without a save button.
 */
import type { FormEvent } from 'react';
import type { OfficeAdminData } from '#contracts/visitors/office-admin.ts';
import { VOICE_MODES } from '#contracts/visitors/vocabulary.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { type Editing, PlaceList } from '#entry/visitors/kit/form-parts.tsx';
import { NoWorldNotice } from '#entry/visitors/kit/no-world-notice.tsx';
import { useCanManageVisitors, useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { usePlaces, useWorlds } from '#entry/visitors/kit/world-snapshot.ts';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import { DoorFields } from './door-fields.tsx';
import { type OfficeForm, officeFormToBody } from './office-form-rules.ts';
import { SalesFields } from './sales-fields.tsx';
import { Switches } from './switches.tsx';

/**
 * Links each form field to the text key of its label. The keys must be on/off fields of
 * OfficeForm, since Switches gets them together with the form's values.
 */
const VOICE_SWITCHES = {
  visitorStaffVoice: 'staffVoice',
  visitorToVisitorVoice: 'visitorVoice',
  aiInteraction: 'aiInteraction',
  arrivalNotifications: 'arrivals',
} as const;

interface PublicOfficeFormProps {
  data: OfficeAdminData;
  reload(): void;
  onSaved(): void;
}

export function PublicOfficeForm({ data, reload, onSaved }: PublicOfficeFormProps) {
  const { t } = useOfficeAdminText();
  const visitors = useVisitorsApi();
  const canManage = useCanManageVisitors();
  // Splits off what is not edited here: the address is only displayed, the version travels beside
  // the values, and the voice pause is set in the moderation panel. The rest has to match
  // OfficeForm, so a new field in the settings that is not editable must be taken out here too.
  const { address, version, visitorVoicePausedAt: _, ...loaded } = data.settings;
  const form = useVersionedForm<OfficeForm>({
    values: loaded,
    version,
    keptAs: 'public-office',
    isSettings: true,
    reload,
    // The version comes from the form, not from the outer variable of the same name, which it
    // shadows. onSaved is chained to the request, so a failed save does not call it.
    save: (values, version) => visitors.saveOffice(officeFormToBody(values, version)).then(onSaved),
  });
  // The reload goes to the notice shown when there is no world, so that one created there turns up
  // in the world select.
  const { worlds, hasNone, reload: reloadWorlds } = useWorlds();
  const editing = { values: form.values, change: form.change };
  // An open door needs a world: enabled with a worldId of null blocks saving, while a closed door
  // without a world can be saved. A save already under way blocks a second one.
  const canSave = canManage && !form.busy && !(form.values.enabled && !form.values.worldId);

  function submit(submission: FormEvent) {
    // Without this the browser would submit the form itself and load a page, losing the state of
    // this one.
    submission.preventDefault();
    // The condition is checked here as well as on the button, so the handler does not rely on the
    // button being disabled. The promise is not awaited; FormProblem gets the same form to show
    // what went wrong.
    if (canSave) void form.save();
  }

  return (
    <div className="vs-stack">
      {hasNone && <NoWorldNotice onCreated={reloadWorlds} />}
      <form className="vs-stack vs-form" onSubmit={submit}>
        {!canManage && <p className="app-note">{t('readOnly')}</p>}
        <fieldset className="vs-group vs-stack" disabled={!canManage}>
          <Card>
            <DoorFields {...editing} address={address} worlds={worlds} />
          </Card>
          <Card>
            <PlaceFields {...editing} />
          </Card>
          <Card>
            <ContactFields {...editing} widgets={data.options.widgets} />
          </Card>
          <Card>
            <SalesFields {...editing} bookingTypes={data.options.bookingTypes} />
          </Card>
        </fieldset>
        <FormProblem form={form} />
        {canManage && <SaveButton busy={form.busy} disabled={!canSave} />}
      </form>
    </div>
  );
}

/**
 * Offers rooms and zones of the chosen world. DoorFields empties both lists when a world is
 * picked, so the ids kept here belong to the world whose places are listed.
 */
function PlaceFields({ values, change }: Editing<OfficeForm>) {
  const { t } = useOfficeAdminText();
  // Follows the world in the form, not the saved one, so the lists change before anything is
  // saved. Until places are there, only the floors switch is shown.
  const { places } = usePlaces(values.worldId);
  return (
    <div className="vs-stack">
      <Switches labels={{ allowFloors: 'allowFloors' }} values={values} change={change} />
      {places && (
        <div className="vs-field-row">
          <PlaceList
            label={t('rooms')}
            hint={t('areasHint')}
            options={places.rooms}
            value={values.roomIds}
            onChange={(roomIds) => change({ roomIds })}
          />
          <PlaceList
            label={t('zones')}
            hint={t('areasHint')}
            options={places.zones}
            value={values.zoneIds}
            onChange={(zoneIds) => change({ zoneIds })}
          />
        </div>
      )}
    </div>
  );
}

/**
 * A support widget without a name is listed by its publicId, so that its option is not blank.
 */
function ContactFields({
  values,
  change,
  widgets,
}: Editing<OfficeForm> & Pick<OfficeAdminData['options'], 'widgets'>) {
  const { t, mode } = useOfficeAdminText();
  // A public event is not offered as the default voice mode; the other modes keep the order of
  // VOICE_MODES.
  const modes = VOICE_MODES.filter((value) => value !== 'public_event');
  return (
    <div className="vs-stack">
      <div className="vs-field-row">
        <Field label={t('visibility')}>
          <Select
            value={values.visitorsVisibleTo}
            onChange={(visitorsVisibleTo) => change({ visitorsVisibleTo })}
            options={[
              { value: 'all_members', label: t('visibilityAll') },
              { value: 'designated', label: t('visibilityDesignated') },
            ]}
          />
        </Field>
        <Field label={t('scope')}>
          <Select
            value={values.staffVisibilityScope}
            onChange={(staffVisibilityScope) => change({ staffVisibilityScope })}
            options={[
              { value: 'walk_in', label: t('scopeWalkIn') },
              { value: 'all_visitors', label: t('scopeAll') },
            ]}
          />
        </Field>
      </div>
      <Switches labels={VOICE_SWITCHES} values={values} change={change} />
      <div className="vs-field-row">
        <Field label={t('defaultVoice')}>
          <Select
            options={modes.map((value) => ({ value, label: mode(value) }))}
            value={values.defaultVoiceMode}
            onChange={(defaultVoiceMode) => change({ defaultVoiceMode })}
          />
        </Field>
        <RecordSelect
          label={t('widget')}
          hint={t('widgetHint')}
          placeholder={t('widgetNone')}
          options={widgets.map(({ id, name, publicId }) => ({ id, name: name || publicId }))}
          value={values.supportWidgetId}
          onChange={(supportWidgetId) => change({ supportWidgetId })}
        />
      </div>
    </div>
  );
}
