import { defineTexts } from '#rules/texts/text-table.ts';

/** What a website's chat says where the company has written nothing of its own. */
export const WEB_CHAT_TEXTS = defineTexts({
  lead: ['Write to us, and we answer here.', 'اكتب لنا، وسنردّ عليك هنا.'],
  message: ['Your message', 'رسالتك'],
  send: ['Send', 'إرسال'],
  home: ['Back to the start', 'العودة إلى البداية'],
  search: ['Search the help articles', 'ابحث في مقالات المساعدة'],
  find: ['Search', 'بحث'],
  noArticle: ['Nothing found. Write to us below.', 'لا نتائج. يمكنك مراسلتنا أدناه.'],
  name: ['Name', 'الاسم'],
  email: ['Email', 'البريد الإلكتروني'],
  phone: ['Phone', 'الهاتف'],
  attach: ['Attach a file', 'إرفاق ملف'],
  detach: ['Remove the file', 'إزالة الملف'],
  tooLarge: ['Choose a file of at most 5 MB.', 'اختر ملفًا لا يتجاوز 5 ميغابايت.'],
  refused: ['This file is not accepted.', 'هذا الملف غير مقبول.'],
  seen: ['We see what you type before you send it.', 'نرى ما تكتبه قبل إرساله.'],
  rate: ['How was this chat?', 'كيف كانت المحادثة؟'],
  optional: ['optional', 'اختياري'],
  privacy: ['Privacy', 'الخصوصية'],
  terms: ['Terms', 'الشروط'],
  away: ['We are closed right now.', 'نحن خارج ساعات العمل الآن.'],
  leave: [
    'We are closed right now. Leave a message, and we answer when we are back.',
    'نحن خارج ساعات العمل الآن. اترك رسالة وسنردّ عليك عند عودتنا.',
  ],
  closed: ['This chat is not available.', 'هذه الدردشة غير متاحة.'],
  failed: ['Your message was not sent. Try again.', 'لم تُرسل رسالتك. حاول مجددًا.'],
  offline: [
    'No connection. New answers appear once it is back.',
    'انقطع الاتصال. ستظهر الردود الجديدة عند عودته.',
  ],
  unrated: ['Your rating was not saved. Try again.', 'لم يُحفظ تقييمك. حاول مجددًا.'],
  unfound: ['The search did not work. Try again.', 'تعذّر البحث. حاول مجددًا.'],
});
