import { useState } from 'react';

/**
 * What was opened in this list, and so is read. Its rows stay among the unread ones, or the next
 * would move up below the pointer that is about to act on the one just read.
 */
export function useOpened(list: string, openId: string | null | undefined): readonly string[] {
  const [{ ids, ...seen }, setSeen] = useState({ list, openId, ids: [] as string[] });
  if (seen.list !== list) setSeen({ list, openId, ids: [] });
  else if (seen.openId !== openId)
    setSeen({ list, openId, ids: openId ? [...new Set([...ids, openId])] : ids });
  return ids;
}
