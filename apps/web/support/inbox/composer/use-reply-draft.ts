import { useEffect, useRef, useState } from 'react';
import { useWorkspace } from '#core/session/workspace.tsx';
import { draftKey, type ReplyDraft, replyDrafts } from './reply-drafts.ts';

/** Also on other pages, which keep the drafts: a reload or a closed tab would lose them. */
function askBeforeClosing(event: Event): void {
  if (!replyDrafts.isEmpty) event.preventDefault();
}

/** The composer's copy of a stored draft. A send that ends after the composer still reaches the store. */
export function useReplyDraft(conversationId: string) {
  const { organizationId, me } = useWorkspace();
  const key = draftKey(organizationId, me.user.id, conversationId);
  const [draft, setDraft] = useState(() => replyDrafts.read(key));
  const own = useRef({ draft, isShown: true }).current;

  useEffect(() => {
    own.isShown = true;
    return () => {
      own.isShown = false;
    };
  }, [own]);

  function change(next: (draft: ReplyDraft) => ReplyDraft): void {
    own.draft = next(own.isShown ? own.draft : replyDrafts.read(key));
    replyDrafts.put(key, own.draft);
    window.addEventListener('beforeunload', askBeforeClosing);
    setDraft(own.draft);
  }

  return { draft, change };
}
