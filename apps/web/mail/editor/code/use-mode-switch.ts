/*
 * Switches the design in the store between blocks and HTML. `openCode` has the preview service
 * draw the document and stores the formatted result; `openBuilder` imports the HTML into a
 * document and keeps a note with which the return can be undone. Both go through `run`, which
 * shows the target while the work lasts and turns a thrown failure into a message.
 */
import { useState } from 'react';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { logger } from '#core/kit/logger.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { ImportReport } from '#mail/design/import/import-context.ts';
import { importHtmlToDocument } from '#mail/design/import/import-html.ts';
import type { CodeSnapshot } from '#mail/design/store/document-operations.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { previewDesign } from '#mail/kit/preview/design-preview.ts';
import { formatHtml } from './format-html.ts';

/**
 * What the import reported, with the snapshot that `undoReturn` needs. It lasts until it is
 * dropped, undone or replaced, or until the code is opened again.
 */
export interface ReturnNote {
  report: ImportReport;
  snapshot: CodeSnapshot;
}

/** The way from blocks to code and back, one at a time. Until the end of it nothing is changed. */
export function useModeSwitch(template: MailTemplate) {
  const { organizationId } = useWorkspace();
  const { t } = useEditorText();
  const [target, setTarget] = useState<'code' | 'builder' | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [note, setNote] = useState<ReturnNote | null>(null);

  async function run(to: 'code' | 'builder', convert: () => Promise<void>) {
    if (target) return;
    setTarget(to);
    setError(null);
    try {
      await convert();
    } catch (failure) {
      logger.warn('The mode was not switched', failure);
      setError(t('bSwitchFailed'));
    }
    // Reached after a failure too, since the catch does not throw again. A target left set would
    // block later switches.
    setTarget(null);
  }

  // Both directions use this, so the baseline in `openBuilder` is drawn with the same options as
  // the code from `openCode`.
  const codeOf = async (document: EmailDocument) => {
    const { subject, preheader, direction } = mailBuilderStore.getState().meta;
    const design = { mode: 'builder', document, subject, preheader, direction } as const;
    return (await previewDesign(organizationId, design, { keepTokens: true })).html;
  };

  async function openCode() {
    let store = mailBuilderStore.getState();
    let html = '';
    // Compares by identity: an edit has to give a new document object. If A becomes B while A is
    // drawn, the loop runs again for B. Without a document it does not run at all, and the check
    // below ends the switch.
    for (let drawn: EmailDocument | null = null; store.document !== drawn; ) {
      // Once more if it was edited while the service drew it.
      drawn = store.document;
      if (drawn) html = await codeOf(drawn);
      store = mailBuilderStore.getState();
    }
    if (!store.document) return;
    // Nothing is awaited between the last comparison and this, so no edit can come in between and
    // be missing from the HTML.
    store.setMeta({ mode: 'code', html: formatHtml(html) });
    store.select(null);
    setNote(null);
  }

  async function openBuilder() {
    const { document, meta } = mailBuilderStore.getState();
    const previous = document ?? template.document ?? null;
    // Without an earlier document the service is not asked, and the import gets null for both.
    const baseline = previous && (await codeOf(previous));
    const result = importHtmlToDocument(meta.html, {
      previous,
      baseline,
      kind: meta.kind,
      direction: meta.direction,
      language: meta.language,
      unsubscribeText: t('bDefaultUnsubscribe'),
    });
    // Sets its own message instead of throwing, so that `run` does not cover it with the general
    // one. The store is still untouched here.
    if (!result.ok) return setError(t('rtInvalid', { issue: result.issue }));
    // Read again, because the state from the start may be out of date after the wait.
    const store = mailBuilderStore.getState();
    const before = store.document;
    // So that it is what the builder's own undo leads back to.
    if (!before && previous) store.replaceDocument(previous);
    const snapshot = store.returnFromCode(result.document);
    // `replaceDocument` may have filled the store just before the snapshot, so the document from
    // before it, even null, is put back into the note.
    setNote({ report: result.report, snapshot: { ...snapshot, document: before } });
  }

  return {
    target,
    error,
    note,
    toCode: () => run('code', openCode),
    toBuilder: () => run('builder', openBuilder),
    dropNote: () => setNote(null),
    undoReturn() {
      if (note) mailBuilderStore.getState().restoreCode(note.snapshot);
      setNote(null);
    },
  };
}

export type ModeSwitch = ReturnType<typeof useModeSwitch>;
