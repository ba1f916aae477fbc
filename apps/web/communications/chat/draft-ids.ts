const REPLY = 'reply:';

/** A conversation's draft has the conversation's id. The service keeps none for a thread. */
export const replyDraftId = (rootId: string) => REPLY + rootId;

export const isReplyDraft = (id: string) => id.startsWith(REPLY);
