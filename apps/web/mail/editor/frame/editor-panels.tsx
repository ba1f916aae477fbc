/*
 * Places the preview and the assistant beside the canvas, each mounted only while it is open, so
 * closing one discards its local state. The parent holds the open flags, and the preview gathers
 * its input from the builder store.
 */
import { AiDesignerPanel } from '#mail/ai-designer/ai-designer-panel.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { DesignPreviewPanel } from '#mail/editor/dialogs/design-preview-panel.tsx';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import type { MailDevice } from '#rules/mail/design/block-rules.ts';

interface EditorPanelsProps {
  panels: Record<'assistant' | 'preview', { isOpen: boolean; toggle(): void }>;
  templateId: string;
  device: MailDevice;
  onDevice(device: MailDevice): void;
}

/** Beside the canvas, at its other side. */
export function EditorPanels({ panels, templateId, ...device }: EditorPanelsProps) {
  const readOnly = useReadOnly();
  const { assistant, preview } = panels;
  return (
    <>
      {preview.isOpen && <Preview {...device} onClose={preview.toggle} />}
      {assistant.isOpen && (
        <AiDesignerPanel templateId={templateId} readOnly={readOnly} onClose={assistant.toggle} />
      )}
    </>
  );
}

function Preview(props: Pick<EditorPanelsProps, 'device' | 'onDevice'> & { onClose(): void }) {
  // Called without a selector, so it redraws on every store change. That also makes input a new
  // object each time; the counter handed on with it is what marks an actual edit.
  const { document, meta, changes } = mailBuilderStore();
  const { mode, html, subject, preheader, direction } = meta;
  const input = { mode, document, html, subject, preheader, direction };
  return <DesignPreviewPanel input={input} changes={changes} {...props} />;
}
