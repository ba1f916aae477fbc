/*
 * Answers a request for a design with one or more stored proposals and a picture of each. The
 * request and the brand are reduced to a digest, and an answer already kept under it is returned
 * at once. Otherwise the mode picks where the idea comes from, keep stores it and draws its
 * result, and noteAnswer attaches the whole reply to the first proposal. That order matters, since
 * an answer can only be noted on a proposal that is stored.
 */
import type { Language } from '#contracts/language.ts';
import type { DesignProposal, ProposalPreview } from '#contracts/mail/design/ai-designer.ts';
import type { DesignRequest } from '#contracts/mail/design/ai-designer-calls.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import { PREVIEW_LINKS } from '#service/areas/mail/design/rendering.ts';
import { mailBrandOf } from '#service/areas/mail/settings/brand.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { digest } from '#service/frame/secrets.ts';
import { sayingIn } from '#service/records/assistant-help.ts';
import { editFor, type Idea, type Task, variationsFor } from './ideas.ts';
import { newMailFor } from './new-mail.ts';
import { carryOut } from './operations.ts';
import { earlierAnswer, keepProposal, noteAnswer } from './proposals.ts';

type Facts = Partial<Pick<DesignRequest, 'subject' | 'preheader'>>;

/** Answers the same question as before when nothing of it has changed. */
export function proposeDesign(company: CompanyContext, request: DesignRequest): DesignProposal {
  // These two may differ between calls without making a new question; the document itself stays
  // part of it.
  const { requestId: _, baseVersion: __, ...asked } = request;
  const brand = mailBrandOf(company);
  const question = digest(JSON.stringify({ asked, brand }));
  const earlier = earlierAnswer(company, question);
  // The stored answer says false here, so the flag is overridden on the way out.
  if (earlier) return { ...earlier, replayed: true };

  const language = languageOf(request);
  // Stored with the proposal, so that applying it later can check the footer without the request.
  const isMarketing = templatesOf(company).get(request.documentId).kind === 'marketing';
  const { document, intent } = request;
  const task: Task = { document, intent, brand, say: sayingIn(language) };
  const draw = drawingFor(company, request);
  // The idea is drawn on the document that was sent, while the operations are kept apart for use
  // on a later state of it.
  const keep = ({ summary, operations }: Idea, facts: Facts = {}) => {
    const base = request.document;
    const proposalId = keepProposal(company, { question, base, operations, isMarketing, ...facts });
    return { proposalId, summary, operations, preview: draw(carryOut(base, operations), facts) };
  };

  if (request.mode === 'variations') {
    // Each look becomes a proposal of its own under the same question, so any of them can be
    // applied by its id.
    const variations = variationsFor(task).map(({ label, score, reasons, ...idea }) => ({
      ...keep(idea),
      ...{ label, score, reasons },
    }));
    // The looks are listed by falling score, so the first is the best. Its id is the one that
    // carries the answer.
    const [best] = variations;
    if (!best) throw new Error('There is always a variation.');
    const { proposalId, summary, operations, preview } = best;
    const answer = { proposalId, summary, operations, preview, variations };
    return noteAnswer(company, { ...answer, warnings: [], replayed: false });
  }
  if (request.mode === 'create') {
    // The new subject and preheader are stored too, because applying returns them beside the
    // document.
    const { subject, preheader, ...idea } = newMailFor(task, { language, isMarketing });
    const answer = { ...keep(idea, { subject, preheader }), warnings: [], replayed: false };
    return noteAnswer(company, answer);
  }
  return noteAnswer(company, { ...keep(editFor(task)), warnings: [], replayed: false });
}

function languageOf({ language, intent }: DesignRequest): Language {
  if (language !== 'auto') return language;
  // One Arabic letter is enough: "Add زر" is answered in Arabic.
  return /\p{Script=Arabic}/u.test(intent) ? 'ar' : 'en';
}

/** Mail adapts itself to a phone, so that both pictures are of the same HTML. */
function drawingFor(company: CompanyContext, request: DesignRequest) {
  const mailing = mailingCompanyOf(company);
  return (document: EmailDocument, { subject, preheader }: Facts): ProposalPreview => {
    // Only an absent subject or preheader falls back to the request's; an empty one from an idea
    // would stand.
    const { html } = renderMail({
      design: {
        mode: 'builder',
        document,
        subject: subject ?? request.subject,
        preheader: preheader ?? request.preheader,
      },
      kind: 'transactional',
      company: mailing,
      values: PREVIEW_LINKS,
    });
    return { html, mobileHtml: html };
  };
}
