/*
 * Holds three ready-made mails with their words in English and Arabic: an order receipt, a
 * password link and an appointment. Listing the gallery reads only the plain fields of an entry,
 * while taking a copy calls its sections function with a kit bound to one language. That function
 * returns the rows of the mail from top to bottom, and the tags in double braces stay in the text
 * until the mail is filled. Each tag used here needs a value in the examples of gallery.ts or from
 * the mail's company, or the gallery test reports it as missing.
 */
import {
  type GalleryDesign,
  pad,
  QUIET,
  type Words,
} from '#service/areas/mail/design/gallery/design-kit.ts';

/**
 * Shared by all three designs, so a change here reaches each of them. The appointment design
 * spreads it and swaps the button's background and the link colour. No font is named, so
 * galleryCopy falls back to the usual mail font, or to its Tahoma stack for Arabic.
 */
const PLAIN = {
  pageBackground: '#f1f3f6',
  headingColor: '#1c2430',
  textColor: '#4b5462',
  linkColor: '#2758c4',
  button: {
    background: '#1c2430',
    color: '#ffffff',
    radius: 8,
    fontSize: 16,
    padding: pad(14, 30),
  },
};

/** Their tags are filled by whoever sends them. */
export const TRANSACTIONAL_DESIGNS: readonly GalleryDesign[] = [
  {
    key: 'order-confirmed',
    category: 'transactional',
    kind: 'transactional',
    style: 'order receipt',
    name: ['Order confirmed', 'تأكيد الطلب'],
    description: [
      'What was ordered, what it costs and when it arrives.',
      'ما طُلب وتكلفته وموعد وصوله.',
    ],
    tags: ['receipt', 'shop', 'فاتورة', 'متجر'],
    subject: ['Your order {{ order_number }} is confirmed', 'تم تأكيد طلبك {{ order_number }}'],
    preheader: ['We write again when it leaves', 'سنراسلك عند شحنه'],
    settings: PLAIN,
    // A function rather than a fixed list, because the language and its starting side are known
    // only when a copy is taken. It runs again for each copy, so two copies share no section
    // objects built here.
    sections: (kit) => {
      // One ordered item as a row of picture, name with note, and price; the widths 20, 55 and 25
      // add up to 100. The price stands on the side opposite the start, so with a start of left it
      // goes right, and otherwise left. On phones it returns to the starting side, in line with
      // the name and note. The item's name also serves as the words for its picture.
      const line = (picture: string, name: Words, note: Words, price: Words) =>
        kit.columns(
          [
            {
              width: 20,
              blocks: [kit.picture(picture, name, { radius: 8, width: 84, align: kit.start })],
            },
            {
              width: 55,
              valign: 'middle',
              blocks: [
                kit.heading(name, {
                  level: 3,
                  fontSize: 16,
                  padding: pad(0, 12),
                  mobile: { padding: pad(8, 0, 0) },
                }),
                kit.text(note, {
                  fontSize: 14,
                  color: QUIET,
                  padding: pad(0, 12),
                  mobile: { padding: pad(0, 0) },
                }),
              ],
            },
            {
              width: 25,
              valign: 'middle',
              blocks: [
                kit.text(price, {
                  align: kit.start === 'left' ? 'right' : 'left',
                  mobile: { align: kit.start, padding: pad(0, 0) },
                  padding: pad(0, 0),
                }),
              ],
            },
          ],
          { padding: pad(10, 40) },
        );
      // The two item rows stand between sections as rows of their own, so their order here is
      // their order in the mail. Their prices are fixed text while tax and total are tags. The
      // example total in gallery.ts fits them, 1,290 + 210 = 1,500, so whoever changes a price or
      // adds an item changes that example too.
      return [
        kit.section([
          kit.logo({ align: kit.start, padding: pad(28, 40, 12) }),
          kit.heading(['Thank you, {{ first_name }}', 'شكرًا {{ first_name }}'], {
            level: 1,
            fontSize: 30,
            padding: pad(12, 40, 4),
          }),
          kit.text([
            'Your order <strong>{{ order_number }}</strong> is confirmed and arrives on <strong>{{ delivery_date }}</strong>.',
            'تم تأكيد طلبك <strong>{{ order_number }}</strong> وسيصلك في <strong>{{ delivery_date }}</strong>.',
          ]),
          kit.button(['Follow the delivery', 'تتبّع الشحنة'], {
            url: '{{ tracking_url }}',
            align: kit.start,
            padding: pad(4, 40, 24),
          }),
          kit.divider({ padding: pad(0, 40, 8) }),
        ]),
        line(
          'product-armchair',
          ['Rounded armchair', 'كرسي مستدير'],
          ['One piece', 'قطعة واحدة'],
          ['SAR 1,290', '1,290 ر.س'],
        ),
        line(
          'product-vases',
          ['Three vases', 'ثلاث مزهريات'],
          ['One set', 'طقم واحد'],
          ['SAR 210', '210 ر.س'],
        ),
        kit.facts(
          [
            [
              ['Delivery', 'التوصيل'],
              ['Free', 'مجاني'],
            ],
            [
              ['VAT', 'ضريبة القيمة المضافة'],
              ['{{ order_tax }}', '{{ order_tax }}'],
            ],
            [
              ['Total', 'الإجمالي'],
              ['{{ order_total }}', '{{ order_total }}'],
            ],
          ],
          { padding: pad(20, 40, 28) },
        ),
        kit.address(),
      ];
    },
  },
  {
    key: 'new-password',
    category: 'transactional',
    kind: 'transactional',
    style: 'plain',
    name: ['New password', 'كلمة مرور جديدة'],
    description: [
      'One link, how long it lasts, and what to do if nobody asked.',
      'رابط واحد ومدة صلاحيته وما العمل إن لم تطلبه.',
    ],
    tags: ['account', 'security', 'حساب', 'أمان'],
    subject: ['Choose a new password', 'اختر كلمة مرور جديدة'],
    preheader: ['The link works for one hour', 'الرابط صالح لساعة واحدة'],
    settings: PLAIN,
    // The hour is plain text and not a tag: it stands in the preheader and in the first paragraph,
    // in both languages, and all four must agree with how long the sender's link really lasts.
    // Like the other transactional designs it must contain no unsubscribe link, which the gallery
    // test checks.
    sections: (kit) => [
      kit.section([
        kit.logo({ padding: pad(36, 40, 8) }),
        kit.heading(['Choose a new password', 'اختر كلمة مرور جديدة'], {
          level: 1,
          fontSize: 28,
          align: 'center',
          padding: pad(16, 40, 6),
        }),
        kit.text(
          [
            'Hello {{ first_name }}, with this button you set a new one. It works for one hour.',
            'مرحبًا {{ first_name }}، اضغط الزر لتعيين كلمة مرور جديدة. الرابط صالح لساعة واحدة.',
          ],
          { align: 'center', padding: pad(4, 64, 0) },
        ),
        kit.button(['Set a new password', 'تعيين كلمة المرور'], {
          url: '{{ reset_url }}',
          padding: pad(12, 40, 28),
        }),
        kit.divider({ padding: pad(0, 64, 8) }),
        kit.text(
          [
            'You did not ask for it? Then nothing changes, and you can delete this mail.',
            'لم تطلب ذلك؟ لن يتغيّر شيء، ويمكنك حذف هذه الرسالة.',
          ],
          { align: 'center', fontSize: 13, color: QUIET, padding: pad(8, 64, 20) },
        ),
      ]),
      kit.address(),
    ],
  },
  {
    key: 'see-you-soon',
    category: 'transactional',
    kind: 'transactional',
    style: 'table',
    name: ['See you soon', 'نراك قريبًا'],
    description: [
      'A confirmed appointment with place, time and a way to move it.',
      'تأكيد موعد بمكانه وزمانه وطريقة تغييره.',
    ],
    tags: ['appointment', 'booking', 'موعد', 'حجز'],
    subject: ['Your appointment on {{ appointment_date }}', 'موعدك في {{ appointment_date }}'],
    preheader: ['Everything you need for the day', 'كل ما تحتاجه ليومك'],
    settings: {
      ...PLAIN,
      button: { ...PLAIN.button, background: '#2f6b5b' },
      linkColor: '#2f6b5b',
    },
    // The facts table is a row of its own, so the content is split into a section above it and one
    // below it for the button. The picture has a crop but no width, so it fills the room it has
    // and is cut to 220 pixels high around its centre. In Arabic the address sits in a span with
    // automatic direction, because an address in Latin letters would otherwise be ordered from
    // right to left with its numbers and commas misplaced.
    sections: (kit) => [
      kit.section([
        kit.logo(),
        kit.picture('front-desk', ['Our front desk', 'مكتب الاستقبال لدينا'], {
          crop: { height: 220, focus: 'center' },
        }),
        kit.heading(['See you soon, {{ first_name }}', 'نراك قريبًا يا {{ first_name }}'], {
          level: 1,
          fontSize: 30,
          padding: pad(32, 40, 4),
        }),
      ]),
      kit.facts(
        [
          [
            ['When', 'الموعد'],
            [
              '{{ appointment_date }}, {{ appointment_time }}',
              '{{ appointment_date }}، {{ appointment_time }}',
            ],
          ],
          [
            ['With', 'مع'],
            ['{{ host_name }}', '{{ host_name }}'],
          ],
          [
            ['Where', 'المكان'],
            ['{{ company_address }}', '<span dir="auto">{{ company_address }}</span>'],
          ],
        ],
        { padding: pad(8, 40, 12) },
      ),
      kit.section([
        kit.button(['Change the appointment', 'غيّر الموعد'], {
          url: '{{ change_url }}',
          align: kit.start,
          padding: pad(12, 40, 36),
        }),
      ]),
      kit.address(),
    ],
  },
];
