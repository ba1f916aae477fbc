/*
 * Joins the rail, the tabs and the open panel of the character creator. The open panel is the one
 * piece of state here; the rail entry and its tabs are derived from it on each render. The
 * catalogue's answer is turned into the props that the panels share, and their changes go straight
 * to the caller's commit.
 */
import { useState } from 'react';
import { useAnswer } from '#core/async/use-answer.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import type { AvatarAppearance } from '#rules/avatar/appearance.ts';
import { loadWardrobeCatalog } from '#world/avatar/wardrobe.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import type { Commit } from '#world/character-creator/history.ts';
import { findWornOutfit, offeredIn } from '#world/character-creator/wardrobe-offer.ts';
import { BodyPanel } from './body-panel.tsx';
import { CREATOR_RAIL, type Panel, type RailEntry } from './categories.ts';
import type { Editing } from './editing.ts';
import { HairPanel } from './hair-panel.tsx';
import { LooksPanel } from './looks-panel.tsx';
import { OutfitNotice, OutfitsPanel } from './outfits-panel.tsx';
import { PiecesPanel } from './pieces-panel.tsx';
import { Rail, useCategoryLabel } from './rail.tsx';
import './wardrobe.css';

interface WardrobeProps {
  look: AvatarAppearance;
  commit: Commit;
  error: string;
}

/** The rail of categories and the panel that it opens. */
export function Wardrobe({ look, commit, error }: WardrobeProps) {
  const { t } = useCharacterText();
  const labelOf = useCategoryLabel();
  const editing = useEditing(look, commit);
  const [panel, setPanel] = useState<Panel>('looks');
  // The outfits tab exists only while there are outfits to offer. So "clothes" opens on "outfits"
  // once some are loaded, and on "top" before that or if there are none.
  const panelsOf = ({ panels }: RailEntry) =>
    panels.filter((each) => each !== 'outfits' || editing.outfits.length > 0);
  // Each panel belongs to an entry of the rail, so the fallback serves the type checker.
  const entry =
    CREATOR_RAIL.find(({ panels }) => panels.some((each) => each === panel)) ?? CREATOR_RAIL[0];
  const tabs = panelsOf(entry).map((value) => ({ value, label: labelOf(value) }));
  // An error from the caller takes precedence over the notice about the catalogue.
  const notice = error || (editing.catalogue === 'failed' && t('wardrobeUnavailable'));

  // The panel body below is keyed by panel, so switching mounts a new one and no state or scroll
  // position carries over between panels.
  return (
    <>
      <Rail current={entry} onOpen={(opened) => setPanel(panelsOf(opened)[0] ?? 'looks')} />
      <div className="cc-panel">
        <h3>{labelOf(entry.key)}</h3>
        {tabs.length > 1 && (
          <OverlayTabs
            scroll
            label={labelOf(entry.key)}
            items={tabs}
            value={panel}
            onChange={setPanel}
          />
        )}
        {notice && <Callout tone="error">{notice}</Callout>}
        <div key={panel} className="cc-panel-body">
          <PanelBody panel={panel} editing={editing} />
        </div>
      </div>
    </>
  );
}

function useEditing(look: AvatarAppearance, commit: Commit): Editing {
  const answer = useAnswer(loadWardrobeCatalog);
  // The answer is null while loading; one without a value is a failure.
  const isLoaded = answer !== null && 'value' in answer;
  const items = isLoaded ? answer.value.items : [];
  const outfits = offeredIn('outfit', items, look.outfitId);
  const withoutItems = answer ? 'failed' : 'loading';
  const catalogue = isLoaded ? 'loaded' : withoutItems;
  // With no items yet, no worn outfit is found either, so the panels are locked only once the
  // catalogue is there.
  return { look, commit, catalogue, items, outfits, wornOutfit: findWornOutfit(outfits, look) };
}

/**
 * The order matters: looks, body and outfits stay usable in a complete outfit, while the panels
 * after the check give way to the notice. What is left at the end are wardrobe slots, so a new
 * panel of another kind fails to compile there until it gets its own branch.
 */
function PanelBody({ panel, editing }: { panel: Panel; editing: Editing }) {
  if (panel === 'looks') return <LooksPanel {...editing} />;
  if (panel === 'body') return <BodyPanel {...editing} />;
  if (panel === 'outfits') return <OutfitsPanel {...editing} />;
  if (editing.wornOutfit) return <OutfitNotice text="outfitLocked" commit={editing.commit} />;
  if (panel === 'hair') return <HairPanel {...editing} />;
  return <PiecesPanel slot={panel} {...editing} />;
}
