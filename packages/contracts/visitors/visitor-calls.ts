/*
 * Maps the administration's requests about visits, visitor settings, areas and the emergency stop
 * to their bodies and answers. Bodies are zod schemas, answers types alone.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { id, text, version } from '#contracts/fields.ts';
import { VisitorArea, VisitorSettings } from './public-office.ts';
import type {
  EmergencyAnswer,
  VisitorAreaRecord,
  VisitorSettingsRecord,
  VisitorsOverview,
  VisitRecord,
} from './visitor-records.ts';
import { VISIT_STATUSES } from './vocabulary.ts';

/**
 * Coercion lets a limit arrive as text: "50" becomes 50, while an empty text becomes 0 and fails
 * the minimum of 1.
 */
const VisitFilters = z.object({
  status: z.enum(VISIT_STATUSES).optional(),
  eventId: id.optional(),
  limit: z.coerce.number().int().min(1).max(500).optional(),
});

/**
 * The reason is required in both directions, for stopping visitor access and for allowing it
 * again.
 */
const EmergencyRequest = z.object({ disabled: z.boolean(), reason: text(500).min(3) });

export const VISITOR_CALLS = {
  'GET visitors/overview': gives<VisitorsOverview>(),
  'GET visitors/visits': takes(VisitFilters).gives<{ visits: VisitRecord[] }>(),
  'POST visitors/visits/:id/sign-envelopes': takes(z.object({ envelopeId: id })).gives<Unread>(),
  'GET visitors/settings': gives<VisitorSettingsRecord>(),
  'PUT visitors/settings': takes(VisitorSettings).gives<Unread>(),
  'POST visitors/emergency': takes(EmergencyRequest).gives<EmergencyAnswer>(),
  'GET visitors/zones': gives<{ zones: VisitorAreaRecord[] }>(),
  'PUT visitors/zones': seeing({ version }, takes(VisitorArea).gives<Unread>()),
  'POST visitors/zones/:id/delete': gives<Unread>(),
};

export type VisitorCalls = typeof VISITOR_CALLS;
