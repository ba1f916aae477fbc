/*
 * Builds the markup of the local page on which a developer plays a customer: a choice of channel,
 * the chat page, and the thread that is put inside it. The choice page holds plain forms that lead
 * to the chat page with the handle and name in the query. The chat page starts with an empty
 * thread, and its script then fetches what threadMarkup returns and swaps it in whenever it
 * differs. Element ids, button names and button values are therefore a contract with that script.
 */
import { html, raw } from 'hono/html';
import type { ChannelType } from '#contracts/support/support.ts';
import { SUPPORT_CHANNEL_WORDS } from '#rules/support/channel-words.ts';
import type { StoredMessage } from '#service/areas/support/desk-records.ts';
import {
  ANSWERS_STYLE,
  messageMarkup,
  nameFor,
  writtenOut,
} from '#service/areas/support/inbox/reply-extras.ts';
import type { StoredChannel } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { localPage, type Markup } from '#service/web/local-page.ts';
import { CUSTOMER_SCRIPT } from './customer-script.ts';

const TITLE = 'Write as a customer · المراسلة من جهة العميل';
const LEAD: [string, string] = [
  'This page stands in for your customers’ side of every channel. Nothing leaves this machine.',
  'هذه الصفحة بديل محلي عن جهة العملاء في كل القنوات. لا شيء يغادر هذا الجهاز.',
];

/**
 * The example is filled in as the form's starting value, so a channel can be opened without
 * typing. The Record type makes a channel type without an entry a type error.
 */
const HANDLES: Record<ChannelType, [label: string, example: string]> = {
  web: ['Browser · المتصفح', 'laptop'],
  whatsapp: ['Number · الرقم', '+971 50 555 0199'],
  instagram: ['User name · اسم المستخدم', 'dana.haddad'],
  messenger: ['User name · اسم المستخدم', 'dana.haddad'],
  email: ['Address · العنوان', 'dana@customer.example'],
};

const WEBSITE = [
  ['/', 'Home'],
  ['/pricing', 'Pricing'],
  ['/contact', 'Contact'],
];

/**
 * A company that is passed in without channels still gets its heading. The sentence for an empty
 * page appears only when the list of companies itself is empty, so callers filter first.
 */
export function channelChoicePage(
  companies: { id: string; name: string; channels: StoredChannel[] }[],
) {
  const sections = companies.map(
    ({ id, name, channels }) =>
      html`<h2 dir="auto">${name}</h2>
        ${channels.map((channel) => channelForm(id, channel))}`,
  );
  const nothing = html`<p class="card">No channel is connected · لا توجد قناة متصلة</p>`;
  return localPage({
    title: TITLE,
    lead: LEAD,
    body: html`${sections.length ? sections : nothing}`,
  });
}

/**
 * The form names no method, so the browser sends a GET and puts name and handle into the query,
 * where the customer routes read them on each later request. The two maxlength values equal the
 * limits in the Customer schema.
 */
function channelForm(organizationId: string, channel: StoredChannel) {
  const [label, example] = HANDLES[channel.channelType];
  return html`<form class="card" action="/local/customer/${organizationId}/${channel.id}">
    ${channelHeading(channel)}
    <label>Your name · اسمك <input name="name" dir="auto" value="Dana Haddad" maxlength="120" /></label>
    <label>${label} <input name="handle" value="${example}" maxlength="254" required /></label>
    <button>Write · اكتب</button>
  </form>`;
}

function channelHeading({ channelType, displayIdentifier }: StoredChannel) {
  return html`<h2>
    ${SUPPORT_CHANNEL_WORDS[`ch_${channelType}`][0]} <small><bdi>${displayIdentifier}</bdi></small>
  </h2>`;
}

/**
 * Navigation is rendered for the web channel alone. The script looks for the element with id
 * website and reports visits and typing only if it is there.
 */
export function customerPage(channel: StoredChannel, customerName: string) {
  const website = html`<nav id="website" aria-label="Website">
    <small>Browse the website · تصفّح الموقع</small>
    ${WEBSITE.map(([path, title]) => html`<button value="${path}">${title}</button> `)}
  </nav>`;
  return localPage({
    title: TITLE,
    lead: LEAD,
    body: html`<style>${raw(ANSWERS_STYLE)}</style>
      ${channelHeading(channel)}
      <p><bdi>${customerName}</bdi> · <a href="/local/customer">Change · تغيير</a></p>
      ${channel.channelType === 'web' ? website : ''}
      <div id="thread" role="log"></div>
      <form id="composer" class="card">
        <label>Message · الرسالة
          <input name="body" dir="auto" maxlength="4000" autocomplete="off" required autofocus />
        </label>
        <label>File · ملف <input name="file" type="file" /></label>
        <button>Send · إرسال</button>
        <p id="problem" role="alert"></p>
      </form>`,
    script: CUSTOMER_SCRIPT,
  });
}

/**
 * What the markup cannot tell from the messages themselves.
 */
interface ThreadOptions {
  asksRating: boolean;
  /** Other channels carry words and files only. */
  isWebsite: boolean;
  fileUrl(id: string): string;
}

export function threadMarkup(
  company: CompanyContext,
  messages: StoredMessage[],
  { asksRating, isWebsite, fileUrl }: ThreadOptions,
) {
  const cards = messages.map((message) => {
    // Outside the website, structured content is dropped and writtenOut supplies the body in its
    // place. The copy leaves the stored message as it was.
    const shown = isWebsite ? message : { ...message, body: writtenOut(message), content: null };
    return messageCard(shown, messageMarkup(company, shown, { fileUrl }));
  });
  // These buttons have a value but no name. The script sends a named answer button as a message
  // and takes any other button with a value as a score.
  const rating = html`<div class="card">
    <h2>How did we do? · كيف كانت خدمتنا؟</h2>
    <div>${[1, 2, 3, 4, 5].map((score) => html`<button value="${score}">${score} ★</button> `)}</div>
  </div>`;
  return html`${cards}${asksRating ? rating : ''}`;
}

function messageCard({ direction, author, sentAt }: StoredMessage, content: Markup) {
  // Direction is seen from the desk, so an inbound message is the customer's own.
  const isOwn = direction === 'inbound';
  const name = isOwn ? 'You · أنت' : nameFor({ author }, 'en') || 'Support · الدعم';
  // Characters 11 to 15 of an ISO time are hour and minute: 2030-01-02T09:15:00Z shows as 09:15.
  return html`<article class="${isOwn ? 'card own' : 'card'}">
    <small><bdi>${name}</bdi> · ${sentAt.slice(11, 16)} UTC</small>
    ${content}
  </article>`;
}
