/*
 * Serves the local customer page and the calls its script makes. There is no session: each channel
 * route works out company, channel, sender and conversation afresh through customerOf, from the
 * path and the query. Bodies are parsed with the schemas at the top before anything is stored, and
 * the work itself is left to the message, thread, rating and visit functions. The thread route is
 * polled and also marks messages as read, so fetching it changes data.
 */
import type { Context, Hono } from 'hono';
import { z } from 'zod';
import { AttachmentBody } from '#contracts/support/conversation-calls.ts';
import { MAX_ATTACHMENT_BYTES } from '#contracts/uploads.ts';
import { countWidgetEvents } from '#service/areas/support/analytics/widget-events.ts';
import { channelsOf, findWidgetOf } from '#service/areas/support/setup-records.ts';
import { download } from '#service/bytes/download.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { notFound } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { findConversationOf, receiveMessage, visitorTypes } from './customer-messages.ts';
import { channelChoicePage, customerPage, threadMarkup } from './customer-page.ts';
import { customerRates, isAskedToRate } from './customer-ratings.ts';
import { fileForCustomer, showThread } from './customer-thread.ts';
import { visitorArrives, visitorLeaves, visitorOpensPage } from './customer-visits.ts';

const CHANNEL = '/customer/:organizationId/:channelId';

/**
 * The handle is what finds the conversation again, so it must be there after trimming. An empty
 * name passes and is left out later by customerOf.
 */
const Customer = z.object({
  handle: z.string().trim().min(1).max(254),
  name: z.string().trim().max(120).optional(),
});
/**
 * Neither trimmed nor required to hold anything, so a field that was cleared can be reported too.
 */
const Typed = z.object({ body: z.string().max(4000) });
/**
 * A file alone is not enough: the body needs at least one character after trimming. The browser
 * repeats the clientId when it sends an unchanged message again.
 */
const Message = z.object({
  body: z.string().trim().min(1).max(4000),
  clientId: z.string().max(80),
  file: AttachmentBody.optional(),
});
const Rating = z.object({ score: z.int().min(1).max(5) });
/**
 * The browser sends null as visitId until a visit has been stored for it.
 */
const Step = z.object({
  visitId: z.string().nullish(),
  path: z.string().max(200),
  title: z.string().max(200),
});

/** Plays the customers' side of every channel. Who writes stands in the query. */
export function serveCustomerPage(local: Hono<PublicEnv>): void {
  local.get('/customer', (c) => {
    const companies = companiesIn(c.var)
      .all()
      .map(({ id, name }) => {
        // Channels are looked up per company, so the context gets that company's id. Disconnected
        // ones are dropped here, and companies left with none are dropped below.
        const channels = channelsOf({ ...c.var, organizationId: id }).all();
        return { id, name, channels: channels.filter(({ status }) => status !== 'disconnected') };
      });
    return c.html(channelChoicePage(companies.filter(({ channels }) => channels.length > 0)));
  });

  local.get(CHANNEL, (c) => {
    const { channel, from } = customerOf(c);
    return c.html(customerPage(channel, from.displayName ?? from.handle));
  });

  local.get(`${CHANNEL}/thread`, (c) => {
    const { company, channel, conversation } = customerOf(c);
    // Until the first message there is no conversation, so neither a rating nor read marks come
    // into question.
    if (!conversation) return c.html('');
    const { pathname, search } = new URL(c.req.url);
    return c.html(
      threadMarkup(company, showThread(company, conversation), {
        asksRating: isAskedToRate(company, conversation),
        isWebsite: channel.channelType === 'web',
        // The query has to stay, because the file route identifies the customer by it too. From
        // /customer/o1/c1/thread?handle=dana the file f1 gets
        // /customer/o1/c1/files/f1?handle=dana. The pattern is tied to the end, so an id that
        // contains the word thread is left alone.
        fileUrl: (id) => pathname.replace(/thread$/, `files/${id}`) + search,
      }),
    );
  });

  local.get(`${CHANNEL}/files/:id`, (c) => {
    const { company, channel, from } = customerOf(c);
    // The handle goes along so that a file is handed out only if it belongs to a message of this
    // customer's conversations.
    const writer = { channelId: channel.id, handle: from.handle };
    return download(c, fileForCustomer(company, writer, c.req.param('id')));
  });

  local.post(`${CHANNEL}/messages`, takesBase64(MAX_ATTACHMENT_BYTES), async (c) => {
    const message = Message.parse(await c.req.json());
    const { company, channel, from } = customerOf(c);
    return c.json({ id: receiveMessage(company, { channelId: channel.id, from, ...message }).id });
  });

  local.post(`${CHANNEL}/typing`, async (c) => {
    const { body } = Typed.parse(await c.req.json());
    const { company, conversation } = customerOf(c);
    // Typing before the first message has no conversation to belong to. It is dropped, and the
    // answer is still ok.
    if (conversation) visitorTypes(company, conversation.id, body);
    return c.json({ ok: true });
  });

  local.post(`${CHANNEL}/rating`, async (c) => {
    const { score } = Rating.parse(await c.req.json());
    const { company, conversation } = customerOf(c);
    if (!conversation) throw notFound();
    return c.json({ csat: customerRates(company, conversation, score).csat });
  });

  serveVisits(local);
}

function serveVisits(local: Hono<PublicEnv>): void {
  local.post(`${CHANNEL}/visit`, async (c) => {
    const { visitId, path, title } = Step.parse(await c.req.json());
    const { company, channel, from } = customerOf(c);
    const page = { url: `https://${channel.displayIdentifier || 'www.example.com'}${path}`, title };
    const widget = findWidgetOf(company, channel.id);
    // Every page view counts as a load, whether or not the visit itself is tracked.
    if (widget) countWidgetEvents(company, widget.id, { loads: 1 });
    // A known visit gets the page added to it. Without this early return each click would start a
    // new visit.
    if (visitId) {
      visitorOpensPage(company, visitId, page);
      return c.json({ visitId });
    }
    // The id is null if the channel has no widget or the widget does not track. The browser then
    // sends null again, and the next page is tried as a new arrival.
    const visit = widget && visitorArrives(company, { widgetId: widget.id, from, page });
    return c.json({ visitId: visit?.id ?? null });
  });

  local.post(`${CHANNEL}/leave`, async (c) => {
    const { visitId } = z.object({ visitId: z.string() }).parse(await c.req.json());
    visitorLeaves(customerOf(c).company, visitId);
    return c.json({ ok: true });
  });
}

/**
 * Fails on a missing or overlong handle before any lookup. The conversation may be undefined, for
 * someone who has not written yet, so callers must check it. An absent or empty name adds no
 * displayName, and the page then shows the handle.
 */
function customerOf(c: Context<PublicEnv>) {
  const { organizationId = '', channelId = '' } = c.req.param();
  const { handle, name } = Customer.parse(c.req.query());
  const company = { ...c.var, organizationId };
  const channel = channelsOf(company).get(channelId);

  return {
    company,
    channel,
    from: { handle, ...(name && { displayName: name }) },
    conversation: findConversationOf(company, channelId, handle),
  };
}
