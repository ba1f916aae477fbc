/*
 * Exports the editor's dialogs and panels as components that accept their full props and render
 * nothing. Callers can mount them and are type-checked against the real prop types, but no
 * callback passed in is ever called from here.
 */
import type {
  AiDesignerPanelProps,
  ApplyBrandDialogProps,
  DesignPreviewPanelProps,
  HtmlImportDialogProps,
  MediaPickerDialogProps,
  RevisionHistoryDrawerProps,
  SaveSectionDialogProps,
  TestSendDialogProps,
} from '#mail/editor-dialogs/dialog-props.ts';

// Until those of `editor-dialogs` and `ai-designer` are there.
export const AiDesignerPanel = (_: AiDesignerPanelProps) => null;
export const ApplyBrandDialog = (_: ApplyBrandDialogProps) => null;
export const DesignPreviewPanel = (_: DesignPreviewPanelProps) => null;
export const HtmlImportDialog = (_: HtmlImportDialogProps) => null;
export const MediaPickerDialog = (_: MediaPickerDialogProps) => null;
export const RevisionHistoryDrawer = (_: RevisionHistoryDrawerProps) => null;
export const SaveSectionDialog = (_: SaveSectionDialogProps) => null;
export const TestSendDialog = (_: TestSendDialogProps) => null;
