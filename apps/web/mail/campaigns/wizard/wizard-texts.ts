/*
 * Merges the word tables of the campaign, its rows, settings and sending with a few words of the
 * wizard's own into one table. The error describer and the text hook both read that table, so a
 * word added here is known to both.
 */
import { errorDescriber } from '#core/texts/error-describer.ts';
import { CAMPAIGN_WORDS } from '#mail/campaigns/campaign-texts.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { AUDIENCE_ROW_WORDS, DESIGN_ROW_WORDS, SENDER_ROW_WORDS } from './texts/row-words.ts';
import { SENDING_WORDS } from './texts/sending-words.ts';
import { SETTINGS_WORDS } from './texts/settings-words.ts';

/**
 * Each entry of its own is a pair, English first and Arabic second; swapping the two would show
 * the wrong language.
 */
const WIZARD_TEXTS = defineTexts(
  gatherWords(CAMPAIGN_WORDS)
    .and(AUDIENCE_ROW_WORDS)
    .and(SENDER_ROW_WORDS)
    .and(DESIGN_ROW_WORDS)
    .and(SETTINGS_WORDS)
    .and(SENDING_WORDS)
    .and({
      add: ['Add', 'إضافة'],
      archivedCampaign: [
        'This campaign was archived, and can no longer be changed or sent.',
        'أُرشفت هذه الحملة، ولا يمكن تعديلها أو إرسالها بعد الآن.',
      ],
      readOnlyCampaign: [
        'You can view this campaign but not change it (no marketing.update permission).',
        'يمكنك عرض هذه الحملة دون تعديلها (لا تملك صلاحية التعديل في التسويق).',
      ],
    }).words,
);

export const describeWizardError = errorDescriber(WIZARD_TEXTS);
export const useWizardText = () => useMailText(WIZARD_TEXTS);
