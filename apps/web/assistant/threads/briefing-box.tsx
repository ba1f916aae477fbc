/*
 * Shows the switch and the hour of the daily briefing, with a line on how the last one went.
 * BriefingBox loads and saves the settings; the card below it only draws them and sends back the
 * one field that changed. A change runs through useAction, which supplies the busy state and the
 * error, and what the service returns replaces the loaded data.
 */
import { Link } from 'react-router';
import { threadLink } from '#assistant/assistant-links.ts';
import { type AssistantTextKey, useAssistantText } from '#assistant/assistant-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { DailyBriefing } from '#contracts/assistant/assistant.ts';
import { useAction } from '#core/async/use-action.ts';
import { HOUR_OPTIONS } from '#core/kit/dates/date-choices.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';

/**
 * Two codes share one text. A code that is not listed here gets the general failure text in
 * LastBriefing.
 */
const BRIEFING_REASON_KEYS: Readonly<Record<string, AssistantTextKey>> = {
  NOT_CONFIGURED: 'briefingWhyNotConfigured',
  NOT_ALLOWED: 'briefingWhyNotAllowed',
  AI_PAUSED: 'briefingWhyPaused',
  AI_DISABLED_BY_COMPANY: 'briefingWhyPaused',
};

export function BriefingBox({ base }: { base: string }) {
  const api = useAssistantApi();
  // Until there is data the box draws nothing, so no switch appears in a state that is not known
  // yet.
  const { data, set } = useResource(api.briefing, [api]);
  /** The hour and the switch travel together: what another tab has changed stays. */
  async function save(change: Partial<Choice>) {
    // Reads the settings anew and lays the change over them. With { enabled: true, hour: 7 }
    // stored, a change of { hour: 9 } saves { enabled: true, hour: 9 }, even if this page still
    // showed the switch as off.
    const { enabled, hour } = await api.briefing();
    const saved = await api.saveBriefing({ enabled, hour, ...change });
    // The card shows what was saved, not what was asked for. If either request fails this line is
    // not reached, and the old values stay.
    set(() => saved);
  }
  return data && <DailyBriefingCard briefing={data} {...{ base, save }} />;
}

/**
 * The two fields a member can change; the rest of the briefing is only read.
 */
type Choice = Pick<DailyBriefing, 'enabled' | 'hour'>;

interface DailyBriefingCardProps {
  briefing: DailyBriefing;
  base: string;
  save(change: Partial<Choice>): Promise<void>;
}

function DailyBriefingCard({ briefing, base, save }: DailyBriefingCardProps) {
  const { z } = useAssistantText();
  const { run, busy, error } = useAction();
  const { allowed, configured, enabled, hour, timezone, last } = briefing;
  // Both controls go through here, so they share one busy state and one error.
  const choose = (change: Partial<Choice>) => run(() => save(change));
  // undefined leaves data-settled out altogether, whereas false would still write the attribute.
  // The hour appears only while the briefing is both on and allowed.
  return (
    <div className="ai-briefing" data-settled={(enabled && allowed && configured) || undefined}>
      <Toggle
        label={z('briefingTitle')}
        hint={z(hintOf(briefing))}
        checked={enabled && allowed}
        disabled={busy || (!allowed && !enabled)}
        onChange={(isOn) => choose({ enabled: isOn })}
      />
      <InlineError error={error} />
      {enabled && allowed && (
        <div className="ai-briefing-hour">
          {z('briefingAt')}
          <Select
            actsAtOnce
            size="sm"
            label={z('briefingAt')}
            options={HOUR_OPTIONS}
            value={String(hour)}
            disabled={busy}
            onChange={(chosen) => choose({ hour: Number(chosen) })}
          />
          <bdi dir="ltr">{timezone}</bdi>
        </div>
      )}
      {last && <LastBriefing last={last} base={base} />}
    </div>
  );
}

function hintOf({ allowed, configured }: DailyBriefing) {
  // A missing permission comes first: while it lasts, the configuration makes no difference to the
  // hint.
  if (!allowed) return 'briefingOwnerOff';
  return configured ? 'briefingHint' : 'briefingWhyNotConfigured';
}

function LastBriefing({ last, base }: { last: NonNullable<DailyBriefing['last']>; base: string }) {
  const { z, language } = useAssistantText();
  const date = formatMediumDate(last.day, language);
  // The link needs a thread to lead to, so the status alone is not enough.
  if (last.status === 'delivered' && last.threadId) {
    return <Link to={threadLink(base, last.threadId)}>{`${z('briefingLast')} ${date}`}</Link>;
  }
  if (last.status === 'started') return <p>{z('briefingPreparing')}</p>;
  // A reason that is missing or not in the table ends as briefingWhyFailed.
  return <p>{`${date}: ${z(BRIEFING_REASON_KEYS[last.reason ?? ''] ?? 'briefingWhyFailed')}`}</p>;
}
