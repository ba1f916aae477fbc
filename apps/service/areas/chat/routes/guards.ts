/*
 * Builds the guards that chat routes put before their handlers. A guard demands its permissions
 * first, then that the company has chat turned on, and only then lets the request through.
 */
import { createMiddleware } from 'hono/factory';
import type { Permission } from '#contracts/accounts/session.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { demand, type ServiceEnv } from '#service/frame/route.ts';

export const DONE = { ok: true } as const;

/** Also for what changes only the reader's own view. */
export const reads = chatGuard('communications.read');
/**
 * Permissions add up: whoever writes must also be allowed to read.
 */
export const writes = chatGuard('communications.read', 'communications.create');
export const exportsChats = chatGuard('communications.read', 'communications.admin');

function chatGuard(...allOf: Permission[]) {
  return createMiddleware<ServiceEnv>(async (c, next) => {
    for (const permission of allOf) demand(c.var, permission);
    const { modules } = c.var.company;
    // Either module is enough; the request is refused only when both are absent.
    if (!modules.includes('module.chat') && !modules.includes('module.communications')) {
      throw new Refusal(403, 'FOUNDATION_DISABLED', 'Chat is not turned on for this company.');
    }
    await next();
  });
}
