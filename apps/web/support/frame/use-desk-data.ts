import { useMemo } from 'react';
import type { SupportChannel } from '#contracts/support/desk-setup.ts';
import type { ChangeEvent, ChannelType } from '#contracts/support/support.ts';
import { useServicePages } from '#core/administration/service-settings-link.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useVisitorRefresh } from '#support/live/use-visitor-refresh.ts';
import { type SupportApi, useSupportApi } from '#support/support-api.ts';
import { supportAreaPath } from '#support/support-links.ts';
import {
  buildSupportLookups,
  type SupportOutlet,
  useSupportPermissions,
} from './support-context.ts';

const VISITOR_COUNT_MS = 30_000;

/**
 * What all pages share, loaded anew after the settings, which change it. The desk works without
 * any of it, so failures only leave things out.
 */
export function useDeskData({ isInSettings }: { isInSettings: boolean }) {
  const api = useSupportApi();
  const base = supportAreaPath(useWorkspace().organizationId);
  const { admin } = useSupportPermissions();
  const hasSettings = useServicePages('support').length > 0;
  const lookups = useSupportResource(() => fetchLookups(api), [api, isInSettings], isAboutAll);
  const { data: inbox } = useSupportResource(
    () => api.inbox({ view: 'mine', bucket: 'open', limit: 1 }),
    [api, isInSettings],
    () => true,
  );
  const { data: channels } = useSupportResource(
    () => api.channels.list(),
    [api, isInSettings],
    isAboutAll,
  );
  const { data: visitorList, reload } = useSupportResource(
    () => api.visitors.list(1),
    [api, isInSettings],
  );

  const tracking = visitorList?.tracking ?? false;
  useVisitorRefresh({ reload }, tracking, { everyMs: VISITOR_COUNT_MS });
  // Administrators keep the item while tracking is off: it leads to where they turn it on.
  const visitors = visitorList && (tracking || admin) ? visitorList.total : null;

  const outlet = useMemo<SupportOutlet>(
    () => ({
      menu: {
        base,
        sidebar: inbox?.sidebar ?? null,
        channels: typesInUse(channels ?? []),
        admin: hasSettings,
        visitors,
      },
      refreshVisitors: () => reload(),
    }),
    [base, inbox, channels, hasSettings, visitors, reload],
  );
  return { lookups, outlet, tracking };
}

/** Such a change follows a cut connection, during which the first load may have failed. */
function isAboutAll({ conversationId, ticketId }: ChangeEvent): boolean {
  return !conversationId && !ticketId;
}

async function fetchLookups(api: SupportApi) {
  const [queues, agents] = await Promise.all([api.queues.list(), api.agents().catch(() => [])]);
  return buildSupportLookups(queues, agents);
}

function typesInUse(channels: SupportChannel[]): ChannelType[] {
  const connected = channels.filter(({ status }) => status !== 'disconnected');
  return [...new Set(connected.map(({ channelType }) => channelType))];
}
