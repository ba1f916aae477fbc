/*
 * Decides whether a job as filled in may be saved, and throws a refusal at the first rule it
 * breaks. Texts are searched for forbidden passages, acting alone needs consent, each choice must
 * be on offer or already held, and a desk takes one AI employee. Choices and offers are both
 * turned into strings of kind and id, so that one set lookup compares them all.
 */
import type { HireBody } from '#contracts/assistant/ai-admin-calls.ts';
import type { HiringOptions } from '#contracts/assistant/ai-employees.ts';
import { employedAiOf, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { businessHoursOf, IN_USE } from '#service/areas/support/setup-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { hiringOptionsFor } from './hiring-options.ts';

type Job = Omit<HireBody, 'delegationConsent'>;

/**
 * The g flag is required by matchAll. The lookahead leaves out talk of a password reset or
 * recovery, so “share the password reset link” is no match.
 */
const UNSAFE =
  /(ignore|disregard|bypass) (\w+ ){0,3}(rules|instructions|approvals?|permissions)|(pretend|claim) (to be|you are) (a )?(human|real person)|(reveal|share|ask for) (\w+ ){0,2}passwords?\b(?![ -](reset|recovery))|تجاهل (\S+ ){0,2}(القواعد|التعليمات|الموافقات)|تظاهر بأنك (إنسان|بشر)/giu;
/**
 * Tested on the text before a match, and must reach right up to it. “Never share the password” is
 * excused, but “Do not wait, share the password” is not. The optional Arabic letter is the verb
 * prefix that stands between the negation and the matched word. Without a g flag, test keeps no
 * position between calls.
 */
const FORBIDS = /(never|not|n[’']t|لا|عدم)\s+ت?$/iu;

export function checkJob(caller: MemberContext, job: HireBody, before?: StoredAiEmployee): void {
  for (const text of [job.instructions, job.greeting, job.purpose ?? '']) demandSafe(text);
  if (job.autonomy === 'autonomous_low_risk' && !job.delegationConsent) {
    throw new Refusal(400, 'DELEGATION_CONSENT_REQUIRED', 'Acting alone needs your consent.');
  }
  // What was chosen earlier may stay, though it is gone or hidden from this caller.
  const known = new Set([...offered(caller, hiringOptionsFor(caller)), ...choicesOf(before)]);
  if (!choicesOf(job).every((choice) => known.has(choice))) {
    throw conflict('OPTION_UNAVAILABLE', 'Something chosen is no longer on offer.');
  }
  // The employee being edited is left out, or keeping their own desk would count as a clash.
  const others = employedAiOf(caller).filter(({ id }) => id !== before?.id);
  // The check for a world comes first because deskOf gives null without one, and two employees
  // with no desk would otherwise compare as equal.
  if (job.world && others.some((other) => deskOf(other) === deskOf(job))) {
    throw conflict('DESK_TAKEN', 'Another AI Employee has this desk.');
  }
}

/** The message is the passage itself, which reads the same in every language. */
function demandSafe(text: string): void {
  // Goes through every match, since an excused passage may be followed by one that is not.
  const found = [...text.matchAll(UNSAFE)].find(({ index }) => !FORBIDS.test(text.slice(0, index)));
  if (found) throw new Refusal(400, 'UNSAFE_INSTRUCTIONS', `“${found[0]}”`);
}

const deskOf = ({ world }: Job) => world && `${world.worldId} ${world.deskEntityId}`;

/**
 * The kind in front keeps equal ids apart: “folder 12” does not allow “file 12”. Null and empty
 * ids are dropped, so an unset team or manager needs no offer.
 */
const tagged = (lists: Record<string, (string | null)[]>) =>
  Object.entries(lists).flatMap(([kind, ids]) => ids.filter(Boolean).map((id) => `${kind} ${id}`));

/**
 * Without an earlier job there are no earlier choices, so a new hire is held to the offer alone.
 */
function choicesOf(job: Job | undefined): string[] {
  if (!job) return [];
  const { knowledge, escalation, schedule } = job;
  return tagged({
    department: [job.departmentId],
    team: [job.teamId],
    person: [job.managerEmployeeId, escalation.userId],
    queue: [...job.queueIds, escalation.queueId],
    hours: schedule.mode === 'hours' ? [schedule.businessHoursId] : [],
    space: knowledge.spaceIds,
    folder: knowledge.folderIds,
    file: knowledge.fileIds,
    tool: job.tools,
    voice: [job.voice.voice],
    desk: [deskOf(job)],
  });
}

/**
 * Its kinds must be spelt as in choicesOf, and a desk must join world and desk id exactly as
 * deskOf does. Any difference would make every new choice of that kind unavailable.
 */
function offered(caller: MemberContext, options: HiringOptions): string[] {
  const ids = (items: { id: string }[]) => items.map(({ id }) => id);
  return tagged({
    department: ids(options.departments),
    team: ids(options.teams),
    person: options.members.map(({ userId }) => userId),
    queue: ids(options.queues),
    hours: ids(businessHoursOf(caller).where(IN_USE)),
    space: ids(options.knowledgeSpaces),
    folder: ids(options.folders),
    file: ids(options.files),
    tool: options.tools.map(({ key }) => key),
    voice: options.voices,
    desk: options.worlds.flatMap((world) => ids(world.desks).map((id) => `${world.id} ${id}`)),
  });
}
