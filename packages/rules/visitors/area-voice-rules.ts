/*
 * Holds the voice rule that an area starts with, and brings typed numbers into the range that a
 * rule may have.
 */
import type { VoiceRule } from '#contracts/visitors/public-office.ts';
import { DEFAULT_INTERACTION_METERS } from '#contracts/visitors/vocabulary.ts';

export const DEFAULT_VOICE_RULE: VoiceRule = {
  voiceMode: 'silent',
  trigger: 'seat',
  interactionMeters: DEFAULT_INTERACTION_METERS,
  visitorToVisitor: 'inherit',
  priority: 0,
  eventId: null,
};

export const MOST_INTERACTION_METERS = 8;

/**
 * Zero falls back to the default like null, while 0.5 is raised to 1 and 9 lowered to 8.
 */
export function metersFrom(typed: number | null): number {
  return Math.min(MOST_INTERACTION_METERS, Math.max(1, typed || DEFAULT_INTERACTION_METERS));
}

/**
 * Rounded first, then limited: 42.6 becomes 43, and nothing typed is 0.
 */
export function priorityFrom(typed: number | null): number {
  return Math.min(100, Math.max(0, Math.round(typed ?? 0)));
}
