/*
 * Shows the dialog in which members edit their status, read receipts, quiet hours and keywords.
 * The stored settings come from the engine; edits are kept apart from them as a partial form, and
 * the two are merged for display. Neither group of fields keeps the form itself: both get the
 * merged one and report edits through `change`. On saving, `settingsToSave` lays the edits over
 * freshly loaded settings, and the dialog closes once they are stored.
 */
import { useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { CHAT_AVAILABILITIES } from '#contracts/communications/chat.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { HOUR_OPTIONS } from '#core/kit/dates/date-choices.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { zoneOf } from '#core/messenger/own-quiet.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import {
  CLEAR_CHOICES,
  quietHoursWith,
  STATUS_PRESETS,
  type StatusForm,
  settingsToSave,
  statusFormOf,
} from './status-rules.ts';
import '#communications/messenger/pane.css';
import './status-editor.css';

/**
 * `maxLength` counts UTF-16 units, not visible characters: 🙂 takes two of them, a flag all four.
 */
const EMOJI_LENGTH = 4;

interface StatusEditorProps {
  engine: ChatEngine;
  org: string;
  onClose(): void;
}

export function StatusEditor({ engine, org, onClose }: StatusEditorProps) {
  const t = useMessengerText();
  const answer = useAnswer(engine.memberSettings);
  // Null while loading and after a failed load alike. The dialog's `disabled` looks at `answer`
  // instead, so saving is blocked while loading but possible after a failure.
  const stored = answer && 'value' in answer ? answer.value : null;
  // Laid over the stored settings, so that their late arrival overwrites nothing typed.
  const [changes, setChanges] = useState<Partial<StatusForm>>({});
  const { run, busy, error } = useAction();
  const fields: FieldsProps = {
    form: { ...statusFormOf(stored), ...changes },
    until: stored?.statusUntil ?? null,
    // Untouched fields stay absent from `changes`. After a failed load, `settingsToSave` tells by
    // this which ones it may send.
    change: (more) => setChanges({ ...changes, ...more }),
  };
  // Without stored settings there is no second load, and `newest` is null. If the second load
  // rejects, no update is sent and the failure reaches `run`.
  async function saveOverNewest() {
    // They travel whole: what another tab has changed stays.
    const newest = stored && (await engine.memberSettings());
    return engine.updateMemberSettings(settingsToSave(newest, changes));
  }
  return (
    <ConfirmDialog
      size="md"
      title={t('myStatus')}
      confirm={t('saveEdit')}
      disabled={!answer}
      {...{ busy, error, onClose }}
      onConfirm={() => run(saveOverNewest, { onDone: onClose })}
    >
      <StatusFields {...fields} />
      <SettingFields {...fields} org={org} />
    </ConfirmDialog>
  );
}

interface FieldsProps {
  form: StatusForm;
  /** When the stored status ends. */
  until: string | null;
  /**
   * Fields that belong together must go in one call, as the presets do with emoji, text and
   * ending. Two calls from the same render would both start from the same `changes`, and the
   * second would drop what the first had added.
   */
  change(changes: Partial<StatusForm>): void;
}

function StatusFields({ form, until, change }: FieldsProps) {
  const t = useMessengerText();
  const language = useLanguage();
  // Offered only if the stored status has an end, with that time as its label. `statusFormOf`
  // preselects `kept` under the same condition, so the select finds an option for its initial
  // value.
  const kept = until ? [{ value: 'kept' as const, label: formatDateTime(until, language) }] : [];
  return (
    <div className="app-chat-status">
      <SegmentedControl
        label={t('availability')}
        value={form.availability}
        onChange={(availability) => change({ availability })}
        items={CHAT_AVAILABILITIES.map((value) => ({
          value,
          label: t(`availability_${value}`),
          icon: <i className="vk-dot" data-status={value === 'auto' ? 'online' : value} />,
        }))}
      />
      <div className="app-chat-status-text">
        <TextInput
          aria-label={t('emoji')}
          placeholder="🙂"
          maxLength={EMOJI_LENGTH}
          value={form.statusEmoji}
          onChange={(statusEmoji) => change({ statusEmoji })}
        />
        <TextInput
          aria-label={t('statusPlaceholder')}
          placeholder={t('statusPlaceholder')}
          maxLength={CHAT_LIMITS.statusText}
          value={form.statusText}
          onChange={(statusText) => change({ statusText })}
          data-autofocus
        />
      </div>
      <div className="app-chat-filters" data-outlined>
        {STATUS_PRESETS.map(({ emoji, text, clearAfter }) => (
          <button
            key={text}
            type="button"
            onClick={() => change({ statusEmoji: emoji, statusText: t(text), clearAfter })}
          >
            {emoji} {t(text)}
          </button>
        ))}
      </div>
      <Field label={t('clearAfter')}>
        <Select
          label={t('clearAfter')}
          value={form.clearAfter}
          onChange={(clearAfter) => change({ clearAfter })}
          options={[...kept, ...CLEAR_CHOICES.map((value) => ({ value, label: t(value) }))]}
        />
      </Field>
    </div>
  );
}

/**
 * Both ends of the quiet hours pass through `quietHoursWith`, so a choice in one select can also
 * fill or empty the other. The select works with strings: midnight is '0', which is truthy and
 * therefore becomes the number 0 and not null.
 */
function SettingFields({ form, change, org }: FieldsProps & { org: string }) {
  const t = useMessengerText();
  // Serves just the note about the time zone. Until it has loaded, the note is absent and the
  // fields work without it.
  const { data } = useResource(() => productApi.auth.notificationPreferences(org), [org]);
  return (
    <div className="app-chat-status">
      <CheckField
        label={t('readReceipts')}
        checked={form.readReceipts}
        onChange={(readReceipts) => change({ readReceipts })}
      />
      <div className="app-chat-quiet-hours">
        {(['quietFrom', 'quietTo'] as const).map((end) => (
          <Field key={end} label={t(end)}>
            <Select
              label={t(end)}
              placeholder="—"
              options={HOUR_OPTIONS}
              value={String(form[end] ?? '')}
              onChange={(hour) => change(quietHoursWith(form, end, hour ? Number(hour) : null))}
            />
          </Field>
        ))}
      </div>
      {data && <p className="app-note">{t('quietZone', { zone: zoneOf(data) })}</p>}
      <Field label={t('keywords')}>
        <TextInput
          placeholder={t('keywordsHint')}
          value={form.keywords}
          onChange={(keywords) => change({ keywords })}
        />
      </Field>
    </div>
  );
}
