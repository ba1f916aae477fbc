import type { Words } from '#rules/texts/text-table.ts';

export const WELCOME_WORDS = {
  welcomeTitle: ['Welcome to', 'أهلًا بك في'],
  welcomeOwnerLead: [
    'A few short steps, and your office is open.',
    'خطوات قصيرة ويصبح مكتبك جاهزًا.',
  ],
  welcomeEmployeeLead: [
    'A few short steps, and you are with your colleagues.',
    'خطوات قصيرة وتكون بين زملائك.',
  ],
  stepProfile: ['Profile', 'ملفك'],
  stepAvatar: ['Character', 'الشخصية'],
  stepDevices: ['Devices', 'الأجهزة'],
  stepWorld: ['Office', 'المكتب'],
  stepTeam: ['Team', 'الفريق'],
  displayName: ['The name that colleagues see', 'الاسم الذي يراه زملاؤك'],
  saving: ['Saving…', 'جارٍ الحفظ…'],
  avatarLead: [
    'This is how others see you. You can change your look at any time.',
    'هكذا يراك الآخرون، ويمكنك تغيير إطلالتك متى شئت.',
  ],
  devicesLead: [
    'In the office you talk by walking up to somebody. Check that you can be heard and seen; nothing is recorded.',
    'في المكتب يكفي أن تقترب من زميلك لتحدّثه. تأكد من وصول صوتك وصورتك، ولن يُسجَّل شيء.',
  ],
  checkDevices: ['Check microphone and camera', 'فحص الميكروفون والكاميرا'],
  checking: ['Checking…', 'جارٍ الفحص…'],
  worldLead: ['Choose the place where your team will work.', 'اختر المكان الذي سيعمل فيه فريقك.'],
  worldCreated: ['Your office is ready.', 'مكتبك جاهز.'],
  teamLead: [
    'An office is better with people in it. Invite the first now, or later from People.',
    'لا يكتمل المكتب إلا بأهله. ادعُ أول زملائك الآن، أو لاحقًا من صفحة الأشخاص.',
  ],
  skip: ['Skip', 'تخطٍّ'],
  finish: ['Finish', 'إنهاء'],
} as const satisfies Words;
