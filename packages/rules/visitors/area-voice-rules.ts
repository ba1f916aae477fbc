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

export function metersFrom(typed: number | null): number {
  return Math.min(8, Math.max(1, typed || DEFAULT_INTERACTION_METERS));
}

export function priorityFrom(typed: number | null): number {
  return Math.min(100, Math.max(0, Math.round(typed ?? 0)));
}
