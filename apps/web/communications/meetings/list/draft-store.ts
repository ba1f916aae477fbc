import { create } from 'zustand';
import type { MeetingDraft } from '#communications/meetings/meeting-rules.ts';
import { differences } from '#core/kit/forms/edits.ts';

const BLANK: MeetingDraft = { title: '', description: '', agenda: '', invitees: [], startsAt: '' };

/** The meeting being planned. It outlasts a closed panel, another tab of it and an answered call. */
export const draftStore = create<{ draft: MeetingDraft | null }>(() => ({ draft: null }));

export const beginDraft = () => draftStore.setState({ draft: BLANK });

export const holdsText = ({ draft }: { draft: MeetingDraft | null }) =>
  draft !== null && Object.keys(differences(draft, BLANK)).length > 0;

/** What was planned before stays. */
export const continueDraft = () => draftStore.getState().draft ?? beginDraft();

export const dropDraft = () => draftStore.setState({ draft: null });

export function changeDraft(changes: Partial<MeetingDraft>): void {
  draftStore.setState(({ draft }) => ({ draft: draft && { ...draft, ...changes } }));
}
