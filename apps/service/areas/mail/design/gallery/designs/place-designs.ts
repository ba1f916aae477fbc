/*
 * Holds four mail designs that sell or announce a place: homes, a breakfast table, journeys and an
 * evening event. As data they carry bilingual texts and colours, and their sections functions turn
 * a given kit into the ordered parts of the mail. Where a layout repeats within one mail, a small
 * local function builds it from a picture key and word pairs, so the repeated parts cannot drift
 * apart. Those helpers use the kit of the running call and keep no state between calls.
 */
import {
  type GalleryDesign,
  pad,
  type Words,
} from '#service/areas/mail/design/gallery/design-kit.ts';

/**
 * Dates, prices and room counts are literals, often repeated between subject, preheader and body,
 * so a changed fact has to be followed through the whole entry and through both languages.
 * Settings differ in how much they fix: two of the designs set their own contentBackground and one
 * also a fontFamily, while the others leave those fields out. Colours handed to single blocks,
 * such as the footer background, are separate literals and do not follow a change in settings.
 */
export const PLACE_DESIGNS: readonly GalleryDesign[] = [
  {
    key: 'home-with-a-view',
    category: 'real_estate',
    style: 'listing spotlight',
    name: ['Home with a view', 'بيت بإطلالة'],
    description: [
      'One home in the spotlight with its facts, and two more below.',
      'بيت في الواجهة بتفاصيله، واثنان آخران أسفله.',
    ],
    tags: ['property', 'listing', 'عقار', 'شقق'],
    subject: ['The sea, from your own sofa', 'البحر من كنبة بيتك'],
    preheader: [
      'Three bedrooms in Palm Bay, viewings this week',
      'ثلاث غرف نوم في خليج النخيل، والمعاينة هذا الأسبوع',
    ],
    settings: {
      pageBackground: '#e8efee',
      headingColor: '#153c46',
      textColor: '#45575c',
      linkColor: '#1b7a83',
      button: {
        background: '#1b7a83',
        color: '#ffffff',
        radius: 8,
        fontSize: 16,
        padding: pad(14, 30),
      },
    },
    // This needs a function body because the card helper has to exist before the array is built.
    // Declaring the helper inside lets it use this call's kit without passing it along.
    sections: (kit) => {
      // Returns a column description, not a finished block, so the result only has a use inside
      // kit.columns. The width of 50 counts on exactly two cards in the row, 50 + 50 = 100; a
      // third card would need new widths for all of them. The name serves twice, as the words that
      // go with the picture and as the heading under it, which keeps the two in step. For the
      // villa, the price argument carries the room count as well: "4 bedrooms · SAR 3.2 m".
      const home = (picture: string, name: Words, price: Words) => ({
        width: 50,
        padding: pad(8, 8),
        blocks: [
          kit.picture(picture, name, { radius: 10 }),
          kit.heading(name, { level: 3, fontSize: 16, padding: pad(10, 4, 0) }),
          kit.text(price, { fontSize: 14, padding: pad(2, 4, 0) }),
        ],
      });
      // The spotlight home comes first with its facts and the button, and the divider then
      // separates it from the two smaller offers, so the button clearly belongs to the first home.
      // The figures in the points have to agree with the preheader, which also says three
      // bedrooms. Units and currency are part of the text because they differ by language, as in
      // '184 m²' against '184 م²'. The picture keys 'lagoon' and 'jacaranda' are also used by the
      // travel design below, so replacing either image affects both mails.
      return [
        kit.section([
          kit.logo(),
          kit.picture('home-with-a-view', [
            'A living room above the sea',
            'غرفة معيشة تطل على البحر',
          ]),
          kit.heading(['The sea, from your own sofa', 'البحر من كنبة بيتك'], {
            level: 1,
            fontSize: 32,
            padding: pad(32, 40, 4),
          }),
          kit.text([
            'Palm Bay, seventh floor. The windows reach from wall to wall, and the evening sun comes in.',
            'خليج النخيل، الطابق السابع. نوافذ بعرض الجدار تدخل منها شمس المساء.',
          ]),
        ]),
        kit.points(
          [
            [
              ['3', '3'],
              ['bedrooms', 'غرف نوم'],
            ],
            [
              ['184 m²', '184 م²'],
              ['living space', 'المساحة'],
            ],
            [
              ['SAR 1.9 m', '1.9 مليون ر.س'],
              ['price', 'السعر'],
            ],
          ],
          { background: '#f1f7f6', padding: pad(12, 20, 4) },
        ),
        kit.section([
          kit.button(['Book a viewing', 'احجز معاينة'], { padding: pad(28, 40, 28) }),
          kit.divider({ padding: pad(0) }),
        ]),
        kit.columns(
          [
            home(
              'lagoon',
              ['Villa on the lagoon', 'فيلا على البحيرة'],
              ['4 bedrooms · SAR 3.2 m', '4 غرف نوم · 3.2 مليون ر.س'],
            ),
            home(
              'jacaranda',
              ['House in the garden quarter', 'بيت في حي الحدائق'],
              ['3 bedrooms · SAR 1.4 m', '3 غرف نوم · 1.4 مليون ر.س'],
            ),
          ],
          { padding: pad(20, 32, 24) },
        ),
        kit.footer({ background: '#f1f7f6' }),
      ];
    },
  },
  {
    key: 'long-breakfast',
    category: 'hospitality',
    style: 'menu table',
    name: ['The long breakfast', 'فطور على مهل'],
    description: [
      'A warm invitation with a short menu and the opening hours.',
      'دعوة دافئة مع قائمة قصيرة ومواعيد العمل.',
    ],
    tags: ['restaurant', 'café', 'مطعم', 'مقهى'],
    subject: ['Friday breakfast takes its time', 'فطور الجمعة لا يعرف العجلة'],
    preheader: ['Fresh bread until noon, coffee without end', 'خبز طازج حتى الظهر وقهوة بلا حدود'],
    settings: {
      pageBackground: '#f4e4d3',
      contentBackground: '#fffaf3',
      headingColor: '#6b3322',
      textColor: '#6a5446',
      linkColor: '#a4553c',
      fontFamily: 'Georgia, serif',
      button: {
        background: '#a4553c',
        color: '#ffffff',
        radius: 28,
        fontSize: 16,
        padding: pad(14, 34),
      },
    },
    // The colours are tuned as a set: a cream contentBackground on a darker page, with the footer
    // getting its own background and text colour. The serif typeface comes from settings, so no
    // block here names a font.
    sections: (kit) => {
      // The line break inside the heading is placed separately in each language, since the phrases
      // split at different points. The price rows pair a dish with a bare number and no currency,
      // and the number is given twice because the Arabic side needs a value even when it is the
      // same. The wide side padding of 72 keeps the short rows close together, so dish and price
      // are easy to match by eye. The hours appear as words above and as "8:00 to 12:00" below the
      // button, and the preheader says "until noon", so new hours touch all three.
      return [
        kit.section([
          kit.logo(),
          kit.picture('coffee-table', ['Coffee, tea and cake', 'قهوة وشاي وكعك']),
          kit.heading(['Friday breakfast\ntakes its time', 'فطور الجمعة\nلا يعرف العجلة'], {
            level: 1,
            fontSize: 34,
            align: 'center',
            padding: pad(36, 40, 8),
          }),
          kit.text(
            [
              'From eight until noon the table is yours, and the coffee keeps coming.',
              'من الثامنة حتى الظهر الطاولة لك، والقهوة لا تنقطع.',
            ],
            { align: 'center', padding: pad(4, 56, 8) },
          ),
          kit.spacer(8),
        ]),
        kit.prices(
          [
            [
              ['Date bread with cardamom butter', 'خبز التمر بزبدة الهيل'],
              ['24', '24'],
            ],
            [
              ['Eggs in tomato and herbs', 'بيض بالطماطم والأعشاب'],
              ['32', '32'],
            ],
            [
              ['Rose cake with pistachio', 'كعكة الورد بالفستق'],
              ['28', '28'],
            ],
          ],
          { padding: pad(0, 72) },
        ),
        kit.section([
          kit.button(['Reserve a table', 'احجز طاولتك'], { padding: pad(24, 40, 12) }),
          kit.text(['Every Friday, 8:00 to 12:00', 'كل جمعة من 8:00 إلى 12:00'], {
            align: 'center',
            fontSize: 14,
            padding: pad(0, 40, 24),
          }),
        ]),
        kit.footer({ background: '#f8ecdc', color: '#8a7060' }),
      ];
    },
  },
  {
    key: 'three-escapes',
    category: 'travel',
    style: 'destination cards',
    name: ['Three escapes', 'ثلاث وجهات'],
    description: [
      'A wide landscape and three journeys with nights and prices.',
      'منظر رحب وثلاث رحلات بلياليها وأسعارها.',
    ],
    tags: ['journeys', 'holiday', 'سفر', 'إجازة'],
    subject: ['Three places that are quiet in spring', 'ثلاثة أماكن يحلو هدوؤها في الربيع'],
    preheader: ['A valley, a lagoon and a mountain', 'وادٍ وبحيرة وجبل'],
    settings: {
      pageBackground: '#fbf0de',
      headingColor: '#5b3716',
      textColor: '#62574a',
      linkColor: '#c0702a',
      button: {
        background: '#c0702a',
        color: '#ffffff',
        radius: 8,
        fontSize: 16,
        padding: pad(14, 30),
      },
    },
    // Here the helper yields a complete row for each journey, unlike the home card above, which
    // yields only one column. The results can therefore stand directly in the returned array,
    // between ordinary sections.
    sections: (kit) => {
      // The picture column takes 45 and the text column 55, which together fill the row, so
      // changing one width means changing the other. The crop gives the pictures one height of
      // 150, which keeps the rows even when the source images differ in shape. The text block
      // receives a list of two pairs, the description and then the price, instead of the single
      // pair used in most places. The price is wrapped in strong tags for each language, so ['from
      // SAR 1,850', 'من 1,850 ر.س'] arrives as two bold strings.
      const journey = (picture: string, name: Words, words: Words, price: Words) =>
        kit.columns(
          [
            {
              width: 45,
              padding: pad(0, 8),
              blocks: [
                kit.picture(picture, name, { radius: 12, crop: { height: 150, focus: 'center' } }),
              ],
            },
            {
              width: 55,
              valign: 'middle',
              padding: pad(0, 8),
              blocks: [
                kit.heading(name, { fontSize: 20, padding: pad(6, 8, 2) }),
                kit.text(
                  [words, [`<strong>${price[0]}</strong>`, `<strong>${price[1]}</strong>`]],
                  { fontSize: 14, padding: pad(0, 8) },
                ),
              ],
            },
          ],
          { padding: pad(12, 32, 8) },
        );
      // The journeys follow the order announced in the preheader, a valley, a lagoon and a
      // mountain, so reordering the calls means rewording that line. The number three is also
      // fixed in the name, the subject and the introduction, and a fourth journey would make them
      // untrue. One button after the rows serves the three journeys together, which is why the
      // helper adds none of its own.
      return [
        kit.section([
          kit.logo(),
          kit.picture('oasis', ['Palm trees around an oasis', 'نخيل حول واحة']),
          kit.heading(['Go where it is quiet', 'سافر إلى حيث الهدوء'], {
            level: 1,
            fontSize: 36,
            align: 'center',
            padding: pad(36, 32, 6),
          }),
          kit.text(
            [
              'Three places that are at their best before summer, with everything arranged.',
              'ثلاث وجهات في أجمل أوقاتها قبل الصيف، وكل شيء مرتّب من أجلك.',
            ],
            { align: 'center', padding: pad(4, 56, 12) },
          ),
        ]),
        journey(
          'jacaranda',
          ['The valley', 'الوادي'],
          [
            'Three nights between trees in bloom, with a guide for the hills.',
            'ثلاث ليالٍ بين أشجار مزهرة مع مرشد للتلال.',
          ],
          ['from SAR 1,850', 'من 1,850 ر.س'],
        ),
        journey(
          'lagoon',
          ['The lagoon', 'البحيرة'],
          [
            'Four nights by the water, breakfast on the sand.',
            'أربع ليالٍ على الماء، والفطور على الرمل.',
          ],
          ['from SAR 2,400', 'من 2,400 ر.س'],
        ),
        journey(
          'mountains',
          ['The mountain', 'الجبل'],
          [
            'Two nights above the clouds, with a fire in the evening.',
            'ليلتان فوق الغيوم ونار للسمر مساءً.',
          ],
          ['from SAR 1,200', 'من 1,200 ر.س'],
        ),
        kit.section([
          kit.button(['Choose your dates', 'اختر مواعيدك'], { padding: pad(24, 40, 36) }),
        ]),
        kit.footer({ background: '#fdf7ec' }),
      ];
    },
  },
  {
    key: 'evening-summit',
    category: 'events',
    style: 'agenda',
    name: ['Evening summit', 'ملتقى المساء'],
    description: [
      'An invitation on a dark sky, with place, time and programme.',
      'دعوة على خلفية سماء داكنة، فيها المكان والزمان والبرنامج.',
    ],
    tags: ['invitation', 'conference', 'دعوة', 'مؤتمر'],
    subject: ['You are invited: an evening on what comes next', 'دعوة: أمسية عمّا هو قادم'],
    preheader: ['26 March, 18:30, the Copper Hall', '26 مارس، 18:30، قاعة النحاس'],
    settings: {
      pageBackground: '#131110',
      contentBackground: '#1d1917',
      headingColor: '#fbe9dc',
      textColor: '#c9b8ac',
      linkColor: '#e89a63',
      button: {
        background: '#e89a63',
        color: '#1d1410',
        radius: 6,
        fontSize: 16,
        padding: pad(15, 34),
      },
    },
    // The colours depend on a dark ground: light headings and text come from settings, and the
    // points get a slightly lighter panel with the accent colour repeated as a literal. The start
    // time of 18:30 stands in the preheader, in the points and on the first programme line, while
    // 18:00 is only when the doors open, so moving the evening means shifting both times and the
    // later programme entries. The weekday is typed in and not worked out from the date, so
    // "Thursday" has to be checked whenever "26 March" changes. The programme times are bold
    // markup inside the list texts, in chronological order by hand.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(30, 24, 22) }),
        kit.picture('copper-dusk', ['The sun goes down behind dunes', 'غروب خلف الكثبان']),
        kit.heading(['An evening on\nwhat comes next', 'أمسية عمّا\nهو قادم'], {
          level: 1,
          fontSize: 38,
          lineHeight: 1.2,
          align: 'center',
          padding: pad(36, 32, 10),
        }),
        kit.text(
          [
            'Dear {{ first_name | guest }}, four short talks, one long table, and people you will want to meet.',
            'مرحبًا {{ first_name | بك }}، أربع كلمات قصيرة ومائدة طويلة وأشخاص يسرّك لقاؤهم.',
          ],
          { align: 'center', padding: pad(4, 56, 8) },
        ),
      ]),
      kit.points(
        [
          [
            ['26 March', '26 مارس'],
            ['Thursday', 'الخميس'],
          ],
          [
            ['18:30', '18:30'],
            ['doors open at 18:00', 'تُفتح الأبواب 18:00'],
          ],
          [
            ['Copper Hall', 'قاعة النحاس'],
            ['12 Harbour Road', '12 طريق الميناء'],
          ],
        ],
        { color: '#e89a63', background: '#272120', padding: pad(16, 20, 8) },
      ),
      kit.section([
        kit.heading(['The programme', 'البرنامج'], { level: 3, padding: pad(28, 56, 4) }),
        kit.list(
          [
            [
              '<strong>18:30</strong> Work without offices',
              '<strong>18:30</strong> العمل بلا مكاتب',
            ],
            [
              '<strong>19:10</strong> What machines should not decide',
              '<strong>19:10</strong> ما لا ينبغي للآلة أن تقرّره',
            ],
            [
              '<strong>20:00</strong> Dinner at the long table',
              '<strong>20:00</strong> العشاء على المائدة الطويلة',
            ],
          ],
          { padding: pad(4, 56) },
        ),
        kit.button(['Save my seat', 'احجز مقعدي'], { padding: pad(20, 40, 40) }),
      ]),
      kit.footer({ color: '#93837a' }),
    ],
  },
];
