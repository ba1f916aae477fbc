/*
 * Holds the texts of the branding page as pairs, English first and Arabic second, looked up by key
 * through s().
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The keys logoType and logoTooLarge are also the results of logoProblem, which LogoCard passes
 * straight to s(), so a rename has to be made in both places. The 1 MB in the texts is written out
 * by hand and must be changed together with MAX_LOGO_BYTES. The satisfies clause checks the shape
 * while the keys stay literal.
 */
export const BRANDING_WORDS = {
  brandingLead: [
    'How your company looks to members and guests.',
    'كيف تبدو شركتك للأعضاء والضيوف.',
  ],
  adLogoCard: ['Logo', 'الشعار'],
  logoLead: [
    'Shown in the office. PNG, JPEG or WebP, up to 1 MB.',
    'يظهر في المكتب. بصيغة PNG أو JPEG أو WebP، وبحجم لا يتجاوز 1 ميغابايت.',
  ],
  logo: ['The company’s logo', 'شعار الشركة'],
  noLogo: ['No logo has been uploaded.', 'لم يُرفع شعار بعد.'],
  uploadLogo: ['Upload a logo', 'رفع شعار'],
  replaceLogo: ['Replace the logo', 'استبدال الشعار'],
  removeLogo: ['Remove the logo', 'إزالة الشعار'],
  logoType: ['Choose a PNG, JPEG or WebP picture.', 'اختر صورة بصيغة PNG أو JPEG أو WebP.'],
  err_FILE_CONTENT_MISMATCH: [
    'This file is not a PNG, JPEG or WebP picture, whatever its name says.',
    'هذا الملف ليس صورة بصيغة PNG أو JPEG أو WebP، أيًّا كان اسمه.',
  ],
  logoTooLarge: ['This picture is larger than 1 MB.', 'حجم هذه الصورة أكبر من 1 ميغابايت.'],
  adLookCard: ['Name and colour', 'الاسم واللون'],
  displayName: ['Display name', 'الاسم الظاهر'],
  logoUrl: ['Logo address', 'رابط الشعار'],
  logoUrlHint: [
    'An https address. An uploaded logo goes before it.',
    'رابط آمن (https). وللشعار المرفوع الأولوية عليه.',
  ],
  accent: ['Accent colour', 'لون التمييز'],
  accentHint: [
    'The colour of your offices: # and six hexadecimal digits.',
    'لون مكاتبك: العلامة # ثم ستة أرقام ست عشرية.',
  ],
} as const satisfies Words;
