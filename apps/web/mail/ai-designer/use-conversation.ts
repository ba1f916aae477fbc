/*
 * Keeps the conversation in memory and carries it between the service and the mail builder store.
 * Asking sends the present design and logs a proposal together with the base it was made for.
 * Applying has the service work the proposal into the present design and puts the result into the
 * store, while rejecting leaves the store alone. All three go through one useAction, so they share
 * busy and error. The picture of the base is drawn separately and added to its message later.
 */
import { useState } from 'react';
import type { DesignProposal } from '#contracts/mail/design/ai-designer.ts';
import type { DesignRequest } from '#contracts/mail/design/ai-designer-calls.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { useAction } from '#core/async/use-action.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { previewDesign } from '#mail/kit/preview/design-preview.ts';
import { normalizeEmailDocument, withoutNulls } from '#rules/mail/design/document-rules.ts';
import { useDesignerApi } from './designer-api.ts';
import { designerErrorMessage, useDesignerText } from './designer-texts.ts';

export interface ProposalMessage {
  id: string;
  role: 'ailune';
  text: string;
  proposal: DesignProposal;
  /** The design as it was sent with the request. */
  base: EmailDocument;
  /**
   * The store's change counter at the time of asking, sent back when the proposal is applied.
   */
  baseVersion: number;
  /** The base as it looks, once it is drawn. */
  beforeHtml?: string;
  /** Open without one. */
  outcome?: 'applied' | 'rejected';
}

export type DesignerMessage = { id: string; role: 'user'; text: string } | ProposalMessage;

export type Wishes = Pick<DesignRequest, 'intent' | 'language' | 'mode'>;

/** What is asked of Ailune and what she proposes, one call at a time. */
export function useConversation(templateId: string) {
  const { t } = useDesignerText();
  const api = useDesignerApi();
  const drawBase = useBasePicture();
  const { run, busy, error } = useAction({ describe: designerErrorMessage });
  const [messages, setMessages] = useState<readonly DesignerMessage[]>([]);

  const add = (message: DesignerMessage) => setMessages((before) => [...before, message]);
  // Checks the role as well as the id, since only proposals carry these facts; other messages are
  // passed on untouched.
  const change = (id: string, facts: Partial<ProposalMessage>) =>
    setMessages((all) =>
      all.map((one) => (one.id === id && one.role === 'ailune' ? { ...one, ...facts } : one)),
    );

  async function ask(wishes: Wishes): Promise<boolean> {
    // Read once before any waiting, so the request, the kept base and its version belong to the
    // same moment, even if the user edits on.
    const { document, meta, changes, selection } = mailBuilderStore.getState();
    if (!document || busy) return false;
    // Logged before the call, so the question stays visible even when the call fails.
    add({ id: crypto.randomUUID(), role: 'user', text: wishes.intent });
    const { subject, preheader } = meta;
    const request = async () => {
      // The normalised copy is both sent and kept. Inside the async function, an error thrown here
      // counts as a failure of the request.
      const base = normalizeEmailDocument(document);
      const proposal = await api.propose({
        ...wishes,
        documentId: templateId,
        document: base,
        baseVersion: changes,
        requestId: crypto.randomUUID(),
        selectedNodeIds: selection ? [selection.id] : [],
        subject,
        preheader,
      });
      return { base, proposal };
    };
    const answer = await run(request, {
      onDone({ base, proposal }) {
        const id = crypto.randomUUID();
        const text = proposal.replayed
          ? `${proposal.summary} — ${t('lndReplayed')}`
          : proposal.summary;
        add({ id, role: 'ailune', text, proposal, base, baseVersion: changes });
        // Not awaited: the proposal can be read and decided on before its picture is there.
        void drawBase({ document: base, subject, preheader }, (beforeHtml) =>
          change(id, { beforeHtml }),
        );
      },
    });
    // Undefined stands for failure; RequestForm then puts the text back.
    return answer !== undefined;
  }

  async function apply({ id, baseVersion }: ProposalMessage, proposalId: string): Promise<void> {
    if (busy) return;
    await run(() => appliedToPresent(api, proposalId, baseVersion), {
      onDone({ document, subject, preheader }) {
        // Read after the call, as the design may have changed while it ran.
        const { replaceDocument, setMeta } = mailBuilderStore.getState();
        replaceDocument(document);
        // Leaves the subject or preheader alone where the service gave none. With a new subject
        // only, lines holds just that; with neither, meta is not touched at all.
        const lines = withoutNulls({ subject, preheader });
        if (Object.keys(lines).length > 0)
          setMeta({ ...lines, direction: document.settings.direction });
        // The outcome belongs to the whole message, so applying one variation closes the others
        // too.
        change(id, { outcome: 'applied' });
      },
    });
  }

  async function reject({ id }: ProposalMessage, proposalId: string): Promise<void> {
    if (busy) return;
    await run(() => api.reject(proposalId), {
      onDone: () => change(id, { outcome: 'rejected' }),
    });
  }

  return { messages, ask, apply, reject, busy, error };
}

/** Asks again when the design was edited meanwhile: the answer replaces all of it. */
async function appliedToPresent(
  api: ReturnType<typeof useDesignerApi>,
  proposalId: string,
  baseVersion: number,
) {
  // Ends with an answer for an unchanged design or with a failed call, which throws out of the
  // loop. baseVersion stays the same on each round; only the document is fresh.
  for (;;) {
    const { document } = mailBuilderStore.getState();
    const answer = await api.apply(proposalId, {
      baseVersion,
      document: normalizeEmailDocument(document),
    });
    // Compares by identity, so it relies on an edit putting a new document object into the store.
    // Without this check, edits made during the call would be overwritten.
    if (mailBuilderStore.getState().document === document)
      return { ...answer, document: normalizeEmailDocument(answer.document) };
  }
}

/** A base that cannot be drawn has no picture, which is nothing to complain about. */
function useBasePicture() {
  const { organizationId } = useWorkspace();
  return async (
    design: { document: EmailDocument; subject: string; preheader: string },
    show: (html: string) => void,
  ) => {
    const { direction } = design.document.settings;
    try {
      const { html } = await previewDesign(organizationId, {
        ...design,
        mode: 'builder',
        direction,
      });
      // Not reached when drawing fails: beforeHtml stays undefined and the comparison shows no
      // frame for the base.
      show(html);
    } catch {}
  };
}
