/*
 * Lets the user choose when a campaign goes out: now, at a set time, or smartly within a window.
 * The choice and the time zone live in the draft, while date and clock time live in the timing
 * state, which also supplies the resulting instant. Changing the date, time or zone therefore goes
 * through two different setters. The note at the end reads the instant back in the chosen zone and
 * in UTC.
 */
import { deviceTimeZone } from '#contracts/time-zones.ts';
import { DateSelect, TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { FieldGroup, RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import type { TimingState } from '#mail/campaigns/wizard/rows/wizard-row.tsx';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { formatInZone, zoneChoices } from '#mail/kit/zone-time.ts';
import type { DraftEditorProps } from './settings-editor.tsx';
import { SmartWindowEditor } from './smart-window-editor.tsx';

/**
 * The order is that of the radio buttons. Each value forms two text keys, timing_ for the name and
 * timingLead_ for the line beside it.
 */
const TIMINGS = ['now', 'scheduled', 'smart'] as const;

export function TimingEditor({
  draft,
  change,
  timing,
}: DraftEditorProps & { timing: TimingState }) {
  const { t } = useWizardText();
  // Scheduled and smart share the start time fields, and smart adds its window below them. For
  // now, neither is shown.
  const { sendTiming } = draft;
  return (
    <section className="app-form">
      <RadioGroup
        label={t('whenToSend')}
        value={sendTiming}
        onChange={(chosen) => change({ sendTiming: chosen })}
        options={TIMINGS.map((value) => ({
          value,
          label: (
            <>
              {t(`timing_${value}`)} <small className="app-note">{t(`timingLead_${value}`)}</small>
            </>
          ),
        }))}
      />
      {sendTiming !== 'now' && <StartTime draft={draft} change={change} timing={timing} />}
      {sendTiming === 'smart' && <SmartWindowEditor draft={draft} change={change} />}
    </section>
  );
}

/**
 * One set of fields with two meanings: the moment of sending when scheduled, the opening of the
 * window when smart. The setter for date and time takes the whole wall time, so each field copies
 * the other one along.
 */
function StartTime({ draft, change, timing }: DraftEditorProps & { timing: TimingState }) {
  const { t } = useWizardText();
  const { when, setWhen } = timing;
  const isSmart = draft.sendTiming === 'smart';
  const deviceZone = deviceTimeZone();
  return (
    <FieldGroup
      label={t(isSmart ? 'openWindowFrom' : 'schedule')}
      hint={isSmart && t('openWindowHint')}
    >
      <div className="mail-campaign-time">
        <FieldGroup label={t('date')}>
          <DateSelect
            label={t('date')}
            value={when.date}
            onChange={(date) => setWhen({ ...when, date })}
          />
        </FieldGroup>
        <Field label={t('time')}>
          <TimeSelect
            label={t('time')}
            size="md"
            step={5}
            value={when.time}
            onChange={(time) => setWhen({ ...when, time })}
          />
        </Field>
        <Field label={t('timezone')}>
          <Select
            label={t('timezone')}
            value={draft.timezone}
            // The clock time stays, and so another moment is chosen.
            onChange={(timezone) => {
              // The wall time is handed over again unchanged, next to the new zone. As an example,
              // 09:00 in winter is 08:00 UTC in Berlin but 14:00 UTC in New York.
              setWhen(when);
              change({ timezone });
            }}
            options={zoneChoices(draft.timezone, deviceZone).map((zone) => ({
              value: zone,
              label: zone,
            }))}
          />
        </Field>
      </div>
      {timing.isOvertaken && <Callout tone="warning">{t('timeOvertaken')}</Callout>}
      <StartNote instant={timing.instant} zone={draft.timezone} isSmart={isSmart} />
    </FieldGroup>
  );
}

function StartNote(props: { instant: string | null; zone: string; isSmart: boolean }) {
  const { instant, zone, isSmart } = props;
  const { t, language } = useWizardText();
  // A missing instant means different things: for smart sending the window opens at once, while a
  // scheduled campaign still needs a valid time.
  if (!instant)
    return <p className="app-note">{t(isSmart ? 'smartOpensNow' : 'chooseValidTime')}</p>;
  // The same instant told a second time in UTC, for readers in other zones. The paragraph has the
  // status role, so screen readers hear the new time after a change.
  const utc = formatInZone(instant, 'UTC', language);
  return (
    <p role="status">
      {t('willSendOn', { when: formatInZone(instant, zone, language), zone })}{' '}
      <small className="app-note">({t('inUtc', { utc })})</small>
    </p>
  );
}
