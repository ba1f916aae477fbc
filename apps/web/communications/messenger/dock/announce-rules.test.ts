/*
 * Checks which announcement a new message in conversation 'a' gets. Each case changes a few fields
 * of a shared starting situation and names the expected result.
 */
import { expect, test } from 'vitest';
import { type Attention, announcementOf } from './announce-rules.ts';

/**
 * By itself this gives a toast: 'a' is selected and the tab visible, but neither dock nor page
 * shows anything.
 */
const ELSEWHERE: Attention = {
  dock: { open: false, view: 'thread' },
  page: null,
  openId: 'a',
  isTabVisible: true,
  isInMeeting: false,
  isToBeQuiet: false,
};
/**
 * The const assertion keeps view a literal, as a plain string would not fit the dock's type.
 */
const dock = { open: true, view: 'thread' } as const;
const narrow = { showsThread: true, showsList: false };
const wide = { showsThread: true, showsList: true };

test.each<[string, Partial<Attention> & { mutedUntil?: string }, string]>([
  ['the dock was closed on it', {}, 'toast'],
  ['it is open in the dock', { dock }, 'none'],
  ['it is open on the page', { page: narrow }, 'none'],
  ['a form covers it beside the list', { page: { ...wide, showsThread: false } }, 'chime'],
  ['it is open in a hidden tab', { dock, isTabVisible: false }, 'chime'],
  ['the page shows another one beside the list', { page: wide, openId: 'b' }, 'chime'],
  ['the page has room only for another one', { page: narrow, openId: 'b' }, 'toast'],
  ['the dock shows another one', { dock, openId: 'b' }, 'toast'],
  ['the dock shows its list', { dock: { open: true, view: 'list' } }, 'chime'],
  ['it is muted', { mutedUntil: '2099' }, 'none'],
  ['the member is in a meeting', { isInMeeting: true }, 'none'],
  ['they want no disturbance', { isToBeQuiet: true }, 'none'],
])('a message in a conversation while %s', (_when, { mutedUntil, ...attention }, expected) => {
  // mutedUntil belongs to the conversation and is split from the rest, which overrides ELSEWHERE.
  // With the list in sight but a form over the thread, the message counts as unread and chimes.
  expect(announcementOf({ id: 'a', mutedUntil }, { ...ELSEWHERE, ...attention })).toBe(expected);
});
