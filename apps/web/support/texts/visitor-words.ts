/**
 * Holds the wordings for website visitors, English before Arabic: how many are present, what each
 * is doing, alerts, and the notices around tracking. The viNow_ entries are split by count because
 * the Arabic noun changes after 2, after 3 to 10 and after 11 to 99; the English of _2, _few and
 * _many is the same, yet they can't be merged. {n} and {country} are filled in later and must
 * survive in both languages, while viArrived and viReturned serve where no country is named. The
 * 30 days in viPrivacy are plain text, so a changed period means editing both languages.
 */
export const SUPPORT_VISITOR_WORDS = {
  viNow_0: ['Nobody is on the website now', 'لا يوجد زوار في الموقع الآن'],
  viNow_1: ['{n} visitor on the website now', '{n} زائر في الموقع الآن'],
  viNow_2: ['{n} visitors on the website now', '{n} زائران في الموقع الآن'],
  viNow_few: ['{n} visitors on the website now', '{n} زوار في الموقع الآن'],
  viNow_many: ['{n} visitors on the website now', '{n} زائراً في الموقع الآن'],

  viOnSite: ['On the website', 'في الموقع'],
  viHidden: ['In a background tab', 'الصفحة في الخلفية'],
  viGone: ['Left the website', 'غادر الموقع'],
  viFirst: ['First visit', 'أول زيارة'],
  viVisit: ['Visit {n}', 'الزيارة {n}'],
  viMobile: ['Phone', 'هاتف'],
  viTablet: ['Tablet', 'جهاز لوحي'],
  viDesktop: ['Computer', 'كمبيوتر'],
  viAlerts: ['Alert me when a visitor arrives', 'نبّهني عند دخول زائر'],

  viAlerts_off: ['Off', 'متوقف'],
  viAlerts_all: ['Every visit', 'كل زيارة'],
  viAlerts_new: ['New visitors only', 'الزوار الجدد فقط'],

  viArrived: ['New visitor on your website', 'زائر جديد في موقعك'],
  viReturned: ['Returning visitor on your website', 'زائر عاد إلى موقعك'],
  viArrivedFrom: ['New visitor from {country}', 'زائر جديد من {country}'],
  viReturnedFrom: ['Returning visitor from {country}', 'زائر عاد من {country}'],
  viOff: ['Visitor tracking is off', 'تتبع الزوار متوقف'],
  viOffLead: ['A support admin can turn it on here.', 'يستطيع مدير الدعم تشغيله من هنا.'],
  viOffAdminLead: [
    'Turn it on to see who is on your website right now, from which country, on which page and for how long, and to write to them first.',
    'شغّله لترى من في موقعك الآن، ومن أي دولة، وفي أي صفحة، ومنذ متى، ولتراسله قبل أن يراسلك.',
  ],
  viPrivacy: [
    'Your support team will see the country, IP address, page and time of each visitor, and can write to them first. It is kept for 30 days. Mention it in your website’s privacy policy.',
    'سيرى فريق الدعم الدولة وعنوان IP والصفحة والوقت لكل زائر، ويستطيع مراسلته أولاً. تُحفظ المعلومات 30 يوماً. اذكر ذلك في سياسة خصوصية موقعك.',
  ],
  viNoWidgets: ['No website chat yet', 'لا توجد دردشة موقع بعد'],
  viNoWidgetsLead: [
    'Visitors are tracked by the Velkari chat on your website. Create one first.',
    'دردشة Velkari في موقعك هي التي تعرف الزوار. أنشئ واحدة أولاً.',
  ],
} as const;
