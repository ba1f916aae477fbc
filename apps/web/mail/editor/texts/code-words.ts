/** Of code mode, and of the way there and back. */
export const CODE_WORDS = {
  bCodeLoading: ['Loading the code editor…', 'جارٍ تحميل محرّر الشيفرة…'],
  bFormat: ['Format', 'تنسيق'],
  bImportHtml: ['Import HTML', 'استيراد HTML'],
  bReturnToBuilder: ['Back to builder', 'العودة إلى المحرّر'],
  bReturningToBuilder: ['Bringing your code into the builder…', 'جارٍ نقل الشيفرة إلى المحرّر…'],
  bSwitchingToCode: ['Opening the code…', 'جارٍ فتح الشيفرة…'],
  bSwitchFailed: [
    'Could not switch modes. Nothing was lost; try again.',
    'تعذّر تبديل الوضع. لم يُفقد شيء، فحاول مرة أخرى.',
  ],
  rtInvalid: [
    'The builder could not read this HTML ({issue}). Your code is unchanged.',
    'تعذّر على المحرّر قراءة هذه الشيفرة ({issue}). لم تتغيّر الشيفرة.',
  ],
  rtUndo: ['Undo', 'تراجع'],
  bCodeShortcuts: [
    'Ctrl+F searches, Ctrl+Z undoes inside the editor.',
    'Ctrl+F للبحث، وCtrl+Z للتراجع داخل المحرّر.',
  ],
  stCodeHonest: [
    'Edit the HTML freely. Back in the builder your changes come with you: edited blocks are updated, and anything the builder cannot read becomes a custom HTML block you can still move, delete and edit. Scripts, event handlers and unsafe URLs are removed on save. Marketing emails always carry an unsubscribe link (and your company address when you set one): if your HTML has none, they are added at the end automatically.',
    'عدّل الشيفرة بحرية. عند العودة إلى المحرّر تنتقل تعديلاتك معك: تُحدَّث الكتل المعدّلة، وما لا يستطيع المحرّر قراءته يصبح كتلة HTML يمكنك نقلها وحذفها وتعديلها. تُزال السكربتات ومعالجات الأحداث والروابط غير الآمنة عند الحفظ. تحمل الرسائل التسويقية دائمًا رابط إلغاء الاشتراك (وعنوان شركتك إن حددته)، وإن خلت الشيفرة منهما أُضيفا في نهايتها تلقائيًا.',
  ],
  bCodeWarnings: ['Notes from the renderer', 'ملاحظات من محرّك العرض'],
  bPreviewRemoved: ['Removed for safety: {items}', 'أُزيل حرصًا على الأمان: {items}'],
} as const;
