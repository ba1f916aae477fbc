/*
 * Puts the whole editor together: top bar, notes, the blocks or the code, side panels and dialogs.
 * The design itself lives in `mailBuilderStore` and the stored template in the `saver`; this
 * component keeps only what belongs to the screen, such as the device, the open dialog and a
 * passing notice. Saving from the keyboard, the code view or on quitting first checks the fields
 * on the page. The mode in the store decides between canvas and code.
 */
import { type DragEvent, useRef, useState } from 'react';
import { useSearchParams } from 'react-router';
import { useStore } from 'zustand';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { saveAnswer } from '#core/browser/files.ts';
import { leadsToProblem } from '#core/kit/forms/form.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import type { MailDevice } from '#rules/mail/design/block-rules.ts';
import { DesignCanvas } from './canvas/design-canvas.tsx';
import { type PictureDrop, usePictureDrop } from './canvas/use-picture-drop.ts';
import { CodeView } from './code/code-view.tsx';
import { useModeSwitch } from './code/use-mode-switch.ts';
import { templatesApi } from './editor-api.ts';
import { useEditorText } from './editor-texts.ts';
import { EditorDialogs, type OpenDialog } from './frame/editor-dialogs.tsx';
import { EditorPanels } from './frame/editor-panels.tsx';
import { FactsRow } from './frame/facts-row.tsx';
import { Notes } from './frame/notes.tsx';
import { SaveStatus } from './frame/save-status.tsx';
import { SideArea, type SideView } from './frame/side-area.tsx';
import { TopBar } from './frame/top-bar.tsx';
import { useEditorKeys } from './frame/use-editor-keys.ts';
import type { DesignSaver } from './saving/design-saver.ts';
import type { KeptEdits } from './saving/kept-edits.ts';
import { useLeaving } from './saving/use-leaving.tsx';
import { useReadOnly } from './use-read-only.ts';
import './design-editor.css';

/**
 * In milliseconds.
 */
const NOTICE_MS = 8000;

interface DesignEditorProps {
  kind: 'campaign' | 'template';
  /**
   * Carries a store of its own, from which the template and the saving state are read below.
   */
  saver: DesignSaver;
  /** Where it was opened from. */
  backPath: string;
  /** Shows another state of the template instead of what is edited. */
  onOpen(template: MailTemplate, edits?: KeptEdits): void;
}

export function DesignEditor({ kind, saver, backPath, onOpen }: DesignEditorProps) {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const template = useStore(saver.state, (state) => state.template);
  const isSaving = useStore(saver.state, (state) => state.isSaving);
  // Only the mode is selected. The whole `meta` holds the HTML as well and would redraw the page
  // with each letter typed into the code.
  const mode = mailBuilderStore(({ meta }) => meta.mode);
  const [device, setDevice] = useState<MailDevice>('desktop');
  const [view, setView] = useState<SideView>('content');
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  // Goes to the side area as `savedVersion`. It goes up with each section saved, so two sections
  // of the same name still give a new value.
  const [savedSections, setSavedSections] = useState(0);
  const [notice, setNotice] = useFleeting<string>(NOTICE_MS);
  const panels = usePanels();
  // One instance for the top bar, the notes and the code view, so that all of them see the same
  // running switch and the same error.
  const modes = useModeSwitch(template);
  const exporting = useExport(template.id);
  // Its error shares a place with that of the export, which comes first if both are set.
  const pictures = usePictureDrop();
  const leaving = useLeaving(saver, backPath);
  // The root of the editor, within which `hasUnread` looks for fields with a problem. It is null
  // until the first drawing is on the page.
  const editor = useRef<HTMLDivElement>(null);
  /** A number that cannot be read is not in the design: it would pass for saved. */
  const hasUnread = () => editor.current !== null && leadsToProblem(editor.current);
  // A problem in a field ends this at the `||`, before the saver is called.
  const save = () => void (hasUnread() || saver.save());
  useEditorKeys(editor, save);

  /** Tests and the history know only what is stored. */
  function openStored(opened: OpenDialog) {
    // The count is read at the click, without a subscription, so that edits do not redraw the page
    // for it. A read-only design or one with no changes skips the save.
    if (!readOnly && mailBuilderStore.getState().changes > 0) void saver.save({ autosave: true });
    setDialog(opened);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keeps files that miss their place from being opened
    <div ref={editor} className="mail-editor" onDragOver={refuseFiles} onDrop={refuseFiles}>
      <TopBar
        kind={kind}
        status={<SaveStatus saver={saver} />}
        device={device}
        onDevice={setDevice}
        onMode={(wanted) => void (wanted === 'code' ? modes.toCode() : modes.toBuilder())}
        panels={panels}
        onBack={leaving.goBack}
        onTest={() => openStored({ kind: 'test' })}
        onExport={exporting.start}
        onHistory={() => openStored({ kind: 'history' })}
        onQuit={() => void (hasUnread() || leaving.saveAndQuit())}
        canQuit={!isSaving && !leaving.isQuitting}
      />
      {kind === 'template' && <FactsRow />}
      <Notes
        saver={saver}
        modes={modes}
        notice={notice}
        error={exporting.error ?? pictures.error}
        onOpen={onOpen}
      />
      <div className="mail-editor-work">
        {mode === 'builder' ? (
          <>
            <SideArea
              view={view}
              onView={setView}
              savedVersion={savedSections}
              onBrand={readOnly ? undefined : () => setDialog({ kind: 'brand' })}
            />
            <Canvas
              device={device}
              pictureDrop={pictures.handlers}
              onSaveSection={readOnly ? undefined : (id) => setDialog({ kind: 'section', id })}
            />
          </>
        ) : (
          <CodeView
            onSave={readOnly ? undefined : save}
            onReturn={() => void modes.toBuilder()}
            isReturning={modes.target === 'builder'}
          />
        )}
        <EditorPanels
          panels={panels}
          templateId={template.id}
          device={device}
          onDevice={setDevice}
        />
      </div>
      {dialog && (
        <EditorDialogs
          dialog={dialog}
          template={template}
          onClose={() => setDialog(null)}
          onRestored={(restored, revision) => {
            // Passed without edits: the editor is to go on from the restored state alone.
            onOpen(restored);
            setDialog(null);
            setNotice(t('stRestored', { n: revision }));
          }}
          onSectionSaved={({ name }) => {
            setDialog(null);
            // Counted from the latest value rather than the one this handler was created with.
            setSavedSections((count) => count + 1);
            setNotice(`${t('stSaved')}: ${name}`);
          }}
        />
      )}
      {leaving.dialog}
    </div>
  );
}

/** Apart from the page, which would else be drawn anew with every letter. */
function Canvas(props: {
  device: MailDevice;
  pictureDrop: PictureDrop;
  onSaveSection?: ((id: string) => void) | undefined;
}) {
  const { t } = useEditorText();
  const document = mailBuilderStore((state) => state.document);
  // The document is null while the builder has nothing to draw, and the empty state takes the
  // canvas's place.
  if (document) return <DesignCanvas document={document} {...props} />;
  return <EmptyState title={t('bEmptyCanvas')} />;
}

function usePanels() {
  const [search] = useSearchParams();
  // The address counts only for the first drawing: `?ai=1` starts with the assistant open, any
  // other value with it closed. After that the toggle alone decides.
  const [hasAssistant, setAssistant] = useState(search.get('ai') === '1');
  const [hasPreview, setPreview] = useState(false);
  return {
    assistant: { isOpen: hasAssistant, toggle: () => setAssistant(!hasAssistant) },
    preview: { isOpen: hasPreview, toggle: () => setPreview(!hasPreview) },
  };
}

/** Of what is stored: unsaved edits are not part of it. */
function useExport(templateId: string) {
  const { organizationId } = useWorkspace();
  const { run, error } = useAction();
  const start = () =>
    void run(async () => {
      // The file is asked for by the template's id, so nothing from the editor's store is sent
      // along.
      const answer = await templatesApi(organizationId).exported(templateId);
      // `||` and not `??`, so that an empty name also falls back to `email`.
      const name = mailBuilderStore.getState().meta.name || 'email';
      // Each run of other characters becomes one underscore, while letters and digits of any
      // script stay: "Spring sale: 50%" is saved as `Spring_sale_50_.html`.
      await saveAnswer(answer, `${name.replace(/[^\p{L}\p{N}_.-]+/gu, '_')}.html`);
    });
  return { start, error };
}

function refuseFiles(event: DragEvent): void {
  // The event bubbles up from inside, so a place that accepts pictures has already called
  // `preventDefault` and is left alone. Dragged blocks carry no files and pass as well.
  if (event.defaultPrevented || !event.dataTransfer.types.includes('Files')) return;
  // Without this the browser would open the dropped file and leave the editor.
  event.preventDefault();
  // Shows the pointer that says nothing can be dropped here.
  event.dataTransfer.dropEffect = 'none';
}
