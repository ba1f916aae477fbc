import { isSame } from '#core/kit/forms/edits.ts';

/**
 * People and days are each chosen by themselves, so that one's own choice and a colleague's can both
 * stand. Nothing where they chose otherwise about the same one, and for lists of another kind.
 */
export function mergedChoices(mine: unknown, before: unknown, theirs: unknown) {
  const [own, former, newest] = [choicesIn(mine), choicesIn(before), choicesIn(theirs)];
  if (!own || !former || !newest) return undefined;
  const merged: unknown[] = [];
  for (const name of new Set([...newest.keys(), ...own.keys()])) {
    const [here, was, there] = [own.get(name), former.get(name), newest.get(name)];
    const isMine = !isSame(here, was);
    if (isMine && !isSame(there, was) && !isSame(here, there)) return undefined;
    const chosen = isMine ? here : there;
    if (chosen !== undefined) merged.push(chosen);
  }
  return merged;
}

function choicesIn(list: unknown): Map<string, unknown> | undefined {
  if (!Array.isArray(list)) return undefined;
  const choices = new Map(list.map((one) => [one?.userId ?? one, one]));
  return [...choices.keys()].every((name) => typeof name === 'string') ? choices : undefined;
}
