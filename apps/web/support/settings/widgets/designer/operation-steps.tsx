/*
 * Renders two designer steps: how the widget runs, and its privacy links and typing mode. Simple
 * settings are bound by spreading design.field or design.toggle, which supply the value and the
 * change handler for one top-level key. The nested prechat settings and the nullable links need
 * props of their own. Edits made here stay in the shared design until the editor's footer saves or
 * publishes them.
 */
import { WIDGET_LENGTHS } from '#contracts/support/support-limits.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { OpenChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { LongTextField, SettingsSwitch, TextField } from '#support/settings/kit/fields.tsx';
import type { SettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { DomainsField } from './designer-fields.tsx';
import type { WidgetDesign } from './use-widget-design.ts';

/**
 * The three record selects take their options from lookups and store an id in the settings. The
 * prechat questions are rendered just while prechat is on, but switching it off changes enabled
 * alone: a name question set to 'required' is still 'required' when prechat is switched on again
 * during the same editing.
 */
export function OperationStep({
  design,
  lookups,
}: {
  design: WidgetDesign;
  lookups: SettingsLookups;
}) {
  const { sa } = useSupportAdminText();
  const { field, toggle, change } = design;
  // Prechat is one settings key with several parts, so field and toggle cannot reach inside it. A
  // change must spread the current object first, or the other answers would be lost.
  const { prechat } = design.settings;
  return (
    <>
      <DomainsField {...field('allowedDomains')} />
      <SettingsSwitch
        label={sa('directLink')}
        hint={sa('directLinkHint')}
        {...toggle('directLinkEnabled')}
      />
      <div className="sups-field-row">
        <RecordSelect
          label={sa('inbox')}
          options={lookups.inboxes}
          placeholder={sa('companyDefault')}
          {...field('inboxId')}
        />
        <RecordSelect
          label={sa('queue')}
          options={lookups.queues}
          placeholder={sa('queueOfInbox')}
          {...field('queueId')}
        />
        <RecordSelect
          label={sa('businessHours')}
          options={lookups.hours}
          placeholder={sa('alwaysOpen')}
          {...field('businessHoursId')}
        />
      </div>
      <OpenChoiceField
        label={sa('offlineBehavior')}
        choices={['form', 'message', 'hide']}
        prefix="offline_"
        {...field('offlineBehavior')}
      />
      <LongTextField
        label={sa('offlineMessage')}
        dir="auto"
        maxLength={WIDGET_LENGTHS.message}
        {...field('offlineMessage')}
      />
      <SettingsSwitch
        label={sa('prechat')}
        checked={prechat.enabled}
        onChange={(enabled) => change({ prechat: { ...prechat, enabled } })}
      />
      {prechat.enabled && (
        <div className="sups-field-row">
          {(['name', 'email', 'phone'] as const).map((question) => (
            <OpenChoiceField
              key={question}
              label={sa(`prechat_${question}`)}
              value={prechat[question]}
              choices={['off', 'optional', 'required']}
              prefix="question_"
              onChange={(mode) => change({ prechat: { ...prechat, [question]: mode } })}
            />
          ))}
        </div>
      )}
      <SettingsSwitch label={sa('uploadsEnabled')} {...toggle('uploadsEnabled')} />
      <SettingsSwitch label={sa('soundEnabled')} {...toggle('soundEnabled')} />
      <SettingsSwitch label={sa('widgetCsat')} {...toggle('csatEnabled')} />
    </>
  );
}

/**
 * For the links, field(link) is spread before the other props, so the value written after it wins.
 * That order matters, because a link may be null and the text field is given an empty string
 * instead. The change handler still comes from field and stores the text as typed.
 */
export function PrivacyStep({ design }: { design: WidgetDesign }) {
  const { sa } = useSupportAdminText();
  // problems is null before the first attempt to save, so a link is not called invalid while it is
  // first being typed.
  const { settings, problems, field } = design;
  return (
    <>
      <div className="sups-field-row">
        {(['privacyUrl', 'termsUrl'] as const).map((link) => (
          <TextField
            key={link}
            {...field(link)}
            label={sa(link)}
            dir="ltr"
            inputMode="url"
            placeholder="https://"
            value={settings[link] ?? ''}
            problem={problems?.[link] && sa('linkInvalid')}
          />
        ))}
      </div>
      <OpenChoiceField
        label={sa('typingMode')}
        hint={sa('typingModeHint')}
        choices={['off', 'indicator', 'preview']}
        prefix="typing_"
        {...field('typingMode')}
      />
    </>
  );
}
