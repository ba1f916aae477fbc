import {
  type DestinationSettings,
  WEBHOOK_URL_LENGTH,
} from '#contracts/integrations/destinations.ts';

export interface DestinationDraft extends DestinationSettings {
  /** Empty keeps the stored one. */
  webhookUrl: string;
}

/** What is sent; nothing while the form cannot be saved. */
export function destinationBody(draft: DestinationDraft, { isNew }: { isNew: boolean }) {
  const { events, detailLevel, locale, maxPerHour } = draft;
  const name = draft.name.trim();
  const webhookUrl = draft.webhookUrl.trim();
  if (!name || (isNew && webhookUrl.length < WEBHOOK_URL_LENGTH.min)) return null;
  const channelLabel = draft.channelLabel.trim();
  return {
    name,
    channelLabel,
    events,
    detailLevel,
    locale,
    maxPerHour,
    ...(webhookUrl && { webhookUrl }),
  };
}
