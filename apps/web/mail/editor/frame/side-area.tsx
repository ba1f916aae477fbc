/*
 * Draws the rail of views and, beside it, one panel. Two things decide which panel: the view,
 * which the parent holds and changes through onView, and the selection in the mail store, which
 * wins for as long as there is one. No rail button shows as pressed during that time.
 */
import { ListChecks, Palette, Plus } from 'lucide-react';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { HealthPanel } from '#mail/editor/health/health-panel.tsx';
import { designHealth } from '#mail/editor/health/health-rules.ts';
import { PropertiesPanel } from '#mail/editor/inspectors/properties-panel.tsx';
import { ContentPanel, StylePanel } from '#mail/editor/palettes/side-panels.tsx';

export type SideView = 'content' | 'style' | 'check';

/**
 * The constant types keep each name a SideView, so that onView accepts it without a cast.
 */
const VIEWS = [
  ['content', 'bTabContent', Plus],
  ['style', 'bTabStyles', Palette],
  ['check', 'bHealth', ListChecks],
] as const;

interface SideAreaProps {
  view: SideView;
  onView(view: SideView): void;
  savedVersion: number;
  onBrand?: (() => void) | undefined;
}

/** What is selected on the canvas takes the place of the chosen view. */
export function SideArea({ view, onView, savedVersion, onBrand }: SideAreaProps) {
  const { t } = useEditorText();
  const selectedId = mailBuilderStore(({ selection }) => selection?.id);
  const hasSelection = selectedId !== undefined;
  // A count stays equal from one change of the store to the next, where the new array from
  // designHealth never would.
  const findings = mailBuilderStore(({ document }) =>
    document ? designHealth(document).length : 0,
  );
  const { leaveSelection } = mailBuilderStore.getState();
  return (
    <div className="mail-editor-side">
      <div className="mail-editor-rail">
        {VIEWS.map(([name, label, Icon]) => (
          <button
            key={name}
            type="button"
            aria-pressed={!hasSelection && view === name}
            onClick={() => {
              // Without this the properties would stay in the panel, whatever view had just been
              // chosen.
              leaveSelection();
              onView(name);
            }}
          >
            <Icon />
            {t(label)}
            {name === 'check' && findings > 0 && (
              <span className="mail-rail-count">{findings}</span>
            )}
          </button>
        ))}
      </div>
      {/* Each begins at its top, however far the one before was scrolled. */}
      <div key={selectedId ?? view} className="mail-editor-panel">
        {hasSelection && <PropertiesPanel />}
        {!hasSelection && view === 'content' && <ContentPanel savedVersion={savedVersion} />}
        {!hasSelection && view === 'style' && <StylePanel onBrand={onBrand} />}
        {!hasSelection && view === 'check' && <HealthPanel />}
      </div>
    </div>
  );
}
