/*
 * Keeps each member's choice of a daily briefing and writes the briefing into a chat thread at the
 * chosen hour. Saving a choice plans one job under the account's id; the job writes, notifies, and
 * works out its next time anew from the stored choice. That stored choice also holds `last`, the
 * outcome of the latest run, by which planning sees that today's is already done. A skipped run is
 * recorded there as well, so it uses up the day like a delivered one.
 */
import type { DailyBriefing } from '#contracts/assistant/assistant.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { AILUNE } from '#service/areas/assistant/agents.ts';
import { assistantSettingsOf, isAssistantOn } from '#service/areas/assistant/assistant-settings.ts';
import { notifyAsAilune } from '#service/areas/assistant/on-behalf.ts';
import { replyTo } from '#service/areas/assistant/replies.ts';
import { addReply, openThread, threadsOf } from '#service/areas/assistant/threads.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { defineJob } from '#service/jobs/job.ts';
import { paragraphs, sayingIn } from '#service/records/assistant-help.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Its id is the account's. */
type Choice = Pick<DailyBriefing, 'enabled' | 'hour' | 'last'> & { id: string };

const choicesOf = companyCollection<Choice>('assistant-briefings');

/**
 * Until something is saved, the briefing is off and set to 8; reading this default stores nothing.
 */
function choiceOf(member: MemberContext): Choice {
  const { id } = member.account;
  return choicesOf(member).find(id) ?? { id, enabled: false, hour: 8, last: null };
}

export function briefingFor(member: MemberContext): DailyBriefing {
  const { enabled, hour, last } = choiceOf(member);
  const allowed = isAssistantOn(member) && assistantSettingsOf(member).proactiveEnabled;
  const { timezone } = ownWorkingDays(member);
  return { allowed, configured: true, enabled, hour, timezone, last };
}

export function chooseBriefing(
  member: MemberContext,
  choice: Pick<Choice, 'enabled' | 'hour'>,
): void {
  // The stored choice is spread first, so `last` survives a change of the hour.
  choicesOf(member).save({ ...choiceOf(member), ...choice });
  planBriefing(member);
}

export function planBriefing(member: MemberContext): void {
  const { id, enabled, hour, last } = choiceOf(member);
  if (!enabled) {
    briefing.cancel(member, id);
    return;
  }
  const { today, instantOf } = ownWorkingDays(member);
  // Milliseconds from now until the chosen hour on that day, in the member's own zone: hour 8
  // gives "08:00". Zero or less once it has passed.
  const on = (day: string) =>
    instantOf(day, `${String(hour).padStart(2, '0')}:00`) - member.clock.now();
  // Delivered at 8 and moved to 17 at noon, the next one is tomorrow at 17:00, since `last`
  // already names today.
  const isDueToday = on(today) > 0 && last?.day !== today;
  briefing.schedule(member, { id }, { inMs: on(isDueToday ? today : addDays(today, 1)), key: id });
}

export const briefing = defineJob({
  name: 'assistant/briefing',
  run(company, { id }: { id: string }): void {
    const member = onBehalfOf(company, id);
    if (!member) return;
    const threadId = runBriefing(member);
    // A skipped run gives no thread, and so no notification.
    if (threadId)
      notifyAsAilune(company, id, {
        kind: 'ailune_briefing',
        title: { says: 'briefing' },
        link: `ailune/t/${threadId}`,
      });
  },
  planNext(company, { id }): void {
    const member = onBehalfOf(company, id);
    if (member) planBriefing(member);
  },
});

/** Gives the thread that it was written into, if it was. */
export function runBriefing(member: MemberContext): string | null {
  const reason = obstacleTo(member);
  const threadId = reason ? null : writeBriefing(member);
  const last = {
    status: reason ? 'skipped' : 'delivered',
    threadId,
    day: ownWorkingDays(member).today,
    reason,
  };
  choicesOf(member).save({ ...choiceOf(member), last });
  return threadId;
}

function obstacleTo(member: MemberContext): string | null {
  // Asked first, because `allowed` is false in this case too and would turn the reason into
  // NOT_ALLOWED.
  if (!isAssistantOn(member)) return 'AI_DISABLED_BY_COMPANY';
  return may(member, 'ai.read') && briefingFor(member).allowed ? null : 'NOT_ALLOWED';
}

function writeBriefing(member: MemberContext): string {
  const say = sayingIn(member.company.locale);
  const slot = 'daily_briefing';
  // Briefings go on in one thread until it is archived; the next run then opens another.
  const [standing] = threadsOf(member).where({
    ownerId: member.account.id,
    slot,
    isArchived: false,
  });
  const thread =
    standing ??
    openThread(member, { agent: AILUNE, title: say('Daily briefing', 'الموجز اليومي'), slot });
  const replies = [
    say('My tasks', 'مهامي'),
    say('My calendar', 'تقويمي'),
    say('What waits for me', 'ما ينتظرني'),
  ].map((question) => replyTo(member, question));
  addReply(member, thread, {
    text: paragraphs(...replies.map(({ text }) => text)),
    citations: replies.flatMap(({ citations = [] }) => citations),
    rights: replies.flatMap(({ rights = [] }) => rights),
  });
  return thread.id;
}
