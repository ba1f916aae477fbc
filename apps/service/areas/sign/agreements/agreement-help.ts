/*
 * Answers two kinds of questions put to the assistant: how one agreement stands, and which
 * agreements are open for the asker. The skills name the words that lead to an answer, in English
 * and Arabic, and the function that gives it. Both functions look envelopes up on behalf of the
 * asker, so the reply is built from what that member may open or list. They return text made of
 * paragraphs, with citations of the agreements it speaks of; a paragraph that does not apply is
 * handed over as an empty or false value.
 */
import type { Language } from '#contracts/language.ts';
import { hasLostTurn } from '#rules/sign/agreement-rules.ts';
import { agreementTextFor } from '#rules/sign/agreement-texts.ts';
import { isDeliveryProblem } from '#rules/sign/delivery-problems.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import {
  activeRecipients,
  inRoutingOrder,
  isOpen,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import type { MemberContext } from '#service/frame/context.ts';
import {
  type AssistantHelp,
  cite,
  paragraphs,
  plainName,
  type Question,
  type Reply,
  replyList,
} from '#service/records/assistant-help.ts';
import { OURS, OWN, words } from '#service/records/wish.ts';
import { isInView, visibleEnvelopes } from './listing.ts';

/**
 * Caps each of the two groups separately, so a reply lists at most ten agreements.
 */
const LISTED = 5;
const SKILL = {
  tool: 'get_sign_envelope_status',
  needs: 'sign.read',
  module: 'module.sign',
} as const;

export const agreementHelp: AssistantHelp = {
  skills: [
    {
      ...SKILL,
      about: 'sign_envelope',
      knows: words(
        'agreement document did was were who need needed sign signed اتفاقية مستند بقي توقيع',
      ),
      answer: explainAgreement,
    },
    {
      ...SKILL,
      subject: words('signature sign signing unsigned agreement توقيع توقيعي اتفاقية اتفاقيات'),
      knows: words('wait waiting need open ينتظر تنتظر بانتظار مفتوح مفتوحة', OWN, OURS),
      answer: listOpenAgreements,
    },
  ],
};

function explainAgreement(
  asker: MemberContext,
  { recordId, language, say, date, table }: Question,
): Reply {
  const s = agreementTextFor(language);
  // Comes before anything is read from the record, so an asker without access gets a refusal and
  // no detail of the agreement.
  const envelope = openEnvelope(asker, recordId);
  const { title, reference, status, expiresAt, voidReason } = envelope;
  const recipients = inRoutingOrder(envelope.recipients);
  // Looks at the active recipients only; a delivery problem of anybody else is not mentioned.
  const unreached = activeRecipients(envelope)
    .filter(({ delivery }) => isDeliveryProblem(delivery.state, delivery.reason))
    .map(({ name }) => plainName(name));
  const names = joinNames(unreached, language);
  // Takes the first reason in routing order if several recipients have one.
  const declineReason = recipients.find((one) => one.declineReason)?.declineReason;
  const expiry = s('c_expiresOn', { date: date(expiresAt) });
  return {
    text: paragraphs(
      `**${plainName(title)}** · ${reference} · ${s(`st_${status}`)}`,
      isOpen(envelope) && `${waitingOn(envelope, language)}. ${expiry}.`,
      names && say(`The invitation did not reach ${names}.`, `لم تصل الدعوة إلى ${names}.`),
      voidReason && `${s('voidReason')}: ${plainName(voidReason)}`,
      declineReason && `${s('declineReason')}: ${plainName(declineReason)}`,
      table(recipients, {
        [s('name')]: ({ name }) => name,
        [s('role')]: ({ role }) => s(`role_${role}`),
        // Somebody who has lost their turn gets a dash, since their stored status would read as if
        // something were still expected of them.
        [s('status')]: ({ status }) => (hasLostTurn(envelope, status) ? '—' : s(`rs_${status}`)),
      }),
    ),
    citations: [citationOf(envelope)],
  };
}

function listOpenAgreements(asker: MemberContext, { language, say }: Question) {
  const s = agreementTextFor(language);
  const visible = visibleEnvelopes(asker);
  // The same view rules as in the listing route, so the assistant and the page agree on what is
  // waiting.
  const mine = visible.filter((one) => isInView(asker, one, 'waiting_for_me'));
  const others = visible.filter((one) => isInView(asker, one, 'waiting_for_others'));
  // The heading carries the full count while the lines are capped: with 8 envelopes it says (8)
  // above 5 lines. An empty group gives false, which brings up the fallback sentence for the
  // asker's own group and leaves the other one out.
  const group = (heading: string, envelopes: StoredEnvelope[]) => {
    const lines = envelopes
      .slice(0, LISTED)
      .map((one) => `${plainName(one.title)} · ${waitingOn(one, language)}`);
    return lines.length > 0 && paragraphs(`**${heading} (${envelopes.length})**`, replyList(lines));
  };
  // The citations are cut in the same way as the lines, so exactly the listed agreements are
  // cited.
  return {
    text: paragraphs(
      group(s('homeWaiting'), mine) ||
        say('Nothing waits for your signature.', 'لا شيء بانتظار توقيعك.'),
      group(s('waitingForOthers'), others),
    ),
    citations: [...mine.slice(0, LISTED), ...others.slice(0, LISTED)].map(citationOf),
  };
}

function waitingOn(envelope: StoredEnvelope, language: Language): string {
  const names = activeRecipients(envelope).map(({ name }) => plainName(name));
  return agreementTextFor(language)('waitingOn', { names: joinNames(names, language) });
}

function citationOf({ id, title }: StoredEnvelope) {
  return cite('sign_envelopes', { id, name: title });
}
