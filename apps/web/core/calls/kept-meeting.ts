import { z } from 'zod/mini';
import { tabStorage } from '#core/browser/web-storage.ts';

const KEY = 'velkari.meeting';
/** A tab that is opened again much later, or copied, does not walk back in. */
const RETURNS_WITHIN_MS = 30_000;

const KeptMeeting = z.object({
  organizationId: z.string(),
  userId: z.string(),
  id: z.string(),
  microphone: z.boolean(),
  camera: z.boolean(),
  isPanelOpen: z.boolean(),
  leftAt: z.number(),
});
export type KeptMeeting = z.infer<typeof KeptMeeting>;

/** For a page that is going, and may only be loading again. */
export function keepMeeting(meeting: Omit<KeptMeeting, 'leftAt'>): void {
  tabStorage.setItem(KEY, JSON.stringify({ ...meeting, leftAt: Date.now() }));
}

export const hasKeptMeeting = () => tabStorage.getItem(KEY) !== null;

export function takeKeptMeeting(): KeptMeeting | null {
  const kept = KeptMeeting.safeParse(tabStorage.getJson(KEY));
  tabStorage.removeItem(KEY);
  const isFresh = kept.success && Date.now() - kept.data.leftAt < RETURNS_WITHIN_MS;
  return isFresh ? kept.data : null;
}
