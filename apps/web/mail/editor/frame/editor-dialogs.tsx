/*
 * Renders the one dialog that is open over the editor, chosen by its kind. The parent owns which
 * one that is and closes it through onClose; the template comes from the parent too, while the
 * sections are read from the builder store.
 */
import type { SavedSection } from '#contracts/mail/design/saved-section-calls.ts';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { ApplyBrandDialog } from '#mail/editor/dialogs/apply-brand-dialog.tsx';
import { RevisionHistoryDrawer } from '#mail/editor/dialogs/revision-history-drawer.tsx';
import { SaveSectionDialog } from '#mail/editor/dialogs/save-section-dialog.tsx';
import { TestSendDialog } from '#mail/editor/dialogs/test-send-dialog.tsx';
import { useReadOnly } from '#mail/editor/use-read-only.ts';

/**
 * Only the section kind carries an id, and checking the kind is what makes it readable.
 */
export type OpenDialog = { kind: 'test' | 'history' | 'brand' } | { kind: 'section'; id: string };

interface EditorDialogsProps {
  dialog: OpenDialog;
  template: MailTemplate;
  onClose(): void;
  onRestored(template: MailTemplate, revision: number): void;
  onSectionSaved(saved: SavedSection): void;
}

export function EditorDialogs({ dialog, template, onClose, ...props }: EditorDialogsProps) {
  const readOnly = useReadOnly();
  // Selects the sections alone, so other edits to the store need not redraw an open dialog. It is
  // undefined while there is no document.
  const sections = mailBuilderStore(({ document }) => document?.sections);
  switch (dialog.kind) {
    case 'test':
      return <TestSendDialog templateId={template.id} onClose={onClose} />;
    case 'history':
      return (
        <RevisionHistoryDrawer
          template={template}
          readOnly={readOnly}
          onRestored={props.onRestored}
          onClose={onClose}
        />
      );
    case 'brand':
      return <ApplyBrandDialog readOnly={readOnly} onClose={onClose} />;
    case 'section': {
      const section = sections?.find(({ id }) => id === dialog.id);
      // The dialog holds an id and not the section, so it shows the current one. If that has been
      // removed in the meantime, nothing is drawn.
      if (!section) return null;
      return (
        <SaveSectionDialog section={section} onSaved={props.onSectionSaved} onClose={onClose} />
      );
    }
  }
}
