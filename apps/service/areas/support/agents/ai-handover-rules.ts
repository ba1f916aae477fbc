import { saysWord } from '#rules/texts/search-matching.ts';
import { answersCustomers, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { customers } from '#service/areas/customers/customers.ts';
import {
  identitiesOf,
  messagesOf,
  type StoredConversation,
  type StoredMessage,
  ticketEventsOf,
} from '#service/areas/support/desk-records.ts';
import { whyBlocked } from '#service/areas/support/inbox/reply-window.ts';
import { foldText, keywordsOf } from '#service/areas/support/knowledge/keywords.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const VIP_TAG = 'vip';

const THUMBS_UP = /👍|👌|🙏/u;
const ASKING = new Set(foldText('how what when where كم كيف متى أين ماذا ما').split(' '));
const HOW_ARE_YOU = /how are you|كيف (?:حالك|الحال)/g;
/** As a sentence of its own, "No" answers what the help article asked. */
const NO_BEFORE_THANKS = /(?<!\p{L})(?:no|لا)[ ,،]+(?=thank|شكرا)/gu;
const GREETINGS = keywordsOf('hi hello hey morning afternoon evening مرحبا أهلا السلام صباح مساء');
const ENDINGS = keywordsOf(
  `thank ok okay great perfect nice super helpful bye
  شكرا مشكور يعطيك تسلم جزاك ممتاز رائع تمام حسنا`,
);
/** They stand among the words of a question, too. */
const POLITE = keywordsOf(
  `hi hello hey dear please thank مرحبا أهلا السلام عليكم ورحمة الله وبركاته
  فضلك فضلكم لو سمحت سمحتم شكرا`,
);
/** Alone, "evening" may be what a question is about. */
const GREETINGS_OF_THE_DAY = /good (?:morning|afternoon|evening)|(?:صباح|مساء) (?:الخير|النور)/gi;
/** As "Ok, please reply" does. */
const WAITS_FOR_SOMETHING = /[?؟]|please|فضلك|سمحت/i;
const COURTESIES = new Set([
  ...GREETINGS,
  ...ENDINGS,
  ...POLITE,
  ...keywordsOf(
    `there good very much so lot that all help advance info information quick answer reply best kind regard
    الخير جزيلا لك لكم كثيرا العافية خيرا الرد السريع المساعدة يا مع تحياتي`,
  ),
]);

/**
 * One that only drafts, or does not work this channel, leaves the talking to people. So does every
 * one whose words would not arrive: only people see that a message failed.
 */
export function speaksIn(
  company: CompanyContext,
  conversation: StoredConversation,
  { id, channels }: StoredAiEmployee,
): boolean {
  const { channelType, channelId } = conversation;
  const isReachable =
    channelsOf(company).find(channelId)?.status === 'connected' &&
    !whyBlocked(company, conversation);
  return answersCustomers(company, id) && channels.includes(channelType) && isReachable;
}

/** What this AI Employee leaves to people from the start. */
export function isForPeople(
  company: CompanyContext,
  { identityId, channelType }: StoredConversation,
  { channels, escalation: { vipEscalate, vipCustomerIds } }: StoredAiEmployee,
): boolean {
  if (!channels.includes(channelType)) return true;
  const { customerId } = identitiesOf(company).get(identityId);
  if (!customerId || !vipEscalate) return false;
  const tags = customers.find(company, customerId)?.tags ?? [];
  return vipCustomerIds.includes(customerId) || tags.some((tag) => foldText(tag) === VIP_TAG);
}

/**
 * The customer sent a file, which only people look into, used a word that calls a person, or has had
 * all the replies that they may get.
 */
export function callsForPerson(
  company: CompanyContext,
  { id: conversationId, ticketId, waitingSince }: StoredConversation,
  { id: agentId, escalation }: StoredAiEmployee,
): boolean {
  const since = { sentAt: { from: waitingSince ?? '' } };
  const asked = messagesOf(company).where({ conversationId, direction: 'inbound', ...since });
  const isCalling = ({ body }: StoredMessage) =>
    escalation.keywords.some((word) => saysWord(body, word.trim()));
  if (asked.some((message) => hasFile(message) || isCalling(message))) return true;

  // Who gives it back a conversation gives it a new start.
  const given = ticketEventsOf(company)
    .where({ ticketId, type: 'assigned' }, { orderBy: 'at' })
    .findLast(({ payload }) => payload.to === agentId);
  const replies = messagesOf(company)
    .where({ conversationId, kind: 'message', sentAt: { from: given?.at ?? '' } })
    .filter(({ author }) => author.agentId === agentId);
  return replies.length >= escalation.maxAiReplies;
}

/**
 * With any other word beside them, a greeting or thanks may ask for something: "How much?" does.
 * `names` are those of the two who talk.
 */
export function isCourtesy(text: string, names: string): boolean {
  const said = foldText(text).replace(HOW_ARE_YOU, '').replace(NO_BEFORE_THANKS, '');
  const isAsking = said.split(/\P{L}+/u).some((word) => ASKING.has(word));
  const own = keywordsOf(names);
  return !isAsking && [...keywordsOf(said)].every((word) => COURTESIES.has(word) || own.has(word));
}

export function withoutPoliteWords(text: string): string {
  const isPolite = (word: string) => [...keywordsOf(word)].some((one) => POLITE.has(one));
  return text
    .replace(GREETINGS_OF_THE_DAY, '')
    .split(/\s+/)
    .filter((word) => !isPolite(word))
    .join(' ');
}

/** What they say in all their lines and nothing else. With a photo, "Thanks!" brings what was asked for. */
export function courtesyIn(
  asked: readonly StoredMessage[],
  names: string,
): 'hello' | 'thanks' | undefined {
  const text = asked.map(({ body }) => body).join('\n');
  const words = [...keywordsOf(text)];
  if (asked.some(hasFile) || !isCourtesy(text, names)) return undefined;
  const isEnding =
    words.length > 0 ? words.some((word) => ENDINGS.has(word)) : THUMBS_UP.test(text);
  if (isEnding) return WAITS_FOR_SOMETHING.test(text) ? undefined : 'thanks';
  return words.some((word) => GREETINGS.has(word)) ? 'hello' : undefined;
}

function hasFile({ attachments }: StoredMessage): boolean {
  return attachments.length > 0;
}
