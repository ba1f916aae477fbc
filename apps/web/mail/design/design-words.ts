/** What the design's own rules and records say; the editor's texts are put on top of them. */
export const DESIGN_WORDS = {
  bLayout1: ['1 column', 'عمود واحد'],
  bLayout2: ['2 columns 50/50', 'عمودان 50/50'],
  bLayout2a: ['2 columns 30/70', 'عمودان 30/70'],
  bLayout2b: ['2 columns 70/30', 'عمودان 70/30'],
  bLayout3: ['3 columns', '3 أعمدة'],
  bLayout4: ['4 columns', '4 أعمدة'],
  bDefaultHeading: ['Your heading', 'عنوانك هنا'],
  bDefaultParagraph: ['Write your message here.', 'اكتب رسالتك هنا.'],
  bDefaultButton: ['Learn more', 'اعرف المزيد'],
  bDefaultUnsubscribe: ['Unsubscribe', 'إلغاء الاشتراك'],
  stProtectedRefused: [
    'The compliance footer (postal address and unsubscribe link) of a marketing template cannot be deleted or hidden on any device.',
    'لا يمكن حذف التذييل الإلزامي في القوالب التسويقية (العنوان البريدي ورابط إلغاء الاشتراك) ولا إخفاؤه على أي جهاز.',
  ],
  stLimitReached: [
    'The limit was reached (80 sections, 60 blocks per column); the design is unchanged.',
    'بلغت الحد الأقصى (80 قسمًا و60 كتلة في العمود)، ولم يتغيّر التصميم.',
  ],
  stDropRefused: [
    'That drop was not possible; the design is unchanged.',
    'تعذّر الإفلات في هذا الموضع، ولم يتغيّر التصميم.',
  ],
} as const;
