import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { OFFICE_WORDS } from './texts/office-words.ts';

const OFFICE_ADMIN_TEXTS = defineTexts(OFFICE_WORDS);

const VOICE_MODE_LABELS = defineTexts({
  silent: ['Silent (no visitor voice)', 'صامت (بلا صوت للزوار)'],
  staff_support: ['Staff support', 'دعم من الموظفين'],
  ai_interaction: ['AI conversation', 'محادثة مع الذكاء الاصطناعي'],
  mixed_service: ['Staff or AI (mixed service)', 'موظف أو ذكاء اصطناعي (خدمة مختلطة)'],
  social_voice: ['Social voice (visitors together)', 'صوت اجتماعي (الزوار معًا)'],
  public_event: ['Public event', 'فعالية عامة'],
  private_meeting: [
    'Private meeting (never opens to visitors)',
    'اجتماع خاص (لا يُفتح للزوار أبدًا)',
  ],
});

export type OfficeAdminTextKey = TextKey<typeof OFFICE_ADMIN_TEXTS>;

export function useOfficeAdminText() {
  const language = useLanguage();
  return { t: useTexts(OFFICE_ADMIN_TEXTS), mode: useTexts(VOICE_MODE_LABELS), language };
}
