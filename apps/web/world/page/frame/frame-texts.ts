import { defineTexts } from '#core/texts/text-table.ts';

export const FRAME_TEXTS = defineTexts({
  canvas: [
    '3D workplace. Use WASD or a quick double-click to move, drag to look, V to change view, E to interact.',
    'مكان عمل ثلاثي الأبعاد. تحرّك بمفاتيح WASD أو بنقرة مزدوجة سريعة، واسحب لتنظر حولك، واضغط V لتغيير العرض وE للتفاعل.',
  ],
  eyebrow: ['DESKS · VOICES · HORIZONS', 'مكاتب · أصوات · آفاق'],
  motto: ['SPACE FOR WHAT’S NEXT.', 'مساحة لما هو قادم.'],
  poweredBy: ['Powered by Velkari', 'بدعم من فيلكاري'],
  whatToDo: [
    'Check your connection and try again. If it keeps happening, turn on hardware acceleration or use another browser.',
    'تحقق من اتصالك وأعد المحاولة. إذا تكررت المشكلة ففعّل تسريع الأجهزة أو استخدم متصفحًا آخر.',
  ],
});
