import type { DesignInput } from '#contracts/mail/design-preview.ts';
import type { EmailSection } from '#contracts/mail/email-document.ts';
import type { SavedSection } from '#contracts/mail/saved-section-calls.ts';
import type { MailTemplate } from '#contracts/mail/templates.ts';
import type { PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';

// What the design editor gives its dialogs and panels. Each stands in a file of its own name, as
// `test-send-dialog.tsx`. All of them know the company from `useWorkspace()`.

interface Closing {
  onClose(): void;
}

export interface TestSendDialogProps extends Closing {
  templateId: string;
}

export interface HtmlImportDialogProps extends Closing {
  onApply(html: string): void;
}

export interface MediaPickerDialogProps extends Closing {
  onPick(url: string, altText: string): void;
}

export interface DesignPreviewPanelProps extends Closing {
  input: DesignInput;
  /** Each new count draws the mail again. */
  changes: number;
  device: PreviewDevice;
  onDevice(device: PreviewDevice): void;
}

export interface RevisionHistoryDrawerProps extends Closing {
  templateId: string;
  currentRevision: number;
  readOnly: boolean;
  onRestored(template: MailTemplate, revision: number): void;
}

export interface ApplyBrandDialogProps extends Closing {
  readOnly: boolean;
}

export interface SaveSectionDialogProps extends Closing {
  section: EmailSection;
  onSaved(saved: SavedSection): void;
}

/** In `ai-designer/ai-designer-panel.tsx`. */
export interface AiDesignerPanelProps extends Closing {
  templateId: string;
  readOnly: boolean;
}
