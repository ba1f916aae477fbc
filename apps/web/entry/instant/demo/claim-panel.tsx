/*
 * Invites the visitor of a demo office to claim it, and lets them pick another character
 * meanwhile. The panel gives way while the builder is open and afterwards adds a note about what
 * was built. In the chooser a new look shows at once as an unsaved choice, is saved through the
 * sandbox store, and then gives way to whatever look the store holds.
 */
import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { BaseLookId } from '#contracts/office/appearance.ts';
import { logger } from '#core/kit/logger.ts';
import { Button, type ButtonProps, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { instantApi } from '#entry/instant/instant-api.ts';
import { sandboxStore } from '#entry/instant/sandbox-store.ts';
import { BASE_LOOK_IDS } from '#rules/avatar/appearance.ts';
import { lookLabel } from '#world/avatar/presets.ts';
import { wardrobeThumbnail } from '#world/avatar/thumbnails.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import '#core/kit/overlay/glass.css';
import './claim-panel.css';

/**
 * Also what the demo office dresses a visitor in whose sandbox has no avatar.
 */
export const DEFAULT_LOOK = 'business';

export function ClaimPanel() {
  const { t } = useFirstStepsText();
  const [isChoosing, setIsChoosing] = useState(false);
  const isBuilding = worldUiStore(({ builder }) => builder);
  const [hasBuilt, setHasBuilt] = useState(false);
  // Set while rendering, which React allows because the condition is false on the next pass. It
  // has to come before the return below and is never reset, so the note remains once the builder
  // is closed.
  if (isBuilding && !hasBuilt) setHasBuilt(true);
  // The builder's inspector stands in this place.
  if (isBuilding) return null;
  return (
    <aside className="vk-glass velkari-claim" aria-label={t('claimCta')}>
      <h2>{t('claimCta')}</h2>
      <p className="vk-lead">{t('claimCtaLead')}</p>
      {hasBuilt && <p className="vk-note">{t('demoBuildNote')}</p>}
      <ClaimButton variant="primary" />
      <SecondaryButton aria-expanded={isChoosing} onClick={() => setIsChoosing(!isChoosing)}>
        {t('changeCharacter')}
      </SecondaryButton>
      {isChoosing && <CharacterChooser />}
      <small className="vk-note">{t('demoHint')}</small>
    </aside>
  );
}

export function ClaimButton(look: Pick<ButtonProps, 'variant' | 'size'>) {
  const { t } = useFirstStepsText();
  const navigate = useNavigate();
  // The event is not awaited, and it cannot reject, so a slow or failed report does not hold up
  // the way to the claim.
  function startClaim() {
    void instantApi.event('claim_started');
    navigate('/claim');
  }
  return (
    <Button {...look} onClick={startClaim}>
      {t('claimCta')}
    </Button>
  );
}

/** The choice is worn from the next entry on, so a portrait and a note stand for it meanwhile. */
function CharacterChooser() {
  const { t, language } = useFirstStepsText();
  const saved = sandboxStore(({ sandbox }) => sandbox?.avatar?.presetId);
  const [unsaved, setUnsaved] = useState<BaseLookId | null>(null);
  // The pending choice comes first, then the saved look, then the default.
  const chosen = unsaved ?? saved ?? DEFAULT_LOOK;
  const [isKept, setIsKept] = useState(false);

  /** After a failure the list falls back to the look that the sandbox has. */
  async function choose(presetId: BaseLookId) {
    setUnsaved(presetId);
    setIsKept(false);
    try {
      await sandboxStore.getState().save({ avatar: { presetId } });
      setIsKept(true);
    } catch (failure) {
      logger.warn('The character was not saved', failure);
    }
    // Only the latest choice may clear itself. If a second look is picked while the first is still
    // being saved, the end of the first save leaves the second one on show.
    setUnsaved((latest) => (latest === presetId ? null : latest));
  }

  return (
    <div className="velkari-claim-look">
      <img src={wardrobeThumbnail('look', chosen)?.path} alt="" />
      <Field label={t('stepAvatar')}>
        <Select
          value={chosen}
          onChange={choose}
          options={BASE_LOOK_IDS.map((id) => ({ value: id, label: lookLabel(id, language) }))}
        />
      </Field>
      <small className="vk-note" role="status">
        {t(isKept ? 'demoLookKept' : 'avatarLead')}
      </small>
    </div>
  );
}
