/*
 * Answers true for windows up to and including 900 pixels wide.
 */
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';

export function useCompactLayout(): boolean {
  return useMediaQuery('(max-width: 900px)');
}
