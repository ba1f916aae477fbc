import type { ReactNode } from 'react';
import { type BookingsKey, useBookingsText } from '#business/bookings/booking-texts.ts';
import {
  ChoiceField,
  ColorField,
  hostOptions,
  Problem,
} from '#business/bookings/parts/booking-fields.tsx';
import {
  APPROVALS,
  ASSIGNMENTS,
  type BookingHost,
  FIELD_MODES,
  LOCATION_KINDS,
  SLOT_STEPS,
  TYPE_ICONS,
  TYPE_STATUSES,
  VISITOR_FIELDS,
} from '#contracts/bookings/bookings.ts';
import { DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { isVelkariLocation } from '#rules/bookings/booking-rules.ts';
import { formatMinutes } from '#rules/texts/formats.ts';
import { type BookingTypeDraft, slugify, type TypeProblems } from './type-rules.ts';

export interface TypeForm {
  draft: BookingTypeDraft;
  problems: TypeProblems;
  change(changes: Partial<BookingTypeDraft>): void;
}

type NumberName =
  'capacity' | 'maxAdvanceDays' | Extract<keyof BookingTypeDraft, `${string}Minutes`>;

export function BasicsSection({ form }: { form: TypeForm }) {
  const { b, language } = useBookingsText();
  const { t } = useText();
  const { draft, change } = form;
  return (
    <Section title={b('secBasics')}>
      <div className="bk-fields">
        <Checked form={form} name="name" label={b('typeName')}>
          <TextInput
            data-autofocus
            maxLength={120}
            value={draft.name}
            onChange={(name) =>
              change({ name, ...(!draft.slugTouched && { slug: slugify(name) }) })
            }
          />
        </Checked>
        <Checked form={form} name="slug" label={b('typeSlug')} hint={b('typeSlugHint')}>
          <TextInput
            dir="ltr"
            maxLength={60}
            value={draft.slug}
            onChange={(slug) => change({ slug, slugTouched: true })}
          />
        </Checked>
      </div>
      <Checked form={form} name="description" label={t('description')} hint={b('optional')}>
        <TextArea
          rows={2}
          maxLength={2000}
          value={draft.description}
          onChange={(description) => change({ description })}
        />
      </Checked>
      <div className="bk-fields">
        <NumberField
          form={form}
          name="durationMinutes"
          label="durationMinutes"
          hint="fiveStepHint"
        />
        <ChoiceField
          label={b('slotStep')}
          hint={b('slotStepHint')}
          values={SLOT_STEPS.map(String)}
          textOf={(minutes) => formatMinutes(Number(minutes), language)}
          value={draft.slotStepMinutes}
          onChange={(slotStepMinutes) => change({ slotStepMinutes })}
        />
        <NumberField form={form} name="capacity" label="capacity" hint="capacityHint" />
      </div>
    </Section>
  );
}

export function HostsSection({ form, hosts }: { form: TypeForm; hosts: readonly BookingHost[] }) {
  const { b } = useBookingsText();
  const { draft, change, problems } = form;
  const { assignment, approval, hostUserIds } = draft;
  return (
    <Section title={b('secHosts')}>
      <div className="bk-fields">
        <ChoiceField
          label={b('assignment')}
          hint={b(`assignmentHint_${assignment}`)}
          values={ASSIGNMENTS}
          textOf={(one) => b(`assignment_${one}`)}
          value={assignment}
          onChange={(chosen) =>
            change({
              assignment: chosen,
              ...(chosen === 'single' && { hostUserIds: hostUserIds.slice(0, 1) }),
            })
          }
        />
        <ChoiceField
          label={b('approval')}
          hint={b(`approvalHint_${approval}`)}
          values={APPROVALS}
          textOf={(one) => b(`approval_${one}`)}
          value={approval}
          onChange={(chosen) => change({ approval: chosen })}
        />
      </div>
      {assignment === 'single' ? (
        <Checked form={form} name="hostUserIds" label={b('hostSingle')}>
          <Select
            label={b('hostSingle')}
            placeholder={b('chooseHost')}
            options={hostOptions(hosts)}
            value={hostUserIds[0] ?? ''}
            onChange={(id) => change({ hostUserIds: id ? [id] : [] })}
          />
        </Checked>
      ) : (
        <CheckList
          label={b('hosts')}
          hint={problems.hostUserIds && <Problem>{b(problems.hostUserIds)}</Problem>}
          options={hostOptions(hosts)}
          value={hostUserIds}
          onChange={(ids) => change({ hostUserIds: ids })}
        />
      )}
    </Section>
  );
}

export function PlaceSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
  const { draft, change } = form;
  const isPhone = draft.locationKind === 'phone';
  return (
    <Section title={b('secPlace')}>
      <div className="bk-fields">
        <ChoiceField
          label={b('locationKind')}
          values={LOCATION_KINDS}
          textOf={(kind) => b(`loc_${kind}`)}
          value={draft.locationKind}
          onChange={(locationKind) => change({ locationKind })}
        />
        {!isVelkariLocation(draft.locationKind) && (
          <Checked
            form={form}
            name="locationText"
            label={b(isPhone ? 'locationPhoneText' : 'locationText')}
            hint={b(isPhone ? 'optional' : 'locationTextHint')}
          >
            <TextInput
              maxLength={300}
              value={draft.locationText}
              onChange={(locationText) => change({ locationText })}
            />
          </Checked>
        )}
      </div>
      {draft.locationKind === 'velkari_world' && <p className="app-note">{b('worldTypeHint')}</p>}
    </Section>
  );
}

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

export function VisitorRulesSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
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

export function PublishSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
  const { t } = useText();
  const { draft, change } = form;
  return (
    <Section title={b('secPublish')}>
      <ChoiceField
        label={t('status')}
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

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="bk-group bk-type-section">
      <h3>{title}</h3>
      {children}
    </section>
  );
}

interface CheckedProps {
  form: TypeForm;
  name: keyof BookingTypeDraft;
  label: string;
  hint?: string | undefined;
  children: ReactNode;
}

function Checked({ form, name, label, hint, children }: CheckedProps) {
  const { b } = useBookingsText();
  const problem = form.problems[name];
  return (
    <Field label={label} hint={problem ? <Problem>{b(problem)}</Problem> : hint}>
      {children}
    </Field>
  );
}

function NumberField({
  form,
  name,
  label,
  hint,
}: {
  form: TypeForm;
  name: NumberName;
  label: BookingsKey;
  hint?: BookingsKey;
}) {
  const { b } = useBookingsText();
  return (
    <Checked form={form} name={name} label={b(label)} hint={hint && b(hint)}>
      <TextInput
        inputMode="decimal"
        aria-invalid={name in form.problems}
        value={form.draft[name]}
        onChange={(text) => form.change({ [name]: text })}
      />
    </Checked>
  );
}
