/*
 * Holds the wording of the finance screens in English and Arabic and gives access to it. The
 * finance words are merged over the shared ones into a single table, and where both define a key
 * the finance wording wins because it is spread last. Components read the table through
 * `useFinanceText`, failures are worded by `financeErrorMessage`, and `financeStatusKey` turns a
 * stored status into a key that the first of these can display. Since all three work on the same
 * table, a new entry in `WORDS` is available to each of them without further registration.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';

/**
 * Each entry is an English and Arabic pair, in that order. Placeholders such as `{n}` or `{date}`
 * must have the same name in both. Arabic counts stand after a colon, which avoids inflecting the
 * noun: that is why `daysLate` and `daysLate_one` differ only in English. Status adjectives agree
 * in gender with their noun: `st_paid` is feminine, `st_approved` masculine, so check the wording
 * before using a status for another kind of record. The 500 in `truncatedNote` is plain text, not
 * filled in from data, and must be changed by hand if the limit changes.
 */
const WORDS = {
  overview: ['Overview', 'نظرة عامة'],
  invoicedThisMonth: ['Invoiced this month', 'المفوتر هذا الشهر'],
  receivedThisMonth: ['Received this month', 'المحصّل هذا الشهر'],
  paidThisMonth: ['Paid this month', 'المدفوع هذا الشهر'],
  outstanding: ['Outstanding receivables', 'المستحقات غير المحصّلة'],
  receivables: ['Receivables', 'المستحقات'],
  overdue: ['Overdue', 'المتأخرات'],
  overdueInvoices: ['Overdue invoices', 'الفواتير المتأخرة'],
  overdueCount: ['{n} overdue', 'المتأخرة: {n}'],
  openInvoicesCount: ['{n} open invoices', 'الفواتير المفتوحة: {n}'],
  expensesThisMonth: ['Expenses this month', 'مصروفات هذا الشهر'],
  nothingOutstanding: ['Nothing is outstanding', 'لا توجد مبالغ مستحقة'],
  noOverdue: ['No invoice is overdue', 'لا توجد فواتير متأخرة'],
  recentPayments: ['Recent payments', 'أحدث الدفعات'],
  noPaymentsYet: ['No payments yet', 'لا توجد دفعات بعد'],
  truncatedNote: [
    'Only the first 500 open invoices are counted; the real totals may be higher.',
    'تُحتسب أول 500 فاتورة مفتوحة فقط، وقد تكون الإجماليات الفعلية أعلى.',
  ],
  perCurrencyNote: [
    'Totals stay per currency; amounts in different currencies are never added together.',
    'لكل عملة إجماليها، ولا تُجمع مبالغ العملات المختلفة أبدًا.',
  ],
  tabOverview: ['Overview', 'نظرة عامة'],
  tabInvoices: ['Invoices', 'الفواتير'],
  tabPayments: ['Payments', 'الدفعات'],
  tabExpenses: ['Expenses', 'المصروفات'],
  tabReceivables: ['Receivables', 'المستحقات'],
  searchInvoices: ['Search invoices', 'ابحث في الفواتير'],
  searchPayments: ['Search payments', 'ابحث في الدفعات'],
  searchExpenses: ['Search expenses', 'ابحث في المصروفات'],
  allStatuses: ['All statuses', 'كل الحالات'],
  allCurrencies: ['All currencies', 'كل العملات'],
  number: ['Number', 'الرقم'],
  customer: ['Customer', 'العميل'],
  total: ['Total', 'الإجمالي'],
  due: ['Due', 'الاستحقاق'],
  date: ['Date', 'التاريخ'],
  reference: ['Reference', 'المرجع'],
  amount: ['Amount', 'المبلغ'],
  aging: ['Ageing', 'أعمار الديون'],
  agingLead: [
    'What customers still owe, by how long it is past due.',
    'ما تبقّى على العملاء، بحسب مدة التأخر عن الاستحقاق.',
  ],
  openInvoices: ['Open invoices', 'الفواتير المفتوحة'],
  noInvoicesYet: ['No invoices yet', 'لا توجد فواتير بعد'],
  noInvoicesLead: [
    'Create an invoice for a customer; it stays a draft until you issue it.',
    'أنشئ فاتورة لأحد العملاء، وستبقى مسودة حتى تصدرها.',
  ],
  noMatches: ['Nothing matches your search or filters', 'لا نتائج تطابق البحث أو التصفية'],
  newInvoice: ['New invoice', 'فاتورة جديدة'],
  invoiceEditorLead: [
    'Saved as a draft. The amounts can still change until the invoice is issued.',
    'تُحفظ كمسودة، ويمكن أن تتغير المبالغ حتى إصدار الفاتورة.',
  ],
  lacks_customer: ['Still missing: the customer.', 'ما زال ناقصًا: العميل.'],
  lacks_currency: ['Still missing: the currency.', 'ما زال ناقصًا: العملة.'],
  lacks_dueDate: ['Still missing: the due date.', 'ما زال ناقصًا: تاريخ الاستحقاق.'],
  lacks_lines: [
    'Each line needs a description, a quantity and a price.',
    'يلزم لكل بند وصف وكمية وسعر.',
  ],
  lacks_correction: ['Some fields above need correcting.', 'بعض الحقول أعلاه تحتاج إلى تصحيح.'],
  chooseCustomer: ['Choose a customer', 'اختر العميل'],
  noCustomersForInvoice: [
    'Add the customer in Customers first.',
    'أضف العميل أولًا في صفحة العملاء.',
  ],
  invoiceNumber: ['Invoice number', 'رقم الفاتورة'],
  invoiceNumberHint: [
    'Unique in your company. Customers use it as the payment reference.',
    'لا يتكرر في شركتك، ويستخدمه العملاء مرجعًا للدفع.',
  ],
  invoiceNumberAuto: ['Automatic (next number)', 'تلقائي (الرقم التالي)'],
  subtotal: ['Subtotal', 'المجموع الفرعي'],
  discount: ['Discount', 'الخصم'],
  discountTooLarge: [
    'The discount cannot be larger than the lines.',
    'لا يمكن أن يتجاوز الخصم مجموع البنود.',
  ],
  tax: ['Tax', 'الضريبة'],
  taxRate: ['Tax rate (%)', 'نسبة الضريبة (%)'],
  taxRateHint: [
    'Applied after the discount. Leave empty for the company default.',
    'تُطبّق بعد الخصم. اتركها فارغة لاعتماد نسبة الشركة الافتراضية.',
  ],
  taxRateInvalid: ['Enter a percentage between 0 and 100.', 'أدخل نسبة بين 0 و100.'],
  invoiceNotes: ['Note for the customer', 'ملاحظة للعميل'],
  sendInvoice: ['Send', 'إرسال'],
  sendInvoiceLead: [
    'The customer gets a private link to view and print the invoice. A draft is issued first.',
    'يتلقى العميل رابطًا خاصًا لعرض الفاتورة وطباعتها. تُصدر المسودة أولًا.',
  ],
  sendTo: ['Send to', 'إرسال إلى'],
  sendToHint: [
    'Leave empty to use the customer’s email or their primary contact.',
    'اتركه فارغًا لاستخدام بريد العميل أو جهة اتصاله الرئيسية.',
  ],
  sentByEmail: ['Sent to {to}.', 'أُرسلت إلى {to}.'],
  shareLink: [
    'No email was sent. Share this private link with the customer:',
    'لم يُرسل بريد إلكتروني. شارك هذا الرابط الخاص مع العميل:',
  ],
  linkCopied: ['Link copied', 'نُسخ الرابط'],
  sentAt: ['Sent {date}', 'أُرسلت في {date}'],
  viewedAt: ['Viewed by the customer {date}', 'تم الاطلاع عليها في {date}'],
  overdueSince: ['Overdue since {date}', 'متأخرة منذ {date}'],
  editDraft: ['Edit draft', 'تعديل المسودة'],
  printInvoice: ['Print or save as PDF', 'طباعة أو حفظ بصيغة PDF'],
  taxNumber: ['Tax / VAT number', 'الرقم الضريبي'],
  invoiceFor: ['Billed to', 'فاتورة إلى'],
  amountDue: ['Amount due', 'المبلغ المستحق'],
  paidAmount: ['Paid', 'المبلغ المدفوع'],
  invoiceNotFound: [
    'This invoice link is not valid or was replaced by a newer one.',
    'رابط الفاتورة هذا غير صالح، أو حلّ محله رابط أحدث.',
  ],
  invoiceReopen: [
    'To see this invoice, open the link in your email again.',
    'لعرض هذه الفاتورة، يُرجى فتح الرابط من رسالة البريد مرة أخرى.',
  ],
  invoiceUnreachable: [
    'The invoice could not be loaded. Check your connection and try again.',
    'تعذّر تحميل الفاتورة. يُرجى التحقق من الاتصال والمحاولة مرة أخرى.',
  ],
  tryAgain: ['Try again', 'إعادة المحاولة'],
  issuedOnDate: ['Issued {date}', 'صدرت في {date}'],
  err_DISCOUNT_TOO_LARGE: [
    'The discount cannot be larger than the lines.',
    'لا يمكن أن يتجاوز الخصم مجموع البنود.',
  ],
  err_INVOICE_NOT_DRAFT: ['Only a draft can be edited.', 'لا يمكن تعديل الفاتورة إلا وهي مسودة.'],
  err_INVOICE_NOT_SENDABLE: [
    'This invoice cannot be sent in its current state.',
    'لا يمكن إرسال هذه الفاتورة في حالتها الحالية.',
  ],
  currency: ['Currency', 'العملة'],
  currencyCodeHint: ['Three-letter ISO code, for example USD.', 'رمز ISO من ثلاثة أحرف، مثل USD.'],
  noCurrencies: [
    'No company currencies are configured yet. A finance administrator adds them first.',
    'لم تُحدّد عملات الشركة بعد. يضيفها المسؤول المالي أولًا.',
  ],
  currencySettings: ['Company currencies', 'عملات الشركة'],
  currencySettingsLead: [
    'The currencies your company invoices in. The default is pre-selected on new invoices; amounts already recorded never change.',
    'العملات التي تصدر بها شركتك فواتيرها. تُختار العملة الافتراضية تلقائيًا في الفواتير الجديدة، ولا تتغير المبالغ المسجّلة أبدًا.',
  ],
  defaultCurrency: ['Default currency', 'العملة الافتراضية'],
  operatingCurrencies: ['Currencies in use', 'العملات المستخدمة'],
  addCurrency: ['Add currency', 'إضافة عملة'],
  addCurrencyPick: ['Choose a currency', 'اختر عملة'],
  currencyDefaultBadge: ['Default', 'الافتراضية'],
  currencyDecimals: ['{n} decimals', 'الخانات العشرية: {n}'],
  setAsDefault: ['Set as default', 'تعيين كافتراضية'],
  noCurrenciesAdmin: [
    'Add your first currency to issue invoices.',
    'أضف عملتك الأولى لتتمكن من إصدار الفواتير.',
  ],
  dueDate: ['Due date', 'تاريخ الاستحقاق'],
  lineItems: ['Lines', 'البنود'],
  quantity: ['Quantity', 'الكمية'],
  unitPrice: ['Unit price', 'سعر الوحدة'],
  lineTotal: ['Line total', 'إجمالي البند'],
  addLine: ['Add line', 'إضافة بند'],
  removeLine: ['Remove line', 'حذف البند'],
  invalidQuantity: ['A whole number, 1 or more', 'عدد صحيح، 1 أو أكثر'],
  invalidAmount: [
    'Enter a positive amount with at most {n} decimals.',
    'أدخل مبلغًا موجبًا لا تزيد خاناته العشرية على {n}.',
  ],
  saveDraft: ['Save draft', 'حفظ المسودة'],
  prefillNote: [
    'Pre-filled from {name}. Review everything before saving.',
    'عُبّئت البيانات من {name}. راجعها كلها قبل الحفظ.',
  ],
  dealInvoicedBefore: [
    'This deal already has an invoice: {numbers}',
    'سبق إعداد فاتورة لهذه الصفقة: {numbers}',
  ],
  issuedOn: ['Issued on', 'تاريخ الإصدار'],
  paid: ['Paid', 'المدفوع'],
  remaining: ['Remaining', 'المتبقي'],
  paymentsOnInvoice: ['Payments on this invoice', 'دفعات هذه الفاتورة'],
  noPaymentsOnInvoice: ['No payment has been recorded yet.', 'لم تُسجّل أي دفعة بعد.'],
  issue: ['Issue', 'إصدار'],
  issueInvoice: ['Issue invoice', 'إصدار الفاتورة'],
  issueLead: [
    'Issuing locks the customer, lines and amounts. This cannot be undone.',
    'بالإصدار يُثبّت العميل والبنود والمبالغ، ولا يمكن التراجع عن ذلك.',
  ],
  recordPayment: ['Record payment', 'تسجيل دفعة'],
  paymentAmount: ['Amount received', 'المبلغ المستلم'],
  paymentReference: ['Payment reference', 'مرجع الدفعة'],
  paymentReferenceHint: [
    'Transfer reference or receipt number (at least 3 characters).',
    'مرجع التحويل أو رقم الإيصال (3 أحرف على الأقل).',
  ],
  remainingAfter: ['Remaining after this payment', 'المتبقي بعد هذه الدفعة'],
  payInFull: ['Pay in full', 'كامل المبلغ'],
  partialAllowed: [
    'A partial amount is fine; the invoice becomes partially paid.',
    'يمكن تسجيل جزء من المبلغ، فتصبح الفاتورة مدفوعة جزئيًا.',
  ],
  voidInvoice: ['Void invoice', 'إلغاء الفاتورة'],
  cancelDraft: ['Cancel draft', 'إلغاء المسودة'],
  keepInvoice: ['Keep it', 'الإبقاء عليها'],
  voidLead: [
    'The invoice stays on record as void and leaves receivables. Only possible before any payment.',
    'تبقى الفاتورة في السجل ملغاة وتخرج من المستحقات. لا يمكن ذلك إلا قبل تسجيل أي دفعة.',
  ],
  cancelLead: ['The draft is cancelled and kept on record.', 'تُلغى المسودة وتبقى في السجل.'],
  reason: ['Reason', 'السبب'],
  reasonHint: [
    'At least 3 characters. Kept in the company history.',
    '3 أحرف على الأقل. يُحفظ في سجل الشركة.',
  ],
  confirm: ['Confirm', 'تأكيد'],
  howToPay: ['How to pay', 'طريقة الدفع'],
  paymentInstructions: ['Payment instructions', 'تعليمات الدفع'],
  paymentInstructionsLead: [
    'Your company’s own bank details for its customers, shown on its invoices.',
    'بيانات شركتك المصرفية التي يدفع إليها عملاؤها، وتظهر على فواتيرها.',
  ],
  accountName: ['Account name', 'اسم الحساب'],
  bankName: ['Bank', 'المصرف'],
  iban: ['IBAN', 'رقم الآيبان'],
  accountNumber: ['Account number', 'رقم الحساب'],
  swift: ['SWIFT / BIC', 'رمز السويفت'],
  noteForCustomers: ['Note for customers', 'ملاحظة للعملاء'],
  useReference: ['Use {ref} as the transfer reference.', 'اذكر {ref} مرجعًا للتحويل.'],
  awaitsApproval: [
    'The company’s owner and admins issue and send drafts, and so does anyone else whose role may approve sales.',
    'يتولى إصدار المسودات وإرسالها مالك الشركة ومسؤولوها، وكل من يتيح له دوره الموافقة في المبيعات.',
  ],
  noInstructions: [
    'The company has not added its bank details yet.',
    'لم تضف الشركة بياناتها المصرفية بعد.',
  ],
  noInstructionsAdmin: [
    'Add your bank details so customers know how to pay.',
    'أضف بياناتك المصرفية ليعرف العملاء كيف يدفعون.',
  ],
  setInstructions: ['Set bank details', 'ضبط البيانات المصرفية'],
  instructionsSaved: ['Payment instructions saved.', 'حُفظت تعليمات الدفع.'],
  unpaidInvoices: ['Unpaid invoices', 'الفواتير غير المدفوعة'],
  noUnpaidInvoices: ['No unpaid invoices', 'لا توجد فواتير غير مدفوعة'],
  dueOn: ['Due {date}', 'تستحق في {date}'],
  daysLate: ['{n} days late', 'أيام التأخير: {n}'],
  daysLate_one: ['{n} day late', 'أيام التأخير: {n}'],
  salesSummary: ['Sales summary', 'ملخص المبيعات'],
  financeSummary: ['Finance summary', 'الملخص المالي'],
  pipeline: ['Pipeline', 'مسار المبيعات'],
  wonValue: ['Won value', 'قيمة الصفقات المكسوبة'],
  openDealsCount: ['{n} open deals', 'الصفقات المفتوحة: {n}'],
  wonDealsCount: ['{n} won', 'المكسوبة: {n}'],
  unpaidFromDeals: ['Unpaid from deals', 'غير المدفوع من الصفقات'],
  openInDashboard: ['Open in the dashboard', 'فتح في لوحة التحكم'],
  loading: ['Loading…', 'جارٍ التحميل…'],
  st_draft: ['Draft', 'مسودة'],
  st_issued: ['Issued', 'صادرة'],
  st_sent: ['Sent', 'مرسلة'],
  st_viewed: ['Viewed', 'تم الاطلاع'],
  st_partially_paid: ['Partially paid', 'مدفوعة جزئيًا'],
  st_paid: ['Paid', 'مدفوعة'],
  st_overdue: ['Overdue', 'متأخرة'],
  st_void: ['Void', 'ملغاة'],
  st_cancelled: ['Cancelled', 'ملغاة (مسودة)'],
  st_recorded: ['Recorded', 'مسجّلة'],
  st_failed: ['Failed', 'فاشلة'],
  st_refunded: ['Refunded', 'مستردة'],
  st_submitted: ['Submitted', 'مقدَّم'],
  st_approved: ['Approved', 'معتمد'],
  st_rejected: ['Rejected', 'مرفوض'],
  st_reimbursed: ['Reimbursed', 'مسدَّد'],
  st_unknown: ['Other', 'أخرى'],
  err_OVERPAYMENT: [
    'This is more than the invoice still owes.',
    'هذا المبلغ أكبر من المتبقي على الفاتورة.',
  ],
  err_INVOICE_NOT_PAYABLE: [
    'This invoice cannot receive a payment in its current state.',
    'لا يمكن تسجيل دفعة على هذه الفاتورة في حالتها الحالية.',
  ],
  err_CURRENCY_MISMATCH: [
    'The payment must be in the invoice currency.',
    'يجب أن تكون الدفعة بعملة الفاتورة.',
  ],
  err_CURRENCY_NOT_CONFIGURED: [
    'This currency is not configured for your company.',
    'هذه العملة ليست من عملات شركتك.',
  ],
  err_ALREADY_EXISTS: [
    'An invoice with this number already exists. Choose another number.',
    'توجد فاتورة بهذا الرقم. اختر رقمًا آخر.',
  ],
  err_INVOICE_NOT_VOIDABLE: [
    'Only a draft or an issued invoice without payments can be voided.',
    'لا تُلغى إلا مسودة أو فاتورة صادرة بلا دفعات.',
  ],
  err_INVOICE_HAS_PAYMENTS: [
    'An invoice with recorded payments cannot be voided.',
    'لا يمكن إلغاء فاتورة سُجّلت عليها دفعات.',
  ],
  err_PAID_MEANWHILE: [
    'A payment was recorded meanwhile, perhaps your first attempt. Close this window and check before you record another.',
    'سُجّلت دفعة في هذه الأثناء، وربما كانت محاولتك الأولى. أغلق هذه النافذة وتحقّق قبل تسجيل دفعة أخرى.',
  ],
  err_VERSION_CONFLICT: [
    'Someone changed this invoice. Reload and try again.',
    'عدّل أحدهم هذه الفاتورة. أعد التحميل وحاول مجددًا.',
  ],
  err_HUMAN_APPROVAL_REQUIRED: [
    'A person with permission must do this.',
    'يجب أن ينفّذ ذلك شخص لديه الصلاحية.',
  ],
  err_DEAL_CUSTOMER_MISMATCH: [
    'The deal belongs to another customer.',
    'هذه الصفقة تخص عميلًا آخر.',
  ],
  err_INVALID_TRANSITION: [
    'This change is not possible in the invoice’s current state.',
    'هذا التغيير غير ممكن في حالة الفاتورة الحالية.',
  ],
  err_BUSINESS_RULE_VIOLATION: [
    'The invoice lines must add up to the total before issuing.',
    'يجب أن يطابق مجموع البنود إجمالي الفاتورة قبل إصدارها.',
  ],
  err_VALIDATION_ERROR: ['Some fields are missing or invalid.', 'بعض الحقول ناقصة أو غير صحيحة.'],
} as const;

// Finance's own words go first: its `dueOn` says the date, for one.
const FINANCE_TEXTS = defineTexts({ ...SHARED_WORDS, ...WORDS }, { missingValue: 'keep' });

/**
 * Derived from the merged table, so it covers the shared keys as well as finance's own and grows
 * with `WORDS`. Renaming or removing an entry then shows up as a type error wherever the key is
 * written out literally. Keys assembled at run time, like those in `financeStatusKey`, get no such
 * help: a renamed `st_` entry would still compile there and its status would quietly be shown as
 * `st_unknown`.
 */
export type FinanceKey = TextKey<typeof FINANCE_TEXTS>;

/**
 * The access point for components: `f` takes a key and gives its text, as in `f('customer')`, and
 * `language` comes with it so that a caller needing both does not read the preference separately.
 * It calls other hooks, so it must itself be called unconditionally, at the top level of a
 * component or hook. The returned object is new on each call; use its members, not the object
 * itself, as dependencies of an effect or memo.
 */
export function useFinanceText() {
  const language = useLanguage();
  // The table is a module constant, so `useTexts` receives the same reference on every render.
  return { f: useTexts(FINANCE_TEXTS), language };
}

/**
 * Created once when the module loads, not per render, and not a hook, so calling it needs no
 * component. It is given the merged table rather than `WORDS` alone, which puts the shared texts
 * within its reach beside the `err_` entries here. Those entries are worded for finance even under
 * general names: `err_ALREADY_EXISTS` speaks of an invoice number and `err_VERSION_CONFLICT` of a
 * changed invoice. Keep that in mind before describing failures of other records with it.
 */
export const financeErrorMessage = errorDescriber(FINANCE_TEXTS);

/**
 * Maps a status to the key of its label, not to the label itself, so it needs no language and can
 * be called inside loops and callbacks; the caller passes the result to `f`. For example,
 * 'partially_paid' gives `st_partially_paid`. Invoices, payments and expenses share the one `st_`
 * prefix, so a status name used by two kinds of record gets the same label. A status the table
 * lacks gives `st_unknown`, shown as "Other", so a new value arriving in the data does not break
 * the screen before a label is added.
 */
export function financeStatusKey(status: string | null | undefined): FinanceKey {
  // A null or undefined status becomes the bare prefix `st_`, which is no entry of `WORDS`,
  // instead of a misleading `st_null` or `st_undefined`. An empty string takes the same path.
  const key = `st_${status ?? ''}`;
  // The key was built from arbitrary text, so `has` does two jobs: it checks at run time that the
  // entry exists, and it narrows the string to `FinanceKey`, which is what lets it be returned
  // without a cast. The fallback is written as a literal, so removing `st_unknown` from the table
  // would fail type checking here.
  return FINANCE_TEXTS.has(key) ? key : 'st_unknown';
}
