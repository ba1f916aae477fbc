/*
 * Merges a task's comments and its recorded events into one timeline, oldest first. Both kinds are
 * turned into pairs of a time and a ready element, so they can be sorted together and rendered
 * without asking again what they are. The switch in the heading narrows the timeline to comments
 * by emptying the events before the merge.
 */
import { useState } from 'react';
import type { TaskComment, WorkTaskDetail } from '#contracts/work/work.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { directionOf } from '#rules/texts/bidi.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { ActivityFeed } from '#work/activity/activity-feed.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskSection } from './task-section.tsx';

export function TaskActivity({ task: { comments, activity } }: { task: WorkTaskDetail }) {
  const { w } = useWorkText();
  const [shown, setShown] = useState<'all' | 'comments'>('all');
  // A comment is also recorded as an event. Its event is dropped, or the same comment would show
  // up twice.
  const events =
    shown === 'all' ? activity.filter(({ event_type }) => event_type !== 'task.commented') : [];
  // Times are compared as text, which gives time order while both sources write them in the same
  // format. The sort is stable, so at equal times a comment stays ahead of an event.
  const timeline = [
    ...comments.map((comment) => ({
      at: comment.created_at,
      line: <Comment key={comment.id} {...comment} />,
    })),
    ...events.map((event) => ({
      at: event.timestamp,
      line: <ActivityFeed key={event.id} items={[event]} />,
    })),
  ].sort((one, other) => one.at.localeCompare(other.at));

  // With no comments the count turns into an empty text and trim removes the space before it; with
  // 3 the label ends in " 3".
  const choice = (
    <SegmentedControl
      label={w('wkActivity')}
      items={[
        { value: 'all', label: w('wkAll') },
        { value: 'comments', label: `${w('wkCommentsOnly')} ${comments.length || ''}`.trim() },
      ]}
      value={shown}
      onChange={setShown}
    />
  );

  return (
    <TaskSection title={w('wkActivity')} action={choice}>
      {timeline.map(({ line }) => line)}
    </TaskSection>
  );
}

function Comment({ author, body, created_at }: TaskComment) {
  const { language } = useWorkText();
  return (
    <article className="wk-comment">
      <Avatar size="sm" name={author.name} seed={author.userId} />
      <div>
        <b>
          <bdi>{author.name}</bdi>
        </b>{' '}
        <time dateTime={created_at} title={formatWorkDateTime(created_at, language)}>
          {formatRelativeTime(created_at, language)}
        </time>
        <p dir={directionOf(body)}>
          <WrittenText>{body}</WrittenText>
        </p>
      </div>
    </article>
  );
}
