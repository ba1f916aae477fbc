import { useEffect, useState } from 'react';
import { type Location, useLocation, useNavigate } from 'react-router';

/**
 * The address by which the page was opened, while the address bar and the history keep only its
 * path: the fragment holds a one-time code. A second link opened in the same tab loads no new
 * page, so it replaces the first here.
 */
export function useSecretLink(): Location {
  const location = useLocation();
  const navigate = useNavigate();
  const [link, setLink] = useState(location);
  if (location.hash && location.hash !== link.hash) setLink(location);

  useEffect(() => {
    if (location.hash || location.search) navigate(location.pathname, { replace: true });
  }, [location, navigate]);

  return link;
}

export function fragmentValue(fragment: string, name: string): string {
  return new URLSearchParams(fragment.replace(/^#/, '')).get(name) ?? '';
}
