import type { Conversation } from '#contracts/communications/chat.ts';
import type { DockState, PageState } from '#core/messenger/dock-context.ts';

export interface Attention {
  dock: DockState;
  page: PageState;
  openId: string | null;
  isTabVisible: boolean;
  isInMeeting: boolean;
  isToBeQuiet: boolean;
}

export function isViewing({ dock, page }: Pick<Attention, 'dock' | 'page'>): boolean {
  return page === 'thread' || (dock.open && dock.view === 'thread');
}

/** A toast comes with the chime, where no list shows the new message anyway. */
export function announcementOf(
  { id, mutedUntil }: Pick<Conversation, 'id' | 'mutedUntil'>,
  attention: Attention,
): 'none' | 'chime' | 'toast' {
  const { dock, page, openId, isTabVisible, isInMeeting, isToBeQuiet } = attention;
  const isBeingRead = isTabVisible && id === openId && isViewing(attention);
  if (isBeingRead || mutedUntil || isInMeeting || isToBeQuiet) return 'none';
  const showsList = page !== null || (dock.open && dock.view === 'list');
  return isTabVisible && !showsList ? 'toast' : 'chime';
}
