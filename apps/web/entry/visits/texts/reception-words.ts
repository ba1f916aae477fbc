/**
 * Holds the entrance wording for arriving, waiting and registering, each entry as a pair with
 * English first and Arabic second. Names in braces are filled in by the caller, so registerTitle
 * with the event "Open Day" reads "Register for Open Day"; both halves of a pair need the same
 * placeholders, or one language loses the value. Forms look entries up by key, so renaming a key
 * means changing its callers too. The 30 minutes in eventDoors are plain text, while the time in
 * eventNotYet is computed from the door rules, so a change to those rules has to be repeated here
 * by hand.
 */
export const RECEPTION_WORDS = {
  welcome: ['Welcome to {company}', 'مرحبًا بك في {company}'],
  welcomeEvent: ['{event}', '{event}'],
  receptionLead: [
    'Tell reception who you are. Your host will know you have arrived.',
    'عرّف الاستقبال بنفسك، وسنُبلغ من يستضيفك بوصولك.',
  ],
  phoneAdvice: [
    'Our office opens on a computer or tablet. Open this link there to come in.',
    'يُفتح مكتبنا على حاسوب أو جهاز لوحي. افتح هذا الرابط هناك لتدخل.',
  ],
  eventLead: ['Hosted by {company}.', 'باستضافة {company}.'],
  eventWhen: ['When', 'الموعد'],
  eventDoors: ['Doors open 30 minutes before the start.', 'تُفتح الأبواب قبل البداية بـ30 دقيقة.'],
  eventNotYet: [
    'Doors open at {time}. Come back then to enter.',
    'تُفتح الأبواب الساعة {time}. عُد حينها للدخول.',
  ],
  fieldName: ['Your name', 'اسمك'],
  fieldEmail: ['Email', 'البريد الإلكتروني'],
  fieldCompany: ['Company', 'الشركة'],
  fieldPhone: ['Phone', 'الهاتف'],
  fieldJobTitle: ['Job title', 'المسمى الوظيفي'],
  fieldPurpose: ['Purpose of your visit', 'الغرض من زيارتك'],
  optional: ['(optional)', '(اختياري)'],
  privacyTitle: ['Privacy and visit terms', 'الخصوصية وشروط الزيارة'],
  privacyRecording: [
    'Nobody records you without asking for your consent first.',
    'لا يسجّلك أحد قبل أن يطلب موافقتك.',
  ],
  privacyAi: [
    'Some employees here may be AI. They are always labelled, and you are told when you are talking to one.',
    'قد يكون بعض الموظفين هنا ذكاءً اصطناعيًا. يحملون دائمًا علامة تدل على ذلك، ونُعلمك حين تتحدث مع أحدهم.',
  ],
  privacyHistory: [
    '{company} keeps this visit (your name, the details above, and when you arrived and left) in its visit history.',
    'تحتفظ {company} بهذه الزيارة (اسمك والبيانات أعلاه ووقت وصولك ومغادرتك) في سجل زياراتها.',
  ],
  acceptTerms: [
    'I have read the privacy notice and I accept the visit terms.',
    'قرأت إشعار الخصوصية وأوافق على شروط الزيارة.',
  ],
  termsMissing: [
    'Accept the privacy notice and the visit terms to continue.',
    'وافق على إشعار الخصوصية وشروط الزيارة للمتابعة.',
  ],
  enter: ['Enter', 'دخول'],
  requestEntry: ['Request entry', 'طلب الدخول'],
  approvalNote: [
    'Your host lets you in. You wait at reception until they do.',
    'تنتظر في الاستقبال إلى أن يُؤذن لك بالدخول.',
  ],
  waitingTitle: ['Waiting at reception', 'في انتظار الإذن بالدخول'],
  waitingLead: [
    'Your host has been told you are here. You will enter automatically as soon as they let you in.',
    'تم الإبلاغ بوصولك. ستدخل تلقائيًا فور الإذن لك.',
  ],
  waitingHost: ['Your host: {host}', 'الاستضافة: {host}'],
  waitingCompany: ['At {company}', 'لدى {company}'],
  cancelRequest: ['Leave reception', 'مغادرة الاستقبال'],
  visitTitle: ['Visit', 'زيارة'],
  visitLead: [
    'You are invited as a guest. You need no account.',
    'وصلتك دعوة لزيارتنا، ولا تحتاج إلى حساب.',
  ],
  visitName: ['Your name', 'اسمك'],
  visitEnter: ['Enter', 'دخول'],
  registerTitle: ['Register for {event}', 'التسجيل في {event}'],
  registerLead: [
    'Register now and receive your personal entrance link.',
    'سجّل الآن واحصل على رابط دخولك الشخصي.',
  ],
  register: ['Register', 'تسجيل'],
  consent: [
    'I agree that {company} keeps my registration details for this event.',
    'أوافق على أن تحتفظ {company} ببيانات تسجيلي في هذه الفعالية.',
  ],
  consentMissing: [
    'Agree to the registration terms to continue.',
    'وافق على شروط التسجيل للمتابعة.',
  ],
  alreadyRegistered: [
    'Already registered? Open the personal link you received when the doors open.',
    'سجّلت من قبل؟ افتح رابطك الشخصي حين تُفتح الأبواب.',
  ],
  registeredTitle: ['You are registered', 'تم تسجيلك'],
  registeredLead: [
    'This is your personal entrance link. Keep it private: it lets only you into the event.',
    'هذا رابط دخولك الشخصي. احتفظ به لنفسك، فهو لدخولك أنت وحدك.',
  ],
  registeredEmail: ['You will also receive it by email.', 'سيصلك أيضًا بالبريد الإلكتروني.'],
  registeredNoEmail: [
    'Copy it now: it is not sent by email.',
    'انسخه الآن، فلن يُرسل بالبريد الإلكتروني.',
  ],
  completeFields: ['Please complete: {fields}.', 'يرجى إكمال: {fields}.'],
} as const;

/**
 * Labels for the purposes of a visit, in the same English and Arabic order. The keys are
 * identifiers and not wording: the purpose select submits the identifier and shows a label, so
 * "office_tour" stays the same in both languages while its label changes. Rewording a label is
 * therefore free, but renaming a key is not. Some Arabic labels name the activity where the
 * English names the person, as with vendor, partner and investor, so they are not word-for-word
 * translations and should be read as answers to "Purpose of your visit".
 */
export const PURPOSE_WORDS = {
  general_visit: ['General visit', 'زيارة عامة'],
  office_tour: ['Office tour', 'جولة في المكتب'],
  sales: ['Sales conversation', 'حديث مع المبيعات'],
  customer: ['Customer visit', 'زيارة عميل'],
  support: ['Support', 'الدعم'],
  event: ['Event', 'فعالية'],
  interview: ['Interview', 'مقابلة'],
  candidate: ['Candidate', 'ترشّح لوظيفة'],
  vendor: ['Vendor', 'توريد'],
  partner: ['Partner', 'شراكة'],
  investor: ['Investor', 'استثمار'],
  onboarding: ['Onboarding', 'تهيئة وتعريف'],
  training: ['Training', 'تدريب'],
  other: ['Other', 'غرض آخر'],
} as const;
