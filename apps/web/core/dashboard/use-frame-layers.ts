import { useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { isSearchShortcut } from './search/search-shortcut.ts';

/** The same width as in the frame's style sheets. */
const NARROW_WINDOW = '(width < 900px)';

type Overlay = 'search' | 'notifications';

/** The one overlay that is open. Ctrl+K puts search in its place, or closes search. */
export function useOverlay() {
  const [overlay, setOverlay] = useState<Overlay | null>(null);
  useEffect(() => {
    function toggleSearch(event: KeyboardEvent) {
      if (!isSearchShortcut(event)) return;
      event.preventDefault();
      setOverlay((open) => (open === 'search' ? null : 'search'));
    }
    window.addEventListener('keydown', toggleSearch);
    return () => window.removeEventListener('keydown', toggleSearch);
  }, []);
  return [overlay, setOverlay] as const;
}

/** The sidebar as a drawer: gone when one has chosen where to go, or the window has room again. */
export function useNavDrawer() {
  const [isOpen, setIsOpen] = useState(false);
  const isNarrow = useMediaQuery(NARROW_WINDOW);
  const { key: visit } = useLocation();
  useEffect(() => setIsOpen(false), [visit, isNarrow]);
  return [isOpen, setIsOpen] as const;
}
