/*
 * Gives the message templates a channel can use, from one fixed list that depends on the channel
 * type and not on the company.
 */
import type { ChannelTemplate } from '#contracts/support/channel-calls.ts';
import type { StoredChannel } from '#service/areas/support/setup-records.ts';

/**
 * `parameters` must equal the number of different placeholders in `body`: two for {{1}} and {{2}},
 * none for plain text.
 */
const APPROVED: ChannelTemplate[] = [
  {
    name: 'follow_up',
    language: 'en',
    body: 'Hello {{1}}, we have news about {{2}}. Reply to this message to continue.',
    parameters: 2,
  },
  {
    name: 'follow_up',
    language: 'ar',
    body: 'مرحباً {{1}}، لدينا مستجدات بشأن {{2}}. ردّ على هذه الرسالة للمتابعة.',
    parameters: 2,
  },
  {
    name: 'still_need_help',
    language: 'en',
    body: 'Do you still need our help? Reply to this message and we will pick it up again.',
    parameters: 0,
  },
];

/** Only WhatsApp has templates; here every number has the same. */
export function templatesOf({ channelType }: StoredChannel): ChannelTemplate[] {
  // The list itself is handed out, not a copy, so callers must not change it.
  return channelType === 'whatsapp' ? APPROVED : [];
}
