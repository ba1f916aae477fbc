import { create } from 'zustand';
import type { MeetingDraft } from '#communications/meetings/meeting-rules.ts';

const BLANK: MeetingDraft = { title: '', description: '', agenda: '', invitees: [], startsAt: '' };

/** The meeting being planned. It outlasts a closed panel, another tab of it and an answered call. */
export const draftStore = create<{ draft: MeetingDraft | null }>(() => ({ draft: null }));

export const beginDraft = () => draftStore.setState({ draft: BLANK });

/** What was planned before stays. */
export const continueDraft = () => draftStore.getState().draft ?? beginDraft();

export const dropDraft = () => draftStore.setState({ draft: null });

export function changeDraft(changes: Partial<MeetingDraft>): void {
  draftStore.setState(({ draft }) => ({ draft: draft && { ...draft, ...changes } }));
}
