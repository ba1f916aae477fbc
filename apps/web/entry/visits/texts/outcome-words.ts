/** Goodbyes and refusals. */
export const OUTCOME_WORDS = {
  errorTitle: ['You cannot enter right now', 'لا يمكنك الدخول الآن'],
  tryAgain: ['Try again', 'حاول مرة أخرى'],
  eventEnded: ['This event has ended.', 'انتهت هذه الفعالية.'],
  eventCancelled: ['This event was cancelled.', 'أُلغيت هذه الفعالية.'],
  eventBookedOut: [
    'All places at this event are taken. Only who was invited can still register.',
    'حُجزت كل المقاعد في هذه الفعالية. لا يمكن التسجيل الآن إلا للمدعوّين.',
  ],
  visitTimeUp: [
    'Your visit time has ended. Thank you for visiting.',
    'انتهى وقت زيارتك. شكرًا لزيارتنا.',
  ],
  visitEnded: ['Your visit has ended', 'انتهت زيارتك'],
  continueChat: ['Continue your conversation', 'تابع محادثتك'],
  visitorsPaused: [
    'This company is not receiving visitors right now. Please try again later or contact your host.',
    'هذه الشركة لا تستقبل الزوار حاليًا. حاول لاحقًا أو تواصل مع من دعاك.',
  ],
  eventNotOpen: [
    'This event is not open right now. Doors open 30 minutes before it starts.',
    'هذه الفعالية غير مفتوحة الآن. تُفتح الأبواب قبل بدايتها بـ30 دقيقة.',
  ],
  eventFull: [
    'This event is full right now. Please try again in a few minutes.',
    'لا أماكن شاغرة في هذه الفعالية الآن. حاول مجددًا بعد دقائق.',
  ],
  invitationRequired: [
    'This event is by invitation. Open the personal link from your invitation to enter.',
    'هذه الفعالية للمدعوّين. افتح الرابط الشخصي الوارد في دعوتك للدخول.',
  ],
  termsRequired: [
    'Accept the privacy notice and the visit terms to enter.',
    'وافق على إشعار الخصوصية وشروط الزيارة للدخول.',
  ],
  denied: ['Your host could not let you in this time.', 'تعذّر استقبالك هذه المرة.'],
  deniedTitle: ['Your host declined', 'تعذّر استقبالك'],
  deniedLead: [
    'You cannot enter with this link now. Ask your host for a new one.',
    'لا يمكنك الدخول بهذا الرابط الآن. اطلب رابطًا جديدًا من الشركة.',
  ],
  registrationClosed: [
    'Registration is not available with this link. If you are registered already, use your personal link when the doors open.',
    'التسجيل غير متاح بهذا الرابط. إن سبق تسجيلك فاستخدم رابطك الشخصي حين تُفتح الأبواب.',
  ],
  linkExhausted: [
    'This link has been used as many times as allowed. Ask your host for a new one.',
    'استُنفد عدد مرات استخدام هذا الرابط. اطلب رابطًا جديدًا ممن دعاك.',
  ],
  invalidLink: [
    'This visit link is invalid, expired or revoked. Ask your host for a new one.',
    'رابط الزيارة غير صالح أو منتهٍ أو ملغى. اطلب رابطًا جديدًا ممن دعاك.',
  ],
  guestsDisabled: [
    'Visits are not available for this company right now.',
    'الزيارات غير متاحة لدى هذه الشركة حاليًا.',
  ],
} as const;
