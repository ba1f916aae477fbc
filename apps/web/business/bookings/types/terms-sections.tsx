/*
 * Draws three sections of the booking type form: the time limits, the rules for visitors, and the
 * status, expiry and look. The sections keep no state and send nothing. They read the draft from
 * the form object and answer each edit with a patch that names only the changed fields.
 * NumberField and Checked get the whole form and a field name instead, and so find their value
 * themselves.
 */
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { ChoiceField, ColorField } from '#business/bookings/parts/booking-fields.tsx';
import {
  FIELD_MODES,
  TYPE_ICONS,
  TYPE_STATUSES,
  VISITOR_FIELDS,
} from '#contracts/bookings/bookings.ts';
import { DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Checked, NumberField, Section, type TypeForm } from './type-fields.tsx';

/**
 * `name` picks the field of the draft, while `label` and `hint` are text keys and not finished
 * texts. Checked in PublishSection differs: it is given texts that are already looked up.
 */
export function LimitsSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
  return (
    <Section title={b('secLimits')}>
      <div className="bk-fields">
        <NumberField
          form={form}
          name="bufferBeforeMinutes"
          label="bufferBefore"
          hint="bufferHint"
        />
        <NumberField form={form} name="bufferAfterMinutes" label="bufferAfter" />
      </div>
      <div className="bk-fields">
        <NumberField form={form} name="minNoticeMinutes" label="minNotice" hint="minNoticeHint" />
        <NumberField form={form} name="maxAdvanceDays" label="maxAdvance" hint="maxAdvanceHint" />
      </div>
    </Section>
  );
}

/**
 * Each notice field shows only while its toggle is on. Switching off patches the flag alone, so
 * minutes typed before stay in the draft and are there again when the toggle is switched back on.
 */
export function VisitorRulesSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
  // The modes of the visitor fields sit one level deeper, in `draft.fields`. A change therefore
  // sends a copy of the whole object with one mode replaced; a patch with the single mode would
  // lose the others.
  const { draft, change } = form;
  return (
    <Section title={b('secVisitor')}>
      <div className="bk-fields">
        <div className="bk-group">
          <Toggle
            label={b('allowCancel')}
            checked={draft.allowCancel}
            onChange={(allowCancel) => change({ allowCancel })}
          />
          {draft.allowCancel && (
            <NumberField
              form={form}
              name="cancelNoticeMinutes"
              label="cancelNotice"
              hint="noticeHint"
            />
          )}
        </div>
        <div className="bk-group">
          <Toggle
            label={b('allowReschedule')}
            checked={draft.allowReschedule}
            onChange={(allowReschedule) => change({ allowReschedule })}
          />
          {draft.allowReschedule && (
            <NumberField
              form={form}
              name="rescheduleNoticeMinutes"
              label="rescheduleNotice"
              hint="noticeHint"
            />
          )}
        </div>
      </div>
      <fieldset className="bk-group">
        <legend>{b('visitorFields')}</legend>
        <div className="bk-fields">
          {VISITOR_FIELDS.map((name) => (
            <ChoiceField
              key={name}
              label={b(`field_${name}`)}
              values={FIELD_MODES}
              textOf={(mode) => b(`fieldMode_${mode}`)}
              value={draft.fields[name]}
              onChange={(mode) => change({ fields: { ...draft.fields, [name]: mode } })}
            />
          ))}
        </div>
      </fieldset>
    </Section>
  );
}

/**
 * Choosing a status changes only the draft, and nothing is published before the editor saves. The
 * hint is looked up from the draft's status, so it explains the new choice at once. A new entry in
 * TYPE_STATUSES needs a text under both `typeStatus_` and `typeStatusHint_`, and a new one in
 * TYPE_ICONS a text under `icon_`.
 */
export function PublishSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
  // The expiry is optional, so its date select sits inside Checked, while colour, icon and status
  // are plain fields that write straight to the draft.
  const { draft, change } = form;
  return (
    <Section title={b('secPublish')}>
      <ChoiceField
        label={b('status')}
        hint={b(`typeStatusHint_${draft.status}`)}
        values={TYPE_STATUSES}
        textOf={(status) => b(`typeStatus_${status}`)}
        value={draft.status}
        onChange={(status) => change({ status })}
      />
      <Checked form={form} name="linkExpiresAt" label={b('linkExpiry')} hint={b('linkExpiryHint')}>
        <DateTimeSelect
          label={b('linkExpiry')}
          value={draft.linkExpiresAt}
          onChange={(linkExpiresAt) => change({ linkExpiresAt })}
        />
      </Checked>
      <div className="bk-fields">
        <ColorField
          label={b('color')}
          value={draft.color}
          onChange={(color) => change({ color })}
        />
        <ChoiceField
          label={b('icon')}
          values={TYPE_ICONS}
          textOf={(icon) => b(`icon_${icon}`)}
          value={draft.icon}
          onChange={(icon) => change({ icon })}
        />
      </div>
    </Section>
  );
}
