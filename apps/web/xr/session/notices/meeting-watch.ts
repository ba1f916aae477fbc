import { type Meeting, ringsFor } from '#contracts/communications/meetings.ts';

type Watched = Pick<
  Meeting,
  'id' | 'title' | 'titleWithheld' | 'type' | 'status' | 'callStatus' | 'recipientId'
>;

export interface MeetingNews {
  kind: 'ringing' | 'live';
  title: string;
}

/** Tells once of every call to this person and every meeting that begins while they wear the headset. */
export class MeetingWatch {
  readonly #announced = new Set<string>();
  #isFirst = true;

  /** What already goes on at the first look is no news. */
  look(meetings: readonly Watched[], userId: string): MeetingNews[] {
    const fresh = meetings.flatMap((meeting) => {
      const kind = newsOf(meeting, userId);
      const key = `${kind}:${meeting.id}`;
      if (!kind || this.#announced.has(key)) return [];
      this.#announced.add(key);
      return [{ kind, title: meeting.title }];
    });
    // The last notice is the one that stays, and only a call cannot wait.
    fresh.sort((one, other) => Number(one.kind === 'ringing') - Number(other.kind === 'ringing'));
    const news = this.#isFirst ? [] : fresh;
    this.#isFirst = false;
    return news;
  }
}

function newsOf(meeting: Watched, userId: string): MeetingNews['kind'] | undefined {
  if (ringsFor(userId, meeting)) return 'ringing';
  // Of others' private meetings there is nothing to tell.
  if (meeting.type === 'direct_call' || meeting.titleWithheld) return undefined;
  return meeting.status === 'active' ? 'live' : undefined;
}
