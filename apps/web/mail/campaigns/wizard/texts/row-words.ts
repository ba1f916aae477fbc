/**
 * Holds the wizard's wording for choosing the audience, the sender and the design, one table for
 * each. An entry is a pair with English first and Arabic second, and that order has to be kept.
 * Names in braces are filled in when the text is shown, so both languages must use the same ones.
 * The Arabic recipient count puts the number after a colon, which is why its singular entry equals
 * the general one, while English needs two forms.
 */
export const AUDIENCE_ROW_WORDS = {
  audienceSummary: [
    'Audience: {lists} list(s) and {segments} segment(s) included.',
    'الجمهور: القوائم {lists} والشرائح {segments}',
  ],
  audienceGone: ['(no longer exists)', '(لم تعد موجودة)'],
  recipientsCount: ['{count} recipients', 'المستلمون: {count}'],
  recipientsCount_one: ['{count} recipient', 'المستلمون: {count}'],
  noAudience: ['No lists or segments yet', 'لا قوائم ولا شرائح بعد'],
  noAudienceLead: [
    'A campaign goes to lists and segments. Make a list, and put your contacts on it.',
    'تُرسل الحملة إلى قوائم وشرائح. أنشئ قائمة وأضف إليها جهات اتصالك.',
  ],
  addContacts: ['Add contacts', 'إضافة جهات اتصال'],
  audienceNote: [
    'Unsubscribed and blocked contacts are always left out.',
    'يُستبعد دائمًا من ألغوا الاشتراك والمحظورون.',
  ],
  includeLists: ['Include lists', 'القوائم المشمولة'],
  includeSegments: ['Include segments', 'الشرائح المشمولة'],
  excludeLists: ['Exclude lists', 'القوائم المستبعدة'],
  excludeSegments: ['Exclude segments', 'الشرائح المستبعدة'],
  noLists: ['No lists yet', 'لا قوائم بعد'],
  noSegments: ['No segments yet', 'لا شرائح بعد'],
  previewAudience: ['Preview audience', 'معاينة الجمهور'],
} as const;

/**
 * The hint for the sender name says that it comes with the address and is changed under Senders,
 * so it has to be reworded if the name ever becomes editable in the wizard. The label "Use" names
 * no object and depends on what stands beside it.
 */
export const SENDER_ROW_WORDS = {
  noSenders: ['No senders yet', 'لا مرسلين بعد'],
  addSender: ['Add sender', 'إضافة مرسل'],
  emailAddress: ['Email address', 'عنوان البريد الإلكتروني'],
  senderName: ['Sender name', 'اسم المرسل'],
  senderNameHint: [
    'Comes with the address. Change it under Senders.',
    'يأتي مع العنوان. غيّره في صفحة المرسلين.',
  ],
  replyTo: ['Reply-to address', 'عنوان الرد'],
  inInbox: ['In the inbox', 'في صندوق الوارد'],
  preheader: ['Preheader', 'النص التمهيدي'],
  preheaderHint: ['Preview text shown next to the subject', 'نص يظهر بجانب الموضوع'],
  aiSubjects: ['AI subject ideas', 'أفكار للموضوع بالذكاء الاصطناعي'],
  use: ['Use', 'استخدام'],
} as const;

/**
 * An existing template and a blank start are the two answers to the design source, and each has
 * its own follow-up text: a prompt to choose, or a note about the editor.
 */
export const DESIGN_ROW_WORDS = {
  designNotSaved: ['Chosen, not saved yet', 'تم الاختيار ولم يُحفظ بعد'],
  designPreview: ['Design preview', 'معاينة التصميم'],
  designOfB: ['Design of variant B', 'تصميم النسخة B'],
  designSource: ['Design source', 'مصدر التصميم'],
  sourceExisting: ['Existing template', 'قالب موجود'],
  sourceBlank: ['Start blank', 'ابدأ من الصفر'],
  chooseTemplate: ['Choose a template', 'اختر قالبًا'],
  blankNote: [
    'Open the editor to design this campaign from a blank canvas.',
    'افتح المحرر لتصميم هذه الحملة من صفحة فارغة.',
  ],
  detachDesign: ['Detach current design', 'فصل التصميم الحالي'],
  editDesign: ['Edit design', 'تعديل التصميم'],
} as const;
