/*
 * Holds the words around the 3D view, in English and then Arabic: the description of the canvas,
 * the loading and branding lines, and advice for when the office cannot be shown. world-texts.ts
 * adds this table to WORLD_WORDS last.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The canvas text names the real controls (WASD, double-click, drag, V and E), so a changed key
 * binding needs both languages changed. The advice entries differ by what the person can do next:
 * adviceSignIn serves those who can sign in again as well as guests who need a new link, while
 * adviceWait puts the trouble on the service and adviceConnection on the person's own connection.
 */
export const FRAME_WORDS = {
  canvas: [
    '3D workplace. Use WASD or a quick double-click to move, drag to look, V to change view, E to interact.',
    'مكان عمل ثلاثي الأبعاد. تحرّك بمفاتيح WASD أو بنقرة مزدوجة سريعة، واسحب لتنظر حولك، واضغط V لتغيير العرض وE للتفاعل.',
  ],
  loadingAssets: ['Preparing the environment', 'جارٍ تجهيز المكان'],
  eyebrow: ['DESKS · VOICES · HORIZONS', 'مكاتب · أصوات · آفاق'],
  motto: ['SPACE FOR WHAT’S NEXT.', 'مساحة لما هو قادم.'],
  poweredBy: ['Powered by Velkari', 'بدعم من فيلكاري'],
  adviceGraphics: [
    'This device cannot draw the 3D office. Turn on hardware acceleration, or use another browser.',
    'لا يستطيع هذا الجهاز عرض المكتب ثلاثي الأبعاد. فعّل تسريع الأجهزة أو استخدم متصفحًا آخر.',
  ],
  adviceSignIn: [
    'Your session has ended. Try again to sign in, or ask your host for a new link.',
    'انتهت جلستك. أعد المحاولة لتسجيل الدخول، أو اطلب رابطًا جديدًا ممن دعاك.',
  ],
  adviceAskForAccess: [
    'You have no access to this office. Ask an administrator or your host to let you in.',
    'لا تملك صلاحية دخول هذا المكتب. اطلبها من المسؤول أو ممن دعاك.',
  ],
  adviceOfficeGone: [
    'This office is not there any more. Go back and choose another, or ask for a new link.',
    'لم يعد هذا المكتب موجودًا. ارجع واختر مكتبًا آخر، أو اطلب رابطًا جديدًا.',
  ],
  adviceWait: [
    'Velkari is not answering as it should. Wait a moment and try again.',
    'لا يستجيب فيلكاري كما ينبغي. انتظر قليلًا ثم أعد المحاولة.',
  ],
  adviceConnection: [
    'Check your connection and try again. If it keeps happening, tell your administrator.',
    'تحقق من اتصالك وأعد المحاولة. إذا تكررت المشكلة فأبلغ المسؤول.',
  ],
} as const satisfies Words;
