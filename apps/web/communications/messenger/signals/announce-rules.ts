/*
 * Decides how a new message is announced: not at all, by sound, or by sound and toast. The answer
 * follows only from the conversation and a snapshot of what is on screen.
 */
import type { Conversation } from '#contracts/communications/chat.ts';
import type { DockState } from '#core/messenger/dock-context.ts';

export interface Attention {
  dock: DockState;
  pageActive: boolean;
  openId: string | null;
  isTabVisible: boolean;
  isInMeeting: boolean;
}

export function isViewing({ dock, pageActive }: Pick<Attention, 'dock' | 'pageActive'>): boolean {
  return pageActive || (dock.open && dock.view === 'thread');
}

/** A toast comes with the chime, where no list shows the new message anyway. */
export function announcementOf(
  { id, mutedUntil }: Pick<Conversation, 'id' | 'mutedUntil'>,
  attention: Attention,
): 'none' | 'chime' | 'toast' {
  const { dock, pageActive, openId, isTabVisible, isInMeeting } = attention;
  // An open conversation in a hidden tab is not being read, so its message still chimes.
  const isBeingRead = isTabVisible && id === openId && isViewing(attention);
  if (isBeingRead || mutedUntil || isInMeeting) return 'none';
  const showsList = pageActive || (dock.open && dock.view === 'list');
  return isTabVisible && !showsList ? 'toast' : 'chime';
}
