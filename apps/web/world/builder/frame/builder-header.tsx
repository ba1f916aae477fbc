/*
 * Draws the builder's top bar in two groups: leaving, the title and the doors to other offices
 * come first, then history, preview, saving and publishing. What is shown comes from
 * builderToolStore and from the `saving` object handed in; leaving, undo and redo go to the
 * engine. BuilderHeader keeps no state of its own, so a press takes effect through the store, the
 * engine or the callbacks, and the bar follows from there.
 */
import { ArrowLeft, Eye, FolderOpen, Plus, Redo2, Save, Undo2 } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { Button, IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import type { Saving } from './use-saving.ts';
import './builder-header.css';

/**
 * `saving` is passed in instead of calling useSaving here, because that hook holds state: a second
 * call would have its own busy key and would not notice a publication started by the first.
 * Leaving and publishing are both barred while one is under way.
 */
export function BuilderHeader({ saving, onPreview }: { saving: Saving; onPreview(): void }) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const canUndo = builderToolStore((tools) => tools.canUndo);
  const canRedo = builderToolStore((tools) => tools.canRedo);
  const isStudio = builderToolStore(({ studio }) => studio);

  return (
    <div className="builder-head">
      <div className="vk-glass">
        <BarButton
          label={b('work')}
          icon={<ArrowLeft className="vk-mirror" />}
          disabled={saving.isPublishing}
          onClick={() => engine.setBuilder(false)}
        />
        <span className="builder-divider" />
        <Title version={saving.publishedVersion} />
        {!isStudio && <OtherOffices />}
      </div>
      <div className="vk-glass">
        <IconButton
          label={b('undo')}
          icon={<Undo2 />}
          disabled={!canUndo}
          onClick={() => engine.undo()}
        />
        <IconButton
          label={b('redo')}
          icon={<Redo2 />}
          disabled={!canRedo}
          onClick={() => engine.redo()}
        />
        <span className="builder-divider" />
        <BarButton label={b('preview')} icon={<Eye />} onClick={onPreview} />
        <BarButton label={b('save')} icon={<Save />} onClick={saving.save} />
        <PrimaryButton disabled={saving.isPublishing} onClick={saving.publish}>
          {b('publish')}
        </PrimaryButton>
      </div>
    </div>
  );
}

/**
 * A null version means a draft. The test is against null, so any number is shown as a version: 3
 * reads as the word for version followed by 3. The name sits in `bdi` because an Arabic name in an
 * English line, or the reverse, would otherwise disturb the order of its neighbours.
 */
function Title({ version }: { version: number | null }) {
  const { b } = useBuilderText();
  const name = builderToolStore(({ draftName }) => draftName);
  return (
    <div className="builder-title">
      <h2>{b('build')}</h2>
      <p>
        <bdi>{name}</bdi>
        <span>{version === null ? b('draft') : `${b('version')} ${version}`}</span>
      </p>
    </div>
  );
}

/**
 * Each button just names a modal in the shared UI store; whatever reads that store has to show it.
 */
function OtherOffices() {
  const { b } = useBuilderText();
  const setModal = worldUiStore((ui) => ui.setModal);
  return (
    <>
      <BarButton label={b('new')} icon={<Plus />} onClick={() => setModal('create-office')} />
      <BarButton label={b('myWorlds')} icon={<FolderOpen />} onClick={() => setModal('worlds')} />
    </>
  );
}

type BarButtonProps = ComponentProps<'button'> & { label: string; icon: ReactNode };

/** Shrinks to its icon where the bar has no room for words. */
function BarButton({ label, ...button }: BarButtonProps) {
  // The name is given again as aria-label and title, so the button keeps it when the words are
  // hidden. The spread comes last: a className passed by a caller would replace the bar's class,
  // not add to it.
  return (
    <Button className="builder-bar-button" aria-label={label} title={label} {...button}>
      <span>{label}</span>
    </Button>
  );
}
