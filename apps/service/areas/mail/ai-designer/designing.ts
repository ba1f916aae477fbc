import type { Language } from '#contracts/language.ts';
import type { DesignProposal, ProposalPreview } from '#contracts/mail/design/ai-designer.ts';
import type { DesignRequest } from '#contracts/mail/design/ai-designer-calls.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { protectedItems } from '#rules/mail/design/document-rules.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import { PREVIEW_LINKS } from '#service/areas/mail/design/rendering.ts';
import { mailBrandOf } from '#service/areas/mail/settings/brand.ts';
import { mediaOf, shownMedia } from '#service/areas/mail/settings/media.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { digest } from '#service/frame/secrets.ts';
import { sayingIn } from '#service/records/assistant-help.ts';
import { editFor } from './edits.ts';
import { newMailFor } from './new-mail.ts';
import { carryOut } from './operations.ts';
import { earlierAnswer, keepProposal, noteAnswer } from './proposals.ts';
import type { Idea, Task } from './skills/task.ts';
import { variationsFor } from './variations.ts';

const MOST_PICTURES = 50;

type Facts = Partial<Pick<DesignRequest, 'subject' | 'preheader'>>;

/** Answers the same question as before when nothing of it has changed. */
export function proposeDesign(company: CompanyContext, request: DesignRequest): DesignProposal {
  const { requestId: _, baseVersion: __, ...asked } = request;
  const material = materialOf(company);
  const question = digest(JSON.stringify({ asked, material }));
  const earlier = earlierAnswer(company, question);
  if (earlier) return { ...earlier, replayed: true };

  const language = languageOf(request);
  const isMarketing = templatesOf(company).get(request.documentId).kind === 'marketing';
  const task = { ...material, ...taskOf(request, language, isMarketing) };
  const draw = drawingFor(company, request);
  const keep = ({ summary, operations }: Idea, facts: Facts = {}) => {
    const base = request.document;
    const proposalId = keepProposal(company, { question, base, operations, isMarketing, ...facts });
    return { proposalId, summary, operations, preview: draw(carryOut(base, operations), facts) };
  };

  if (request.mode === 'variations') {
    const variations = variationsFor(task).map(({ label, score, reasons, ...idea }) => ({
      ...keep(idea),
      ...{ label, score, reasons },
    }));
    const [best] = variations;
    if (!best) throw new Error('There is always a variation.');
    const { proposalId, summary, operations, preview } = best;
    const answer = { proposalId, summary, operations, preview, variations };
    return noteAnswer(company, { ...answer, warnings: [], replayed: false });
  }
  if (request.mode === 'create') {
    const { subject, preheader, ...idea } = newMailFor(task, language);
    const answer = { ...keep(idea, { subject, preheader }), warnings: [], replayed: false };
    return noteAnswer(company, answer);
  }
  const idea = editFor(task);
  const warnings = idea.warning ? [idea.warning] : [];
  return noteAnswer(company, { ...keep(idea), warnings, replayed: false });
}

/** What the company has for its designs. */
function materialOf(company: CompanyContext): Pick<Task, 'brand' | 'pictures'> {
  const newest = { orderBy: 'createdAt', descending: true, limit: MOST_PICTURES } as const;
  return {
    brand: mailBrandOf(company),
    pictures: mediaOf(company)
      .where({}, newest)
      .map((media) => shownMedia(company, media))
      .map(({ url, altText }) => ({ src: url, alt: altText })),
  };
}

function taskOf(
  { document, intent, selectedNodeIds: [focusId] }: DesignRequest,
  language: Language,
  isMarketing: boolean,
): Omit<Task, 'brand' | 'pictures'> {
  return {
    document,
    focusId,
    intent,
    kept: isMarketing ? protectedItems(document) : { sections: new Set(), blocks: new Set() },
    say: sayingIn(language),
  };
}

function languageOf({ language, intent }: DesignRequest): Language {
  if (language !== 'auto') return language;
  return /\p{Script=Arabic}/u.test(intent) ? 'ar' : 'en';
}

/** Mail adapts itself to a phone, so that both pictures are of the same HTML. */
function drawingFor(company: CompanyContext, request: DesignRequest) {
  const mailing = mailingCompanyOf(company);
  return (document: EmailDocument, { subject, preheader }: Facts): ProposalPreview => {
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
