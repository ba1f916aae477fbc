/*
 * Stores comments as records of their own and keeps their number on the task. The comment function
 * sends the messages and then saves, while saveComment can be called alone where nobody should be
 * notified.
 */
import { randomUUID } from 'node:crypto';
import { commentsOf, type Task } from '#service/areas/work/work-records.ts';
import type { Member } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { followersOf, saveTask, tellAbout } from './task-news.ts';

/** Tells nobody. */
export function saveComment(actor: ActorContext, task: Task, body: string): Task {
  commentsOf(actor).save({
    id: randomUUID(),
    task_id: task.id,
    body,
    author: { name: actor.account?.name ?? 'Velkari', userId: actor.account?.id ?? null },
    created_at: timestamp(actor.clock),
  });
  // The count is raised from the task passed in, so that must be the current one. The result
  // carries the new count.
  const commented = { ...task, comment_count: task.comment_count + 1 };
  return saveTask(actor, commented, 'task.commented');
}

/** `mentions` are account ids. Nobody hears of one comment twice. */
export function comment(actor: ActorContext, task: Task, body: string, mentions: string[]): Task {
  const isMentioned = ({ accountId }: Member) => mentions.includes(accountId);
  // A follower who is also mentioned gets the mention alone, which keeps the two groups apart.
  const onlyFollows = (member: Member) => followersOf(task)(member) && !isMentioned(member);
  tellAbout(actor, task, 'task_mentioned', isMentioned, body);
  tellAbout(actor, task, 'task_commented', onlyFollows, body);
  return saveComment(actor, task, body);
}
