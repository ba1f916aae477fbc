/**
 * Lists the fixed words that the visitor forms and records share. `as const` keeps the literal
 * words, so `z.enum` and the union types below draw on the same lists, and a new word reaches
 * both.
 */
export const VISIT_PURPOSES = [
  'general_visit',
  'office_tour',
  'sales',
  'customer',
  'support',
  'event',
  'interview',
  'candidate',
  'vendor',
  'partner',
  'investor',
  'onboarding',
  'training',
  'other',
] as const;
export const VISIT_STATUSES = [
  'requested',
  'approved',
  'active',
  'ended',
  'denied',
  'revoked',
] as const;
export const VISITOR_PROFILE_FIELDS = [
  'email',
  'company',
  'phone',
  'job_title',
  'purpose',
] as const;
export const VOICE_MODES = [
  'silent',
  'staff_support',
  'ai_interaction',
  'mixed_service',
  'social_voice',
  'public_event',
  'private_meeting',
] as const;
export const VOICE_TRIGGERS = ['seat', 'zone'] as const;
export const VISITOR_TO_VISITOR_RULES = ['inherit', 'allow', 'deny'] as const;
export const OFFICE_EVENT_TYPES = [
  'town_hall',
  'client_event',
  'product_launch',
  'celebration',
  'conference',
  'training',
  'webinar',
  'recruiting',
  'partner_event',
  'open_house',
  'custom',
] as const;
export const VISITOR_AREA_KINDS = [
  'lobby',
  'reception',
  'sales',
  'support',
  'event_hall',
  'conference',
  'demo',
  'interview',
  'waiting',
  'corridor',
  'lounge',
] as const;
export const AI_DESK_SERVICES = ['reception', 'sales', 'support', 'general'] as const;

/**
 * A new purpose compiles without a visit length: one that has no entry there, such as "vendor",
 * gets the standard 120 minutes.
 */
export type VisitPurpose = (typeof VISIT_PURPOSES)[number];
export type VisitorProfileField = (typeof VISITOR_PROFILE_FIELDS)[number];
export type VisitStatus = (typeof VISIT_STATUSES)[number];

/**
 * Has to stay within the 1 to 8 that VoiceRule accepts for a distance.
 */
export const DEFAULT_INTERACTION_METERS = 2.5;
