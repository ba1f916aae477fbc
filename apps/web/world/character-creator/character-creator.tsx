/*
 * Assembles the creator from a toolbar, the wardrobe and the portrait around one appearance
 * history. The history starts from the initial look of the source; toolbar and wardrobe commit
 * changes to it, and its present look flows back to the wardrobe, the portrait and the saving
 * state. The source is either the one a host passes in or the office's own, and whether it can be
 * closed decides the frame around it.
 */
import { type ReactNode, useState } from 'react';
import { OverlayHeader } from '#core/kit/overlay/sheet.tsx';
import { WorldDialog } from '#world/dialog.tsx';
import { failureText } from '#world/vocabulary/failure-text.ts';
import { CREATOR_TEXTS, useCharacterText } from './character-texts.ts';
import type { CreatorSource } from './creator-source.ts';
import { CreatorToolbar } from './creator-toolbar.tsx';
import { useAppearanceHistory } from './history.ts';
import { Wardrobe } from './panels/wardrobe.tsx';
import { PortraitPane } from './portrait/portrait-pane.tsx';
import { useHistoryKeys } from './use-history-keys.ts';
import { useOfficeSource } from './use-office-source.ts';
import { type DescribeFailure, useSaving } from './use-saving.ts';
import './character-creator.css';

/** Where a person changes their look. Without a `source` it edits what they wear in the office. */
export function CharacterCreator({ source }: { source?: CreatorSource }) {
  // Two components and not a condition inside one: the office source comes from a hook, and hooks
  // may not be called conditionally.
  return source ? <Creator source={source} describe={inOwnWords} /> : <OfficeCreator />;
}

/** A host explains its own refusal; one that does not must still not pass for a success. */
const inOwnWords: DescribeFailure = (failure, language) => ({
  message: failureText(failure) || CREATOR_TEXTS.text(language, 'notSaved'),
});

function OfficeCreator() {
  const { t } = useCharacterText();
  return <Creator source={useOfficeSource()} subtitle={t('characterLead')} />;
}

interface CreatorProps {
  source: CreatorSource;
  subtitle?: string;
  describe?: DescribeFailure;
}

function Creator({ source, subtitle, describe }: CreatorProps) {
  const history = useAppearanceHistory(source.initial);
  const saving = useSaving(source, history.appearance, describe);
  // Kept here because the portrait reports the failure while the wardrobe panel displays it. A
  // saving error takes precedence when both are set.
  const [portraitError, setPortraitError] = useState('');
  useHistoryKeys(history);

  // A source without close leaves onClose undefined, which makes Frame render a page. Otherwise
  // closing goes through requestClose, so that unsaved changes can be asked about first.
  return (
    <Frame title={source.title} subtitle={subtitle} onClose={source.close && saving.requestClose}>
      <div className="cc">
        <CreatorToolbar history={history} saving={saving} />
        <Wardrobe
          look={history.appearance}
          commit={history.commit}
          error={saving.error || portraitError}
        />
        <PortraitPane
          look={history.appearance}
          isDragging={history.isDragging}
          onError={setPortraitError}
          registerCapture={source.registerCapture}
        />
      </div>
    </Frame>
  );
}

interface FrameProps {
  title: string;
  subtitle?: string;
  onClose?(): void;
  children: ReactNode;
}

/** Where there is nothing to go back to, the creator is the page and not a dialog over it. */
function Frame({ title, subtitle, onClose, children }: FrameProps) {
  // The page form leaves out the subtitle; only the dialog receives it.
  if (!onClose) {
    return (
      <section className="cc-page" aria-label={title}>
        <OverlayHeader title={title} />
        <div className="vk-sheet-body">{children}</div>
      </section>
    );
  }
  return (
    <WorldDialog {...{ title, subtitle, onClose }} size="lg" wide className="cc-modal">
      {children}
    </WorldDialog>
  );
}
