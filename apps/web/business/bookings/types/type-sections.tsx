/*
 * Draws three sections of the booking type editor: the basics, the hosts and the place. Each gets
 * the same TypeForm, shows values from its draft and answers an edit with a partial change. Where
 * one choice affects another field, both go into a single change call, so the draft never holds
 * the one without the other. Problems appear beside their fields through Checked and NumberField,
 * or by hand where a control has its own hint.
 */
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { ChoiceField, hostOptions, Problem } from '#business/bookings/parts/booking-fields.tsx';
import { BOOKING_TYPE_LENGTHS, MAX_LOCATION_LENGTH } from '#contracts/bookings/booking-limits.ts';
import {
  APPROVALS,
  ASSIGNMENTS,
  type BookingHost,
  LOCATION_KINDS,
  SLOT_STEPS,
} from '#contracts/bookings/bookings.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { isVelkariLocation } from '#rules/bookings/booking-rules.ts';
import { formatMinutes } from '#rules/texts/formats.ts';
import { Checked, NumberField, Section, type TypeForm } from './type-fields.tsx';
import { slugify } from './type-rules.ts';

/**
 * The slug follows the name until someone types in the slug field, which sets slugTouched in the
 * same change. On a new type the name "Intro Call" gives intro-call; once the slug is edited to
 * intro, renaming to "First Call" leaves intro in place. Clearing the slug by hand counts as an
 * edit too, so it does not start following again.
 */
export function BasicsSection({ form }: { form: TypeForm }) {
  const { b, language } = useBookingsText();
  // The draft holds slotStepMinutes as text, which is why the steps are turned into strings for
  // the choice and back into numbers only for their labels.
  const { draft, change } = form;
  return (
    <Section title={b('secBasics')}>
      <div className="bk-fields">
        <Checked form={form} name="name" label={b('typeName')}>
          <TextInput
            data-autofocus
            maxLength={BOOKING_TYPE_LENGTHS.name}
            value={draft.name}
            onChange={(name) =>
              change({ name, ...(!draft.slugTouched && { slug: slugify(name) }) })
            }
          />
        </Checked>
        <Checked form={form} name="slug" label={b('typeSlug')} hint={b('typeSlugHint')}>
          <TextInput
            dir="ltr"
            maxLength={BOOKING_TYPE_LENGTHS.slug}
            value={draft.slug}
            onChange={(slug) => change({ slug, slugTouched: true })}
          />
        </Checked>
      </div>
      <Checked form={form} name="description" label={b('description')} hint={b('optional')}>
        <TextArea
          rows={2}
          maxLength={BOOKING_TYPE_LENGTHS.description}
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

/**
 * Both ways of choosing write to hostUserIds, so the list must fit the assignment. Changing to
 * single cuts it to its first entry: three chosen hosts become one, and an empty list stays empty.
 * Changing back does not restore the others.
 */
export function HostsSection({ form, hosts }: { form: TypeForm; hosts: readonly BookingHost[] }) {
  const { b } = useBookingsText();
  const { draft, change, problems } = form;
  const { assignment, approval, hostUserIds } = draft;
  // The single choice reads entry 0 and writes a list of one, or an empty list when nothing is
  // chosen. The check list is not wrapped in Checked, so it has to put the host problem into its
  // own hint.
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

/**
 * Choosing phone makes the phone field required in the same change and leaves the other contact
 * fields as they were. Moving on to another kind does not undo this. Text typed for a place stays
 * in the draft while its input is hidden, and shows again on return; toTypePayload leaves it out
 * for our own kinds of location.
 */
export function PlaceSection({ form }: { form: TypeForm }) {
  const { b } = useBookingsText();
  const { draft, change } = form;
  // Only the wording depends on this: for phone the text is labelled as optional, and the input
  // stays the same.
  const isPhone = draft.locationKind === 'phone';
  return (
    <Section title={b('secPlace')}>
      <div className="bk-fields">
        <ChoiceField
          label={b('locationKind')}
          values={LOCATION_KINDS}
          textOf={(kind) => b(`loc_${kind}`)}
          value={draft.locationKind}
          onChange={(locationKind) =>
            change({
              locationKind,
              // Nobody can be called without a number.
              ...(locationKind === 'phone' && { fields: { ...draft.fields, phone: 'required' } }),
            })
          }
        />
        {!isVelkariLocation(draft.locationKind) && (
          <Checked
            form={form}
            name="locationText"
            label={b(isPhone ? 'locationPhoneText' : 'locationText')}
            hint={b(isPhone ? 'optional' : 'locationTextHint')}
          >
            <TextInput
              maxLength={MAX_LOCATION_LENGTH}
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
