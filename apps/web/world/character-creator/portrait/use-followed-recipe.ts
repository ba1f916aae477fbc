import { useEffect, useMemo, useRef, useState } from 'react';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';

const PAUSE_MS = 120;

/**
 * What the portrait is to show. A single choice is tried on at once; a drag or a burst of changes
 * only when it pauses, so that it does not cost an assembly for every step.
 */
export function useFollowedRecipe(look: AvatarAppearance, isDragging: boolean): CharacterRecipe {
  const [followed, setFollowed] = useState(look);
  const changed = useRef({ look, atMs: -Infinity, inBurst: false });

  useEffect(() => {
    if (changed.current.look !== look) {
      const atMs = performance.now();
      changed.current = { look, atMs, inBurst: atMs - changed.current.atMs < PAUSE_MS };
    }
    if (!isDragging && !changed.current.inBurst) return setFollowed(look);
    const timer = setTimeout(() => setFollowed(look), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [look, isDragging]);

  return useMemo(() => toCharacterRecipe(followed), [followed]);
}
