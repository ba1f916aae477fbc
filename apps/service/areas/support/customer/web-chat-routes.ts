import type { Context, Hono } from 'hono';
import { z } from 'zod';
import { extrasMarkup } from '#service/areas/support/conversation/reply-extras.ts';
import { applyHandoff, findActiveWidget, takeHandoff } from '#service/areas/support/office-chat.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { download } from '#service/bytes/download.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { notFound } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { HTTP_HERE } from '#service/web/page-policy.ts';
import { findConversationOf, receiveMessage } from './customer-messages.ts';
import { fileForCustomer, showThread } from './customer-thread.ts';
import { closedChatPage, webChatPage } from './web-chat-page.ts';

const CHAT = '/chat/c/:publicId';

/** The page makes it up or finds it in its address. It is all that it takes to read the conversation. */
const Writer = z.object({ handle: z.string().regex(/^[\w-]{36,43}$/) });
const Message = Writer.extend({
  body: z.string().trim().min(1).max(4000),
  clientId: z.string().max(80),
  handoff: z.string().max(80).nullish(),
});

/** Stands in for a widget's own page, which the public office shows in a frame. */
export function serveWebChat(secondSite: Hono<PublicEnv>): void {
  secondSite.get(CHAT, forAnybody, (c) => {
    const chat = findChat(c);
    const isFramed = c.req.query('embed') === '1' && c.req.header('Sec-Fetch-Dest') !== 'document';
    const asked = languageAskedFor(c);
    if (!chat || !(isFramed || isLinked(chat))) {
      return c.html(closedChatPage(asked), 404);
    }
    const { allowedDomains, brandName, welcomeMessage, language } = chat.widget.settings;
    const ancestors = [c.var.origin, HTTP_HERE, ...allowedDomains];
    c.header('Content-Security-Policy', `frame-ancestors ${ancestors.join(' ')}`);
    return c.html(
      webChatPage(brandName || chat.name, welcomeMessage, language === 'auto' ? asked : language),
    );
  });

  secondSite.post(`${CHAT}/thread`, forAnybody, async (c) => {
    const { handle } = Writer.parse(await c.req.json());
    const { company, channelId } = chatOf(c);
    const messages = showThread(company, findConversationOf(company, channelId, handle));
    const files = new URL(c.req.url).pathname.replace(/thread$/, 'files');
    const fileUrl = (id: string) => `${files}/${id}?handle=${handle}`;
    return c.json({
      messages: messages.map((message) => ({
        id: message.id,
        body: message.body,
        isOwn: message.direction === 'inbound',
        name: message.author.name,
        extras: extrasMarkup(company, message, fileUrl).toString(),
      })),
    });
  });

  secondSite.get(`${CHAT}/files/:id`, forAnybody, (c) => {
    const { handle } = Writer.parse(c.req.query());
    const { company, channelId } = chatOf(c);
    return download(c, fileForCustomer(company, { channelId, handle }, c.req.param('id')));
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
  const chat = findChat(c);
  if (!chat) throw notFound();
  return chat;
}

function findChat(c: Context<PublicEnv>) {
  const [widgetId = null, handle] = c.req.param('publicId')?.split('.') ?? [];
  for (const { id: organizationId, name } of companiesIn(c.var).all()) {
    const company = { ...c.var, organizationId };
    const widget = findActiveWidget(company, widgetId);
    if (widget)
      return { company, name, widget, channelId: widget.channelId, hasHandle: Boolean(handle) };
  }
  return undefined;
}

/** The office's goodbye leads to its widget's page too, with the visitor's handle in the address. */
function isLinked({ company, widget, hasHandle }: ReturnType<typeof chatOf>): boolean {
  const isFromOffice = hasHandle && officeSettingsOf(company).supportWidgetId === widget.id;
  return widget.settings.directLinkEnabled || isFromOffice;
}

function languageAskedFor({ req }: Context<PublicEnv>) {
  return (req.query('lang') ?? req.header('Accept-Language'))?.startsWith('ar') ? 'ar' : 'en';
}
