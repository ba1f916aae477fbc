/*
 * Decides from where the member's attention is whether a new message stays silent, chimes or also
 * shows a toast. The dock and the page count alike as places that can show a thread or a list.
 */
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

type Shown = Pick<Attention, 'dock' | 'page'>;

export function isViewing({ dock, page }: Shown): boolean {
  return page?.showsThread || (dock.open && dock.view === 'thread');
}

/** There, each new message shows by itself. */
export function isListInSight({ dock, page }: Shown): boolean {
  return page?.showsList || (dock.open && dock.view === 'list');
}

/** A toast comes with the chime, where no list shows the new message anyway. */
export function announcementOf(
  { id, mutedUntil }: Pick<Conversation, 'id' | 'mutedUntil'>,
  attention: Attention,
): 'none' | 'chime' | 'toast' {
  const { openId, isTabVisible, isInMeeting, isToBeQuiet } = attention;
  // A thread on screen is not enough: the tab must be visible and the message must belong to the
  // open conversation.
  const isBeingRead = isTabVisible && id === openId && isViewing(attention);
  if (isBeingRead || mutedUntil || isInMeeting || isToBeQuiet) return 'none';
  // A hidden tab gets the chime alone, since a toast there would go unseen.
  return isTabVisible && !isListInSight(attention) ? 'toast' : 'chime';
}
