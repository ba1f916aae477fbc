/*
 * Holds the wording that signers accept before they sign electronically, in English and Arabic,
 * and finds it by version. A disclosure bundles the title, the paragraphs and the checkbox label
 * of one version. The consent step asks for the version named in the session and shows the text it
 * gets, so the version string is what ties a consent to its words.
 */
import type { Language } from '#contracts/language.ts';

/**
 * Title, paragraphs and accept label form one agreement, so they share a version and are not
 * versioned one by one.
 */
interface Disclosure {
  /**
   * Compared as a plain string for equality: no order is read from it, so a later one is not taken
   * as newer by itself. Each has to be unique, since the lookup stops at the first match.
   */
  version: string;
  /**
   * Keyed by Language, so a language added to that type does not compile until each disclosure has
   * its text. The consent step uses the paragraphs as React keys, so no two within one text may be
   * the same.
   */
  text: Record<Language, { title: string; paragraphs: string[]; accept: string }>;
}

// People have agreed to these very words: never change a version, add a new one.

const FIRST: Disclosure = {
  version: '2026-10-02.1',
  text: {
    en: {
      title: 'Agreement to use electronic records and signatures',
      paragraphs: [
        'By continuing you agree to receive, review and sign the documents of this request electronically. As far as the law that applies to you permits, this has the same effect as signing on paper.',
        'Velkari Sign records evidence: the documents and their SHA-256 fingerprints, the time of each step, how you were authenticated (a secure link, a one-time code by email when required, or your Velkari account), and device details such as IP address and browser. It is sealed when the request is completed.',
        'Velkari Sign is an electronic signature service. It does not verify government identity and does not create a qualified electronic signature.',
        'You may decline instead, and you may ask the sender for a paper copy or a copy of the completed documents. To withdraw this agreement, decline or contact the sender before you sign.',
      ],
      accept: 'I agree to use electronic records and signatures',
    },
    ar: {
      title: 'الموافقة على استخدام السجلات والتوقيعات الإلكترونية',
      paragraphs: [
        'بمتابعتك توافق على استلام مستندات هذا الطلب ومراجعتها وتوقيعها إلكترونيًا، ويكون لذلك أثر التوقيع على الورق بقدر ما يسمح به القانون المعمول به لديك.',
        'تسجّل Velkari Sign أدلة تشمل المستندات وبصماتها (SHA-256)، ووقت كل خطوة، وطريقة التحقق من هويتك (رابط آمن، أو رمز لمرة واحدة بالبريد عند طلبه، أو حسابك في فيلكاري)، وبيانات الجهاز مثل عنوان IP والمتصفح. وتُختم الأدلة عند اكتمال الطلب.',
        'خدمة Velkari Sign خدمة توقيع إلكتروني، لا تتحقق من الهوية الحكومية ولا تُنشئ توقيعًا إلكترونيًا مؤهلًا.',
        'يمكنك رفض التوقيع، وأن تطلب من المرسل نسخة ورقية أو نسخة من المستندات المكتملة. ولسحب موافقتك ارفض الطلب أو تواصل مع المرسل قبل التوقيع.',
      ],
      accept: 'أوافق على استخدام السجلات والتوقيعات الإلكترونية',
    },
  },
};

/**
 * Serves its own version and also those the lookup does not know. Beyond what FIRST says, it
 * limits the consent to the one request, lists what the signer needs to take part, adds access
 * codes, phone codes and meeting a host to the ways of verifying, and names documents that usually
 * cannot be signed electronically. That makes five paragraphs in place of four in both languages.
 * Keep the two saying the same, as a signer is shown only one of them.
 */
const NEWEST: Disclosure = {
  version: '2026-10-18.1',
  text: {
    en: {
      title: 'Consent to do business electronically',
      paragraphs: [
        'You consent to receive this request, its documents and related notices electronically, and to sign with an electronic signature that is meant to have the effect of a handwritten one as far as the applicable law allows. Laws such as ESIGN and UETA in the United States and the eIDAS regulation in the European Union generally recognise this when the parties consent.',
        'Your consent covers this request only. You can withdraw it at any time before you finish by declining; that does not undo anything already signed. You may ask the sender for a paper copy, and download the completed documents on this page when the sender allows it.',
        'To take part you need a current web browser, an internet connection, the ability to view PDF documents, and access to the email address (or the phone, when the sender chose one) where the messages of this request arrive. Tell the sender when your contact details change.',
        'Velkari Sign records evidence: the documents and their SHA-256 fingerprints, any files you upload, the time of each step, how you were verified (a secure link, an access code, a one-time code by email or phone, your Velkari account, or in person with a host), and device details such as IP address and browser. It is sealed when the request is completed.',
        'Velkari Sign is an electronic signature service. It does not verify government identity and does not create a qualified electronic signature. Some documents, such as wills, family-law matters, real-estate transfers and court orders, usually cannot be signed electronically. If in doubt, ask the sender or a legal adviser.',
      ],
      accept: 'I consent to do business electronically and to sign these documents electronically',
    },
    ar: {
      title: 'الموافقة على التعامل إلكترونيًا',
      paragraphs: [
        'توافق على استلام هذا الطلب ومستنداته والإشعارات المتعلقة به إلكترونيًا، وعلى التوقيع بتوقيع إلكتروني يُقصد أن يكون له أثر التوقيع بخط اليد بقدر ما يسمح به القانون المعمول به. وتعترف بذلك عمومًا، متى وافق الأطراف، قوانين مثل ESIGN وUETA في الولايات المتحدة ولائحة eIDAS في الاتحاد الأوروبي.',
        'تقتصر موافقتك على هذا الطلب، ويمكنك سحبها في أي وقت قبل الإنهاء برفضه، دون أن يُلغي ذلك ما سبق توقيعه. ولك أن تطلب نسخة ورقية من المرسل، وأن تنزّل المستندات المكتملة من هذه الصفحة إذا سمح بذلك.',
        'تحتاج إلى متصفح حديث واتصال بالإنترنت وإمكانية عرض ملفات PDF، وإلى الوصول إلى البريد الإلكتروني (أو الهاتف إن اختاره المرسل) الذي تصل إليه رسائل هذا الطلب. أبلغ المرسل إذا تغيّرت بيانات التواصل معك.',
        'تسجّل Velkari Sign أدلة تشمل المستندات وبصماتها (SHA-256)، والملفات التي ترفعها، ووقت كل خطوة، وطريقة التحقق من هويتك (رابط آمن، أو رمز وصول، أو رمز لمرة واحدة بالبريد أو الهاتف، أو حسابك في فيلكاري، أو حضوريًا مع مضيف)، وبيانات الجهاز مثل عنوان IP والمتصفح. وتُختم الأدلة عند اكتمال الطلب.',
        'خدمة Velkari Sign خدمة توقيع إلكتروني، لا تتحقق من الهوية الحكومية ولا تُنشئ توقيعًا إلكترونيًا مؤهلًا. وبعض المستندات، كالوصايا ومسائل الأحوال الشخصية ونقل العقارات وأوامر المحاكم، لا تُوقَّع إلكترونيًا في العادة. عند الشك اسأل المرسل أو مستشارًا قانونيًا.',
      ],
      accept: 'أوافق على التعامل إلكترونيًا وعلى توقيع هذه المستندات إلكترونيًا',
    },
  },
};

/**
 * A new disclosure has to be listed here too, or its version would not be found. FIRST stays for
 * sessions that name its version: without it they would be shown the NEWEST wording. The order is
 * free, as no two versions are equal.
 */
const CONSENT_DISCLOSURES = [FIRST, NEWEST];

export function disclosureOf(version: string): Disclosure {
  // A version that is not listed gets NEWEST rather than undefined, so the caller can read the
  // text without a check. Once a newer constant takes over, this fallback has to name it.
  return CONSENT_DISCLOSURES.find((disclosure) => disclosure.version === version) ?? NEWEST;
}
