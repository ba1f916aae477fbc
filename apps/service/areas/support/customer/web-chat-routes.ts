/*
 * Answers what a visitor's chat page asks of the service: the page itself, its thread, files and
 * photos, and what the visitor sends back. A route checks its input against a schema where it
 * takes any, finds the chat from the public id in the address, and looks up the conversation by
 * the handle that came with the request. No session is kept here, so a route that needs the
 * visitor must be given the handle again. Refusals are thrown before anything is stored or
 * counted.
 */
import type { Context, Hono } from 'hono';
import { z } from 'zod';
import { LANGUAGES, type Language } from '#contracts/language.ts';
import { AttachmentBody } from '#contracts/support/conversation-calls.ts';
import type { WidgetSettings } from '#contracts/support/widget.ts';
import { MAX_VISITOR_FILE_BYTES } from '#contracts/uploads.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { initials } from '#rules/texts/initials.ts';
import { agentRecord, agentRecordsOf } from '#service/areas/support/agents/agents.ts';
import { countWidgetEvents } from '#service/areas/support/analytics/widget-events.ts';
import type { StoredMessage } from '#service/areas/support/desk-records.ts';
import { messageMarkup, nameFor } from '#service/areas/support/inbox/reply-extras.ts';
import { applyHandoff, takeHandoff } from '#service/areas/support/office-chat.ts';
import type { StoredWidget } from '#service/areas/support/setup-records.ts';
import { download } from '#service/bytes/download.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, invalid, notFound } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import {
  findConversationOf,
  isChatClosed,
  receiveMessage,
  visitorTypes,
} from './customer-messages.ts';
import { customerRates, isAskedToRate } from './customer-ratings.ts';
import { fileForCustomer, showThread } from './customer-thread.ts';
import { chatOf, findChat, isLinked, showOnlyOnAllowedSites } from './web-chat-access.ts';
import { findArticles, mayWrite, type Question, questionsOf } from './web-chat-offer.ts';
import { closedChatPage, foundArticlesMarkup, webChatPage } from './web-chat-page.ts';

/**
 * The page's script adds a slash and a step to its own address, so the steps must stay directly
 * below this path.
 */
const CHAT = '/chat/c/:publicId';

/** The page makes it up or finds it in its address. It is all that it takes to read the conversation. */
const Writer = z.object({ handle: z.string().regex(/^[\w-]{36,43}$/) });
/**
 * Spaces alone are trimmed to an empty text. That passes here, but counts as missing for a
 * required question and is left out of the sender.
 */
const answer = z.string().trim().max(120).optional();
/**
 * The body must hold a character after trimming, so a file cannot go without words. The handoff
 * may be null because the page sends null when it has none.
 */
const Message = Writer.extend({
  file: AttachmentBody.optional(),
  body: z.string().trim().min(1).max(4000),
  clientId: z.string().max(80),
  handoff: z.string().max(80).nullish(),
  name: answer,
  email: answer,
  phone: answer,
});
/**
 * Tied to the question names: a new question without a field in Message fails the type check.
 */
type Answers = Pick<z.output<typeof Message>, Question['name']>;
/**
 * Neither trimmed nor given a minimum, since a field that was emptied again is reported as an
 * empty text.
 */
const Typed = Writer.extend({ body: z.string().max(4000) });
const Rating = Writer.extend({ score: z.int().min(1).max(5) });
const Search = z.object({ query: z.string().trim().min(1).max(300) });
/** What only the page sees. Whoever opens it loads it too. */
const EVENTS = {
  opens: { loads: 1, opens: 1 },
  starters: { starters: 1 },
  articleViews: { articleViews: 1 },
  quickReplies: { quickReplies: 1 },
};
/**
 * A name outside EVENTS is refused, so a page cannot report helpSearches or helpEmpty, which the
 * help route counts itself.
 */
const Event = z.object({ event: z.enum(Object.keys(EVENTS) as (keyof typeof EVENTS)[]) });

/** Stands in for a widget's own page, which the public office shows in a frame. */
export function serveWebChat(secondSite: Hono<PublicEnv>): void {
  secondSite.get(CHAT, forAnybody, (c) => {
    const chat = findChat(c);
    // Browsers send "document" for a page opened in its own tab, so adding embed=1 to the address
    // there does not count as framed. A browser that sends no such header is taken at its word.
    const isFramed = c.req.query('embed') === '1' && c.req.header('Sec-Fetch-Dest') !== 'document';
    const asked = languageAskedFor(c);
    // An unknown chat and one that may not be opened by link get the same page and status.
    if (!chat || !(isFramed || isLinked(chat))) {
      return c.html(closedChatPage(asked), 404);
    }
    const { company, widget } = chat;
    const { brandName } = widget.settings;
    const language = languageFor(c, widget);
    showOnlyOnAllowedSites(c, widget);
    return c.html(webChatPage(company, widget, { name: brandName || chat.name, language }));
  });

  // The page asks for this every two seconds while it is visible. A handle without a conversation
  // is no error: the answer then says that nothing has begun.
  secondSite.post(`${CHAT}/thread`, forAnybody, async (c) => {
    const { handle } = Writer.parse(await c.req.json());
    const { company, widget, channelId, name: companyName } = chatOf(c);
    const conversation = findConversationOf(company, channelId, handle);
    const messages = showThread(company, conversation);
    // The pattern is tied to the end, so /chat/c/w1/thread becomes /chat/c/w1/files even if the
    // word occurs earlier. The handle can go into the query unescaped, since Writer allows just
    // letters, digits, underscores and hyphens.
    const files = new URL(c.req.url).pathname.replace(/thread$/, 'files');
    const reading = {
      fileUrl: (id: string) => `${files}/${id}?handle=${handle}`,
      language: languageFor(c, widget),
    };
    const photos = files.replace(/files$/, 'photos');
    // An empty list passes the check that all was read, so isPast asks for a finished conversation
    // first.
    return c.json({
      isClosed: isChatClosed(company, channelId),
      mayWrite: mayWrite(company, widget, conversation),
      hasBegun: Boolean(conversation),
      asksRating: Boolean(conversation && isAskedToRate(company, conversation)),
      isPast: Boolean(conversation && isFinished(conversation)) && messages.every(wasRead),
      messages: messages.map((message) => ({
        id: message.id,
        clientId: message.clientId,
        isOwn: message.direction === 'inbound',
        name: nameFor(message, reading.language) || widget.settings.brandName || companyName,
        face: faceOf(company, message, photos),
        content: messageMarkup(company, message, reading).toString(),
      })),
    });
  });

  // The handle comes in the query because a link or an image cannot send a body.
  secondSite.get(`${CHAT}/files/:id`, forAnybody, (c) => {
    const { handle } = Writer.parse(c.req.query());
    const { company, channelId } = chatOf(c);
    return download(c, fileForCustomer(company, { channelId, handle }, c.req.param('id')));
  });

  // Needs no handle. The key must belong to a photo that an agent's record holds, or the answer is
  // not found.
  secondSite.get(`${CHAT}/photos/:key`, forAnybody, (c) => {
    const key = c.req.param('key');
    const agent = agentRecordsOf(chatOf(c).company)
      .all()
      .find(({ photo }) => photo?.key === key);
    if (!agent?.photo) throw notFound();
    return download(c, { name: 'photo', ...agent.photo, inline: true });
  });

  serveWriting(secondSite);
  serveHelp(secondSite);
}

function serveWriting(secondSite: Hono<PublicEnv>): void {
  const takesFile = takesBase64(MAX_VISITOR_FILE_BYTES);
  secondSite.post(`${CHAT}/messages`, forAnybody, takesFile, async (c) => {
    const { body, clientId, file, ...writer } = Message.parse(await c.req.json());
    const { company, channelId, widget } = chatOf(c);
    if (file && !widget.settings.uploadsEnabled) throw invalid('Files are not accepted.');
    const conversation = findConversationOf(company, channelId, writer.handle);
    // The conversation is passed along because somebody already in one may go on writing after
    // hours.
    if (!mayWrite(company, widget, conversation)) throw conflict('CHAT_CLOSED', 'We are closed.');
    // The office has asked its visitors already.
    if (!conversation && !writer.handoff) demandAnswers(widget.settings, writer);
    // Taken after the refusals above, so a message that is turned away leaves the handoff
    // untouched.
    const handoff = writer.handoff ? takeHandoff(company, writer.handoff) : undefined;
    const from = senderFrom(writer, handoff?.visitorName);
    const message = { body, clientId, file };
    const { id, conversationId } = receiveMessage(company, { channelId, from, ...message });
    // Comes after the message is received, because a first message has no conversation id until
    // then.
    if (handoff) applyHandoff(company, conversationId, handoff);
    return c.json({ id });
  });

  secondSite.post(`${CHAT}/typing`, forAnybody, async (c) => {
    const { handle, body } = Typed.parse(await c.req.json());
    const { company, channelId } = chatOf(c);
    const conversation = findConversationOf(company, channelId, handle);
    // Before the first message there is no conversation to show the words in, so they are dropped
    // and the page still gets its ok.
    if (conversation) visitorTypes(company, conversation.id, body);
    return c.json({ ok: true });
  });

  secondSite.post(`${CHAT}/rating`, forAnybody, async (c) => {
    const { handle, score } = Rating.parse(await c.req.json());
    const { company, channelId } = chatOf(c);
    const conversation = findConversationOf(company, channelId, handle);
    // Unlike typing, this fails aloud, and the page then tells the visitor that the rating was not
    // saved.
    if (!conversation) throw notFound();
    customerRates(company, conversation, score);
    return c.json({ ok: true });
  });
}

function serveHelp(secondSite: Hono<PublicEnv>): void {
  secondSite.post(`${CHAT}/help`, forAnybody, async (c) => {
    const { query } = Search.parse(await c.req.json());
    const { company, widget } = chatOf(c);
    if (!widget.settings.experience.help) throw notFound();
    const found = findArticles(company, query);
    // Two searches of which one finds nothing add 2 to helpSearches and 1 to helpEmpty.
    countWidgetEvents(company, widget.id, { helpSearches: 1, helpEmpty: found.length ? 0 : 1 });
    return c.json({ articles: foundArticlesMarkup(found, languageFor(c, widget)).toString() });
  });

  secondSite.post(`${CHAT}/events`, forAnybody, async (c) => {
    const { event } = Event.parse(await c.req.json());
    const { company, widget } = chatOf(c);
    countWidgetEvents(company, widget.id, EVENTS[event]);
    return c.json({ ok: true });
  });
}

/** Beside what a person of the team wrote: their support photo, or else their initials. */
function faceOf(company: CompanyContext, { author }: StoredMessage, photos: string) {
  // Null tells the page to draw no face, as beside the visitor's own messages.
  if (author.kind !== 'agent' || !author.userId) return null;
  const { photo } = agentRecord(company, author.userId);
  return { photo: photo && `${photos}/${photo.key}`, initials: initials(author.name ?? '') };
}

/**
 * The visitor's own messages count as read, so replies alone can hold a conversation back from
 * being past.
 */
function wasRead({ direction, delivery }: StoredMessage): boolean {
  return direction === 'inbound' || delivery.status === 'read';
}

function demandAnswers(settings: WidgetSettings, answers: Answers): void {
  // Stops at the first gap, so a visitor who left out two required answers hears of one at a time.
  const missing = questionsOf(settings, false).find(
    ({ name, isRequired }) => isRequired && !answers[name],
  );
  if (missing) throw invalid(`Please enter your ${missing.name}.`);
}

/** An empty answer leaves what is known. */
function senderFrom({ handle, name, email, phone }: Answers & { handle: string }, known?: string) {
  // The name that came with a handoff wins over the one typed in the form.
  const displayName = known ?? name;
  return {
    handle,
    ...(displayName && { displayName }),
    ...(email && { email }),
    ...(phone && { phone: toLatinDigits(phone) }),
  };
}

function languageFor(c: Context<PublicEnv>, { settings: { language } }: StoredWidget): Language {
  // A widget's language counts if it is one of LANGUAGES; any other value leaves the choice to the
  // visitor's request.
  return LANGUAGES.find((one) => one === language) ?? languageAskedFor(c);
}

function languageAskedFor({ req }: Context<PublicEnv>) {
  // Looks at the start alone: "ar-EG,en" gives Arabic, "en-US,ar" English. An empty lang in the
  // address still outranks the header and gives English.
  return (req.query('lang') ?? req.header('Accept-Language'))?.startsWith('ar') ? 'ar' : 'en';
}
