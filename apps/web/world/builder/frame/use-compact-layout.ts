import { useMediaQuery } from '#core/kit/use-media-query.ts';

export function useCompactLayout(): boolean {
  return useMediaQuery('(max-width: 900px)');
}
