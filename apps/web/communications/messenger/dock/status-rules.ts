/*
 * Translates between the stored chat settings and the form that edits them. `statusFormOf` fills
 * gaps with defaults; `settingsToSave` starts from the same form, lays the edits on top and turns
 * the result back: blank text into null, the chosen duration into a point in time, the line of
 * keywords into a list.
 */
import { joinNames } from '#communications/messenger/messenger-texts.ts';
import type { ChatAvailability, ChatMemberSettings } from '#contracts/communications/chat.ts';
import type { ChatMemberSettingsInput } from '#contracts/communications/chat-forms.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { HOUR_MS } from '#contracts/durations.ts';

/**
 * Hours between the two ends when only one has been chosen.
 */
const USUAL_NIGHT = 9;

/** Each is the key of its text. */
export const CLEAR_CHOICES = ['never', 'in1h', 'in4h', 'today', 'thisWeek'] as const;

export const STATUS_PRESETS = [
  { emoji: '📅', text: 'statusMeeting', clearAfter: 'in1h' },
  { emoji: '🚌', text: 'statusCommuting', clearAfter: 'in1h' },
  { emoji: '🤒', text: 'statusSick', clearAfter: 'today' },
  { emoji: '🌴', text: 'statusVacation', clearAfter: 'thisWeek' },
  { emoji: '🏠', text: 'statusRemote', clearAfter: 'today' },
] as const;

export interface StatusForm {
  availability: ChatAvailability;
  statusText: string;
  statusEmoji: string;
  /** `kept`: at the time that was chosen earlier. */
  clearAfter: (typeof CLEAR_CHOICES)[number] | 'kept';
  readReceipts: boolean;
  quietFrom: number | null;
  quietTo: number | null;
  keywords: string;
}

/**
 * `??` lets stored values of false and 0 stand, so disabled read receipts and quiet hours from
 * midnight survive.
 */
export function statusFormOf(stored: ChatMemberSettings | null): StatusForm {
  return {
    availability: stored?.availability ?? 'auto',
    statusText: stored?.statusText ?? '',
    statusEmoji: stored?.statusEmoji ?? '',
    clearAfter: stored?.statusUntil ? 'kept' : 'never',
    readReceipts: stored?.readReceipts ?? true,
    quietFrom: stored?.quietFrom ?? null,
    quietTo: stored?.quietTo ?? null,
    keywords: joinNames(stored?.keywords ?? []),
  };
}

/** Where the stored settings could not be loaded, only what was changed may replace them. */
export function settingsToSave(
  stored: ChatMemberSettings | null,
  changes: Partial<StatusForm>,
  now = new Date(),
): ChatMemberSettingsInput {
  // `clearAfter` exists only in the form, so it is split off here and becomes `statusUntil` below.
  const { clearAfter, ...form } = { ...statusFormOf(stored), ...changes };
  const all = {
    ...form,
    statusText: form.statusText.trim() || null,
    statusEmoji: form.statusEmoji || null,
    statusUntil:
      clearAfter === 'kept'
        ? (stored?.statusUntil ?? null)
        : (endOf(clearAfter, now)?.toISOString() ?? null),
    keywords: keywordsIn(form.keywords),
  };
  if (stored) return all;
  // Text, emoji and ending count as one status: touching one of them also sends `statusUntil`, or
  // an ending that was never shown could stay on the new status. `{ statusText: 'Lunch' }` thus
  // sends the text and a null ending, but no emoji.
  const isStatusNew = ['statusText', 'statusEmoji', 'clearAfter'].some((name) => name in changes);
  const isChanged = (name: string) => (name === 'statusUntil' ? isStatusNew : name in changes);
  return Object.fromEntries(Object.entries(all).filter(([name]) => isChanged(name)));
}

/** One end without the other would do nothing, so they come and go together. */
export function quietHoursWith(
  form: Pick<StatusForm, 'quietFrom' | 'quietTo'>,
  end: 'quietFrom' | 'quietTo',
  hour: number | null,
): Pick<StatusForm, 'quietFrom' | 'quietTo'> {
  if (hour === null) return { quietFrom: null, quietTo: null };
  const other = end === 'quietFrom' ? form.quietTo : form.quietFrom;
  // Going back 9 hours is done by adding 15, which avoids negative numbers: a start at 22 gives 31
  // % 24 = 7, an end at 7 gives 22 % 24 = 22.
  const across = (hour + (end === 'quietFrom' ? USUAL_NIGHT : 24 - USUAL_NIGHT)) % 24;
  const [one, two] = [hour, other ?? across];
  return end === 'quietFrom' ? { quietFrom: one, quietTo: two } : { quietFrom: two, quietTo: one };
}

/**
 * Calculates in local time on a copy of `now`. `thisWeek` means seven days on at the same clock
 * time, not the end of the calendar week.
 */
function endOf(choice: Exclude<StatusForm['clearAfter'], 'kept'>, now: Date): Date | null {
  const end = new Date(now);
  if (choice === 'never') return null;
  if (choice === 'today') end.setHours(23, 59, 0, 0);
  else if (choice === 'thisWeek') end.setDate(end.getDate() + 7);
  else end.setTime(end.getTime() + (choice === 'in1h' ? 1 : 4) * HOUR_MS);
  return end;
}

function keywordsIn(text: string): string[] {
  const words = text.split(/[,،]/).map((word) => word.trim());
  // Short words go before the cut, so that blanks and single letters use up none of the allowed
  // places. Duplicates are kept.
  return words.filter((word) => word.length >= 2).slice(0, CHAT_LIMITS.keywords);
}
