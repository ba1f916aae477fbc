/*
 * Lays out the build mode's interface and decides which of its parts show at a given moment. A
 * single saving state, made in the panel, feeds the header, the notices and the dialogs, while
 * other edits go out through the world client. A preview hides the panel instead of unmounting it,
 * so what its parts hold in local state outlives the look at the draft. Escape pressed in a text
 * field is caught at the panel's root, before it can reach listeners further up.
 */
import { PencilRuler } from 'lucide-react';
import { type KeyboardEvent, useEffect, useState } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { ConnectionNote } from '#world/page/hud/connection-note.tsx';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { BuilderHeader } from './frame/builder-header.tsx';
import { ToolBar } from './frame/drawing-tools.tsx';
import { NewerVersion } from './frame/newer-version.tsx';
import { OvertakenDraft } from './frame/overtaken-draft.tsx';
import { PublishConflictsDialog } from './frame/publish-conflicts-dialog.tsx';
import { ReplaceOfficeDialog } from './frame/replace-office-dialog.tsx';
import { SaveProblem } from './frame/save-problem.tsx';
import { SidePanel } from './frame/side-panel.tsx';
import { ToolHint } from './frame/tool-hint.tsx';
import { useKeptDraft } from './frame/use-kept-draft.ts';
import { useSaving } from './frame/use-saving.ts';
import { Inspector } from './inspector/inspector.tsx';
import { builderToolStore } from './tool-settings.ts';
import '#core/kit/overlay/glass.css';
import './builder-panel.css';

/** Lies over the office in build mode. It holds nothing of the document, and edits by the engine. */
export function BuilderPanel() {
  const isCompact = useMediaQuery('(max-width: 900px)');
  const [isPreviewing, setPreviewing] = useState(false);
  // Counts only on a narrow screen: on a wide one the inspector shows regardless and gets no close
  // handler.
  const [showsDetails, setShowsDetails] = useState(false);
  // Held once for the whole panel, since its parts must follow the same attempt. The note on a
  // newer version waits until `failure` is null and nothing is being published; a `replaced`
  // office opens the dialog, and both confirming and closing it give `answerReplacing` an answer.
  const saving = useSaving();
  useKeptDraft();

  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only hears the fields inside */}
      <div className="velkari-builder" hidden={isPreviewing} onKeyDown={keepEscapeInFields}>
        <BuilderHeader saving={saving} onPreview={() => setPreviewing(true)} />
        <SidePanel isCompact={isCompact} />
        <div className="builder-tools">
          <ConnectionNote wayOut={<ToWorkMode />} />
          <OvertakenDraft />
          {saving.failure === null && !saving.isPublishing && <NewerVersion />}
          <SaveProblem failure={saving.failure} onDismiss={saving.dismiss} />
          <ToolHint onDetails={isCompact ? () => setShowsDetails(true) : undefined} />
          <ToolBar />
        </div>
        <Inspector
          isShown={!isCompact || showsDetails}
          onClose={isCompact ? () => setShowsDetails(false) : undefined}
        />
      </div>
      {isPreviewing && <Preview onEnd={() => setPreviewing(false)} />}
      {saving.replaced !== null && (
        <ReplaceOfficeDialog
          office={saving.replaced}
          onConfirm={() => saving.answerReplacing(true)}
          onClose={() => saving.answerReplacing(false)}
        />
      )}
      <PublishConflictsDialog onConfirm={saving.publishDespiteConflicts} />
    </>
  );
}

function ToWorkMode() {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  return (
    <SecondaryButton size="sm" onClick={() => engine.setBuilder(false)}>
      {b('work')}
    </SecondaryButton>
  );
}

/** The draft as colleagues will see it: without panels, grid and selection. */
function Preview({ onEnd }: { onEnd(): void }) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  useEscape(onEnd, 'panel');
  useFocusReturn();

  useEffect(() => {
    // Read once, without subscribing, for the cleanup to put back: a grid that was on is off
    // during the preview and on again afterwards.
    const { gridVisible } = builderToolStore.getState();
    // Tool and selection are put down for good; only the grid is given back at the end.
    engine.setBuildTool('select');
    engine.selectObject(null);
    builderToolStore.setState({ gridVisible: false });
    return () => builderToolStore.setState({ gridVisible });
  }, [engine]);

  return (
    <div className="vk-glass builder-preview">
      <Button autoFocus icon={<PencilRuler />} onClick={onEnd}>
        {b('backToEditing')}
      </Button>
    </div>
  );
}

/** The engine would take the key as the way out of build mode, and what was typed would go too. */
function keepEscapeInFields(event: KeyboardEvent<HTMLElement>): void {
  const { key, target } = event;
  // Escape on a button or any other element that is not an input goes on up and keeps its usual
  // effect.
  if (key !== 'Escape' || !(target instanceof HTMLInputElement)) return;
  if (!target.matches('[type="search"], .app-input')) return;
  event.stopPropagation();
  // A search field that still holds text keeps the focus, which leaves the key to the browser's
  // own clearing where it has one; once empty, the next Escape blurs it. Other fields blur at
  // once, and a form that writes when it is left, as with `useFormCopy`, then takes what was
  // typed.
  if (target.type !== 'search' || target.value === '') target.blur();
}
