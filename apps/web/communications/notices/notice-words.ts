/*
 * Holds the sentences shown when calls or meetings cannot go on: hints on what to do next, reasons
 * why the service cannot be used, and messages for single errors. Each key has an English text
 * followed by an Arabic one. The tables in notice-tables.ts choose among them by key and add the
 * tone and the hint set, so a change of wording belongs here and a change of meaning belongs
 * there.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * A text that notice-tables.ts pairs with hints states just the problem, as the advice follows
 * from the hint; cmErrMeetingFull is one. Texts without hints may carry their own advice, as
 * cmErrNetwork does, and adding hints to those would advise twice. Some texts answer several
 * codes, so they must stay true for each: cmErrLinkExpired covers expired and invalid links, and
 * cmErrSessionExpired also covers a person who has yet to sign in. The placeholder {id} in
 * cmReference has to be spelled alike in both languages.
 */
export const COMMS_NOTICE_WORDS = {
  cmHintGuest: ['Ask the person who invited you for help.', 'اطلب المساعدة ممّن دعاك.'],
  cmHintContactSupport: [
    'Contact Velkari support if this continues.',
    'تواصل مع دعم فيلكاري إذا استمرت المشكلة.',
  ],
  cmHintTryLater: ['Try again in a few minutes.', 'حاول مجددًا بعد دقائق.'],
  cmHintCheckSettings: [
    'Check the meeting settings in Administration.',
    'راجع إعدادات الاجتماعات في الإدارة.',
  ],
  cmHintCheckRoles: [
    'Check the roles and permissions in Administration.',
    'راجع الأدوار والصلاحيات في الإدارة.',
  ],
  cmHintAskAdmin: ['Ask an administrator of your company.', 'تواصل مع أحد مسؤولي شركتك.'],

  cmReasonPlatformNotConfigured: [
    'Calls and meetings are not set up yet.',
    'لم تُجهَّز المكالمات والاجتماعات بعد.',
  ],
  cmReasonDisabledByOrganization: [
    'Calls and meetings are turned off for your company.',
    'المكالمات والاجتماعات متوقفة في شركتك.',
  ],
  cmReasonProviderUnavailable: [
    'The calling service is unavailable right now.',
    'خدمة المكالمات غير متاحة حاليًا.',
  ],
  cmReasonEncryptionPolicy: [
    'Your company requires end-to-end encryption, which these calls do not offer.',
    'تشترط شركتك التشفير التام بين الأطراف، وهو غير متاح في هذه المكالمات.',
  ],
  cmReasonServiceError: [
    'We could not check whether calls are available.',
    'تعذّر التحقق من توفر المكالمات.',
  ],

  cmErrGeneric: ['Something went wrong. Try again.', 'حدث خطأ ما. حاول مجددًا.'],
  cmReference: ['Reference: {id}', 'رقم المرجع: {id}'],
  cmErrForbidden: ['You do not have permission to do this.', 'ليست لديك صلاحية لهذا الإجراء.'],
  cmErrHostRequired: ['Only the host can do this.', 'هذا الإجراء متاح للمضيف فقط.'],
  cmErrHostProtected: ['This cannot be done to the host.', 'لا يمكن تطبيق هذا الإجراء على المضيف.'],
  cmErrMeetingLocked: ['The host has locked this meeting.', 'هذا الاجتماع مقفل.'],
  cmErrMeetingFull: ['This meeting is full.', 'اكتمل عدد المشاركين في هذا الاجتماع.'],
  cmErrMeetingEnded: ['This meeting has ended.', 'انتهى هذا الاجتماع.'],
  cmErrCallNotAccepted: ['The call has not been answered yet.', 'لم يُردّ على المكالمة بعد.'],
  cmErrCallExpired: ['This call is no longer ringing.', 'انتهت مهلة الرد على هذه المكالمة.'],
  cmErrDoNotDisturb: [
    'This person does not want to be disturbed. Send a message instead.',
    'هذا الشخص في وضع عدم الإزعاج. يمكنك إرسال رسالة.',
  ],
  cmErrConsentRequired: [
    'Recording needs the consent of those taking part, and people from outside cannot be asked here. Record once they have left.',
    'يتطلب التسجيل موافقة المشاركين، ولا يمكن طلبها هنا ممن هم من خارج الشركة. ابدأ التسجيل بعد مغادرتهم.',
  ],
  cmErrGrantRevoked: [
    'Your access to this meeting was withdrawn.',
    'سُحب إذن دخولك إلى هذا الاجتماع.',
  ],
  cmErrSessionExpired: [
    'Your session has expired. Sign in again.',
    'انتهت جلستك. سجّل الدخول مجددًا.',
  ],
  cmErrNotAdmitted: ['The host has not let you in yet.', 'لم يُقبل طلب دخولك بعد.'],
  cmErrAccessDenied: [
    'You do not have access to this meeting.',
    'لا يمكنك الدخول إلى هذا الاجتماع.',
  ],
  cmErrLinkExpired: [
    'This link has expired or is not valid.',
    'هذا الرابط منتهي الصلاحية أو غير صحيح.',
  ],
  cmErrGuestsDisabled: [
    'Guests from outside the company are not allowed.',
    'لا يُسمح بضيوف من خارج الشركة.',
  ],
  cmErrNotFound: [
    'We could not find that. It may have been removed.',
    'لم نعثر على ما طلبته. ربما حُذف.',
  ],
  cmErrHasLeft: [
    'This person has left, and cannot be reached here any more.',
    'غادر هذا الشخص، ولم يعد التواصل معه هنا ممكنًا.',
  ],
  cmErrWithoutChat: [
    'This person’s role has no chats, so nothing written here would reach them.',
    'دور هذا الشخص لا يشمل المحادثات، فلن يصله ما تكتبه هنا.',
  ],
  cmErrRateLimited: [
    'Too many attempts. Wait a moment and try again.',
    'محاولات كثيرة. انتظر قليلًا ثم حاول مجددًا.',
  ],
  cmErrNetwork: [
    'No connection. Check your network and try again.',
    'لا يوجد اتصال. تحقق من الشبكة وحاول مجددًا.',
  ],
  cmErrDeviceDenied: [
    'The microphone or camera is blocked. Allow access, then try again.',
    'الوصول إلى الميكروفون أو الكاميرا محظور. اسمح به ثم حاول مجددًا.',
  ],
  cmErrDeviceNotFound: [
    'No microphone or camera was found. Connect one and try again.',
    'لم نعثر على ميكروفون أو كاميرا. وصّل الجهاز وحاول مجددًا.',
  ],
  cmErrDeviceBusy: [
    'Another app is using the microphone or camera. Close it and try again.',
    'يستخدم تطبيق آخر الميكروفون أو الكاميرا. أغلقه وحاول مجددًا.',
  ],
  cmErrDeviceInsecure: [
    'The microphone and camera work only on a secure (HTTPS) page.',
    'يعمل الميكروفون والكاميرا في الصفحات الآمنة (HTTPS) فقط.',
  ],
  cmErrMediaConnection: ['Sound and video could not connect.', 'تعذّر توصيل الصوت والصورة.'],
  cmErrLeaveFirst: ['Leave your current meeting first.', 'غادر اجتماعك الحالي أولًا.'],
  cmErrStartPassed: [
    'This start has already passed. Choose a later one, or leave it empty to meet now.',
    'مضى موعد البدء هذا. اختر موعدًا لاحقًا، أو اتركه فارغًا لبدء الاجتماع الآن.',
  ],
  cmErrFileTooLarge: ['This file is too large.', 'حجم هذا الملف أكبر من المسموح.'],
  cmErrFileUnreadable: ['This file could not be read.', 'تعذّرت قراءة هذا الملف.'],
} as const satisfies Words;
