import { create } from 'zustand';

/**
 * What the office knows of a voice call with the assistant. The call's client writes `phase` and
 * follows `muted`, which the office's microphone control switches.
 */
export const assistantCallStore = create(() => ({ phase: 'idle', muted: false }));
