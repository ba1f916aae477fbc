/*
 * Sets the light levels of the whole office and the point where people enter it. The panel reads
 * the world once and passes it to both groups, so neither has to deal with a missing one. A slider
 * sends its own field to the engine when it commits, while the facing of the entry point stays
 * local until the button is pressed.
 */
import { Lightbulb, Sun } from 'lucide-react';
import { useState } from 'react';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { findById } from '#rules/office/editing/entities.ts';
import { snapRightAngle } from '#rules/office/geometry/plane.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { CommitSlider } from '#world/builder/controls/commit-slider.tsx';
import { ChoiceField } from '#world/builder/controls/fields.tsx';
import { useLocalCopy } from '#world/builder/controls/use-local-copy.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';

type PartProps = { world: WorldDocument };

/**
 * Strings, as these are the values of a choice field. The snapped rotation becomes a string to be
 * compared with them, and Number() turns the choice back when it is sent.
 */
const FACINGS = ['0', '90', '180', '270'] as const;

export function LightingAndEntryPanel() {
  const world = worldUiStore((ui) => ui.world);
  if (!world) return null;
  return (
    <>
      <Lighting world={world} />
      <EntryPoint world={world} />
    </>
  );
}

function Lighting({ world: { lighting } }: PartProps) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // Ambient light normally runs from 0 to 2 and sunlight from 0 to 3. A stored ambient value of
  // 3.4 stretches its slider to 3.4.
  const ambientEnd = useSliderEnd(2, lighting.ambient);
  const sunEnd = useSliderEnd(3, lighting.sun);
  return (
    <CollapsibleGroup title={b('lighting')}>
      <CommitSlider
        label={b('ambientLight')}
        icon={<Lightbulb />}
        value={lighting.ambient}
        min={0}
        max={ambientEnd}
        step={0.05}
        onCommit={(ambient) => engine.updateLighting({ ambient })}
      />
      <CommitSlider
        label={b('sunlight')}
        icon={<Sun />}
        value={lighting.sun}
        min={0}
        max={sunEnd}
        step={0.05}
        onCommit={(sun) => engine.updateLighting({ sun })}
      />
    </CollapsibleGroup>
  );
}

/** Reaches a brighter office's value, and stays there: else any touch would darken it for good. */
function useSliderEnd(usual: number, value: number): number {
  // State, because the end may grow but not shrink: with a usual end of 2, a value of 3.5 raises
  // it to 3.5, and it is still 3.5 after the value drops to 1. It starts from the usual end again
  // when the panel is mounted anew.
  const [end, setEnd] = useState(usual);
  // Setting state while rendering makes React render this component again before its children, so
  // the slider does not get a value above its maximum. The second pass finds both equal, which
  // ends the loop.
  if (value > end) setEnd(value);
  return end;
}

function EntryPoint({ world }: PartProps) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // The default spawn point may not be found. Then the facing starts from 0 and the line with the
  // coordinates is left out.
  const entry = findById(world.spawnPoints, world.settings.defaultSpawnPoint);
  // Snapped so that a rotation between two right angles can still match a choice. The note at the
  // bottom shows the stored rotation instead, rounded to a whole degree.
  const [facing, setFacing] = useLocalCopy(String(snapRightAngle(entry?.rotation ?? 0)));
  return (
    <CollapsibleGroup title={b('entryPoint')}>
      <p className="vk-note">{b('entryHint')}</p>
      <ChoiceField
        label={b('facing')}
        value={facing}
        options={FACINGS.map((value) => ({ value, label: b(`facing.${value}`) }))}
        onChange={setFacing}
      />
      <div className="builder-row">
        <PrimaryButton onClick={() => engine.setEntryPoint(Number(facing))}>
          {b('setEntry')}
        </PrimaryButton>
        <SecondaryButton onClick={() => engine.showEntryPoint()}>{b('goToEntry')}</SecondaryButton>
      </div>
      {entry && (
        <p className="vk-note">
          <bdi dir="ltr">
            x {entry.position.x.toFixed(2)} · z {entry.position.z.toFixed(2)} ·{' '}
            {Math.round(entry.rotation)}°
          </bdi>
        </p>
      )}
    </CollapsibleGroup>
  );
}
