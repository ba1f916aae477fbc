import type { Context, Hono } from 'hono';
import { z } from 'zod';
import { latestConversation } from '#service/areas/support/conversations.ts';
import { applyHandoff, findActiveWidget, takeHandoff } from '#service/areas/support/office-chat.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { notFound } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { HTTP_HERE } from '#service/web/page-policy.ts';
import { findIdentity, messagesForCustomer, receiveMessage } from './customer-messages.ts';
import { webChatPage } from './web-chat-page.ts';

const CHAT = '/chat/c/:publicId';

/** The page makes it up or finds it in its address. It is all that it takes to read the conversation. */
const Writer = z.object({ handle: z.string().regex(/^[\w-]{36,43}$/) });
const Message = Writer.extend({
  body: z.string().trim().min(1).max(4000),
  clientId: z.string().max(80),
  handoff: z.string().max(80).nullish(),
});

/** Stands in for a widget's own page, which the public office shows in a frame. */
export function mountWebChat(secondSite: Hono<PublicEnv>): void {
  secondSite.get(CHAT, forAnybody, (c) => {
    const { company, name, widget } = chatOf(c);
    // The office's goodbye leads here too.
    const isLinked =
      widget.settings.directLinkEnabled || officeSettingsOf(company).supportWidgetId === widget.id;
    if (!isLinked && c.req.query('embed') !== '1') throw notFound();
    c.header('Content-Security-Policy', `frame-ancestors ${c.var.origin} ${HTTP_HERE}`);
    return c.html(webChatPage(name, c.req.query('lang') === 'ar' ? 'ar' : 'en'));
  });

  secondSite.post(`${CHAT}/thread`, forAnybody, async (c) => {
    const { handle } = Writer.parse(await c.req.json());
    const { company, channelId } = chatOf(c);
    const identity = findIdentity(company, 'web', handle);
    const conversation = identity && latestConversation(company, identity.id, channelId);
    const messages = conversation ? messagesForCustomer(company, conversation.id) : [];
    return c.json({
      messages: messages.map(({ id, direction, author, body }) => ({
        id,
        body,
        isOwn: direction === 'inbound',
        name: author.name,
      })),
    });
  });

  secondSite.post(`${CHAT}/messages`, forAnybody, async (c) => {
    const { handle, handoff: handoffId, ...message } = Message.parse(await c.req.json());
    const { company, channelId } = chatOf(c);
    const handoff = handoffId ? takeHandoff(company, handoffId) : undefined;
    const from = { handle, ...(handoff && { displayName: handoff.visitorName }) };
    const { id, conversationId } = receiveMessage(company, { channelId, from, ...message });
    if (handoff) applyHandoff(company, conversationId, handoff);
    return c.json({ id });
  });
}

function chatOf(c: Context<PublicEnv>) {
  for (const { id: organizationId, name } of companiesIn(c.var).all()) {
    const company = { ...c.var, organizationId };
    const widget = findActiveWidget(company, c.req.param('publicId')?.split('.')[0] ?? null);
    if (widget) return { company, name, widget, channelId: widget.channelId };
  }
  throw notFound();
}
