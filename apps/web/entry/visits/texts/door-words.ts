import { COMMON_WORDS } from '#core/texts/common-words.ts';
/** The door of the public office. */
export const DOOR_WORDS = {
  officeNotFound: [
    'This company does not receive walk-in visitors.',
    'هذه الشركة لا تستقبل الزوار دون دعوة.',
  ],
  officeClosedHours: [
    'The office is closed right now. Come back during opening hours.',
    'المكتب مغلق الآن. عُد خلال ساعات العمل.',
  ],
  officeClosedPaused: [
    'The company is not receiving visitors right now.',
    'الشركة لا تستقبل الزوار حاليًا.',
  ],
  officeClosedFull: [
    'The office is full right now. Try again in a few minutes.',
    'المكتب ممتلئ الآن. حاول مجددًا بعد دقائق.',
  ],
  officeClosedUnavailable: [
    'Walk-in visits are not available for this company right now.',
    'الزيارة دون دعوة غير متاحة لدى هذه الشركة حاليًا.',
  ],
  officeBanned: [
    'This company is not receiving you right now.',
    'لا يمكن لهذه الشركة استقبالك حاليًا.',
  ],
  officeWelcome: ['Welcome to {company}', 'مرحبًا بك في {company}'],
  officeLead: [
    'Type your name and walk into our office. No account needed.',
    'اكتب اسمك وتفضّل إلى مكتبنا. لا تحتاج إلى حساب.',
  ],
  officeName: ['Your name', 'اسمك'],
  officeNameHint: [
    'This is the name people in the office see.',
    'هذا هو الاسم الذي يراه من في المكتب.',
  ],
  officeAvatar: ['Your character', 'شخصيتك'],
  officeTerms: [
    'I agree to the visit terms: the company sees my name and where I am in its office while I visit. Conversations with staff or AI may be kept by the company’s support team.',
    'أوافق على شروط الزيارة: ترى الشركة اسمي ومكاني في مكتبها أثناء زيارتي، وقد يحتفظ فريق الدعم لديها بمحادثاتي مع الموظفين أو الذكاء الاصطناعي.',
  ],
  officeEnter: COMMON_WORDS.enterWorld,
  officeEntering: ['Opening the door…', 'جارٍ فتح الباب…'],
  officeVoiceNote: [
    'You can turn on your microphone inside. Nothing is recorded.',
    'يمكنك تشغيل الميكروفون في الداخل. لا يُسجَّل شيء.',
  ],
  officeHours: ['Opening hours', 'ساعات العمل'],
  officeTryAgain: ['Try again', 'حاول مرة أخرى'],
  officeTryAgainNow: [
    'Your entry was interrupted. Press “Enter the office” again.',
    'لم يكتمل دخولك. اضغط «دخول المكتب» مرة أخرى.',
  ],
} as const;
