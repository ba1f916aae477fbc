/*
 * Draws the cards of the event form for limits, places, attendee rights and the stage. As in the
 * basics card, the form's values live with the caller, and edits go back through `change` as
 * partial updates. Several controls are produced from lists of field names, so that one name
 * serves as label key, value lookup and update key. The places and screens offered come from the
 * caller and belong to the world now chosen in the form.
 */
import { EVENT_VISIT_MINUTES } from '#contracts/visitors/visit-times.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { MemberCheckList } from '#core/kit/forms/member-pickers.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { type Editing, PlaceList } from '#entry/visitors/kit/form-parts.tsx';
import type { Place, Places } from '#entry/visitors/kit/place-options.ts';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { EVENT_LIMITS, type OfficeEventForm } from './event-form-rules.ts';

/**
 * Each entry is both a boolean field of the form and a text key, so a new right needs both under
 * the same name.
 */
const ATTENDEE_RIGHTS = ['allowCamera', 'allowMicrophone', 'allowChatHost'] as const;

/**
 * `change` takes a part of the form, which is why the cards can pass a single computed key such as
 * `{ [field]: limit }` and leave the rest untouched.
 */
type CardProps = Editing<OfficeEventForm>;

/**
 * The limits from `EVENT_LIMITS` may stay empty: null means no limit, and the placeholder says so.
 * The smallest limit that can be asked for is 1, so "nobody" cannot be expressed as 0. The visit
 * length is different: it is required, and its input takes its settings from the shared
 * `EVENT_VISIT_MINUTES`.
 */
export function CapacityCard({ values, change }: CardProps) {
  const { v } = useVisitorsText();
  return (
    <Card title={v('capacityTitle')}>
      <div className="vs-field-row vs-event-limits">
        {EVENT_LIMITS.map((field) => (
          <Field key={field} label={v(field)}>
            <NumberInput
              min={1}
              placeholder={v('noLimit')}
              value={values[field]}
              onChange={(limit) => change({ [field]: limit })}
            />
          </Field>
        ))}
        <Field label={v('visitMinutes')}>
          <NumberInput
            required
            {...EVENT_VISIT_MINUTES}
            value={values.visitMinutes}
            onChange={(visitMinutes) => change({ visitMinutes })}
          />
        </Field>
      </div>
    </Card>
  );
}

/**
 * While places are loading, a loading line stands in for the four lists, but the meeting id and
 * the attendee rights stay editable. When loading has ended with `places` still null, the lists
 * are drawn with undefined options.
 */
export function AreasCard({
  values,
  change,
  places,
  isLoading,
}: CardProps & { places: Places | null; isLoading: boolean }) {
  const { v } = useVisitorsText();
  // With no floor chosen, rooms of all floors are offered. With `floorIds` ['f1'], rooms on f1 are
  // offered, plus a room on f2 if its id is already in `roomIds`. Choosing a floor narrows the
  // offer and does not remove chosen rooms.
  const { floorIds, roomIds } = values;
  // A chosen room stays in the list when its floor is left out, so that it can be taken out too.
  const rooms = places?.rooms.filter(
    ({ id, floorId }) =>
      floorIds.length === 0 || floorIds.includes(floorId) || roomIds.includes(id),
  );
  // Each row holds the form field, the text key and the options. `as const` keeps the field names
  // as literal types, so that `values[field]` is known to be a list of ids. Zones and seats are
  // not narrowed by the chosen floors.
  const lists = [
    ['floorIds', 'floors', places?.floors],
    ['roomIds', 'rooms', rooms],
    ['zoneIds', 'zones', places?.zones],
    ['seatIds', 'seats', places?.seats],
  ] as const;
  return (
    <Card title={v('areas')}>
      <div className="vs-stack">
        {isLoading ? (
          <LoadingLine />
        ) : (
          <div className="vs-field-row vs-event-areas">
            {lists.map(([field, label, options]) => (
              <PlaceList
                key={field}
                label={v(label)}
                options={options}
                value={values[field]}
                onChange={(ids) => change({ [field]: ids })}
              />
            ))}
          </div>
        )}
        <Field label={v('meetingId')}>
          <TextInput
            dir="ltr"
            value={values.meetingId}
            onChange={(meetingId) => change({ meetingId })}
          />
        </Field>
        <div className="vs-group">
          {ATTENDEE_RIGHTS.map((right) => (
            <CheckField
              key={right}
              label={v(right)}
              checked={values[right]}
              onChange={(isOn) => change({ [right]: isOn })}
            />
          ))}
        </div>
      </div>
    </Card>
  );
}

/**
 * Clearing the screen stores '', which becomes null when the form is sent. `screens` is undefined
 * until the places of the chosen world are there.
 */
export function StageCard({
  values,
  change,
  screens,
}: CardProps & { screens: Place[] | undefined }) {
  const { v } = useVisitorsText();
  // Walk-in counts for public events alone. The box is shown unticked and disabled otherwise, even
  // if `values.walkIn` is still true, which matches what `eventFormToBody` sends: true with
  // 'invitation' goes out as false.
  const isPublic = values.visibility === 'public';
  return (
    <Card title={v('stageTitle')}>
      <div className="vs-stack">
        <div className="vs-group">
          <CheckField
            label={v('autoJoin')}
            checked={values.autoJoin}
            onChange={(autoJoin) => change({ autoJoin })}
          />
          <CheckField
            label={v('walkInEvent')}
            disabled={!isPublic}
            checked={values.walkIn && isPublic}
            onChange={(walkIn) => change({ walkIn })}
          />
        </div>
        <div className="vs-field-row">
          <Field label={v('audienceSpeech')}>
            <Select
              value={values.audienceSpeech}
              onChange={(audienceSpeech) => change({ audienceSpeech })}
              options={[
                { value: 'off', label: v('speechOff') },
                { value: 'raise_hand', label: v('speechHand') },
              ]}
            />
          </Field>
          <RecordSelect
            label={v('screen')}
            placeholder={v('noScreen')}
            options={screens}
            value={values.screenEntityId}
            onChange={(id) => change({ screenEntityId: id ?? '' })}
          />
        </div>
        <div className="vs-field-row">
          <MemberCheckList
            label={v('presenters')}
            value={values.presenterUserIds}
            onChange={(presenterUserIds) => change({ presenterUserIds })}
          />
          <MemberCheckList
            label={v('moderators')}
            value={values.moderatorUserIds}
            onChange={(moderatorUserIds) => change({ moderatorUserIds })}
          />
        </div>
        <div className="vs-group">
          <CheckField
            label={v('allowScreen')}
            checked={values.allowScreen}
            onChange={(allowScreen) => change({ allowScreen })}
          />
          <CheckField
            label={v('allowChat')}
            checked={values.allowChat}
            onChange={(allowChat) => change({ allowChat })}
          />
        </div>
      </div>
    </Card>
  );
}
