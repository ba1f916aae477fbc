import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import type { AgentStatus, SupportSearchHit } from './support.ts';

const PresenceBody = z.object({
  status: z.enum(['online', 'away', 'offline']),
  capacity: z.number().optional(),
});

export const SUPPORT_CALLS = {
  'GET support/search': takes(z.object({ q: z.string().default('') })).gives<SupportSearchHit[]>(),
  'POST support/agents/me': takes(PresenceBody).gives<AgentStatus>(),
  'POST support/agents/me/heartbeat': gives<AgentStatus>(),
};

export type SupportCalls = typeof SUPPORT_CALLS;
