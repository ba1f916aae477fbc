/*
 * Binds the mail designer's calls to the functions that propose, apply and reject changes to a
 * design. The id that proposing returns is what applying and rejecting take. Looking and rejecting
 * ask for marketing.read, while proposing and applying ask for marketing.update and take a JSON
 * body limited by MAX_DESIGN_BYTES.
 */
import { AI_DESIGNER_CALLS } from '#contracts/mail/design/ai-designer-calls.ts';
import { MAX_DESIGN_BYTES } from '#contracts/mail/mail-limits.ts';
import { demandAssistantOn } from '#service/areas/assistant/assistant-settings.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { takesJson } from '#service/frame/request-body.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { sayingIn } from '#service/records/assistant-help.ts';
import { proposeDesign } from './designing.ts';
import { applyProposal, rejectProposal } from './proposals.ts';

export function serveAiDesigner({ company }: AreaHost): void {
  const serve = serving(company, AI_DESIGNER_CALLS);
  const reader = requires('marketing.read');
  const designer = [requires('marketing.update'), takesJson(MAX_DESIGN_BYTES)] as const;

  serve('GET mail/ai/status', reader, () => ({ configured: true }));

  serve('GET mail/ai/capabilities', reader, (_c, { input }) => {
    const say = sayingIn(input.lang);
    const reason = say('no image generator is connected', 'لا يوجد مولّد صور متصل');
    return { images: { available: false, reason } };
  });

  serve('POST mail/ai/propose', [...designer], (c, { input }) => {
    demandAssistantOn(c.var);
    return proposeDesign(c.var, input);
  });

  // Only the document goes on to applyProposal, which judges staleness by comparing contents and
  // not by the baseVersion that is sent along.
  serve('POST mail/ai/proposals/:id/apply', [...designer], (c, { id, input }) =>
    applyProposal(c.var, id, input.document),
  );

  serve('POST mail/ai/proposals/:id/reject', reader, (c, { id }) => {
    // An id that is no longer kept passes silently, so rejecting twice gives the same reply.
    rejectProposal(c.var, id);
    return { id };
  });
}
