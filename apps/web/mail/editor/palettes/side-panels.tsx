/*
 * Holds two side panels of the editor. One switches between blocks, layouts and saved sections,
 * and passes `savedVersion` through to the last of these; the other shows the global styles, with
 * an optional button for applying a brand. Neither edits the mail itself: the palettes and the
 * inspector inside them do that.
 */
import { Palette } from 'lucide-react';
import { useState } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PanelTitle } from '#mail/editor/frame/panel-title.tsx';
import { GlobalStylesInspector } from '#mail/editor/inspectors/global-styles-inspector.tsx';
import { BlockPalette } from './block-palette.tsx';
import { LayoutPalette } from './layout-palette.tsx';
import { SavedSectionsPanel } from './saved-sections-panel.tsx';
import '#mail/editor/inspectors/inspectors.css';
import './palettes.css';

/** What can be put into the mail. */
export function ContentPanel({ savedVersion }: { savedVersion: number }) {
  const { t } = useEditorText();
  // The tab is local state, and just the chosen palette is mounted. Leaving the saved sections
  // therefore drops their search text and any open rename or delete question, and coming back
  // mounts that panel afresh.
  const [tab, setTab] = useState<'content' | 'layouts' | 'saved'>('content');
  return (
    <section aria-label={t('bBlocks')}>
      <PanelTitle>{t('bBlocks')}</PanelTitle>
      <SegmentedControl
        label={t('bBlocks')}
        value={tab}
        onChange={setTab}
        items={[
          { value: 'content', label: t('bTabContent') },
          { value: 'layouts', label: t('bTabLayouts') },
          { value: 'saved', label: t('stTabSaved') },
        ]}
      />
      {tab === 'content' && <BlockPalette />}
      {tab === 'layouts' && <LayoutPalette />}
      {tab === 'saved' && <SavedSectionsPanel savedVersion={savedVersion} />}
    </section>
  );
}

/** The look of the whole mail. */
export function StylePanel({ onBrand }: { onBrand?: (() => void) | undefined }) {
  // The brand button exists only when the caller passes `onBrand`; without it the title has
  // nothing at its end.
  const { t } = useEditorText();
  return (
    <section aria-label={t('bTabStyles')}>
      <PanelTitle
        end={
          onBrand && (
            <SecondaryButton size="sm" icon={<Palette />} onClick={onBrand}>
              {t('stApplyBrand')}
            </SecondaryButton>
          )
        }
      >
        {t('bTabStyles')}
      </PanelTitle>
      <GlobalStylesInspector />
    </section>
  );
}
