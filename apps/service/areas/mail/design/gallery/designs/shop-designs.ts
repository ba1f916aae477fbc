/*
 * Holds four mail designs that put goods or an offer in front of the reader: a product grid, a
 * single launch, a care ritual and a seasonal greeting. Their data sets the bilingual texts and
 * the palette, and their sections functions assemble the body from the kit they receive. The grid
 * gets its cells from a shared function that turns a picture key, a name and a price into blocks,
 * which are then placed in columns. Two colour constants cover tones used in these palettes, while
 * the other colours are written where they are needed.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import {
  type DesignKit,
  type GalleryDesign,
  pad,
  QUIET,
  type Words,
} from '#service/areas/mail/design/gallery/design-kit.ts';

/**
 * Used for the links of the care design only. The breakfast mail in the place designs writes the
 * same value as a literal, so a change here does not reach it.
 */
const CLAY = '#a4553c';
/**
 * Carries the whole shop palette at once: headings, links, button and the delivery band. White
 * text sits on it in the button and in the band, so a replacement has to stay dark enough to read
 * against.
 */
const FOREST = '#23443a';

/**
 * Takes the kit as a parameter because it stands at module level, outside the sections functions
 * that receive one.
 */
function product(kit: DesignKit, picture: string, name: Words, price: Words): EmailBlock[] {
  // The order of the array is the order in the cell: picture, name, price. The name is also handed
  // to the picture, so the image and its heading cannot disagree. The price uses the kit's QUIET
  // colour instead of the design's text colour, so it stays the same under any palette; on a dark
  // design it would need another look.
  return [
    kit.picture(picture, name, { radius: 12 }),
    kit.heading(name, { level: 3, fontSize: 16, align: 'center', padding: pad(12, 4, 0) }),
    kit.text(price, { align: 'center', fontSize: 15, color: QUIET, padding: pad(2, 4, 4) }),
  ];
}

/**
 * None of these designs addresses the reader by name, so their texts hold no placeholders and read
 * the same for everybody. Three of the four set a contentBackground, and two of those are dark
 * with light text, so background and text colours there have to be changed as a group.
 */
export const SHOP_DESIGNS: readonly GalleryDesign[] = [
  {
    key: 'new-arrivals',
    category: 'ecommerce',
    style: 'product grid',
    name: ['New arrivals', 'وصل حديثًا'],
    description: [
      'A large picture, then four products with their prices.',
      'صورة كبيرة تليها أربعة منتجات بأسعارها.',
    ],
    tags: ['shop', 'home', 'متجر', 'أثاث'],
    subject: ['New pieces for the room you live in', 'قطع جديدة لأكثر غرفة تعيش فيها'],
    preheader: ['Soft shapes, warm colours, free delivery', 'خطوط ناعمة وألوان دافئة وتوصيل مجاني'],
    settings: {
      pageBackground: '#eef1ec',
      headingColor: FOREST,
      textColor: '#3c4a44',
      linkColor: FOREST,
      button: {
        background: FOREST,
        color: '#ffffff',
        radius: 28,
        fontSize: 16,
        padding: pad(14, 32),
      },
    },
    // The four products are two rows of two columns, each row adding up to 50 + 50. Only the
    // second row has a third padding value, 32, which sets the grid off from the band below; a
    // further row would have to take it over. The band overrides the text colour with white,
    // because the dark text colour from settings would hardly show on the same dark green.
    // Delivery is free from SAR 300: the lamp at 340 qualifies alone, while the vases and the
    // plant do so only together, 210 + 145 = 355.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(28, 24, 10) }),
        kit.menu([
          ['Living room', 'غرفة المعيشة'],
          ['Lighting', 'الإضاءة'],
          ['Plants', 'النباتات'],
        ]),
        kit.picture('living-room', ['A sofa, a lamp and a plant', 'كنبة ومصباح ونبتة']),
        kit.heading(['The new season is soft', 'موسم جديد عنوانه النعومة'], {
          level: 1,
          fontSize: 34,
          align: 'center',
          padding: pad(36, 40, 8),
        }),
        kit.text(
          [
            'Rounded sofas, warm light and a little green. Forty new pieces are in the shop today.',
            'كنب بحواف مستديرة وإضاءة دافئة ولمسة خضراء. أربعون قطعة جديدة في المتجر اليوم.',
          ],
          { align: 'center' },
        ),
        kit.button(['See what is new', 'تصفّح الجديد']),
      ]),
      kit.columns(
        [
          {
            width: 50,
            padding: pad(8, 8),
            blocks: product(
              kit,
              'product-armchair',
              ['Rounded armchair', 'كرسي مستدير'],
              ['SAR 1,290', '1,290 ر.س'],
            ),
          },
          {
            width: 50,
            padding: pad(8, 8),
            blocks: product(
              kit,
              'product-lamp',
              ['Clay lamp', 'مصباح بلون الطين'],
              ['SAR 340', '340 ر.س'],
            ),
          },
        ],
        { padding: pad(0, 32) },
      ),
      kit.columns(
        [
          {
            width: 50,
            padding: pad(8, 8),
            blocks: product(
              kit,
              'product-vases',
              ['Three vases', 'ثلاث مزهريات'],
              ['SAR 210', '210 ر.س'],
            ),
          },
          {
            width: 50,
            padding: pad(8, 8),
            blocks: product(
              kit,
              'product-plant',
              ['Potted greenery', 'نبتة في أصيص'],
              ['SAR 145', '145 ر.س'],
            ),
          },
        ],
        { padding: pad(0, 32, 32) },
      ),
      kit.section(
        [
          kit.text(
            [
              '<strong>Free delivery</strong> from SAR 300, and thirty days to change your mind.',
              '<strong>توصيل مجاني</strong> للطلبات من 300 ر.س، وثلاثون يومًا لتغيير رأيك.',
            ],
            { align: 'center', color: '#ffffff', padding: pad(22, 40, 10) },
          ),
        ],
        { background: FOREST },
      ),
      kit.footer(),
    ],
  },
  {
    key: 'one-new-thing',
    category: 'product_launch',
    style: 'hero',
    name: ['One new thing', 'منتج واحد جديد'],
    description: [
      'A single product on a dark stage, with three reasons for it.',
      'منتج واحد على خلفية داكنة وثلاثة أسباب لاقتنائه.',
    ],
    tags: ['launch', 'dark', 'إطلاق'],
    subject: ['It is here', 'وصل أخيرًا'],
    preheader: ['Three years of work, one lamp', 'ثلاث سنوات من العمل في مصباح واحد'],
    settings: {
      pageBackground: '#0c1d23',
      contentBackground: '#17323a',
      headingColor: '#ffffff',
      textColor: '#c6d6da',
      linkColor: '#f0a58c',
      button: {
        background: '#e08468',
        color: '#17120f',
        radius: 6,
        fontSize: 17,
        padding: pad(16, 36),
      },
    },
    // The heading stands above the picture here, unlike in the other designs of this list, so the
    // promise is read before the lamp is seen. At 42 it would break into many lines on a narrow
    // screen, which is why it has a mobile size of 32. The points take the same salmon colour as
    // the links, repeated as a literal, while the button has its own deeper shade with dark text.
    // The footer needs both of its colours set, since it lies on a background darker than the
    // content.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(32, 24, 20) }),
        kit.heading(['Light that sits with you', 'ضوء يجالسك'], {
          level: 1,
          fontSize: 42,
          lineHeight: 1.15,
          align: 'center',
          padding: pad(8, 32, 8),
          mobile: { fontSize: 32 },
        }),
        kit.text(['Meet Kubba, our first lamp.', 'تعرّف على «قُبّة»، أول مصباح من تصميمنا.'], {
          align: 'center',
          fontSize: 18,
        }),
        kit.picture('new-lamp', ['A clay-coloured lamp', 'مصباح بلون الطين']),
        kit.button(['Order the first series', 'اطلب من الدفعة الأولى'], {
          padding: pad(32, 40, 24),
        }),
      ]),
      kit.points(
        [
          [
            ['Warm', 'دافئ'],
            ['The colour of late afternoon', 'بلون شمس العصر'],
          ],
          [
            ['Quiet', 'هادئ'],
            ['Dims with one touch', 'يخفت بلمسة واحدة'],
          ],
          [
            ['Lasting', 'يدوم'],
            ['Ten years of guarantee', 'ضمان عشر سنوات'],
          ],
        ],
        { padding: pad(16, 20, 24), color: '#f0a58c' },
      ),
      kit.footer({ color: '#8fa5ab', background: '#10262d' }),
    ],
  },
  {
    key: 'quiet-ritual',
    category: 'beauty_fashion',
    style: 'editorial gallery',
    name: ['Quiet ritual', 'طقوس هادئة'],
    description: [
      'An airy page in soft colours, with three steps and one button.',
      'صفحة رحبة بألوان ناعمة، فيها ثلاث خطوات وزر واحد.',
    ],
    tags: ['care', 'soft', 'عناية', 'جمال'],
    subject: ['Ten minutes that belong to you', 'عشر دقائق لك وحدك'],
    preheader: ['A small ritual for the evening', 'طقس بسيط لنهاية اليوم'],
    settings: {
      pageBackground: '#f8eeea',
      contentBackground: '#fffaf8',
      headingColor: '#6d3a35',
      textColor: '#6a5551',
      linkColor: CLAY,
      fontFamily: 'Georgia, serif',
      button: {
        background: '#6d3a35',
        color: '#fff6f2',
        radius: 0,
        fontSize: 15,
        padding: pad(15, 36),
      },
    },
    // The step numbers are part of the titles, as in '1. Cleanse', so the order of the rows and
    // the numbering have to be kept in line by hand in both languages. The heading is set to
    // normal weight and the button to a radius of 0, which together with the serif font give the
    // page its printed look; changing one alone would look out of place. The button needs a new
    // section because the points are a part of their own and end the first one.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(36, 24, 28) }),
        kit.picture('dressing-table', [
          'A mirror, vases and an orchid',
          'مرآة ومزهريات وزهرة أوركيد',
        ]),
        kit.heading(['Ten minutes\nthat belong to you', 'عشر دقائق\nلك وحدك'], {
          level: 1,
          fontSize: 36,
          fontWeight: 'normal',
          lineHeight: 1.25,
          align: 'center',
          padding: pad(44, 40, 12),
        }),
        kit.text(
          [
            'Put the phone away, open the window, and let the day leave your face.',
            'ضع هاتفك جانبًا، وافتح النافذة، ودع ملامحك ترتاح من تعب النهار.',
          ],
          { align: 'center', padding: pad(4, 64) },
        ),
      ]),
      kit.points(
        [
          [
            ['1. Cleanse', '1. نظّف'],
            ['Warm water and a drop of oil', 'ماء دافئ وقطرة زيت'],
          ],
          [
            ['2. Rest', '2. استرخِ'],
            ['The mask does the work', 'ودع القناع يعمل'],
          ],
          [
            ['3. Nourish', '3. غذِّ'],
            ['Cream, from the chin upwards', 'كريم من الذقن إلى الأعلى'],
          ],
        ],
        { padding: pad(16, 24) },
      ),
      kit.section([
        kit.button(['Discover the set', 'اكتشف المجموعة'], { padding: pad(16, 40, 44) }),
      ]),
      kit.footer({ background: '#f4ddd6', color: '#85615a' }),
    ],
  },
  {
    key: 'lantern-nights',
    category: 'seasonal',
    style: 'hero',
    name: ['Lantern nights', 'ليالي الفوانيس'],
    description: [
      'A greeting for Ramadan with an offer and its code.',
      'تهنئة بشهر رمضان مع عرض ورمز خصم.',
    ],
    tags: ['ramadan', 'night', 'رمضان', 'عروض'],
    subject: ['Ramadan Kareem from all of us', 'رمضان كريم من فريقنا'],
    preheader: ['And a small gift for your table', 'ومعه هدية صغيرة لمائدتك'],
    settings: {
      pageBackground: '#071a1c',
      contentBackground: '#0d2a2d',
      headingColor: '#f1d28a',
      textColor: '#d5e2df',
      linkColor: '#f1d28a',
      button: {
        background: '#f1d28a',
        color: '#0d2a2d',
        radius: 28,
        fontSize: 16,
        padding: pad(14, 34),
      },
    },
    // The offer is a heading whose box draws a dashed frame, so it looks like a coupon without
    // needing an image. The frame repeats the heading colour as a literal and has to follow it if
    // the gold changes. The code LANTERN stays in Latin letters in the Arabic text as well,
    // because the reader has to enter it exactly as it is. Both the 20% and the code are mere
    // wording here and create no discount, so they have to match what the shop accepts before the
    // mail goes out.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(30, 24, 24) }),
        kit.picture('night-lanterns', ['Lanterns under the moon', 'فوانيس تحت ضوء القمر']),
        kit.heading(['Ramadan Kareem', 'رمضان كريم'], {
          level: 1,
          fontSize: 42,
          align: 'center',
          padding: pad(36, 32, 8),
        }),
        kit.text(
          [
            'May your evenings be long, your table full and your house loud with family.',
            'نتمنى لك أمسيات طويلة ومائدة عامرة وبيتًا يضج بالأحبة.',
          ],
          { align: 'center', fontSize: 17 },
        ),
        kit.heading(['20% off with LANTERN', 'خصم 20% بالرمز LANTERN'], {
          level: 3,
          align: 'center',
          padding: pad(18, 24),
          box: {
            margin: pad(20, 56, 8),
            radius: 12,
            border: { width: 1, color: '#f1d28a', style: 'dashed' },
          },
        }),
        kit.button(['Choose a gift', 'اختر هديتك'], { padding: pad(20, 40, 40) }),
      ]),
      kit.footer({ color: '#8fb0ab' }),
    ],
  },
];
