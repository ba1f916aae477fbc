import type { Words } from '#rules/texts/text-table.ts';

/** From the page before VR to the choice of an office. */
export const XR_ENTRY_WORDS = {
  // Entering and leaving VR
  brand: ['Velkari XR', 'Velkari XR'],
  tagline: ['Your company, around you', 'شركتك كلها حواليك'],
  enterVr: ['Enter VR', 'ادخل الواقع الافتراضي'],
  enterVrHint: [
    'Put on your headset and enter your office in virtual reality.',
    'البس النظارة وادخل مكتبك بالواقع الافتراضي.',
  ],
  enteringVr: ['Opening VR…', 'دا نفتح الواقع الافتراضي…'],
  exitShort: ['Exit VR', 'اطلع من VR'],
  exitConfirm: ['Exit?', 'تطلع؟'],
  leftVr: [
    'You left VR. Your office is still open.',
    'طلعت من الواقع الافتراضي، ومكتبك بعده مفتوح.',
  ],
  vrUnavailable: ['VR is not available on this device', 'الواقع الافتراضي مو متوفر بهذا الجهاز'],
  vrInsecure: [
    'VR needs a secure connection (HTTPS).',
    'الواقع الافتراضي يحتاج اتصال آمن (HTTPS).',
  ],
  vrNoWebxr: [
    'This browser has no WebXR. Open Velkari in Meta Quest Browser.',
    'هذا المتصفح ما بيه WebXR. افتح Velkari بمتصفح Meta Quest.',
  ],
  vrNoImmersive: [
    'This device cannot show immersive VR.',
    'هذا الجهاز ما يعرض الواقع الافتراضي الغامر.',
  ],
  vrDisabled: ['VR is switched off on this device.', 'الواقع الافتراضي مطفي بهذا الجهاز.'],
  vrNotAllowed: [
    'The headset did not allow VR. Press Enter VR again.',
    'النظارة ما سمحت بالدخول. اضغط «ادخل الواقع الافتراضي» مرة ثانية.',
  ],
  vrFailed: ['VR could not start. Try again.', 'الواقع الافتراضي ما اشتغل. جرّب مرة ثانية.'],

  // Signing in by e-mail
  signInTitle: ['Sign in to Velkari', 'سجّل دخولك لـ Velkari'],
  showPassword: ['Show', 'إظهار'],
  hidePassword: ['Hide', 'إخفاء'],
  emailSignIn: ['Sign in with email and password', 'ادخل بالإيميل وكلمة المرور'],
  emailSignInTitle: ['Sign in to Velkari', 'سجّل دخولك لـ Velkari'],
  emailLabel: ['Email', 'الإيميل'],
  passwordLabel: ['Password', 'كلمة المرور'],
  tapToType: ['Tap to type', 'اضغط حتى تكتب'],
  signingIn: ['Signing in…', 'دا نسجّل دخولك…'],
  useCodeInstead: ['Use a code from another device instead', 'استخدم رمز من جهاز ثاني'],
  noPasswordHint: [
    'Signed up with Google? Set a password with “Forgot password” on the Velkari sign-in page, or use a code.',
    'سجّلت بحساب Google؟ سوّي كلمة مرور من «نسيت كلمة المرور» بصفحة دخول Velkari، أو استخدم رمز.',
  ],

  // Pairing, in the headset
  pairTitle: ['Connect this headset', 'اربط هاي النظارة'],
  pairStep1: ['On your computer or phone, open', 'من حاسبتك أو موبايلك، افتح'],
  pairStep2: ['and enter this code:', 'واكتب هذا الرمز:'],
  pairWaiting: ['Waiting for approval…', 'دا ننتظر الموافقة…'],
  pairExpired: ['The code expired', 'الرمز انتهى وقته'],
  pairDenied: ['The request was refused', 'الطلب انرفض'],
  pairNewCode: ['New code', 'رمز جديد'],
  pairOr: ['or sign in with your email in the browser', 'أو ادخل بإيميلك من المتصفح'],

  // Pairing, on the approving device
  pairApproveTitle: ['Connect a headset', 'اربط نظارة'],
  pairApproveLead: [
    'Enter the code shown in your headset. Only approve a headset you are wearing now.',
    'اكتب الرمز اللي طالع بنظارتك. لا توافق إلا على نظارة على راسك هسه.',
  ],
  pairCodeLabel: ['Headset code', 'رمز النظارة'],
  pairCheck: ['Check code', 'افحص الرمز'],
  pairDevice: ['This request comes from', 'هذا الطلب جاي من'],
  pairApprove: ['Approve and sign the headset in', 'وافق وسجّل دخول النظارة'],
  pairRefuse: ['Refuse', 'ارفض'],
  pairApproved: [
    'Approved. The headset signs in within a few seconds.',
    'تمت الموافقة. النظارة راح تدخل خلال ثواني.',
  ],
  pairRefused: ['Refused. The headset was not signed in.', 'انرفض الطلب، والنظارة ما دخلت.'],
  pairSignInFirst: [
    'Sign in on this device first, then come back to this page.',
    'سجّل دخولك بهذا الجهاز أول، وبعدين ارجع لهاي الصفحة.',
  ],
  signIn: ['Sign in', 'تسجيل الدخول'],
  pairDevicesTitle: ['Signed-in headsets', 'النظارات الداخلة بحسابك'],
  pairRevoke: ['Sign out', 'تسجيل الخروج'],
  pairNoDevices: ['No headset is signed in to your account.', 'ماكو نظارة داخلة بحسابك.'],
  pairThisDevice: ['this device', 'هذا الجهاز'],

  // Choosing an office
  chooseCompany: ['Choose a company', 'اختار شركة'],
  chooseOffice: ['Choose an office', 'اختار مكتب'],
  noOffice: ['No published office yet', 'بعد ماكو مكتب منشور'],
  loadingOffice: ['Opening your office', 'دا نفتح مكتبك'],
} as const satisfies Words;
