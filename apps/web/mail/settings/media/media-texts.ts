/*
 * Adds the words of the media library and its upload fields to the general mail words, so one
 * table serves both.
 */
import { MAIL_WORDS } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair, English first and Arabic second. The {name} in deleteMediaConfirm is
 * filled in by the caller and has to stay in both languages. The image formats are written out by
 * hand, apart from ACCEPTED_IMAGE_TYPES, so a change to that list means changing the texts here as
 * well.
 */
export const MEDIA_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and({
    imageFile: ['Image (PNG, JPEG, GIF, WebP or SVG)', 'صورة (PNG أو JPEG أو GIF أو WebP أو SVG)'],
    imageTypeInvalid: [
      'Choose a PNG, JPEG, GIF, WebP or SVG image.',
      'اختر صورة بصيغة PNG أو JPEG أو GIF أو WebP أو SVG.',
    ],
    imageUnreadable: ['The file could not be read.', 'تعذّرت قراءة الملف.'],
    chooseImage: ['Choose image', 'اختر صورة'],
    replaceImage: ['Replace image', 'استبدال الصورة'],
    dropImage: ['Drop an image here', 'أفلت صورة هنا'],
    noFileChosen: ['No file chosen', 'لم يُختر ملف'],
    uploadImage: ['Upload image', 'رفع الصورة'],
    uploading: ['Uploading…', 'جارٍ الرفع…'],
    fromLibrary: ['Choose from media library', 'اختر من مكتبة الوسائط'],
    removeImage: ['Remove image', 'إزالة الصورة'],
    altText: ['Alt text', 'النص البديل'],
    altTextPlaceholder: [
      'Describes the image for people who cannot see it',
      'يصف الصورة لمن لا يستطيع رؤيتها',
    ],
    useImage: ['Use', 'استخدام'],
    noMedia: ['No images yet.', 'لا توجد صور بعد.'],
    deleteMediaConfirm: [
      'Delete "{name}"? Emails that use it will show a broken image.',
      'حذف «{name}»؟ ستظهر صورة معطوبة في الرسائل التي تستخدمها.',
    ],
  }).words,
);
