/*
 * Serves a member's own check-in for today, the history of their own and their team's, and the
 * drafts of project updates. Calls that change today's check-in answer with the state read again
 * afterwards. A draft is settled in the same way whether it is posted or dismissed, and is then no
 * longer offered.
 */
import { ASSISTANT_CALLS } from '#contracts/assistant/assistant-calls.ts';
import { usesAssistant } from '#service/areas/assistant/assistant-settings.ts';
import { draftsOf } from '#service/areas/assistant/checkins.ts';
import { postProjectUpdate } from '#service/areas/work/work-on-behalf.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';
import { myCheckins, teamCheckins } from './history.ts';
import { draftsFor } from './project-drafts.ts';
import {
  answerCheckin,
  confirmCheckin,
  skipCheckin,
  snoozeCheckin,
  todayFor,
} from './todays-checkin.ts';

export function serveCheckins({ company }: AreaHost): void {
  const serve = serving(company, ASSISTANT_CALLS);

  serve('GET ailune/checkins/today', usesAssistant, (c) => todayFor(c.var));
  serve('POST ailune/checkins/today/answer', usesAssistant, (c, { input }) => {
    answerCheckin(c.var, input);
    return todayFor(c.var);
  });
  // Awaited, so that the state is read only after the confirmed lines have been dealt with.
  serve('POST ailune/checkins/today/confirm', usesAssistant, async (c, { input }) => {
    await confirmCheckin(c.var, input);
    return todayFor(c.var);
  });
  serve('POST ailune/checkins/today/snooze', usesAssistant, (c) => {
    snoozeCheckin(c.var);
    return todayFor(c.var);
  });
  serve('POST ailune/checkins/today/skip', usesAssistant, (c) => {
    skipCheckin(c.var);
    return todayFor(c.var);
  });

  serve('GET ailune/checkins/mine', usesAssistant, (c, { input }) => myCheckins(c.var, input.week));
  serve('GET ailune/checkins/team', usesAssistant, (c, { input }) =>
    teamCheckins(c.var, input.week),
  );

  serve('GET ailune/checkins/drafts', usesAssistant, (c) => draftsFor(c.var));
  serve('POST ailune/checkins/drafts/:id/post', usesAssistant, (c, { id, input }) => {
    // The argument is evaluated first: a draft that is not the caller's, or is already settled, is
    // refused before anything is posted.
    postProjectUpdate(c.var, settleDraft(c.var, id).projectId, input);
    return { id };
  });
  serve('POST ailune/checkins/drafts/:id/dismiss', usesAssistant, (c, { id }) => {
    settleDraft(c.var, id);
    return { id };
  });
}

/**
 * What draftsFor lists for the caller decides who may settle a draft. Any other id is answered as
 * not found.
 */
function settleDraft(caller: MemberContext, id: string) {
  if (!draftsFor(caller).some((draft) => draft.id === id)) throw notFound();
  return draftsOf(caller).update(id, { isSettled: true });
}
