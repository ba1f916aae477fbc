import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import { underHome } from '#core/session/paths.ts';
import { historyAfter } from './sheet-paths.ts';

/** What the sheet was last asked from outside to show. */
export interface Opening {
  path: string;
  /** Tells two openings of one path apart: the member may have gone elsewhere in between. */
  turn: number;
}

/** Follows openings from outside, each of which forgets the way so far. */
export function useSheetHistory({ path, turn }: Opening): { hasWayBack: boolean } {
  const navigate = useNavigate();
  const { key } = useLocation();
  const [known, setKeys] = useState<readonly string[]>([key]);
  const keys = historyAfter(known, useNavigationType(), key);
  if (keys !== known) setKeys(keys);

  // The router starts at the first one. Going there again would undo a page's own redirect.
  const followed = useRef({ path, turn });
  const follow = useEffectEvent(() => {
    // A new address of the company is no new opening.
    const isSamePage = underHome(followed.current.path, '') === underHome(path, '');
    if (isSamePage && followed.current.turn === turn) return;
    followed.current = { path, turn };
    setKeys([key]);
    navigate(path, { replace: true });
  });
  useEffect(() => follow(), [path, turn]);

  return { hasWayBack: keys.length > 1 };
}
