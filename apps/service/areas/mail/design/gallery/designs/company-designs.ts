/*
 * Describes ready-made designs for company mail: product news, a letter, a digest and a
 * maintenance notice. Each entry holds plain data for the gallery and the look of the whole mail,
 * and a sections function that draws the body with the kit it is handed. Sections appear in the
 * order of the returned array. Words are written in pairs, and the kit picks one by its language,
 * so both languages share one layout. Colours given on a block or section stand beside the general
 * ones in settings and must be changed together with them.
 */
import { type GalleryDesign, pad, QUIET } from '#service/areas/mail/design/gallery/design-kit.ts';

/**
 * Headings, links, the button and the band of figures in the letter share this colour.
 */
const NAVY = '#1f2a56';
/**
 * Used for the links, the button and the small label above the heading of the product news.
 */
const INDIGO = '#4f46e5';

/**
 * Each pair has English first and Arabic second, in the subject and preheader as in the body. Tags
 * are the exception: one flat list with words of both languages. The word after the bar in a merge
 * tag is written for the sentence around it, so each language has its own, as with 'there' in the
 * English greeting of the first design.
 */
export const COMPANY_DESIGNS: readonly GalleryDesign[] = [
  {
    key: 'what-changed',
    category: 'saas',
    style: 'changelog',
    name: ['What changed', 'ما الجديد'],
    description: [
      'The month in your product: one large change and three small ones.',
      'شهر كامل من التحديثات: تغيير كبير وثلاثة صغيرة.',
    ],
    tags: ['product', 'updates', 'منتج', 'تحديثات'],
    subject: ['Your reports now write themselves', 'تقاريرك تكتب نفسها من اليوم'],
    preheader: ['And three smaller things that you asked for', 'وثلاثة أشياء أخرى طلبتموها'],
    settings: {
      pageBackground: '#eef0fb',
      headingColor: '#16193b',
      textColor: '#474b66',
      linkColor: INDIGO,
      button: {
        background: INDIGO,
        color: '#ffffff',
        radius: 8,
        fontSize: 16,
        padding: pad(13, 26),
      },
    },
    // Logo and button take kit.start, so they stand left in English and right in Arabic, while the
    // kit would centre them by default. The picture has 24 at its sides against 40 for the text,
    // and so reaches 16 further out on each side. The label ends with 0 and the heading begins
    // with 0, which keeps the two together. The list's own padding ends with 16 in place of the
    // default 0, so the tinted background goes on below the last point.
    sections: (kit) => [
      kit.section([
        kit.logo({ align: kit.start, padding: pad(28, 40, 16) }),
        kit.picture('reports', ['A report with charts', 'تقرير برسوم بيانية'], {
          padding: pad(0, 24),
          radius: 14,
        }),
        kit.text(['NEW THIS MONTH', 'جديد هذا الشهر'], {
          fontSize: 12,
          color: INDIGO,
          padding: pad(32, 40, 0),
        }),
        kit.heading(['Reports that write themselves', 'تقارير تكتب نفسها'], {
          level: 1,
          fontSize: 30,
          padding: pad(0, 40, 6),
        }),
        kit.text([
          'Hello {{ first_name | there }}, choose what you want to know and how often. The report is in your inbox before the meeting begins.',
          'مرحبًا {{ first_name | بك }}، اختر ما تريد معرفته ومتى، ليصلك التقرير قبل أن يبدأ الاجتماع.',
        ]),
        kit.button(['Make your first report', 'أنشئ أول تقرير'], {
          align: kit.start,
          padding: pad(10, 40, 36),
        }),
      ]),
      kit.section(
        [
          kit.heading(['Also new', 'جديد أيضًا'], { level: 3, padding: pad(24, 40, 4) }),
          kit.list(
            [
              [
                '<strong>Search</strong> finds words inside attachments',
                '<strong>البحث</strong> يصل إلى الكلمات داخل المرفقات',
              ],
              [
                '<strong>Dark mode</strong> follows your device',
                '<strong>الوضع الداكن</strong> يتبع إعداد جهازك',
              ],
              [
                '<strong>Exports</strong> are three times as fast',
                '<strong>التصدير</strong> أسرع بثلاث مرات',
              ],
            ],
            { padding: pad(4, 40, 16) },
          ),
        ],
        { background: '#f7f8ff' },
      ),
      kit.footer(),
    ],
  },
  {
    key: 'letter-to-partners',
    category: 'corporate',
    style: 'letter',
    name: ['Letter to partners', 'رسالة إلى الشركاء'],
    description: [
      'A signed letter with three figures of the quarter.',
      'رسالة موقّعة مع ثلاثة أرقام من نتائج الربع.',
    ],
    tags: ['letter', 'results', 'نتائج'],
    subject: ['A good quarter, and what comes next', 'ربع موفق، وما ينتظرنا بعده'],
    preheader: ['A letter from our managing director', 'رسالة من المديرة العامة'],
    settings: {
      pageBackground: '#e9ecf3',
      headingColor: NAVY,
      textColor: '#3f4660',
      linkColor: NAVY,
      button: { background: NAVY, color: '#ffffff', radius: 4, fontSize: 15, padding: pad(14, 28) },
    },
    // The three figures get widths of 34, 33 and 33. Their band has the navy that settings also
    // give to headings, so the titles need their own white and the words their pale blue to be
    // readable. The Arabic '+18%' begins with an invisible left-to-right mark, which keeps the
    // plus sign in front of the number in right-to-left text, and is easily lost when retyped. The
    // letter is a list of pairs, so each pair becomes a paragraph. The brand name is the same tag
    // twice, because the kit takes words only in pairs.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(28) }),
        kit.picture('city-evening', ['The city in the evening', 'المدينة مساءً']),
      ]),
      kit.points(
        [
          [
            ['+18%', '‎+18%'],
            ['revenue', 'نمو الإيرادات'],
          ],
          [
            ['42', '42'],
            ['new partners', 'شريكًا جديدًا'],
          ],
          [
            ['3', '3'],
            ['new cities', 'مدن جديدة'],
          ],
        ],
        { background: NAVY, color: '#ffffff', text: '#c5cce6', padding: pad(20, 20, 12) },
      ),
      kit.section([
        kit.heading(['A good quarter, and what comes next', 'ربع موفق، وما ينتظرنا بعده'], {
          level: 1,
          fontSize: 28,
          padding: pad(36, 40, 10),
        }),
        kit.text([
          ['Dear {{ first_name | partner }},', 'مرحبًا {{ first_name | بكم }}،'],
          [
            'three months ago we promised shorter delivery times. Today an order reaches you in four days instead of nine, and that is thanks to the people in our three new warehouses.',
            'وعدناكم قبل ثلاثة أشهر بتسليم أسرع. واليوم تصلكم الطلبات في أربعة أيام بدلًا من تسعة، والفضل لزملائنا في المستودعات الثلاثة الجديدة.',
          ],
          [
            'In the coming quarter we open our books to you: every partner will see stock and prices live.',
            'وفي الربع القادم نفتح لكم بياناتنا، ليرى كل شريك المخزون والأسعار لحظة بلحظة.',
          ],
        ]),
        kit.text(['<strong>{{ brand_name }}</strong>', '<strong>{{ brand_name }}</strong>'], {
          padding: pad(8, 40, 0),
        }),
        kit.button(['Read the full report', 'اقرأ التقرير الكامل'], {
          align: kit.start,
          padding: pad(12, 40, 40),
        }),
      ]),
      kit.footer({ background: '#f5f6fa' }),
    ],
  },
  {
    key: 'sunday-reads',
    category: 'newsletter',
    style: 'digest',
    name: ['Sunday reads', 'قراءات الأحد'],
    description: [
      'Three stories for a quiet morning, each with a line and a link.',
      'ثلاث مقالات لصباح هادئ، لكل منها نبذة ورابط.',
    ],
    tags: ['stories', 'weekly', 'مقالات', 'أسبوعي'],
    subject: ['Three good reads for your coffee', 'ثلاث قراءات مع قهوتك'],
    preheader: [
      'On slow mornings, small teams and good chairs',
      'عن الصباح الهادئ والفرق الصغيرة والكرسي الجيد',
    ],
    settings: {
      pageBackground: '#f3eee4',
      contentBackground: '#fffdf8',
      headingColor: '#2f2a22',
      textColor: '#5a5347',
      linkColor: '#a4553c',
      fontFamily: 'Georgia, serif',
      button: {
        background: '#2f2a22',
        color: '#fffdf8',
        radius: 2,
        fontSize: 15,
        padding: pad(13, 28),
      },
    },
    // A full function body, because the stories share two helpers, and story needs the kit of this
    // call to choose the language and make new ids.
    sections: (kit) => {
      // Lays out one story as a section with two columns, 15 for the number and 85 for the rest,
      // which make the full 100. The section has 40 at its sides and the blocks have 0, so the
      // stories line up with the blocks that have 40 of their own. The number is the same in both
      // languages and is given twice to make a pair. The title is plain text, while the words may
      // hold inline HTML.
      const story = (
        number: string,
        title: readonly [string, string],
        words: readonly [string, string],
      ) =>
        kit.columns(
          [
            {
              width: 15,
              blocks: [
                kit.heading([number, number], {
                  level: 1,
                  fontSize: 34,
                  color: '#d3b08c',
                  padding: pad(4, 0, 0),
                }),
              ],
            },
            {
              width: 85,
              blocks: [
                kit.heading(title, { fontSize: 21, padding: pad(6, 0, 4) }),
                kit.text(words, { padding: pad(0, 0) }),
              ],
            },
          ],
          { padding: pad(10, 40) },
        );
      // Adds the link for reading on to each language's sentence. The result must go to a text
      // block, as story does, since the link and the no-break space that holds 'Read on' together
      // are HTML. The constant type keeps it a pair and not a loose array of strings, and the kit
      // sees a string first and makes one paragraph, with the link at the end of the sentence.
      const more = (words: readonly [string, string]) =>
        [
          `${words[0]} <a href="https://www.example.com">Read&nbsp;on</a>`,
          `${words[1]} <a href="https://www.example.com">تابع القراءة</a>`,
        ] as const;
      // The picture keeps the kit's padding of 0 and so fills the width of its section, while the
      // words around it are set in. The footer has the same background as the page, so it seems to
      // stand below the lighter content and not in it.
      return [
        kit.section([
          kit.logo({ padding: pad(32, 24, 4) }),
          kit.text(['Issue 48 · six minutes', 'العدد 48 · ست دقائق'], {
            align: 'center',
            fontSize: 13,
            padding: pad(0, 24, 8),
          }),
          kit.picture('reading-corner', ['A chair under a lamp', 'كرسي تحت مصباح']),
          kit.heading(['Three good reads for your coffee', 'ثلاث قراءات مع قهوتك'], {
            level: 1,
            fontSize: 32,
            align: 'center',
            padding: pad(36, 40, 16),
          }),
        ]),
        story(
          '1',
          ['The case for slow mornings', 'دفاعًا عن الصباح البطيء'],
          more([
            'What a team won when it moved every meeting past ten.',
            'ماذا كسب فريق أجّل كل اجتماعاته إلى ما بعد العاشرة؟',
          ]),
        ),
        story(
          '2',
          ['Small teams, large tables', 'فرق صغيرة وطاولات كبيرة'],
          more([
            'Why the best ideas of a company begin at lunch.',
            'لماذا تبدأ أفضل أفكار الشركات على مائدة الغداء؟',
          ]),
        ),
        story(
          '3',
          ['A chair is a decision', 'الكرسي قرار'],
          more([
            'We sat on eleven chairs for eleven weeks, so that you need not.',
            'جلسنا على أحد عشر كرسيًا طوال أحد عشر أسبوعًا لنختار عنك.',
          ]),
        ),
        kit.section([kit.button(['All stories', 'كل المقالات'], { padding: pad(20, 40, 40) })]),
        kit.footer({ background: '#f3eee4', color: '#857b6a' }),
      ];
    },
  },
  {
    key: 'planned-maintenance',
    category: 'service',
    style: 'notice table',
    name: ['Planned maintenance', 'صيانة مجدولة'],
    description: [
      'When, for how long, and what it means for the reader.',
      'الموعد والمدة وما يعنيه ذلك للقارئ.',
    ],
    tags: ['notice', 'maintenance', 'إشعار'],
    subject: ['Saturday night: two hours of maintenance', 'ليلة السبت: ساعتان من الصيانة'],
    preheader: ['Nothing for you to do', 'لا يلزمك فعل شيء'],
    settings: {
      pageBackground: '#eef1f4',
      headingColor: '#16303f',
      textColor: '#475862',
      linkColor: '#0f6e84',
      button: {
        background: '#0f6e84',
        color: '#ffffff',
        radius: 6,
        fontSize: 15,
        padding: pad(13, 26),
      },
    },
    // The logo has a section of its own because a background covers a whole section, and the dark
    // band should begin below it. In that band the heading and the text carry light colours, since
    // the ones in settings are dark and meant for a light ground. The facts need the section
    // padding of 20, 40 and 8, as their table brings none: its 40 at the sides lines the rows up
    // with the text above and below. Three rows give two dividing lines.
    sections: (kit) => [
      kit.section([kit.logo({ align: kit.start, padding: pad(24, 40) })]),
      kit.section(
        [
          kit.heading(['Two hours of maintenance on Saturday', 'ساعتان من الصيانة ليلة السبت'], {
            level: 1,
            fontSize: 27,
            color: '#ffffff',
            padding: pad(32, 40, 6),
          }),
          kit.text(
            [
              'We move to faster machines while most of you sleep.',
              'ننتقل إلى خوادم أسرع بينما معظمكم نيام.',
            ],
            { color: '#d5ebf0', padding: pad(0, 40, 16) },
          ),
        ],
        { background: '#0f5e71' },
      ),
      kit.facts(
        [
          [
            ['When', 'الموعد'],
            ['Saturday, 14 March, 01:00 to 03:00', 'السبت 14 مارس، من 01:00 إلى 03:00'],
          ],
          [
            ['What stops', 'ما يتوقف'],
            ['The web application and the mobile application', 'تطبيق الويب وتطبيق الجوال'],
          ],
          [
            ['What goes on', 'ما يستمر'],
            ['Your public pages and all payments', 'صفحاتك العامة وجميع المدفوعات'],
          ],
        ],
        { padding: pad(20, 40, 8) },
      ),
      kit.section([
        kit.text([
          'There is nothing for you to do. We write again when all is done.',
          'لا يلزمك فعل شيء، وسنراسلك فور الانتهاء.',
        ]),
        kit.button(['Follow the status', 'تابع حالة الخدمة'], {
          align: kit.start,
          padding: pad(10, 40, 36),
        }),
      ]),
      kit.footer({ color: QUIET, background: '#f7f9fa' }),
    ],
  },
];
