/*
 * Ties the messenger page's address to the engine's selected conversation. Query links are first
 * turned into a plain path, a changed path opens or closes a conversation in the engine, and a
 * selection changed in the engine is written back to the path. The effect events read the latest
 * values without making the effects run for them.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import type { MessengerDockContext } from '#core/messenger/dock-context.ts';
import { companyHomePath, isUuid } from '#core/session/paths.ts';
import {
  communicationsPanelStore,
  openGeneralChat,
} from '#world/state/communications-panel-store.ts';

/**
 * Keeps the address and the engine's open conversation equal, and gives the way to another one.
 * Each effect answers to its own side only, or the two would chase each other.
 */
export function useConversationAddress({ engine, org, jump }: MessengerDockContext) {
  const navigate = useNavigate();
  const [query] = useSearchParams();
  const pathId = asId(useParams().conversationId);
  const messageId = asId(query.get('message'));
  const linkedId = asId(query.get('conversation'));
  const asksForGeneral = query.has('general');
  // Where the unread messages begin is known only with the list.
  const hasList = engine.status !== 'loading';
  const openId = engine.selectedId;

  function show(id: string | null, { replace = false } = {}): void {
    // The new address has no query, so a link's parameters are used up by this step and their
    // effects find nothing more to do.
    void navigate(`${companyHomePath(org)}/messages${id ? `/${id}` : ''}`, { replace });
  }

  const followQuery = useEffectEvent(() => {
    if (linkedId) return show(linkedId, { replace: true });
    show(pathId, { replace: true });
    openGeneralChat();
    communicationsPanelStore.setState({ open: false });
  });
  useEffect(() => {
    if (linkedId || asksForGeneral) followQuery();
  }, [linkedId, asksForGeneral]);

  const followPath = useEffectEvent(() => {
    if (!pathId) {
      if (openId) engine.close();
    } else if (hasList && messageId) {
      jump(pathId, messageId);
      show(pathId, { replace: true });
    } else if (hasList && openId !== pathId) {
      void engine.open(pathId);
    }
  });
  // Turns false once the list is there, which runs the effect again for a path that had to wait.
  const isWaiting = pathId !== null && !hasList;
  useEffect(() => followPath(), [pathId, messageId, isWaiting]);

  // Starts equal to the open id, so on mount the path leads and the engine does not overwrite it.
  const lastOpenId = useRef(openId);
  const followEngine = useEffectEvent(() => {
    // Only a move from one conversation to another adds a history entry; opening from the bare
    // list or closing replaces the current one.
    if (openId !== pathId) show(openId, { replace: !pathId || !openId });
  });
  useEffect(() => {
    if (lastOpenId.current !== openId) followEngine();
    lastOpenId.current = openId;
  }, [openId]);

  return (id: string | null) => id !== pathId && show(id);
}

function asId(text: string | null | undefined): string | null {
  return text && isUuid(text) ? text : null;
}
