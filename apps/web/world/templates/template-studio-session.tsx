/*
 * Puts one loaded template on the world page and joins the page's engine to the console through a
 * link. The link offers a kept backup by setting this component's state, and takes the offer back
 * in the same way. Over the office lie the builder's interface or a card for walking, depending on
 * the mode, and the backup offer if there is one.
 */
import { Footprints, History } from 'lucide-react';
import { useLayoutEffect, useState } from 'react';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { Toast } from '#world/page/hud/toast.tsx';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { WorldPage } from '#world/page/world-page.tsx';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type LoadedTemplate, StudioLink } from './studio-link.ts';
import './template-studio.css';

/**
 * Each pair holds the English text first and the Arabic one second.
 */
const TEXTS = defineTexts({
  close: ['Close', 'إغلاق'],
  walking: ['Walking preview', 'معاينة بالتجوّل'],
  keys: [
    'W A S D or double-click to move · drag to look · V changes the view',
    'تحرّك بمفاتيح W A S D أو بالنقر المزدوج · اسحب لتنظر حولك · V لتغيير العرض',
  ],
  edit: ['Back to editing', 'العودة إلى التعديل'],
  backup: [
    'Unsaved changes from an earlier session were kept on this computer.',
    'بقيت على هذا الحاسوب تعديلات لم تُحفظ من جلسة سابقة.',
  ],
  restore: ['Restore them', 'استعادتها'],
  discard: ['Discard', 'تجاهل'],
});

export function TemplateStudioSession({ template }: { template: LoadedTemplate }) {
  const t = useTexts(TEXTS);
  const [backup, setBackup] = useState<WorldDocument | null>(null);
  // The initializer runs for the first render only, so the link keeps the template it began with.
  // Another template needs a new mount, which the key set by the parent brings about. setBackup is
  // the link's way to show the offer, and to hide it with null.
  const [link] = useState(() => new StudioLink(template, setBackup));
  const isBuilding = worldUiStore(({ builder }) => builder);
  // Before the engine ends and resets the stores, which would be reported as a change.
  useLayoutEffect(() => () => link.disconnect(), [link]);

  return (
    <WorldPage
      entry={{
        kind: 'studio',
        snapshot: template.snapshot,
        host: link,
        // The link can connect only now, as it needs the engine for captures, saves and changes of
        // mode.
        onReady: (engine) => link.connect(engine),
      }}
      exit={{ label: t('close'), onExit() {} }}
      overlay={
        <>
          {isBuilding ? <Overlay name="builder" props={{}} /> : <WalkingCard template={template} />}
          {backup && <BackupOffer backup={backup} link={link} canRestore={isBuilding} />}
          <Toast />
        </>
      }
    />
  );
}

/**
 * Shown whenever the builder is off. A template that can only be viewed has its title here, and no
 * button back to editing.
 */
function WalkingCard({ template: { title, readOnly } }: { template: LoadedTemplate }) {
  const t = useTexts(TEXTS);
  const engine = useWorldClient();
  return (
    <div className="vk-glass studio-card" role="status">
      <Footprints />
      <p>
        <strong>
          <bdi>{readOnly ? title : t('walking')}</bdi>
        </strong>
        <small className="vk-note">{t('keys')}</small>
      </p>
      {!readOnly && (
        <PrimaryButton size="sm" onClick={() => engine.setBuilder(true)}>
          {t('edit')}
        </PrimaryButton>
      )}
    </div>
  );
}

interface BackupOfferProps {
  backup: WorldDocument;
  link: StudioLink;
  /**
   * False while walking: restoring has to wait for the builder, but discarding is possible at any
   * time.
   */
  canRestore: boolean;
}

function BackupOffer({ backup, link, canRestore }: BackupOfferProps) {
  const t = useTexts(TEXTS);
  const engine = useWorldClient();

  function restore() {
    // The edits go to the engine first, so if that throws, the offer stays. The stored backup is
    // kept, because restored edits are still not saved in the console. Ending the offer sets the
    // state to null, which removes this card.
    engine.restoreDraft(backup);
    link.endOffer({ discard: false });
  }

  return (
    <div className="vk-glass studio-card" role="alert">
      <History />
      <p>{t('backup')}</p>
      <PrimaryButton size="sm" disabled={!canRestore} onClick={restore}>
        {t('restore')}
      </PrimaryButton>
      <SecondaryButton size="sm" onClick={() => link.endOffer({ discard: true })}>
        {t('discard')}
      </SecondaryButton>
    </div>
  );
}
