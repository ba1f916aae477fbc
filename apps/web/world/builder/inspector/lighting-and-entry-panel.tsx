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
import { bilingual } from '#world/vocabulary/builder-texts.ts';

interface PartProps {
  world: WorldDocument;
  ar: boolean;
}

const FACINGS = [
  ['0', 'North · 0°', 'الشمال · 0°'],
  ['90', 'East · 90°', 'الشرق · 90°'],
  ['180', 'South · 180°', 'الجنوب · 180°'],
  ['270', 'West · 270°', 'الغرب · 270°'],
] as const;

export function LightingAndEntryPanel({ ar }: { ar: boolean }) {
  const world = worldUiStore((ui) => ui.world);
  if (!world) return null;
  return (
    <>
      <Lighting world={world} ar={ar} />
      <EntryPoint world={world} ar={ar} />
    </>
  );
}

function Lighting({ world: { lighting }, ar }: PartProps) {
  const engine = useWorldClient();
  const ambientEnd = useSliderEnd(2, lighting.ambient);
  const sunEnd = useSliderEnd(3, lighting.sun);
  return (
    <CollapsibleGroup title={bilingual(ar, 'Lighting', 'الإضاءة')}>
      <CommitSlider
        label={bilingual(ar, 'Ambient light', 'الإضاءة العامة')}
        icon={<Lightbulb />}
        value={lighting.ambient}
        min={0}
        max={ambientEnd}
        step={0.05}
        onCommit={(ambient) => engine.updateLighting({ ambient })}
      />
      <CommitSlider
        label={bilingual(ar, 'Sunlight', 'ضوء الشمس')}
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
  const [end, setEnd] = useState(usual);
  if (value > end) setEnd(value);
  return end;
}

function EntryPoint({ world, ar }: PartProps) {
  const engine = useWorldClient();
  const entry = findById(world.spawnPoints, world.settings.defaultSpawnPoint);
  const [facing, setFacing] = useLocalCopy(String(snapRightAngle(entry?.rotation ?? 0)));
  return (
    <CollapsibleGroup title={bilingual(ar, 'Entry point', 'نقطة الدخول')}>
      <p className="vk-note">
        {bilingual(
          ar,
          'Employees enter at the centre of the current view, facing the direction below; the camera starts looking the way you look now.',
          'يدخل الموظفون عند مركز المشهد الحالي متجهين كما تختار أدناه، وتبدأ الكاميرا من الزاوية التي تنظر منها الآن.',
        )}
      </p>
      <ChoiceField
        label={bilingual(ar, 'Facing', 'الاتجاه')}
        value={facing}
        options={FACINGS.map(([value, english, arabic]) => ({
          value,
          label: bilingual(ar, english, arabic),
        }))}
        onChange={setFacing}
      />
      <div className="builder-row">
        <PrimaryButton onClick={() => engine.setEntryPoint(Number(facing))}>
          {bilingual(ar, 'Set entry here', 'اجعل الدخول هنا')}
        </PrimaryButton>
        <SecondaryButton onClick={() => engine.showEntryPoint()}>
          {bilingual(ar, 'Go to entry', 'إلى نقطة الدخول')}
        </SecondaryButton>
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
