/*
 * Holds the words and shapes for trying the product without an account, from the first questions
 * to the claim that makes a company of the sandbox. The union types are derived from the const
 * lists, so an option added to a list widens its type as well. A StartedSandbox pairs a token with
 * the Sandbox, which has the optional fields of SandboxPatch beside its own.
 */
import type { Language } from '#contracts/language.ts';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import type { TemplateOffer } from '#contracts/office/worlds.ts';

/**
 * `as const` keeps the exact words; without it DeviceState would be any string.
 */
export const DEVICE_STATES = ['unchecked', 'ready', 'denied', 'missing', 'unsupported'] as const;
export type DeviceState = (typeof DEVICE_STATES)[number];

/** In the order in which they are shown. */
export const INSTANT_QUESTIONS = {
  source: ['referral', 'search', 'ai_search', 'social', 'ads', 'other'],
  usage: [
    'daily',
    'hybrid',
    'weekly',
    'one_time_event',
    'recurring_event',
    'training',
    'community',
    'other',
  ],
  teamSize: ['1-10', '11-25', '26-50', '51-100', '101-250', '251-500', '500+'],
  role: ['founder', 'executive', 'director', 'manager', 'team_member'],
} as const;

export type InstantQuestion = keyof typeof INSTANT_QUESTIONS;
/**
 * Ties an option to its own question: InstantOption<'role'> allows 'founder' but not 'daily'.
 */
export type InstantOption<Question extends InstantQuestion> =
  (typeof INSTANT_QUESTIONS)[Question][number];

/** Null for a question that the visitor would rather not answer. */
export type InstantAnswers = { [Question in InstantQuestion]?: InstantOption<Question> | null };

export const EMPTY_TEMPLATE_KEY = 'empty';

/**
 * A patch can carry a single field, but `devices`, when present, has to name both the microphone
 * and the camera.
 */
export interface SandboxPatch {
  devices?: Record<'microphone' | 'camera', DeviceState | 'skipped'>;
  answers?: InstantAnswers;
  templateKey?: string;
  avatar?: AvatarAppearance;
}

/** What the service keeps for somebody who tries Velkari without an account. */
export interface Sandbox extends SandboxPatch {
  name: string;
  language: Language;
  /** It has become a real company. */
  claimed: boolean;
}

export interface InstantTemplate extends TemplateOffer {
  key: string;
  category: string;
}

export interface StartedSandbox {
  token: string;
  sandbox: Sandbox;
}

export interface ClaimRequest {
  claimToken: string;
  email: string;
  password: string;
  companyName?: string;
  timezone: string;
  attribution?: object;
}

export interface ClaimedCompany {
  organizationId: string;
  worldId: string;
}

export const INSTANT_EVENTS = [
  'landing',
  'returned_later',
  'entered_world',
  'claim_started',
  'invite_team',
] as const;
export type InstantEvent = (typeof INSTANT_EVENTS)[number];

export function suggestedCompanyName({
  name,
  language,
}: Pick<Sandbox, 'name' | 'language'>): string {
  // For the name Sara this gives "مساحة Sara" in Arabic and "Sara's Workspace" in any other
  // language.
  return language === 'ar' ? `مساحة ${name}` : `${name}'s Workspace`;
}
