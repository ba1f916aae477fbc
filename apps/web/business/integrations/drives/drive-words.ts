/**
 * Holds the texts of the drive screens, each key with a pair: English first, Arabic second. The
 * position tells the language, so the order must not be swapped, and placeholders such as
 * {provider} must be spelled alike in both. Keys that begin with a_, ah_ or target_ are put
 * together at run time in LinkRow: the status deleted reads a_deleted for the chip and ah_deleted
 * for the line of explanation, and a target of type tasks reads target_tasks. A search for the
 * full key therefore finds no use, and a new status or target type needs its entries here. The
 * const assertion keeps the keys and pairs as literal types.
 */
export const DRIVE_WORDS = {
  addFromDrive: ['Add from Google Drive', 'إضافة من Google Drive'],
  addFromOneDrive: ['Add from OneDrive', 'إضافة من OneDrive'],
  browseEmpty: ['Nothing was found here.', 'لا يوجد شيء هنا.'],
  browseMore: ['Show more', 'عرض المزيد'],
  browseRoot: ['My files', 'ملفاتي'],
  browseSearch: ['Search OneDrive', 'البحث في OneDrive'],
  browseTitle: ['Choose from OneDrive', 'اختر من OneDrive'],
  chooseAccount: ['Choose an account', 'اختر حسابًا'],
  driveScope: [
    'Velkari sees only the files that you pick.',
    'لا يرى فيلكاري إلا الملفات التي تختارها.',
  ],
  externalFiles: ['Linked files', 'الملفات المرتبطة'],
  externalLead: [
    'They stay in Google Drive or OneDrive; Velkari keeps only the link.',
    'تبقى في Google Drive أو OneDrive، ويحتفظ فيلكاري بالرابط فقط.',
  ],
  folder: ['Folder', 'مجلد'],
  linkedBy: ['Linked by {name}', 'الربط: {name}'],
  linkedExternal: ['In {provider}', 'في {provider}'],
  linkedTo: ['Linked to', 'السجل المرتبط'],
  noExternal: [
    'No linked files yet. They are added on a project, a task or a customer.',
    'لا توجد ملفات مرتبطة بعد. تُضاف من صفحة المشروع أو المهمة أو العميل.',
  ],
  oneDriveScope: [
    'Velkari reads names and sizes, and never changes a file.',
    'يقرأ فيلكاري الأسماء والأحجام، ولا يغيّر أي ملف.',
  ],
  openIn: ['Open in {provider}', 'فتح في {provider}'],
  pickerBlocked: [
    'The browser blocked the picker. Allow pop-ups for this site and try again.',
    'منع المتصفح نافذة الاختيار. اسمح بالنوافذ المنبثقة لهذا الموقع وحاول مجددًا.',
  ],
  pickerOpened: ['The picker is open in another window.', 'فُتحت نافذة الاختيار.'],
  recheck: ['Check access', 'فحص إمكانية الوصول'],
  removeLink: ['Remove link', 'إزالة الرابط'],
  removeLinkBody: [
    'Only the link is removed. The item stays where it is.',
    'يُزال الرابط فقط، ويبقى العنصر في مكانه.',
  ],

  a_available: ['Available', 'متاح'],
  a_no_access: ['No access', 'لا يمكن الوصول'],
  a_deleted: ['Deleted', 'محذوف'],
  a_reauth_required: ['Sign in again', 'يلزم تسجيل الدخول'],
  a_disconnected: ['Disconnected', 'مفصول'],
  ah_available: ['The item can be opened.', 'يمكن فتح العنصر.'],
  ah_no_access: [
    'The connected account may no longer open this item.',
    'لم يعد الحساب المربوط مخوّلًا بفتح هذا العنصر.',
  ],
  ah_deleted: ['The item was deleted at the provider.', 'حُذف العنصر لدى المزوّد.'],
  ah_reauth_required: [
    'The account’s owner has to reconnect it.',
    'يلزم أن يُعاد ربط الحساب ممّن ربطه.',
  ],
  ah_disconnected: ['The account that linked it is disconnected.', 'فُصل الحساب الذي رُبط منه.'],

  target_customers: ['Customer', 'سجل عميل'],
  target_projects: ['Project', 'مشروع'],
  target_tasks: ['Task', 'مهمة'],
} as const;
