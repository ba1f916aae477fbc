import { use, useState } from 'react';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { fetchCode } from '#core/routes/fetch-code.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { toCharacterRecipe, toCompactAppearance } from '#world/avatar/conversions.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import { useWorldSession, WorldClientContext } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { CreatorSource } from './creator-source.ts';

/** The office as the creator's host: it starts from what the person wears, and saving closes it. */
export function useOfficeSource(): CreatorSource {
  const { t } = useCharacterText();
  const engine = use(WorldClientContext);
  const { mode } = useWorldSession();
  const [initial] = useState(() => startingLook(engine?.getAppearance()));

  async function save(look: AvatarAppearance): Promise<void> {
    if (mode === 'member') await keepOnAccount(look);
    if (mode === 'demo') await keepInSandbox(look);
    await engine?.saveAppearance(toCharacterRecipe(look));
    worldUiStore.getState().notify(t('appearanceSaved'));
    close();
  }

  return { initial, title: t('characterTitle'), save, close };
}

function startingLook(worn: CharacterRecipe | undefined): AvatarAppearance {
  const isEditable = worn && worn.avatarModel !== 'legacy';
  return isEditable ? toCompactAppearance(worn) : lookPresetAppearance('business');
}

async function keepOnAccount(appearance: AvatarAppearance): Promise<void> {
  await productApi.me.appearance(appearance);
  // The next office opened in this page joins with the look of the signed-in user.
  useSessionStore.setState(({ me }) => ({ me: me && { ...me, user: { ...me.user, appearance } } }));
}

/** Fetched only now: no member's office needs the trial's code. */
async function keepInSandbox(avatar: AvatarAppearance): Promise<void> {
  const { sandboxStore } = await fetchCode(() => import('#entry/instant/sandbox-store.ts'));
  await sandboxStore.getState().save({ avatar });
}

/** A save may end after the person has left the creator and opened something else. */
function close(): void {
  const { modal, closeTopModal } = worldUiStore.getState();
  if (modal === 'character') closeTopModal();
}
