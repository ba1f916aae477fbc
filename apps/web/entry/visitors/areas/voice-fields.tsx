/*
 * Edits the voice rule of a visitor area as a group of controlled fields. It holds no form state:
 * the rule comes in through props, and each field reports just its own key for the parent to
 * merge. The only thing loaded here is the list of events for the linked-event field.
 */
import type { VoiceRule } from '#contracts/visitors/public-office.ts';
import {
  VISITOR_TO_VISITOR_RULES,
  VOICE_MODES,
  VOICE_TRIGGERS,
} from '#contracts/visitors/vocabulary.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import type { Editing } from '#entry/visitors/kit/form-parts.tsx';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import {
  MOST_INTERACTION_METERS,
  metersFrom,
  priorityFrom,
} from '#rules/visitors/area-voice-rules.ts';
import { isEventClosed } from '#rules/visitors/event-door-rules.ts';

/**
 * Both maps turn vocabulary values into text keys. A value added to the vocabulary needs an entry
 * here, or its option has no text to look up.
 */
const TRIGGER_LABELS = { seat: 'triggerSeat', zone: 'triggerZone' } as const;
const TOGETHER_LABELS = { inherit: 'v2vInherit', allow: 'v2vAllow', deny: 'v2vDeny' } as const;

/**
 * The world id comes in beside the rule and serves only to narrow the events. Typed numbers pass
 * through metersFrom and priorityFrom before they reach the form, so it holds their results, not
 * the raw input. The distance field also has an upper limit, the priority field none.
 */
export function VoiceFields({ worldId, values, change }: Editing<VoiceRule> & { worldId: string }) {
  const { v, mode } = useVisitorsText();
  const visitors = useVisitorsApi();
  // Undefined until the events have loaded, and the select then gets undefined options, not an
  // empty list. Of the loaded events, those of this world that are not closed are offered. With
  // world w1 and closed event e5 linked, e5 stays in the list, another closed event of w1 is
  // dropped, and so is an open event of w2.
  const events = useResource(() => visitors.events(), [visitors]).data?.events;
  // The linked one keeps its name when it is over.
  const offered = events?.filter(
    (event) => event.id === values.eventId || (event.worldId === worldId && !isEventClosed(event)),
  );
  return (
    <fieldset className="vs-group">
      <legend>{v('voiceTitle')}</legend>
      <div className="vs-field-row">
        <Field label={v('voiceMode')}>
          <Select
            options={VOICE_MODES.map((value) => ({ value, label: mode(value) }))}
            value={values.voiceMode}
            onChange={(voiceMode) => change({ voiceMode })}
          />
        </Field>
        <Field label={v('trigger')}>
          <Select
            options={VOICE_TRIGGERS.map((value) => ({ value, label: v(TRIGGER_LABELS[value]) }))}
            value={values.trigger}
            onChange={(trigger) => change({ trigger })}
          />
        </Field>
        <Field label={v('meters')}>
          <NumberInput
            decimal
            max={MOST_INTERACTION_METERS}
            value={values.interactionMeters}
            onChange={(typed) => change({ interactionMeters: metersFrom(typed) })}
          />
        </Field>
        <Field label={v('v2v')}>
          <Select
            options={VISITOR_TO_VISITOR_RULES.map((value) => ({
              value,
              label: v(TOGETHER_LABELS[value]),
            }))}
            value={values.visitorToVisitor}
            onChange={(visitorToVisitor) => change({ visitorToVisitor })}
          />
        </Field>
        <Field label={v('priority')}>
          <NumberInput
            decimal
            value={values.priority}
            onChange={(typed) => change({ priority: priorityFrom(typed) })}
          />
        </Field>
        <RecordSelect
          label={v('linkedEvent')}
          placeholder={v('noEvent')}
          options={offered}
          value={values.eventId}
          onChange={(eventId) => change({ eventId })}
        />
      </div>
    </fieldset>
  );
}
