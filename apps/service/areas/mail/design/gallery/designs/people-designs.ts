/*
 * Holds four ready-made mail designs, each written to one reader at a turning point: starting a
 * course, being due for a check-up, joining, or coming back after a while. A design pairs plain
 * data, such as its subject, preheader and colours, with a sections function that builds the body
 * from the kit it is handed. Loading the module evaluates the data and its pad calls, while the
 * body is built only when sections is called. The order of the returned array is the order of the
 * mail, from the logo down to the footer.
 */
import { type GalleryDesign, pad } from '#service/areas/mail/design/gallery/design-kit.ts';

/**
 * Most texts are pairs with English first and Arabic second, and both must be changed together
 * because nothing derives one from the other. The tags are different: one flat list that mixes
 * words of both languages. Keys are distinct across the designs, so they can identify an entry,
 * but style cannot, since a value like 'hero' comes back in other design lists. The readonly type
 * stops code from adding or reordering entries at compile time, but it freezes nothing at run
 * time.
 */
export const PEOPLE_DESIGNS: readonly GalleryDesign[] = [
  {
    key: 'course-begins',
    category: 'education',
    style: 'numbered agenda',
    name: ['The course begins', 'انطلاق الدورة'],
    description: ['The first week of a course, day by day.', 'الأسبوع الأول من الدورة يومًا بيوم.'],
    tags: ['course', 'learning', 'دورة', 'تعليم'],
    subject: [
      'Your first week, {{ first_name | day by day }}',
      'أسبوعك الأول، {{ first_name | يومًا بيوم }}',
    ],
    preheader: ['Twenty minutes a day are enough', 'عشرون دقيقة في اليوم تكفي'],
    settings: {
      pageBackground: '#e9eff6',
      headingColor: '#1d3a5f',
      textColor: '#4a5b70',
      linkColor: '#2a6db0',
      button: {
        background: '#f2b441',
        color: '#2b2413',
        radius: 8,
        fontSize: 16,
        padding: pad(14, 30),
      },
    },
    // The facts rows pair a day with its lesson and run from Sunday to Wednesday in the order
    // written here, so a new day has to be inserted in its place by hand. The promise of twenty
    // minutes a day stands in the preheader and again under the heading, in both languages, and
    // all four texts need the same figure. In the subject, the words after the bar are chosen to
    // complete the sentence without a name: "Your first week, day by day".
    sections: (kit) => [
      kit.section([
        kit.logo(),
        kit.picture('study-desk', ['Books, a lamp and a clock', 'كتب ومصباح وساعة']),
        kit.heading(['Your desk is ready', 'مكتبك جاهز'], {
          level: 1,
          fontSize: 34,
          align: 'center',
          padding: pad(36, 32, 6),
        }),
        kit.text(
          [
            'Twenty minutes a day are enough. Here is your first week.',
            'عشرون دقيقة في اليوم تكفي. إليك أسبوعك الأول.',
          ],
          { align: 'center', padding: pad(4, 40, 8) },
        ),
      ]),
      kit.facts(
        [
          [
            ['Sunday', 'الأحد'],
            ['How to read a balance sheet', 'كيف تقرأ الميزانية العمومية'],
          ],
          [
            ['Monday', 'الاثنين'],
            ['Costs that hide', 'التكاليف الخفية'],
          ],
          [
            ['Tuesday', 'الثلاثاء'],
            ['Your first forecast', 'توقّعك المالي الأول'],
          ],
          [
            ['Wednesday', 'الأربعاء'],
            ['Questions, live with your teacher', 'أسئلة وإجابات في بث مباشر'],
          ],
        ],
        { padding: pad(8, 56, 8) },
      ),
      kit.section([
        kit.button(['Begin lesson one', 'ابدأ الدرس الأول'], { padding: pad(20, 40, 40) }),
      ]),
      kit.footer({ background: '#f4f8fc' }),
    ],
  },
  {
    key: 'yearly-check',
    category: 'healthcare',
    style: 'checklist',
    name: ['The yearly check', 'الفحص السنوي'],
    description: [
      'A calm reminder with what to bring, and a way to book.',
      'تذكير لطيف بما تحضره معك وطريقة الحجز.',
    ],
    tags: ['clinic', 'reminder', 'عيادة', 'موعد'],
    subject: ['Time for your yearly check', 'حان موعد فحصك السنوي'],
    preheader: ['Thirty minutes, and a year of peace of mind', 'نصف ساعة تمنحك راحة بال لعام كامل'],
    settings: {
      pageBackground: '#e6f2ef',
      headingColor: '#17514a',
      textColor: '#48605c',
      linkColor: '#1f7d70',
      button: {
        background: '#1f7d70',
        color: '#ffffff',
        radius: 28,
        fontSize: 16,
        padding: pad(14, 32),
      },
    },
    // The button aligns to kit.start instead of a fixed side because English and Arabic begin
    // their lines at opposite edges. In the Arabic text the phone link carries dir="ltr",
    // otherwise the spaced digit groups would be shown in reverse order inside a right-to-left
    // sentence. The number is written four times, as link target and as visible text in each
    // language, so all four change together. The list of things to bring gets a section of its own
    // because the rounded, tinted box is an option of the section and wraps the heading and the
    // list as one card.
    sections: (kit) => [
      kit.section([
        kit.logo(),
        kit.picture('waiting-room', ['A bright waiting room', 'غرفة انتظار مضيئة']),
        kit.heading(['Thirty minutes for a calm year', 'نصف ساعة لعام مطمئن'], {
          level: 1,
          fontSize: 30,
          padding: pad(36, 40, 6),
        }),
        kit.text([
          'Dear {{ first_name | patient }}, your last check was a year ago. The next one is free with your plan.',
          'مرحبًا {{ first_name | بك }}، مرّ عام على فحصك الأخير، والفحص القادم مجاني ضمن باقتك.',
        ]),
      ]),
      kit.section(
        [
          kit.heading(['Please bring', 'يُرجى إحضار'], { level: 3, padding: pad(20, 32, 4) }),
          kit.list(
            [
              ['Your insurance card', 'بطاقة التأمين'],
              ['A list of what you take', 'قائمة بأدويتك'],
              [
                'An empty stomach: water only, from midnight',
                'معدة خالية: الماء فقط بعد منتصف الليل',
              ],
            ],
            { padding: pad(4, 32, 8) },
          ),
        ],
        {
          box: { margin: pad(16, 40, 8), radius: 14, background: '#eef7f5' },
        },
      ),
      kit.section([
        kit.button(['Choose a time', 'اختر موعدك'], { align: kit.start, padding: pad(16, 40, 12) }),
        kit.text(
          [
            'Or call us on <a href="tel:+966112345678">011 234 5678</a>, every day from 8 to 20.',
            'أو اتصل بنا على <a dir="ltr" href="tel:+966112345678">011 234 5678</a> يوميًا من 8 إلى 20.',
          ],
          { fontSize: 14, padding: pad(4, 40, 28) },
        ),
      ]),
      kit.footer({ background: '#f4faf8' }),
    ],
  },
  {
    key: 'first-steps',
    category: 'welcome',
    style: 'numbered',
    name: ['First steps', 'الخطوات الأولى'],
    description: [
      'A friendly welcome with three things to begin with.',
      'ترحيب ودود مع ثلاث خطوات للبدء.',
    ],
    tags: ['onboarding', 'hello', 'ترحيب'],
    subject: [
      'Welcome, {{ first_name | it is good to have you }}',
      'أهلًا {{ first_name | وسهلًا بك }}',
    ],
    preheader: ['Three small steps, five minutes', 'ثلاث خطوات صغيرة في خمس دقائق'],
    settings: {
      pageBackground: '#eef2e6',
      headingColor: '#2c4630',
      textColor: '#4e5f50',
      linkColor: '#3e7d4a',
      button: {
        background: '#3e7d4a',
        color: '#ffffff',
        radius: 10,
        fontSize: 16,
        padding: pad(14, 30),
      },
    },
    // The step numbers are ordinary text pairs, which is why '1' is given twice; adding or moving
    // a step means renumbering by hand and also changing "Three small steps" in the preheader. The
    // colour passed to the points repeats the link and button colour from settings as a literal,
    // so a new accent has to be set in three places. The greeting is worded to read well with the
    // text after the bar too: "Hello there!" in English, with a different filler in Arabic.
    sections: (kit) => [
      kit.section([
        kit.logo(),
        kit.picture('front-desk', ['A front desk between plants', 'مكتب استقبال بين النباتات']),
        kit.heading(['Come in, we have been expecting you', 'تفضّل، كنا في انتظارك'], {
          level: 1,
          fontSize: 32,
          align: 'center',
          padding: pad(36, 40, 8),
        }),
        kit.text(
          [
            'Hello {{ first_name | there }}! It takes five minutes to feel at home.',
            'مرحبًا {{ first_name | بك }}! خمس دقائق وتشعر أنك في مكانك.',
          ],
          { align: 'center' },
        ),
      ]),
      kit.points(
        [
          [
            ['1', '1'],
            ['Say who you are', 'عرّفنا بنفسك'],
          ],
          [
            ['2', '2'],
            ['Invite a colleague', 'ادعُ زميلًا'],
          ],
          [
            ['3', '3'],
            ['Begin your first project', 'ابدأ مشروعك الأول'],
          ],
        ],
        { color: '#3e7d4a', padding: pad(12, 24, 0) },
      ),
      kit.section([
        kit.button(['Take the first step', 'ابدأ الخطوة الأولى'], { padding: pad(12, 40, 16) }),
        kit.text(
          [
            'Questions? Answer this mail, a person reads it.',
            'لديك سؤال؟ ردّ على هذه الرسالة، وسيقرؤها إنسان.',
          ],
          { align: 'center', fontSize: 14, padding: pad(0, 40, 24) },
        ),
      ]),
      kit.footer({ background: '#f5f8ef' }),
    ],
  },
  {
    key: 'your-seat',
    category: 'reengagement',
    style: 'hero',
    name: ['We kept your seat', 'مقعدك محفوظ'],
    description: [
      'A warm word to somebody who has been away, with a reason to return.',
      'كلمة ودّ لمن غاب، وسبب يدعوه إلى العودة.',
    ],
    tags: ['return', 'offer', 'عودة', 'عرض'],
    subject: ['We kept your seat', 'مقعدك ما زال محفوظًا'],
    preheader: ['And put something on it', 'وعليه هدية صغيرة'],
    settings: {
      pageBackground: '#e6eaf2',
      headingColor: '#25364f',
      textColor: '#535f73',
      linkColor: '#2f5f54',
      button: {
        background: '#23443a',
        color: '#ffffff',
        radius: 8,
        fontSize: 16,
        padding: pad(14, 32),
      },
    },
    // The whole message is one section, so the offer, the button and the small print share the
    // same surface. The last text tells the reader to choose "below", which only makes sense while
    // the footer follows directly; another block in between would break that reference. The name
    // placeholder opens the sentence here, so its filler is a full greeting and gives "Hello, it
    // has been a while". The 15% is plain wording in both languages and has to match the discount
    // that is really granted.
    sections: (kit) => [
      kit.section([
        kit.logo(),
        kit.picture('kept-seat', ['An empty armchair beside a lamp', 'كرسي خالٍ بجانب مصباح']),
        kit.heading(['We kept your seat', 'مقعدك ما زال محفوظًا'], {
          level: 1,
          fontSize: 36,
          align: 'center',
          padding: pad(36, 32, 6),
        }),
        kit.text(
          [
            '{{ first_name | Hello }}, it has been a while. Much is new, and your next order is 15% less.',
            '{{ first_name | مرحبًا }}، مضى وقت منذ زيارتك الأخيرة. لدينا الكثير من الجديد، وطلبك القادم أقل بنسبة 15%.',
          ],
          { align: 'center', padding: pad(4, 56, 4) },
        ),
        kit.button(['Come and see', 'تعال وانظر'], { padding: pad(12, 40, 20) }),
        kit.text(
          [
            'Too many mails? Choose below what you receive.',
            'تصلك رسائل كثيرة؟ اختر أدناه ما تودّ استلامه.',
          ],
          { align: 'center', fontSize: 13, padding: pad(0, 40, 16) },
        ),
      ]),
      kit.footer({ background: '#f3f5f9' }),
    ],
  },
];
