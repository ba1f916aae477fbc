/*
 * Holds words for the creator's toolbar, its question about leaving, the clothes panels and the
 * portrait, as pairs with English first and Arabic second. It is plain data that reaches the
 * components once character-texts.ts has joined it with two other lists.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * "as const" keeps the keys and texts as literal types, from which the key type of the joined
 * table is derived. "satisfies" checks the entries against Words without widening them.
 */
export const CREATOR_WORDS = {
  clothes: ['Clothes', 'الملابس'],
  outfits: ['Complete outfits', 'الأطقم الكاملة'],
  undo: ['Undo', 'تراجع'],
  redo: ['Redo', 'إعادة'],
  unsaved: ['Unsaved changes', 'تغييرات غير محفوظة'],
  upToDate: ['No changes', 'لا توجد تغييرات'],
  leaveTitle: ['You have unsaved changes.', 'عندك تغييرات ما محفوظة.'],
  saveNow: ['Save', 'احفظ'],
  discard: ['Discard changes', 'تجاهل التغييرات'],
  keepEditing: ['Keep editing', 'كمّل التعديل'],
  viewFull: ['Full body', 'الجسم كامل'],
  viewFace: ['Face', 'الوجه'],
  viewBack: ['Back', 'الظهر'],
  previewViews: ['Preview angle', 'زاوية المعاينة'],
  loadingPiece: ['Loading the piece…', 'جارٍ تحميل القطعة…'],
  loadingWardrobe: ['Loading the wardrobe…', 'جارٍ تحميل الملابس…'],
  custom: ['Custom colour', 'لون مخصص'],
  outfitWorn: [
    'One complete outfit: shirt, jacket, trousers and shoes change together.',
    'لابس طقم كامل: القميص والجاكيت والبنطلون والحذاء يتبدلون سوية.',
  ],
  outfitLocked: [
    'This piece is part of the complete outfit you are wearing. Switch to separate pieces to change it.',
    'هذي القطعة جزء من الطقم الكامل اللي لابسه. ارجع للقطع المنفصلة حتى تغيّرها.',
  ],
  pieces: ['Switch to separate pieces', 'العودة لاختيار القطع'],
  noItems: ['No pieces in this section yet.', 'ماكو قطع بهذا القسم حالياً.'],
  cm: ['cm', 'سم'],
  notSaved: ['The look was not saved.', 'لم تُحفظ الإطلالة.'],
  portrait: [
    'Live 3D character preview. Drag to rotate and scroll to zoom.',
    'معاينة حيّة ثلاثية الأبعاد للشخصية. اسحب للتدوير ومرّر للتقريب.',
  ],
} as const satisfies Words;
