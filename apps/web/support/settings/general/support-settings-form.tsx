/*
 * Draws the form for the general support settings: defaults, lifecycle and retention.
 * useSettingsForm holds the values, the errors and the saving, and the cards read and change them
 * through the one form object. Edits stay in that object until the save bar submits the
 * surrounding form. Notices stand outside the bar, because the bar disappears when nothing is
 * unsaved.
 */
import type { FormEvent } from 'react';
import type { SupportSettings } from '#contracts/support/desk-setup.ts';
import { AsideNote, ReloadButton } from '#core/kit/forms/form-problem.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { NumberField, SettingsSwitch } from '#support/settings/kit/fields.tsx';
import { SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import type { SettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { SaveBar } from './save-bar.tsx';
import { FIRST_RETENTION_DAYS, type SettingsForm, useSettingsForm } from './use-settings-form.ts';

/**
 * Each entry joins a settings field, its label and the lookup list it chooses from. "as const"
 * keeps the names literal, which lets the compiler check them as keys of the values and the
 * lookups. A further default that fits this pattern needs only a new entry.
 */
const DEFAULTS = [
  { key: 'defaultInboxId', label: 'defaultInboxLabel', list: 'inboxes' },
  { key: 'defaultQueueId', label: 'defaultQueueLabel', list: 'queues' },
  { key: 'defaultSlaId', label: 'defaultSlaLabel', list: 'slas' },
] as const;

interface SupportSettingsFormProps {
  stored: SupportSettings;
  lookups: SettingsLookups;
  reload(): void;
}

export function SupportSettingsForm({ stored, lookups, reload }: SupportSettingsFormProps) {
  const { sa } = useSupportAdminText();
  const form = useSettingsForm(stored, reload);

  // Without preventDefault the browser would submit the form itself and load the page anew, losing
  // the edits.
  function submit(event: FormEvent) {
    event.preventDefault();
    form.submit();
  }

  // The error and its reload button are children of the save bar, so they are visible only while
  // the bar is: with changes pending or a save running.
  return (
    <form className="app-form" aria-busy={form.busy} onSubmit={submit}>
      <Card title={sa('defaultsTitle')} lead={sa('defaultsLead')}>
        <div className="sups-field-row">
          {DEFAULTS.map(({ key, label, list }) => (
            <RecordSelect
              key={key}
              label={sa(label)}
              options={lookups[list]}
              placeholder={sa('notSet')}
              value={form.values[key]}
              onChange={(id) => form.change({ [key]: id })}
            />
          ))}
        </div>
      </Card>
      <Lifecycle form={form} />
      <Retention form={form} />
      <SettingsNotice message={form.notice} />
      {form.dialog}
      <SaveBar
        dirty={form.isDirty}
        busy={form.busy}
        onDiscard={form.discard}
        saveLabel={sa('save')}
        busyLabel={sa('saving')}
      >
        <AsideNote aside={form.aside} />
        {form.error && (
          <>
            <SettingsErrorLine error={form.error} />
            <ReloadButton size="sm" onClick={form.reload}>
              {sa('reloadSettings')}
            </ReloadButton>
          </>
        )}
      </SaveBar>
    </form>
  );
}

/**
 * form.days supplies the props of a number field for the named setting. They are spread after the
 * hint, so a prop of the same name from there would win.
 */
function Lifecycle({ form }: { form: SettingsForm }) {
  const { sa } = useSupportAdminText();
  return (
    <Card title={sa('lifecycleTitle')}>
      <div className="sups-stack">
        <NumberField hint={sa('autoCloseHint')} {...form.days('autoCloseDays')} />
        <SettingsSwitch
          label={sa('csatEnabled')}
          hint={sa('csatSettingsHint')}
          checked={form.values.csatEnabled}
          onChange={(csatEnabled) => form.change({ csatEnabled })}
        />
      </div>
    </Card>
  );
}

/**
 * The number of days for messages matters only when they are not kept for good, so its field is
 * hidden while the switch is on. Visitor retention does not depend on the switch.
 */
function Retention({ form }: { form: SettingsForm }) {
  const { sa } = useSupportAdminText();
  // Both values change in one call. Either turn of the switch puts the days back to
  // FIRST_RETENTION_DAYS, so the field reappears with that number, and one typed earlier does not
  // survive switching on and off again.
  return (
    <Card title={sa('retentionTitle')} lead={sa('retentionLead')}>
      <div className="sups-stack">
        <SettingsSwitch
          label={sa('keepMessages')}
          hint={sa('keepMessagesHint')}
          checked={form.values.keepMessages}
          onChange={(keepMessages) =>
            form.change({ keepMessages, messageRetentionDays: FIRST_RETENTION_DAYS })
          }
        />
        {!form.values.keepMessages && <NumberField {...form.days('messageRetentionDays')} />}
        <NumberField hint={sa('visitorRetentionHint')} {...form.days('visitorRetentionDays')} />
      </div>
    </Card>
  );
}
