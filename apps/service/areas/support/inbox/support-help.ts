/*
 * Answers members' questions about support tickets from the stored records, without composing
 * anything new. One skill quotes the last messages of the ticket at hand, the other counts and
 * lists the unfinished ones. Both narrow the records to what the asker may see before anything is
 * counted or quoted, and both return text together with citations. ticketTitleFor applies the same
 * right and the same ticket test when a link needs a title.
 */
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { conversationTest, readTicket, ticketTest } from '#service/areas/support/inbox-readers.ts';
import { linkTo } from '#service/areas/support/notices/desk-notices.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import {
  type AssistantHelp,
  paragraphs,
  plainName,
  type Question,
  replyList,
} from '#service/records/assistant-help.ts';
import { OURS, words } from '#service/records/wish.ts';

const MOST_LINES = 6;
const QUOTED_LETTERS = 240;

/**
 * Both skills spread this, and ticketTitleFor checks the same right through it.
 */
const reading = {
  tool: 'get_support_conversation',
  needs: 'support.read',
  source: 'support',
} as const;

export const supportHelp: AssistantHelp = {
  skills: [
    {
      ...reading,
      about: 'ticket',
      knows: words(
        'ticket conversation customer need suggest reply تذكرة محادثة عميل يحتاج اقترح اقترحي ردًا',
      ),
      answer: (asker, question) => tellOf(asker, readTicket(asker, question.recordId), question),
    },
    {
      ...reading,
      subject: words('ticket تذكرة تذاكر'),
      knows: words('support open need human today دعم مفتوح مفتوحة تحتاج يحتاج موظف اليوم', OURS),
      answer(asker, { say, says }) {
        // Asking for a human narrows the list to tickets without an assignee.
        const needsSomebody = says(words('human موظف'));
        const open = ticketsOf(asker)
          .where({}, { orderBy: 'number' })
          .filter((ticket) => !isFinished(ticket) && !(needsSomebody && ticket.assignee))
          .filter(ticketTest(asker, asker.account.id));
        // The cut comes after all filters, so the text gives the full count: of nine open tickets
        // it says 9 and lists the six with the lowest numbers.
        const oldest = open.slice(0, MOST_LINES);
        return {
          text: paragraphs(
            needsSomebody
              ? say(
                  `Tickets that nobody has taken yet: ${open.length}`,
                  `تذاكر لم يتولَّها أحد بعد: ${open.length}`,
                )
              : say(`Open tickets: ${open.length}`, `التذاكر المفتوحة: ${open.length}`),
            replyList(oldest.map(titleOf)),
          ),
          citations: oldest.map(citationOf),
        };
      },
    },
  ],
};

function tellOf(asker: MemberContext, ticket: SupportTicket, { say }: Question) {
  const lines = conversationsOf(asker)
    .where({ ticketId: ticket.id })
    .filter(conversationTest(asker, asker.account.id))
    .flatMap(({ id, identityId }) => {
      // Stands in for the name of any author who has none.
      const customer = identitiesOf(asker).get(identityId).displayName ?? say('Customer', 'العميل');
      return messagesOf(asker)
        .where({ conversationId: id, kind: 'message' }, { orderBy: 'sentAt' })
        .map(({ author, body }) =>
          plainName(`${author.name ?? customer}: ${body.slice(0, QUOTED_LETTERS)}`),
        );
    });
  // The sentence that introduces the quotes is left out when there are none. Of ten lines the last
  // six are kept, the fifth to the tenth.
  return {
    text: paragraphs(
      `**${titleOf(ticket)}**`,
      lines.length > 0 &&
        say(
          'I cannot summarise or write replies here. This was said last:',
          'لا أستطيع التلخيص أو كتابة الردود هنا. هذا آخر ما قيل:',
        ),
      replyList(lines.slice(-MOST_LINES)),
    ),
    citations: [citationOf(ticket)],
  };
}

/** Links lead to a ticket by its own id or by that of its conversation. */
export function ticketTitleFor(asker: MemberContext, id: string): string | undefined {
  // An id that belongs to no conversation is taken for a ticket's own.
  const ticketId = conversationsOf(asker).find(id)?.ticketId ?? id;
  const found = may(asker, reading.needs) ? ticketsOf(asker).find(ticketId) : undefined;
  // A missing right, an unknown ticket and one outside the asker's view all give undefined, so the
  // caller cannot tell them apart.
  const ticket = found && ticketTest(asker, asker.account.id)(found) ? found : undefined;
  return ticket && titleOf(ticket);
}

/**
 * Ticket 12 with the subject Refund goes into plainName as "#12 Refund"; answers, citations and
 * link titles share this form.
 */
function titleOf({ number, subject }: SupportTicket): string {
  return plainName(`#${number} ${subject}`);
}

function citationOf(ticket: SupportTicket) {
  return { type: 'ticket', id: ticket.id, label: titleOf(ticket), href: linkTo(ticket) };
}
