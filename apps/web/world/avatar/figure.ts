import type { AvatarAppearance } from '#rules/avatar/appearance.ts';
import { effectiveWardrobe } from '#rules/avatar/looks.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { toCharacterRecipe } from './conversions.ts';

/** The base avatar and its pieces are modelled for both. */
export type FigureName = 'masculine' | 'feminine';

const FIGURES: readonly FigureName[] = ['masculine', 'feminine'];
const FEMININE_PIECES = ['top-abaya', 'headwear-hijab'];
const FEMININE_LOOKS = ['reception', 'creative', 'gulf-abaya'];

// A look has no field for its figure, and whoever reads one refuses a field more. So where the
// guess would be wrong, a mark ends the id of the eyebrows, which no panel edits. Whoever does not
// know the mark skips the id, as any that is not in the catalogue.
const MARKS: Record<FigureName, string> = { masculine: '--m', feminine: '--f' };
const OWN_EYEBROWS = 'eyebrows-own';

export function figureOf(recipe: CharacterRecipe): FigureName {
  return markedFigure(recipe.velWardrobe?.eyebrows) ?? guessFigure(recipe);
}

export function figureOfLook(look: AvatarAppearance): FigureName {
  return figureOf(toCharacterRecipe(look));
}

/** The same look on this figure. It carries a mark only if it needs one. */
export function withFigure(look: AvatarAppearance, figure: FigureName): AvatarAppearance {
  const worn = effectiveWardrobe(look).eyebrows;
  const piece = eyebrowPiece(worn);
  const isGuessed = guessFigure(toCharacterRecipe(look)) === figure;
  const eyebrows = isGuessed ? piece : (piece ?? OWN_EYEBROWS) + MARKS[figure];
  return eyebrows === worn ? look : { ...look, wardrobe: { ...look.wardrobe, eyebrows } };
}

/** The catalogue's piece behind an id that may carry a mark. */
export function eyebrowPiece(id: string | null | undefined): string | null {
  const figure = markedFigure(id);
  const piece = figure ? id?.slice(0, -MARKS[figure].length) : id;
  return piece && piece !== OWN_EYEBROWS ? piece : null;
}

function markedFigure(eyebrows: string | null | undefined): FigureName | undefined {
  return FIGURES.find((figure) => eyebrows?.endsWith(MARKS[figure]));
}

/** By the look it began as, the hair and the clothes. Stored looks rely on it: do not change it. */
function guessFigure({ presetId, velHair, velWardrobe = {} }: CharacterRecipe): FigureName {
  if (velWardrobe.facialHair) return 'masculine';
  if (FEMININE_LOOKS.includes(presetId ?? '')) return 'feminine';
  const wearsBob = velHair === 'Bob' && !velWardrobe.hair;
  const isFeminine =
    wearsBob || Object.values(velWardrobe).some((id) => FEMININE_PIECES.includes(id ?? ''));
  return isFeminine ? 'feminine' : 'masculine';
}
