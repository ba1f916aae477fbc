/*
 * Turns the engine's inner parts into the operations that the chat's components call. Actions
 * mostly go through session.run, which sets busy, keeps a failure in the state and answers with a
 * boolean. Lookups skip it, so their failures reach the caller. Operations that change membership
 * or a conversation first ask the service, then refresh the list, and open or close a conversation
 * where needed.
 */
import type { ChatOperations } from '#communications/chat/chat-engine.ts';
import type { ChatPerson, Conversation } from '#contracts/communications/chat.ts';
import { useOwnQuiet, zoneOf } from '#core/messenger/own-quiet.ts';
import { productApi } from '#core/service/product-api.ts';
import { type ChatSession, quietly } from './chat-session.ts';
import type { Conversations } from './conversations.ts';

export function readingOperations(chat: Conversations) {
  const { session, list, thread, timeline } = chat;
  const open = (id: string) => session.run(() => chat.open(id));
  return {
    open,
    run: (work) => session.run(work),
    close: () => chat.close(),
    setViewing: (isViewing) => chat.readMarks.setViewing(isViewing),
    dismissError: () => session.set({ error: null }),
    loadEarlier: () => timeline.loadEarlier(),
    openThread: (message) => thread.open(message),
    closeThread: () => thread.close(),
    setThreadShown: (isShown) => thread.setShown(isShown),

    reload() {
      // A list that is already shown keeps its 'ready' status during the reload; only a chat that
      // hasn't got that far goes back to 'loading'.
      if (session.state.status !== 'ready') session.set({ status: 'loading' });
      return session.run(() => list.load());
    },

    async jumpTo(conversationId, messageId) {
      // This open never rejects: its failure lands in the session's error, and the steps below
      // still run.
      if (!session.isOpen(conversationId)) await open(conversationId);
      await timeline.loadAround(conversationId, messageId);
      if (timeline.holds(messageId)) return messageId;
      // The loaded timeline doesn't hold the message, so the service is asked for a single item
      // around it, which is taken as the thread's root. If the answer is [m2] for the reply m7,
      // m2's thread opens and m2 is returned; an empty answer gives back m7.
      const { items } = await session.api.messages(conversationId, { around: messageId, limit: 1 });
      const [root] = items;
      // Checked again after the waiting, since the member may have moved to another conversation
      // meanwhile.
      if (root && session.isOpen(conversationId)) thread.open(root);
      return root?.id ?? messageId;
    },
  } satisfies Partial<ChatOperations>;
}

export function conversationOperations(chat: Conversations) {
  const { session, list } = chat;
  const { api } = session;

  // What was asked for is done by then: a failed reload must not invite a second try.
  const show = (id: string) => chat.open(id).catch((failure) => session.fail(failure));

  // For requests that answer with a conversation. If the list can't be loaded, that answer is put
  // into it directly, so the conversation is listed before it is opened.
  const enter = (ask: () => Promise<Conversation>) =>
    session.run(async () => {
      const conversation = await ask();
      await list.load().catch(() => list.upsert(conversation));
      await show(conversation.id);
    });

  // When work fails, neither the reload nor after runs, and the result is false. A failed reload
  // is only logged, and after still runs.
  const thenReload = (work: () => Promise<unknown>, after?: () => Promise<unknown>) =>
    session.run(async () => {
      await work();
      await quietly(list.load());
      await after?.();
    });

  const closeIfOpen = (id: string) => session.isOpen(id) && chat.close();

  return {
    startDirect: (userId) => enter(() => api.startDirect({ userId })),
    joinChannel: (id) =>
      thenReload(
        () => api.joinChannel(id),
        () => show(id),
      ),
    createGroup: (title, userIds) => enter(() => api.createGroup({ title, userIds })),
    createChannel: (input) => enter(() => api.createChannel(input)),

    async addMembers(userIds) {
      const id = session.state.selectedId;
      // Without an open conversation this gives false and asks nothing. The id is read once, so a
      // later change of selection doesn't redirect the request.
      return id !== null && thenReload(() => api.addMembers(id, { userIds }));
    },

    async leave() {
      const id = session.state.selectedId;
      // Closing comes before the reload, because the list keeps a missing conversation while it is
      // selected and still being written to.
      return id !== null && thenReload(() => api.leave(id).then(() => closeIfOpen(id)));
    },

    setPreferences: (id, preferences) =>
      session.run(async () => {
        // The answer carries the updated conversation, so one upsert replaces a reload of the
        // whole list.
        list.upsert(await api.setPreferences(id, preferences));
        if (preferences.archived) closeIfOpen(id);
      }),

    participantSettings: (id, patch) => thenReload(() => api.setSettings(id, patch)),

    updateConversation: (id, patch) =>
      thenReload(async () => {
        await api.update(id, patch);
        if (patch.archived) closeIfOpen(id);
      }),
  } satisfies Partial<ChatOperations>;
}

export function lookups(session: ChatSession) {
  const { api } = session;
  return {
    browseChannels: () => api.channels(),
    pins: (id) => api.pins(id),
    search: (query) => api.search(query),
    saved: () => api.saved(),
    scheduled: () => api.scheduled(),
    describeConversation: (id, about, { version }) => api.update(id, about, { seen: { version } }),
    cancelScheduled: (id) => api.cancelScheduled(id),
    async memberSettings() {
      const settings = await api.memberSettings();
      useOwnQuiet.setState({ settings });
      // The time zone is fetched only when quiet hours have a start. Nobody waits for it: the
      // settings are returned first, and the zone reaches the store later or, on failure, not at
      // all.
      if (settings.quietFrom !== null)
        quietly(
          productApi.auth
            .notificationPreferences(session.org)
            .then((preferences) => useOwnQuiet.setState({ zone: zoneOf(preferences) })),
        );
      return settings;
    },
    async updateMemberSettings(patch) {
      await api.updateMemberSettings(patch);
      // Reads the settings back to refresh the shared quiet state. The update resolves without
      // waiting for this.
      quietly(lookups(session).memberSettings());
    },
    exportConversation: (id) => api.export(id),

    // Doesn't reject when fetching fails: people becomes an empty list instead of null, and
    // peopleFailed tells that apart from a company with nobody else.
    async loadPeople() {
      session.set({ peopleFailed: false });
      await fetchPeople(session).then(
        (people) => session.set({ people }),
        () => session.set({ people: [], peopleFailed: true }),
      );
    },
  } satisfies Partial<ChatOperations>;
}

export function fetchPeople(session: ChatSession): Promise<ChatPerson[]> {
  return session.isFullMessenger ? session.api.people() : directoryPeople(session);
}

/**
 * Stands in for the people request on the panel. The directory's answer is used without presence,
 * so everyone gets 'offline' and no status; the member is left out, and a missing name becomes a
 * dash.
 */
async function directoryPeople({ api, userId }: ChatSession): Promise<ChatPerson[]> {
  const others = (await api.directory()).filter(({ id }) => id !== userId);
  const unknown = { presence: 'offline', statusText: null, statusEmoji: null } as const;
  return others.map(({ id, name = '—' }) => ({ userId: id, name, ...unknown }));
}
