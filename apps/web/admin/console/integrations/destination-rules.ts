import {
  type DestinationSettings,
  POSTS_PER_HOUR,
  WEBHOOK_URL_LENGTH,
} from '#contracts/integrations/destinations.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';

export interface DestinationDraft extends Omit<DestinationSettings, 'maxPerHour'> {
  maxPerHour: string;
  /** Empty keeps the stored one. */
  webhookUrl: string;
}

/** What is sent; nothing while the form cannot be saved. */
export function destinationBody(draft: DestinationDraft, { isNew }: { isNew: boolean }) {
  const { events, detailLevel, locale } = draft;
  const name = draft.name.trim();
  const webhookUrl = draft.webhookUrl.trim();
  const maxPerHour = Number(toLatinDigits(draft.maxPerHour));
  const isPaced = isWholeIn(maxPerHour, POSTS_PER_HOUR);
  if (!name || !isPaced || (isNew && webhookUrl.length < WEBHOOK_URL_LENGTH.min)) return null;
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
