import { useMay } from '#core/session/workspace.tsx';

/** A member who may not change templates looks at everything, and changes nothing. */
export function useReadOnly(): boolean {
  return !useMay()('marketing.update');
}
