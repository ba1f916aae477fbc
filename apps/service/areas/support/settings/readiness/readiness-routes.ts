/*
 * Serves two views of a company's support setup to its admins: the readiness checks, which are
 * worked out elsewhere, and an overview of how much has been set up. The overview is counted anew
 * on each request and changes nothing.
 */
import type { Hono } from 'hono';
import type { SupportOverview } from '#contracts/support/readiness.ts';
import { SUPPORT_RULE_CALLS } from '#contracts/support/rule-calls.ts';
import type { ChannelType } from '#contracts/support/support.ts';
import {
  channelsOf,
  IN_USE,
  inboxesOf,
  queuesOf,
  slasOf,
  widgetsOf,
} from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { readinessOf } from './readiness.ts';

export function serveReadiness(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_RULE_CALLS);
  const admin = requires('support.admin');

  serve('GET support/readiness', admin, (c) => readinessOf(c.var));
  serve('GET support/overview', admin, (c) => overviewOf(c.var));
}

function overviewOf(company: CompanyContext): SupportOverview {
  // The total takes in every status, so one connected and one disconnected mailbox give 1 of 2.
  const count = (channelType: ChannelType) => ({
    connected: channelsOf(company).count({ channelType, status: 'connected' }),
    total: channelsOf(company).count({ channelType }),
  });
  // Inboxes, queues, SLAs and widgets are counted by the shared IN_USE filter, channels by their
  // type and status instead.
  return {
    setup: {
      inboxes: inboxesOf(company).count(IN_USE),
      queues: queuesOf(company).count(IN_USE),
      slas: slasOf(company).count(IN_USE),
      widgets: widgetsOf(company).count(IN_USE),
      channels: {
        web: count('web'),
        whatsapp: count('whatsapp'),
        instagram: count('instagram'),
        messenger: count('messenger'),
        email: count('email'),
      },
    },
    // This service always has its stand-ins for Meta and for mail.
    meta: { platformConfigured: true },
    email: { inboundAvailable: true, outboundAvailable: true },
  };
}
