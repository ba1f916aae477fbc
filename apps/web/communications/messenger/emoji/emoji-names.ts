// One emoji a line: the emoji, its English name, its Arabic keywords.

export const SMILEYS = `
😀|grinning face|وجه مبتسم ابتسامة
😃|grinning face with big eyes happy|سعيد ابتسامة
😄|grinning face with smiling eyes smile|فرح ابتسامة
😁|beaming face grin|ابتسامة عريضة
😆|squinting face laugh|ضحك قهقهة
😅|grinning face with sweat relief|إحراج عرق
🤣|rolling on the floor laughing|ضحك شديد
😂|face with tears of joy laugh|ضحك دموع الفرح
🙂|slightly smiling face smile|ابتسامة خفيفة
🙃|upside down face|وجه مقلوب سخرية
😉|winking face|غمزة
😊|smiling face blush|ابتسامة خجل
😇|smiling face with halo angel|ملاك بريء
🥰|smiling face with hearts love|حب قلوب
😍|heart eyes love|إعجاب حب
🤩|star struck|انبهار نجوم
😘|face blowing a kiss|قبلة
😚|kissing face with closed eyes|قبلة خجولة
😋|face savoring food yum|لذيذ شهي
😛|face with tongue|لسان مزاح
😜|winking face with tongue|غمزة لسان
🤪|zany face crazy|جنون مرح
🤑|money mouth face|مال ثراء
🤗|hugging face hug|عناق حضن
🤭|face with hand over mouth oops|ضحكة مكتومة
🤫|shushing face quiet|هدوء سر
🤔|thinking face|تفكير حيرة
🤐|zipper mouth face|صمت كتمان
🤨|face with raised eyebrow|شك استغراب
😐|neutral face|وجه محايد
😑|expressionless face|بلا تعبير
😶|face without mouth|صامت بلا كلام
😏|smirking face|ابتسامة ماكرة
😒|unamused face|استياء
🙄|face with rolling eyes|ملل تذمر
😬|grimacing face|توتر
😌|relieved face|ارتياح
😔|pensive face|حزن شرود
😪|sleepy face|نعاس
😴|sleeping face|نوم نائم
😷|face with medical mask|كمامة مريض
🤒|face with thermometer sick|حمى مريض
🤕|face with head bandage hurt|إصابة ضماد
🤢|nauseated face|غثيان قرف
🥵|hot face|حر حرارة
🥶|cold face freezing|برد تجمد
🥴|woozy face|دوخة
😵|dizzy face|دوار إغماء
🤯|exploding head mind blown|صدمة انفجار
🤠|cowboy hat face|راعي بقر قبعة
🥳|partying face party|احتفال حفلة
😎|face with sunglasses cool|نظارة شمسية رائع
🤓|nerd face|مجتهد نظارة
🧐|face with monocle|تدقيق فحص
😕|confused face|ارتباك
😟|worried face|قلق
🙁|slightly frowning face|عبوس
😮|face with open mouth wow|دهشة
😲|astonished face|ذهول
😳|flushed face|خجل احمرار
🥺|pleading face|رجاء توسل
😨|fearful face|خوف
😰|anxious face with sweat|قلق عرق
😥|sad but relieved face|خيبة حزن
😢|crying face sad|بكاء دمعة حزين
😭|loudly crying face|بكاء شديد
😱|face screaming in fear|صراخ رعب
😖|confounded face|ضيق
😞|disappointed face|خيبة أمل
😓|downcast face with sweat|إحباط
😩|weary face|إرهاق
😫|tired face|تعب
🥱|yawning face|تثاؤب
😤|face with steam from nose|غيظ
😠|angry face|غضب غاضب
😡|enraged face|غضب شديد
🤬|face with symbols on mouth|شتم سخط
🫡|saluting face|تحية حاضر
😈|smiling face with horns devil|شيطان مشاكس
💀|skull|جمجمة
🤡|clown face|مهرج
👻|ghost|شبح
👽|alien|كائن فضائي
🤖|robot|روبوت آلي
🙈|see no evil monkey|قرد لا أرى
🙊|speak no evil monkey|قرد لا أتكلم
👶|baby|رضيع طفل
👦|boy|ولد صبي
👧|girl|بنت فتاة
👨|man|رجل
👩|woman|امرأة
👴|old man|مسن جد
👵|old woman|مسنة جدة
🧑‍💻|technologist developer|مبرمج تقني
👨‍💼|man office worker|موظف
👩‍💼|woman office worker|موظفة
🧕|woman with headscarf hijab|حجاب محجبة
👨‍👩‍👧|family|عائلة أسرة
`;

/**
 * The bars part a line into its three fields, so neither a name nor a keyword may hold a bar
 * itself. The first field has to be exact, since the picker hands it on as the picked value and
 * uses it as React key. 🖐️, ✌️, ☝️, ✍️ and 👁️ end in an invisible variation selector, which asks
 * for the coloured form. With and without it they are different strings, so the uniqueness test
 * would let both spellings stand side by side as two entries.
 */
export const GESTURES = `
👋|waving hand|تلويح مرحبا وداعا
🤚|raised back of hand|ظهر اليد
🖐️|hand with fingers splayed|كف خمسة
✋|raised hand stop|يد مرفوعة توقف
👌|ok hand|ممتاز تمام
🤌|pinched fingers|مهلا انتظر
🤏|pinching hand|قليل صغير
✌️|victory hand peace|نصر سلام
🤞|crossed fingers luck|حظ أمل
🤟|love you gesture|أحبك
🤙|call me hand|اتصل بي
👈|pointing left|إشارة يسار
👉|pointing right|إشارة يمين
👆|pointing up|إشارة أعلى
👇|pointing down|إشارة أسفل
☝️|index finger up|سبابة واحد
👍|thumbs up like yes|إعجاب موافق
👎|thumbs down dislike no|رفض غير موافق
✊|raised fist|قبضة
👊|oncoming fist bump|لكمة قبضة
👏|clapping hands applause|تصفيق أحسنت
🙌|raising hands hooray|تهليل احتفال
👐|open hands|يدان مفتوحتان
🤲|palms up together|دعاء
🤝|handshake deal|مصافحة اتفاق
🙏|folded hands thanks please|شكرا رجاء
🫶|heart hands|قلب باليدين
✍️|writing hand|كتابة توقيع
💪|flexed biceps strong|قوة عضلات
🧠|brain|دماغ عقل
👀|eyes looking|عيون نظر
👁️|eye|عين
👂|ear|أذن سمع
👄|mouth lips|فم شفاه
`;

/**
 * The red heart has to be spelt as in QUICK_REACTIONS of the message actions, variation selector
 * included. The quick bar compares the given reactions with its own by string equality, so a heart
 * picked from here in another spelling could leave the bar's heart unpressed. The same goes for 👍
 * and 🙏 in GESTURES and for 😂, 😮 and 😢 in SMILEYS. The coloured hearts share one word in each
 * language and differ by the colour: 💙 is "blue heart" and "قلب أزرق".
 */
export const SYMBOLS = `
❤️|red heart love|قلب أحمر حب
🧡|orange heart|قلب برتقالي
💛|yellow heart|قلب أصفر
💚|green heart|قلب أخضر
💙|blue heart|قلب أزرق
💜|purple heart|قلب بنفسجي
🖤|black heart|قلب أسود
🤍|white heart|قلب أبيض
🤎|brown heart|قلب بني
💔|broken heart|قلب مكسور
❣️|heart exclamation|قلب تعجب
💕|two hearts|قلبان
💞|revolving hearts|قلوب دوارة
💓|beating heart|قلب نابض
💖|sparkling heart|قلب لامع
💘|heart with arrow|قلب سهم
💝|heart with ribbon|قلب هدية
💯|hundred points|مئة كامل
💢|anger symbol|غضب
💥|collision boom|اصطدام انفجار
💫|dizzy star|دوار نجمة
💦|sweat droplets|قطرات
💨|dashing away fast|سرعة
💬|speech balloon|كلام محادثة
💭|thought balloon|فكرة تفكير
💤|zzz sleep|نوم
✅|check mark button done|تم صح
✔️|check mark|علامة صح
❌|cross mark no|خطأ لا
➕|plus|زائد جمع
➖|minus|ناقص طرح
❓|question mark|سؤال استفهام
❗|exclamation mark|تعجب تنبيه
‼️|double exclamation mark|تعجب مزدوج
⚠️|warning|تحذير
🚫|prohibited|ممنوع
⛔|no entry|ممنوع الدخول
🔴|red circle|دائرة حمراء
🟠|orange circle|دائرة برتقالية
🟡|yellow circle|دائرة صفراء
🟢|green circle|دائرة خضراء
🔵|blue circle|دائرة زرقاء
🟣|purple circle|دائرة بنفسجية
⚫|black circle|دائرة سوداء
⚪|white circle|دائرة بيضاء
⭐|star|نجمة
🌟|glowing star|نجمة ساطعة
✨|sparkles|بريق لمعان
🔥|fire|نار حماس
🎵|musical note|موسيقى نغمة
♻️|recycling symbol|إعادة تدوير
☪️|star and crescent|هلال نجمة إسلام
🆕|new button|جديد
🆗|ok button|حسنا موافق
`;

/**
 * The browser test leans on the cat's line: it types قِطه, with a vowel mark and a plain final ه,
 * and expects Enter to pick 🐱 as the first result. The keyword قطة must therefore stay, and no
 * entry that would be found ahead of it may take the same word. Near relatives get names that tell
 * them apart, as the buttons are labelled with them: 🐴 is "horse face" and 🐎 "horse", while 🐵 is
 * plain "monkey" beside the two monkeys in SMILEYS.
 */
export const NATURE = `
🐶|dog|كلب
🐱|cat|قطة قط
🐭|mouse|فأر
🐰|rabbit|أرنب
🦊|fox|ثعلب
🐻|bear|دب
🐼|panda|باندا
🐨|koala|كوالا
🐯|tiger|نمر
🦁|lion|أسد
🐮|cow|بقرة
🐸|frog|ضفدع
🐵|monkey|قرد
🐔|chicken|دجاجة
🐧|penguin|بطريق
🐦|bird|طائر عصفور
🦅|eagle|نسر عقاب
🦉|owl|بومة
🐴|horse face|وجه حصان
🦄|unicorn|وحيد القرن الخرافي
🐝|honeybee|نحلة
🦋|butterfly|فراشة
🐞|lady beetle ladybug|دعسوقة
🐢|turtle|سلحفاة
🐍|snake|ثعبان أفعى
🐙|octopus|أخطبوط
🐬|dolphin|دلفين
🐳|whale|حوت
🐟|fish|سمكة
🐪|camel|جمل ناقة
🐎|horse|حصان خيل
🐑|sheep ewe|خروف نعجة
🐐|goat|ماعز
🦒|giraffe|زرافة
🐘|elephant|فيل
🌸|cherry blossom flower|زهرة الكرز
🌹|rose flower|وردة
🌻|sunflower|دوار الشمس
🌷|tulip flower|توليب زهرة
💐|bouquet flowers|باقة ورد
🌱|seedling|شتلة نبتة
🌿|herb|عشب نبات
🍀|four leaf clover|برسيم حظ
🌴|palm tree|نخلة
🌵|cactus|صبار
🌳|tree|شجرة
🍁|maple leaf autumn|ورقة خريف
☀️|sun|شمس
🌙|crescent moon|هلال قمر
🌈|rainbow|قوس قزح
☁️|cloud|غيمة سحاب
🌧️|cloud with rain|مطر
⛈️|thunderstorm|عاصفة رعد
❄️|snowflake|ثلج
⚡|lightning high voltage|برق كهرباء
💧|droplet water|قطرة ماء
🌊|water wave|موجة بحر
🌍|globe earth|الأرض العالم
`;

/**
 * A word may stand on several lines, an emoji on one only. "chicken" belongs to 🍗 here and to 🐔 in
 * NATURE, and "apple" to both 🍎 and 🍏, which is fine; a second 🍎 in this or another section would
 * fail the test that counts distinct signs over all sections. ☕ needs no variation selector,
 * because Unicode draws it in colour by default, whereas 🍽️ defaults to the text form and so
 * carries one.
 */
export const FOOD = `
🍎|red apple|تفاحة حمراء
🍏|green apple|تفاحة خضراء
🍐|pear|كمثرى إجاص
🍊|tangerine orange|برتقال يوسفي
🍋|lemon|ليمون
🍌|banana|موز
🍉|watermelon|بطيخ
🍇|grapes|عنب
🍓|strawberry|فراولة
🍒|cherries|كرز
🍑|peach|خوخ دراق
🥭|mango|مانجو
🍍|pineapple|أناناس
🥥|coconut|جوز الهند
🍅|tomato|طماطم
🥑|avocado|أفوكادو
🥕|carrot|جزر
🌽|corn|ذرة
🥒|cucumber|خيار
🫒|olive|زيتون
🍞|bread|خبز
🥐|croissant|كرواسون
🧀|cheese|جبن
🥚|egg|بيضة
🍳|fried egg cooking|بيض مقلي فطور
🍗|poultry leg chicken|دجاج
🍖|meat on bone|لحم
🍔|hamburger|برغر
🍟|french fries|بطاطس مقلية
🍕|pizza|بيتزا
🌯|burrito wrap|لفافة شاورما
🥙|stuffed flatbread|شطيرة خبز محشو
🧆|falafel|فلافل طعمية
🥗|green salad|سلطة
🍝|spaghetti pasta|معكرونة
🍚|cooked rice|أرز
🍲|pot of food stew|حساء مرق
🍣|sushi|سوشي
🍰|shortcake cake|كعكة حلوى
🎂|birthday cake|كعكة عيد ميلاد
🧁|cupcake|كعكة صغيرة
🍩|doughnut|دونات
🍪|cookie|بسكويت
🍫|chocolate bar|شوكولاتة
🍬|candy|حلوى سكاكر
🍦|ice cream|مثلجات بوظة
🍯|honey pot|عسل
☕|coffee hot beverage|قهوة
🍵|tea|شاي
🧃|juice box|عصير
🥤|cup with straw|مشروب غازي
🥛|glass of milk|حليب
🍽️|fork and knife with plate|طعام وجبة غداء
`;

/**
 * The literal opens and closes with a line break, so a plain split into lines gives an empty
 * string at either end. Those must not become entries: the catalogue test refuses an entry without
 * both names. The names are more than search words, because the picker shows the English or the
 * Arabic field whole as tooltip and accessible label. For 🎉 a reader of English hears "party
 * popper tada", so an added keyword is also read aloud and should stay short.
 */
export const OBJECTS = `
⚽|soccer ball football|كرة قدم
🏀|basketball|كرة سلة
🎾|tennis|تنس مضرب
🏐|volleyball|كرة طائرة
🏓|ping pong table tennis|كرة الطاولة
🥊|boxing glove|ملاكمة
🏆|trophy|كأس فوز
🥇|first place gold medal|ميدالية ذهبية
🥈|second place silver medal|ميدالية فضية
🥉|third place bronze medal|ميدالية برونزية
🏅|sports medal|وسام ميدالية
🎯|bullseye target|هدف
🎮|video game|ألعاب فيديو
🎲|game die dice|نرد
♟️|chess pawn|شطرنج
🧩|puzzle piece|أحجية لغز
🎨|artist palette|رسم ألوان
🎬|clapper board film|فيلم سينما
🎤|microphone|ميكروفون غناء
🎧|headphones|سماعات
🎸|guitar|غيتار
🎉|party popper tada|احتفال مبروك
🎊|confetti ball|زينة احتفال
🎈|balloon|بالون
🎁|wrapped gift|هدية
📱|mobile phone|هاتف جوال
💻|laptop|حاسوب محمول
🖥️|desktop computer|حاسوب مكتبي
⌨️|keyboard|لوحة مفاتيح
🖨️|printer|طابعة
📷|camera|كاميرا صورة
🎥|movie camera|تصوير فيديو
📞|telephone receiver call|هاتف اتصال
📺|television|تلفاز
💡|light bulb idea|فكرة مصباح
🔋|battery|بطارية
🔌|electric plug|قابس كهرباء
📚|books|كتب
📖|open book|كتاب قراءة
📝|memo note|مذكرة ملاحظة
✏️|pencil|قلم رصاص
🖊️|pen|قلم حبر
📌|pushpin|دبوس تثبيت
📍|round pushpin location|موقع مكان
📎|paperclip|مشبك مرفق
📁|file folder|مجلد
📄|page document|مستند ورقة
📊|bar chart|رسم بياني
📈|chart increasing|ارتفاع نمو
📉|chart decreasing|انخفاض تراجع
📅|calendar|تقويم موعد
📋|clipboard|حافظة قائمة
📦|package|طرد صندوق
✉️|envelope|ظرف رسالة
📧|email|بريد إلكتروني
📢|loudspeaker announcement|إعلان مكبر صوت
🔔|bell|جرس تنبيه
🔕|bell with slash mute|كتم صامت
🔒|locked|قفل مغلق
🔓|unlocked|قفل مفتوح
🔑|key|مفتاح
🔍|magnifying glass search|بحث عدسة
⚙️|gear settings|إعدادات ترس
🛠️|hammer and wrench tools|أدوات صيانة
🧰|toolbox|صندوق عدة
💼|briefcase work|حقيبة عمل
💰|money bag|مال نقود
💵|dollar banknote|دولار نقود
💳|credit card|بطاقة دفع
🧾|receipt invoice|إيصال فاتورة
⏰|alarm clock|منبه ساعة
⏳|hourglass|ساعة رملية انتظار
🗑️|wastebasket|سلة مهملات حذف
💎|gem stone diamond|جوهرة ألماس
🪑|chair|كرسي
`;

/**
 * 🏁 and 🚩 are kept here and not in FLAGS, which holds countries. Adding them there as well would
 * break the rule that an emoji occurs once in the whole catalogue, and with it the use of the
 * emoji as a key among the search results, where entries of different sections meet in one grid.
 * Their Arabic keywords say راية, while the country flags say علم. "desert" names both 🏜️ and, as
 * part of "desert island", 🏝️.
 */
export const TRAVEL = `
🚗|car automobile|سيارة
🚕|taxi|سيارة أجرة تاكسي
🚌|bus|حافلة باص
🚑|ambulance|إسعاف
🚓|police car|سيارة شرطة
🚚|delivery truck|شاحنة توصيل
🏍️|motorcycle|دراجة نارية
🚲|bicycle|دراجة هوائية
🚆|train|قطار
🚇|metro|مترو
✈️|airplane|طائرة سفر
🛫|airplane departure|إقلاع مغادرة
🛬|airplane arrival|هبوط وصول
🚀|rocket launch|صاروخ إطلاق
🚁|helicopter|مروحية
⛵|sailboat|قارب شراعي
🚢|ship|سفينة
⛽|fuel pump|وقود بنزين
🚦|traffic light|إشارة مرور
🗺️|world map|خريطة
🧭|compass|بوصلة
🧳|luggage|أمتعة حقيبة سفر
🏠|house home|منزل بيت
🏢|office building|مكتب مبنى
🏥|hospital|مستشفى
🏦|bank|بنك مصرف
🏨|hotel|فندق
🏫|school|مدرسة
🏛️|classical building|متحف مبنى أثري
🕌|mosque|مسجد جامع
🕋|kaaba|الكعبة مكة
⛪|church|كنيسة
🏰|castle|قلعة
🗼|tower|برج
🏖️|beach with umbrella|شاطئ إجازة
🏜️|desert|صحراء
🏝️|desert island|جزيرة
⛰️|mountain|جبل
🏕️|camping|تخييم خيمة
🌃|night with stars|ليل نجوم
🌅|sunrise|شروق صباح
🌇|sunset|غروب مساء
🏁|chequered flag finish|راية النهاية سباق
🚩|triangular flag|راية حمراء
`;

export const FLAGS = `
🇮🇶|flag iraq|علم العراق
🇸🇦|flag saudi arabia|علم السعودية
🇦🇪|flag united arab emirates uae|علم الإمارات
🇪🇬|flag egypt|علم مصر
🇯🇴|flag jordan|علم الأردن
🇰🇼|flag kuwait|علم الكويت
🇶🇦|flag qatar|علم قطر
🇧🇭|flag bahrain|علم البحرين
🇴🇲|flag oman|علم عمان
🇱🇧|flag lebanon|علم لبنان
🇸🇾|flag syria|علم سوريا
🇵🇸|flag palestine|علم فلسطين
🇲🇦|flag morocco|علم المغرب
🇩🇿|flag algeria|علم الجزائر
🇹🇳|flag tunisia|علم تونس
🇺🇸|flag united states usa|علم أمريكا الولايات المتحدة
🇬🇧|flag united kingdom uk|علم بريطانيا المملكة المتحدة
🇹🇷|flag turkey|علم تركيا
🇫🇷|flag france|علم فرنسا
🇩🇪|flag germany|علم ألمانيا
`;
