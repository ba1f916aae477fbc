/*
 * Shows one person's notification preferences for an organization and saves each change as soon as
 * it is made. The top component holds the last answer of the service and passes it down; a part
 * never alters it but hands `save` a function that builds the change. `save` reads the preferences
 * afresh, applies that function, sends the result and puts the answer into state, so a control
 * moves only once the service has replied. Push changes take a second path, which acts first and
 * then reads the preferences again. Both paths share one action, so they have one busy flag and
 * one error line.
 */
import { useId, useState } from 'react';
import { SETTINGS_TEXTS, useSettingsText } from '#admin/settings-texts.ts';
import type { Language } from '#contracts/language.ts';
import type { PreferencesChange } from '#contracts/notifications/notification-calls.ts';
import {
  type ChannelChoice,
  effectiveChoice,
  type NotificationCategory,
  type NotificationPreferences,
} from '#contracts/notifications/notification-preferences.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import { useAction } from '#core/async/use-action.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { HOUR_OPTIONS } from '#core/kit/dates/date-choices.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useOwnQuiet, zoneOf } from '#core/messenger/own-quiet.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWords } from '#core/texts/use-texts.ts';
import { BrowserPush } from './browser-push.tsx';
import '#admin/settings/settings.css';
import './notification-form.css';

/**
 * Stands in for a category that has no stored entry: all three channels start off, and the
 * company's policy is then applied on top by `effectiveChoice`.
 */
const NOT_CHOSEN: ChannelChoice = { inApp: false, email: false, push: false };

interface FormProps {
  initial: NotificationPreferences;
  organizationId: string;
  /** The host's own heading already says what this is. */
  isUntitled?: boolean;
}

/**
 * `preferences` is what the screen shows and may be older than what the service holds. It decides
 * what is ticked or locked, while a change is computed from the `newest` argument.
 */
interface PartProps {
  preferences: NotificationPreferences;
  busy: boolean;
  /** Made to the newest, so that what another tab has changed stays. */
  save(changeOf: (newest: NotificationPreferences) => PreferencesChange): void;
}

export function NotificationSettingsForm({ initial, organizationId, isUntitled }: FormProps) {
  const { s } = useSettingsText();
  // `initial` counts only at the first mount. A later value of the prop is ignored, so a host that
  // switches to another organization has to mount the form anew.
  const [preferences, setPreferences] = useState(initial);
  const { run, busy, error } = useAction({ describe: describeFailure });
  // Reading and writing run as one action: if the read fails, nothing is sent, and a failure of
  // either leaves the shown preferences as they were.
  const save: PartProps['save'] = (changeOf) =>
    run(
      async () => {
        const newest = await productApi.auth.notificationPreferences(organizationId);
        return productApi.auth.setNotificationPreferences(organizationId, changeOf(newest));
      },
      {
        onDone: (saved) => {
          setPreferences(saved);
          // The messenger's quiet zone is kept in a store of its own. It is set from every saved
          // answer, so a new time zone reaches it without a reload.
          useOwnQuiet.setState({ zone: zoneOf(saved) });
        },
      },
    );
  // The preferences are read only after the change has succeeded, because the number of
  // subscriptions they carry decides whether the push toggles can be switched on. If the change
  // rejects, the read is skipped and the failure is described below.
  const changePush = (change: () => Promise<void>) =>
    run(() => change().then(() => productApi.auth.notificationPreferences(organizationId)), {
      onDone: setPreferences,
    });
  const keepsFocus = useKeptFocus(busy);
  const heading = isUntitled ? {} : { title: s('notifications'), lead: s('npLead') };
  const part = { preferences, busy, save };

  return (
    <Card {...heading}>
      <div className="st-parts" {...keepsFocus}>
        <div className="st-stack">
          <InlineError error={error} />
          {preferences.available.map((category) => (
            <CategoryChoice key={category} category={category} {...part} />
          ))}
          <p className="app-note">
            {s('npEmailTo', { address: preferences.channels.email.address })} {s('npAlways')}
          </p>
        </div>
        <BrowserPush channel={preferences.channels.push} busy={busy} onChange={changePush} />
        <DigestChoice {...part} />
      </div>
    </Card>
  );
}

/** A browser without a push service gives up subscribing with one of these. */
function describeFailure(failure: unknown, language: Language) {
  // The class is checked before the name, since anything can be thrown. A `NotAllowedError` gets
  // the push text, while a `DOMException` of another name is described like any failed call.
  const isRefused =
    failure instanceof DOMException && ['AbortError', 'NotAllowedError'].includes(failure.name);
  return isRefused
    ? { message: SETTINGS_TEXTS.text(language, 'npPushRefused') }
    : describeApiError(failure, language);
}

function CategoryChoice({
  category,
  preferences,
  busy,
  save,
}: PartProps & { category: NotificationCategory }) {
  const { s } = useSettingsText();
  const nameOf = useWords(SETTINGS_TEXTS);
  const titleId = useId();
  const { email, push } = preferences.channels;
  const rule = preferences.policy?.[category];
  // Used for the shown preferences and again for the newest ones, so that the policy counts in
  // both.
  const choiceIn = ({ categories, policy }: NotificationPreferences) =>
    effectiveChoice(categories[category] ?? NOT_CHOSEN, policy?.[category]);
  const choice = choiceIn(preferences);
  // Push needs both a configured service and at least one subscribed browser before it can be
  // switched on.
  const hasBrowser = push.configured && push.subscriptions > 0;
  // A change sends all three channels of the category, not just the one touched: if the newest
  // choice is in-app on, email off and push off, switching email on sends on, on, off. The locks
  // differ by channel. A company rule locks in-app and email, but only the rule 'off' locks push.
  // A channel that cannot deliver can still be switched off while it is on, and is locked once it
  // is off.
  const bind = (channel: keyof ChannelChoice, isLocked: boolean) => ({
    checked: choice[channel],
    disabled: busy || isLocked,
    onChange: (on: boolean) =>
      save((newest) => ({ categories: { [category]: { ...choiceIn(newest), [channel]: on } } })),
  });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div className="st-category" role="group" aria-labelledby={titleId}>
      <h3>
        <span id={titleId}>{nameOf('npCategory_', category)}</span>
        {rule && <Chip>{s('npByCompany')}</Chip>}
      </h3>
      <Toggle label={s('npInApp')} {...bind('inApp', !!rule)} />
      <Toggle
        label={s('npEmail')}
        hint={!email.configured && s('notConfigured')}
        {...bind('email', !!rule || (!email.configured && !choice.email))}
      />
      <Toggle
        label={s('npPush')}
        hint={!push.configured && s('notConfigured')}
        {...bind('push', rule === 'off' || (!hasBrowser && !choice.push))}
      />
    </div>
  );
}

function DigestChoice({ preferences, busy, save }: PartProps) {
  const { s } = useSettingsText();
  const { digest, timezone, companyTimezone, channels } = preferences;
  const deviceZone = deviceTimeZone();
  // Offers the device's zone and the stored one, without repeats. With device Europe/Berlin,
  // company Asia/Riyadh and nothing stored, the list is just Berlin. If the device is in the
  // company's zone, it is empty and the placeholder alone stands for that zone. Choosing the
  // placeholder gives an empty string, which is sent as null.
  const zones = [...new Set([deviceZone, timezone ?? deviceZone])].filter(
    (zone) => zone !== companyTimezone,
  );
  return (
    <div className="st-stack">
      <Toggle
        label={s('npDigest')}
        hint={s(channels.email.configured ? 'npDigestHint' : 'npDigestNotConfigured')}
        checked={digest.enabled}
        disabled={busy || (!channels.email.configured && !digest.enabled)}
        onChange={(enabled) => save((newest) => ({ digest: { ...newest.digest, enabled } }))}
      />
      <div className="st-pair">
        <Field label={s('npDigestHour')}>
          <Select
            actsAtOnce
            value={String(digest.hour)}
            options={HOUR_OPTIONS}
            disabled={busy || !digest.enabled}
            onChange={(hour) =>
              save((newest) => ({ digest: { ...newest.digest, hour: Number(hour) } }))
            }
          />
        </Field>
        <Field label={s('npTimezone')}>
          <Select
            actsAtOnce
            value={timezone ?? ''}
            placeholder={s('npTimezoneCompany', { zone: companyTimezone })}
            options={zones.map((zone) => ({ value: zone, label: zone }))}
            disabled={busy}
            onChange={(zone) => save(() => ({ timezone: zone || null }))}
          />
        </Field>
      </div>
    </div>
  );
}
