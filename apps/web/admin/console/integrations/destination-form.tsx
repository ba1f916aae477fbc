/*
 * Adds a destination or edits an existing one in a dialog; whether a destination was passed
 * decides which. useDestinationForm supplies the starting values, the version and the save, and
 * each input is bound to the draft through form.field. The same destinationBody check decides
 * whether the confirm button is enabled and what a save sends, so the two cannot disagree. The
 * webhook address starts blank even when editing, because a blank one is left out of the update.
 */
import { useState } from 'react';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from '#business/integrations/integration-texts.ts';
import {
  CHANNEL_EVENTS,
  type ChannelDestination,
  type ChannelEvent,
  type ChannelEventGroup,
  type ChannelProvider,
  POSTS_PER_HOUR,
  WEBHOOK_URL_LENGTH,
} from '#contracts/integrations/destinations.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { useWords } from '#core/texts/use-texts.ts';
import { type DestinationDraft, destinationBody } from './destination-rules.ts';

/**
 * Made once for the module, so the form is given the same function on every render.
 */
const describe = errorDescriber(INTEGRATION_TEXTS);

interface DestinationFormProps {
  provider: ChannelProvider;
  /** Without it, a new one is added. */
  destination: ChannelDestination | undefined;
  /** After a save, and for the newest version after a conflict. */
  reload(): void;
  onClose(): void;
}

export function DestinationForm(props: DestinationFormProps) {
  const { provider, destination, onClose } = props;
  const { ti } = useIntegrationText();
  const form = useDestinationForm(props);
  // Kept as const so that the values stay the literals 'standard' and 'minimal' instead of
  // widening to string.
  const details = [
    { value: 'standard', label: ti('detailStandard') },
    { value: 'minimal', label: ti('detailMinimal') },
  ] as const;

  // Confirming is disabled as long as destinationBody returns null: with a name of nothing but
  // spaces, or, for a new destination, with a trimmed webhook address shorter than the minimum
  // length.
  return (
    <RecordDialog
      size="md"
      title={ti(destination ? 'manage' : 'addChannel')}
      lead={ti(`p_${provider}`)}
      confirm={ti(form.busy ? 'saving' : 'save')}
      form={form}
      disabled={!destinationBody(form.values, { isNew: !destination })}
      onClose={onClose}
    >
      <Field label={ti('channelName')}>
        <TextInput required maxLength={80} data-autofocus {...form.field('name')} />
      </Field>
      <Field label={ti('channelLabel')} hint={ti('channelLabelHint')}>
        <TextInput maxLength={120} {...form.field('channelLabel')} />
      </Field>
      <Field label={ti('webhookUrl')} hint={ti(destination ? 'webhookKeep' : 'webhookSecretNote')}>
        <TextInput
          type="password"
          dir="ltr"
          // Browsers ignore "off" here, and would fill in the member's own password.
          autoComplete="new-password"
          spellCheck={false}
          maxLength={WEBHOOK_URL_LENGTH.max}
          placeholder="https://"
          required={!destination}
          {...form.field('webhookUrl')}
        />
      </Field>
      <EventChoice {...form.field('events')} />
      <div className="ad-trio">
        <Field label={ti('detail')} hint={ti('detailHint')}>
          <Select options={details} {...form.field('detailLevel')} />
        </Field>
        <Field label={ti('language')}>
          <Select options={LANGUAGE_OPTIONS} {...form.field('locale')} />
        </Field>
        <Field label={ti('maxPerHour')} hint={ti('maxPerHourHint')}>
          <NumberInput
            required
            min={POSTS_PER_HOUR.min}
            max={POSTS_PER_HOUR.max}
            {...form.field('maxPerHour')}
          />
        </Field>
      </div>
    </RecordDialog>
  );
}

/**
 * Turns a destination, or its absence, into the form's starting point. A new one starts at version
 * 0, in the member's own language and with the usual hourly limit. The keptAs key holds the id
 * when editing and the provider when adding, so a new Slack channel goes under "destination/slack"
 * and does not share a draft key with a new Teams one.
 */
function useDestinationForm({ provider, destination, reload }: DestinationFormProps) {
  const { language } = useIntegrationText();
  const api = useIntegrationsApi().destinations;
  return useVersionedForm<DestinationDraft, Promise<ChannelDestination | undefined>>({
    values: {
      name: destination?.name ?? '',
      channelLabel: destination?.channelLabel ?? '',
      events: destination?.events ?? [],
      detailLevel: destination?.detailLevel ?? 'standard',
      locale: destination?.locale ?? language,
      maxPerHour: destination?.maxPerHour ?? POSTS_PER_HOUR.usual,
      webhookUrl: '',
    },
    version: destination?.version ?? 0,
    keptAs: `destination/${destination?.id ?? provider}`,
    // An id handed in by the form takes precedence over the destination's own, and with either the
    // save is an update that carries the version. Without one it creates, with the provider added,
    // as the draft does not hold it. In the create call the blank address comes first so that the
    // one in the body replaces it; the other way round it would wipe out what was typed.
    async save(draft, version, id = destination?.id) {
      const body = destinationBody(draft, { isNew: !id });
      if (!body) return undefined;
      if (id) return api.update(id, { ...body, version });
      return api.create({ webhookUrl: '', ...body, provider });
    },
    // What create returned is already the whole destination, so it is passed through without
    // another request.
    findMade: async (made) => made,
    reload,
    describe,
  });
}

/**
 * Shows a toggle for each event, grouped as in CHANNEL_EVENTS, and holds no choice of its own:
 * every change hands a new array to the form. Switching on appends and switching off filters, so
 * from two events a and b, adding c gives a, b, c, and then dropping a gives b, c.
 */
function EventChoice(props: { value: ChannelEvent[]; onChange(events: ChannelEvent[]): void }) {
  const { value: chosen, onChange } = props;
  const { ti } = useIntegrationText();
  const word = useWords(INTEGRATION_TEXTS);
  const groups = Object.keys(CHANNEL_EVENTS) as ChannelEventGroup[];
  // Chosen already, and nothing that this page offers: it can only be kept or taken off.
  const [others] = useState(() => {
    // Worked out on the first render only. If it followed the current choice, an event outside the
    // groups would lose its toggle the moment it was switched off, and a slip could not be undone.
    const known: readonly ChannelEvent[] = Object.values(CHANNEL_EVENTS).flat();
    return chosen.filter((event) => !known.includes(event));
  });
  const toggle = (event: ChannelEvent) => (
    <Toggle
      key={event}
      label={word('e_', event)}
      checked={chosen.includes(event)}
      onChange={(isOn) =>
        onChange(isOn ? [...chosen, event] : chosen.filter((one) => one !== event))
      }
    />
  );
  // Having no events chosen brings up a note but does not block saving, since destinationBody does
  // not check them.
  return (
    <fieldset className="ad-events">
      <legend>{ti('events')}</legend>
      {groups.map((group) => (
        <fieldset key={group}>
          <legend>{ti(`g_${group}`)}</legend>
          {CHANNEL_EVENTS[group].map(toggle)}
        </fieldset>
      ))}
      {others.map(toggle)}
      {chosen.length === 0 && <p className="app-note">{ti('eventsNone')}</p>}
    </fieldset>
  );
}
