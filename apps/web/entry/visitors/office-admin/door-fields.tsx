/*
 * Renders the part of the office form that decides whether the door is open, which world lies
 * behind it, how visitors are greeted and at which hours. It holds no state: values come in
 * through props, and each control hands change a partial object with the fields it touches. Hours
 * of null stand for always open, while an hours object brings in OpeningHoursEditor, which answers
 * each edit with a whole new object.
 */
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import type { OpeningHours } from '#contracts/visitors/public-office.ts';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { CountInput, type Editing, TimeZoneInput } from '#entry/visitors/kit/form-parts.tsx';
import { CopyValueButton } from '#entry/visitors/kit/visitors-parts.tsx';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import { weekdayName } from '#rules/texts/weekday-name.ts';
import { defaultHours, type OfficeForm } from './office-form-rules.ts';
import { Switches } from './switches.tsx';

interface DoorFieldsProps extends Editing<OfficeForm> {
  address: string;
  worlds: readonly WorldRow[] | undefined;
}

/**
 * Picking a world also empties roomIds and zoneIds, since those ids were chosen among the places
 * of the world before it. Going from set hours to always stores null, so the windows entered
 * earlier are dropped and choosing set again starts from defaultHours.
 */
export function DoorFields({ values, change, address, worlds }: DoorFieldsProps) {
  const { t } = useOfficeAdminText();
  // Steps in when the switch is flipped while no world is chosen: a worldId of null with a default
  // of w1 becomes w1, but an existing choice stays. Without a default it remains null, and
  // PublicOfficeForm does not save an enabled door in that state.
  const { defaultWorldId } = useWorkspace().membership;
  return (
    <div className="vs-stack">
      <Switches
        labels={{ enabled: 'enable' }}
        values={values}
        // A door needs an office behind it.
        change={({ enabled }) =>
          change({ enabled, worldId: values.worldId ?? defaultWorldId ?? null })
        }
      />
      <div className="vs-field-row">
        <RecordSelect
          label={t('world')}
          placeholder={t('chooseWorld')}
          options={worlds}
          value={values.worldId}
          onChange={(worldId) => change({ worldId, roomIds: [], zoneIds: [] })}
        />
        <PublicAddress address={address} />
      </div>
      <div className="vs-field-row">
        <Field label={t('welcomeTitle')}>
          <TextInput
            maxLength={120}
            value={values.welcomeTitle}
            onChange={(welcomeTitle) => change({ welcomeTitle })}
          />
        </Field>
        <CountInput
          label={t('maxConcurrent')}
          hint={t('maxConcurrentHint')}
          max={1000}
          value={values.maxConcurrent}
          onChange={(maxConcurrent) => change({ maxConcurrent })}
        />
      </div>
      <Field label={t('welcomeMessage')}>
        <TextArea
          rows={2}
          maxLength={500}
          value={values.welcomeMessage}
          onChange={(welcomeMessage) => change({ welcomeMessage })}
        />
      </Field>
      <Field label={t('hours')}>
        <Select
          value={values.hours ? 'set' : 'always'}
          onChange={(choice) => change({ hours: choice === 'set' ? defaultHours() : null })}
          options={[
            { value: 'always', label: t('hoursAlways') },
            { value: 'set', label: t('hoursSet') },
          ]}
        />
      </Field>
      {values.hours && (
        <OpeningHoursEditor hours={values.hours} onChange={(hours) => change({ hours })} />
      )}
    </div>
  );
}

/**
 * Display and copying only: the address is not among the form values. It is set left to right so
 * that it keeps its order on a right-to-left page.
 */
function PublicAddress({ address }: { address: string }) {
  const { t } = useOfficeAdminText();
  return (
    <div className="app-field">
      <span>{t('address')}</span>
      <div className="vs-copy-row vs-office-address">
        <bdi dir="ltr">{address}</bdi>
        <CopyValueButton value={address} label={t('address')} />
      </div>
    </div>
  );
}

/** Edits the first window. Further ones stay as they are. */
function OpeningHoursEditor({
  hours,
  onChange,
}: {
  /**
   * An emptied time zone field is stored as UTC, so the edited hours do not end up with a blank
   * zone.
   */
  hours: OpeningHours;
  onChange(hours: OpeningHours): void;
}) {
  const { t, language } = useOfficeAdminText();
  const [first, ...further] = hours.windows;
  // Without a window there is nothing to edit, and the fields below read from first.
  if (!first) return null;
  // Merges into the first window and builds a new array instead of changing the old one. For a
  // window from 09:00 to 17:00, an end of 18:00 gives 09:00 to 18:00 with the same days, followed
  // by the other windows in their old order.
  const change = (more: Partial<typeof first>) =>
    onChange({ ...hours, windows: [{ ...first, ...more }, ...further] });
  return (
    <>
      <div className="vs-field-row">
        <TimeZoneInput
          label={t('timezone')}
          value={hours.timezone}
          onChange={(zone) => onChange({ ...hours, timezone: zone || 'UTC' })}
        />
        <Field label={t('from')}>
          <TextInput
            type="time"
            required
            value={first.start}
            onChange={(start) => change({ start })}
          />
        </Field>
        <Field label={t('to')}>
          <TextInput type="time" required value={first.end} onChange={(end) => change({ end })} />
        </Field>
      </div>
      <CheckGroup
        inRow
        needsOne // hours without a day are refused; what closes the office is its switch
        label={t('days')}
        options={WEEKDAYS.map((value) => ({ value, label: weekdayName(value, language) }))}
        value={first.days}
        onChange={(days) => change({ days })}
      />
    </>
  );
}
