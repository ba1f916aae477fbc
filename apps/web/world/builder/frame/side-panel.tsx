/*
 * Holds three tabs over the catalogue, the scene list and the office settings, and works as a
 * drawer when the window is narrow. The chosen tab and the drawer's height are separate states,
 * and `shown` combines them into the one panel in sight. Picking an asset puts it in hand through
 * the engine and lowers the drawer, which uncovers the scene to place it in.
 */
import { ChevronDown, ChevronUp } from 'lucide-react';
import { useCallback, useState } from 'react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import { AssetLibrary } from '#world/builder/catalogue/asset-library.tsx';
import { SceneList } from '#world/builder/catalogue/scene-list.tsx';
import { OfficeSettings } from '#world/builder/inspector/office-settings.tsx';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import './side-panel.css';

type Tab = 'assets' | 'scene' | 'office';
/**
 * From lowest to highest. At 'peek' a compact panel shows its head and no tab content.
 */
type Height = 'peek' | 'normal' | 'full';

/** Catalogue, scene list and the office's settings; in a narrow window, a drawer from below. */
export function SidePanel({ isCompact }: { isCompact: boolean }) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const [tab, setTab] = useState<Tab>('assets');
  const [height, setHeight] = useState<Height>('peek');
  // A compact panel at 'peek' with `tab` on 'scene' gives null: all three panels are hidden, yet
  // the tab is remembered and the scene list stays mounted. In a wide window the height is ignored
  // here, so the starting 'peek' hides nothing.
  const shown = isCompact && height === 'peek' ? null : tab;
  // `as const` keeps the values literal, so that `open` receives a Tab and not just a string.
  const tabs = [
    { value: 'assets', label: b('assets') },
    { value: 'scene', label: b('scene') },
    { value: 'office', label: b('office') },
  ] as const;

  // Choosing a tab in a lowered drawer would otherwise show nothing, so it rises to 'normal'. A
  // drawer already at 'normal' or 'full' keeps its height.
  function open(next: Tab) {
    setTab(next);
    if (height === 'peek') setHeight('normal');
  }

  // Keeps its identity until the engine or the layout changes, so a new tab or height does not
  // hand the library a new callback.
  const pick = useCallback(
    (assetId: string) => {
      engine.setBuildTool('place', assetId);
      if (isCompact) setHeight('peek');
    },
    [engine, isCompact],
  );

  return (
    <section className="vk-glass builder-side" data-height={height} aria-label={b('build')}>
      <div className="builder-side-head">
        <OverlayTabs label={b('build')} value={tab} items={tabs} onChange={open} />
        {isCompact && <HeightButtons height={height} onChange={setHeight} />}
      </div>
      {/* Hidden, not removed: search, scroll position and a slider under way stay as they are. */}
      <div role="tabpanel" aria-label={tabs[0].label} hidden={shown !== 'assets'}>
        <AssetLibrary onPick={pick} />
      </div>
      <div role="tabpanel" aria-label={tabs[1].label} hidden={shown !== 'scene'}>
        {tab === 'scene' && <SceneList />}
      </div>
      <div role="tabpanel" aria-label={tabs[2].label} hidden={shown !== 'office'}>
        <OfficeSettings />
      </div>
    </section>
  );
}

/**
 * Moves one step at a time: from 'full' down to 'normal', then to 'peek', and the same way back
 * up. The button at either end is disabled, so no press asks for a step beyond it.
 */
function HeightButtons({ height, onChange }: { height: Height; onChange(to: Height): void }) {
  const { b } = useBuilderText();
  return (
    <>
      <IconButton
        label={b('lowerPanel')}
        icon={<ChevronDown />}
        disabled={height === 'peek'}
        onClick={() => onChange(height === 'full' ? 'normal' : 'peek')}
      />
      <IconButton
        label={b('raisePanel')}
        icon={<ChevronUp />}
        disabled={height === 'full'}
        onClick={() => onChange(height === 'peek' ? 'normal' : 'full')}
      />
    </>
  );
}
