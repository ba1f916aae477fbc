/*
 * Describes the calls about one visitor of a website and about the alert mode for visitors. A
 * message to a visitor answers with the id of a conversation, and setting the mode answers in the
 * same shape as reading it.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { VISITOR_MESSAGE_LENGTH } from './support-limits.ts';
import {
  VISITOR_ALERT_MODES,
  type VisitAnswer,
  type VisitorAlertMode,
} from './website-visitors.ts';

/**
 * The body is trimmed before it is measured, so blanks alone are refused. The clientId is kept
 * exactly as sent.
 */
const Greeting = z.object({
  body: z.string().trim().min(1).max(VISITOR_MESSAGE_LENGTH),
  clientId: z.string().min(1).max(80),
});

const Alerts = z.object({ mode: z.enum(VISITOR_ALERT_MODES) });

export const WEBSITE_VISITOR_CALLS = {
  'GET support/visitors/:id': gives<VisitAnswer>(),
  'POST support/visitors/:id/message': takes(Greeting).gives<{ conversationId: string }>(),
  'GET support/visitor-alerts': gives<{ mode: VisitorAlertMode }>(),
  'PUT support/visitor-alerts': takes(Alerts).gives<{ mode: VisitorAlertMode }>(),
};

export type WebsiteVisitorCalls = typeof WEBSITE_VISITOR_CALLS;
