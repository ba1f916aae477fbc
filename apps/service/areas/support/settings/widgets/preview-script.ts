/*
 * Holds, as one string, the script that draws the widget preview in the browser. A message from
 * the parent window is turned into `view`, with language, accent, theme and matching page rule
 * worked out; then the body is replaced by the launcher or by a panel for the scene. `view` must
 * be set before anything is drawn, because the text helpers read the language from it. Text colour
 * follows contrast: the fallback accent `#0f7a52` gives white about 5.3, above the 4.5 asked for,
 * so white is used. The ready message comes last, when the listener is already in place.
 */
import type { TextKey } from '#rules/texts/text-table.ts';
import { WEB_CHAT_TEXTS } from '#service/areas/support/customer/web-chat-texts.ts';

/**
 * Writes a text of the real chat into the script as an array literal, so the preview shows the
 * same words for `closed` and `leave`. English must come first and Arabic second, since `say`
 * picks index 1 for Arabic and 0 otherwise. `JSON.stringify` supplies the quotes and escapes; an
 * apostrophe or quotation mark in a text would otherwise end the string early and break the whole
 * script. The values are filled in once, when this module loads. For the same reason a backslash
 * meant for the browser has to be doubled inside the template.
 */
const asInChat = (key: TextKey<typeof WEB_CHAT_TEXTS>) =>
  JSON.stringify([WEB_CHAT_TEXTS.text('en', key), WEB_CHAT_TEXTS.text('ar', key)]);

/** Runs in the preview's frame. Whatever it is sent becomes text, never markup. */
export const PREVIEW_SCRIPT = `
const WORDS = {
  brand: ['Support', 'الدعم'],
  chat: ['Chat with us', 'تحدث معنا'],
  hello: ['Hello there', 'أهلاً بك'],
  welcome: ['How can we help?', 'كيف نساعدك؟'],
  question: ['Hello, I have a question about my order.', 'مرحباً، لدي سؤال عن طلبي.'],
  answer: ['Gladly. What is its number?', 'بكل سرور. ما رقمه؟'],
  waiting: ['Someone from the team will be with you shortly.', 'سينضم إليك أحد أعضاء الفريق قريباً.'],
  away: ['The team is away. We will answer here when we are back.', 'الفريق غير متاح الآن. سنرد هنا عند عودتنا.'],
  closed: ${asInChat('away')},
  leave: ${asInChat('leave')},
  hidden: ['Outside business hours the widget is hidden.', 'تُخفى الودجة خارج ساعات العمل.'],
  agent: ['Support team', 'فريق الدعم'],
  write: ['Write a message…', 'اكتب رسالة…'],
  attach: ['Attach a file', 'إرفاق ملف'],
  sound: ['Sound on', 'الصوت مفعّل'],
  seen: ['The team sees what you type before you send it', 'يرى الفريق ما تكتبه قبل إرساله'],
  rate: ['How was this chat? ☆☆☆☆☆', 'كيف كانت المحادثة؟ ☆☆☆☆☆'],
  search: ['Search the help articles', 'ابحث في مقالات المساعدة'],
  article: ['Your published articles appear here.', 'تظهر هنا مقالاتك المنشورة.'],
  noHelp: ['Help articles are turned off.', 'مقالات المساعدة معطّلة.'],
  name: ['Name', 'الاسم'],
  email: ['Email', 'البريد الإلكتروني'],
  phone: ['Phone', 'الهاتف'],
  privacy: ['Privacy', 'الخصوصية'],
  terms: ['Terms', 'الشروط'],
};

let view;
const say = (key) => WORDS[key][view.lang === 'ar' ? 1 : 0];
const worded = (record, field) => record?.[field + (view.lang === 'ar' ? 'Ar' : 'En')];

function make(name, ...children) {
  const [tag, ...classes] = name.split('.');
  const element = document.createElement(tag);
  element.classList.add(...classes);
  element.append(...children.flat().filter(Boolean));
  return element;
}

function picture(address) {
  if (!address) return null;
  const src = new URL(address, document.documentElement.dataset.images);
  return Object.assign(make('img'), { src, alt: '' });
}

function readableOn(background, chosen) {
  const light = (colour) => [0.2126, 0.7152, 0.0722].reduce((sum, weight, index) => {
    const share = parseInt(colour.slice(1 + index * 2, 3 + index * 2), 16) / 255;
    return sum + weight * (share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4);
  }, 0.05);
  const ratio = (colour) => Math.exp(Math.abs(Math.log(light(colour) / light(background))));
  if (chosen && ratio(chosen) >= 3) return chosen;
  return ratio('#ffffff') >= 4.5 ? '#ffffff' : '#000000';
}

const valid = (colour) => (/^#[0-9a-f]{6}$/i.test(colour) ? colour : null);

function launcher({ config, mobile, accent }) {
  const look = config.appearance.launcher;
  const { shape, size, offsetX, offsetY } = mobile ? look.mobile : look.desktop;
  const label = worded(look, 'label') || config.buttonLabel || say('chat');
  const icon = picture(config.assets.launcherIcon) ?? make('i');
  const button = make('div.launcher.' + shape, icon, shape === 'pill' && label);
  const background = valid(look.background) ?? accent;
  button.style.setProperty('--size', size === 'lg' ? '64px' : '52px');
  Object.assign(button.style, {
    background,
    color: readableOn(background, valid(look.foreground)),
    bottom: offsetY + 'px',
    [config.position === 'start' ? 'insetInlineStart' : 'insetInlineEnd']: offsetX + 'px',
  });
  return button;
}

function starters({ config: { experience }, rule }) {
  const chosen = (rule?.starterIds ?? []).flatMap((id) => experience.starters.filter((one) => one.id === id));
  return (chosen.length ? chosen : experience.starters)
    .filter(({ kind }) => kind === 'message' || experience[kind])
    .map((one) => make('div.row',
      make('b', worded(one, 'label') || one.labelEn || one.labelAr),
      make('small', worded(one, 'hint'))));
}

function questions({ prechat }) {
  return ['name', 'email', 'phone']
    .filter((key) => prechat.enabled && prechat[key] !== 'off')
    .map((key) => make('p.field', say(key), prechat[key] === 'required' && ' *'));
}

const asked = () => make('p.mine', say('question'));
const answered = (name, avatar) => make('div.theirs', make('small', picture(avatar), name), say('answer'));

const SCENES = {
  home: () => [...starters(view), ...questions(view.config)],
  ai: ({ assistant }) => [asked(), assistant ? answered(assistant.name, assistant.avatarUrl) : make('small', say('waiting'))],
  waiting: () => [asked(), make('small', say('waiting'))],
  away: () => [asked(), make('small', say('away'))],
  human: ({ csatEnabled }) => [asked(), answered(view.agentName ?? say('agent')), csatEnabled && make('p.row', say('rate'))],
  help: ({ experience }) => experience.help
    ? [make('p.field', say('search')), make('p.row', say('article'))]
    : [make('small', say('noHelp'))],
  offline: ({ offlineBehavior, offlineMessage }) => offlineBehavior === 'hide'
    ? [make('small', say('hidden'))]
    : [make('p.row', offlineMessage || say(offlineBehavior === 'form' ? 'leave' : 'closed')),
       ...(offlineBehavior === 'form' ? ['name', 'email', 'write'] : []).map((key) => make('p.field', say(key)))],
};

function panel({ config, scene, rule, isDark }) {
  const { logoLight, logoDark } = config.assets;
  const isChat = ['ai', 'waiting', 'away', 'human'].includes(scene);
  const notes = [
    isChat && config.uploadsEnabled && 'attach',
    isChat && config.soundEnabled && 'sound',
    isChat && config.typingMode === 'preview' && 'seen',
    config.privacyUrl && 'privacy',
    config.termsUrl && 'terms',
  ];
  return make('main',
    make('header',
      picture(isDark ? logoDark ?? logoLight : logoLight ?? logoDark),
      make('b', config.brandName || say('brand')),
      scene === 'home' && [
        make('h1', worded(rule, 'greeting') || say('hello')),
        make('p', make('bdi', worded(rule, 'lead') || config.welcomeMessage || say('welcome'))),
      ]),
    make('section', SCENES[scene](config)),
    make('footer', isChat && make('p.field', say('write')), make('small', notes.filter(Boolean).map(say).join(' · '))));
}

addEventListener('message', ({ source, data }) => {
  if (source !== parent || data?.type !== 'vk:preview') return;
  const { config, scene, mobile, pagePath } = data;
  const prefersDark = matchMedia('(prefers-color-scheme: dark)').matches;
  view = {
    ...data,
    lang: config.language === 'auto' ? data.lang : config.language,
    accent: valid(config.accent) ?? '#0f7a52',
    isDark: config.theme === 'dark' || (config.theme === 'auto' && prefersDark),
    rule: config.experience.contexts.find(({ match }) => match === pagePath),
  };
  const { documentElement: root, body } = document;
  Object.assign(root, { lang: view.lang, dir: view.lang === 'ar' ? 'rtl' : 'ltr' });
  Object.assign(body.dataset, { theme: view.isDark ? 'dark' : 'light', mobile });
  body.style.setProperty('--accent', view.accent);
  body.style.setProperty('--on-accent', readableOn(view.accent));
  body.replaceChildren(scene === 'launcher' ? launcher(view) : panel(view));
});

// The designer has no fixed origin, and this tells nothing.
parent.postMessage({ type: 'vk:preview-ready' }, '*');
`;
