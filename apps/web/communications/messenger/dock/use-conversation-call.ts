import { useRef } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { callInvitation } from '#communications/messenger/call-invitation.ts';
import { huddleOf } from '#communications/messenger/conversation-rules.ts';
import { meetingLinkFor } from '#communications/messenger/messenger-links.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { CommunicationsUiError } from '#communications/notices/notices.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import type { MessengerDockInputs } from '#core/messenger/dock-context.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';

/** A colleague is rung; a group or channel gets a meeting, and its link as a message. */
export function useConversationCall(
  engine: ChatEngine,
  inputs: MessengerDockInputs,
  closeDock: () => void,
): (conversation: Conversation) => void {
  const { org, userId, meetingLink = (id) => meetingLinkFor(org, id) } = inputs;
  const t = useMessengerText();
  const isStarting = useRef(false);

  async function startHuddle(conversation: Conversation): Promise<void> {
    // Before anybody is invited to a call that its caller could not enter.
    if (isInMeeting(communicationsPanelStore.getState())) {
      throw new CommunicationsUiError('LEAVE_CURRENT_FIRST');
    }
    const meeting = await meetingApi(org).create(huddleOf(conversation, userId));
    // Where a colleague was quicker, their invitation stands there already.
    if (meeting.self?.role !== 'participant') {
      const invitation = callInvitation(meetingLink(meeting.id), t);
      await engine.send(conversation.id, invitation, { isAside: true });
    }
    closeDock();
    inputs.onMeeting(meeting.id);
  }

  return async (conversation) => {
    if (conversation.kind === 'direct') return inputs.onCall(conversation);
    if (isStarting.current) return;
    isStarting.current = true;
    await engine.run(() => startHuddle(conversation));
    isStarting.current = false;
  };
}
