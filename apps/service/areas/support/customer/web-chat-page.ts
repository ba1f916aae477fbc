/*
 * Renders the public web chat as one complete HTML document, from the widget's settings and the
 * visitor's language. webChatPage works out first whether the chat is closed and whether it takes
 * messages, and the starters, the composer and the first view follow from that. Small helpers
 * supply the parts, and page wraps them with colours, direction and style. Views are switched by
 * the data-view attribute on main, which the style sheet reads, so most parts are in the document
 * from the start and merely not displayed.
 */
import { html, raw } from 'hono/html';
import type { Language } from '#contracts/language.ts';
import type { HelpArticle } from '#contracts/support/knowledge.ts';
import type { WidgetSettings } from '#contracts/support/widget.ts';
import { DEFAULT_WIDGET_ACCENT } from '#contracts/support/widget-colours.ts';
import { MAX_VISITOR_FILE_BYTES } from '#contracts/uploads.ts';
import { readableForeground } from '#rules/texts/colour.ts';
import type { TextKey } from '#rules/texts/text-table.ts';
import { ANSWERS_STYLE, articleMarkup } from '#service/areas/support/inbox/reply-extras.ts';
import { widgetFor } from '#service/areas/support/settings/widgets/widget-view.ts';
import type { StoredWidget } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Markup } from '#service/web/local-page.ts';
import { isChatClosed } from './customer-messages.ts';
import {
  articlesToOffer,
  type Question,
  questionsOf,
  type Starter,
  startersOf,
} from './web-chat-offer.ts';
import { WEB_CHAT_SCRIPT } from './web-chat-script.ts';
import { WEB_CHAT_TEXTS } from './web-chat-texts.ts';

/**
 * Gives each question its input type, so that browsers check addresses and phones offer a fitting
 * keyboard.
 */
const INPUTS = { name: 'text', email: 'email', phone: 'tel' } as const;
/**
 * Turns the widget's theme into a CSS color-scheme. Auto names both schemes, which leaves the
 * choice to the visitor's system.
 */
const SCHEMES: Record<string, string> = { light: 'light', dark: 'dark', auto: 'light dark' };

/**
 * Sections are off by default, and data-view turns one of them on. The hidden rule needs its
 * !important, since display rules for forms and labels would otherwise beat the attribute. The
 * history starter is hidden while #thread is :empty, and even white space inside that element
 * would end this, so its tags must stay together in the markup.
 */
const STYLE = `
  :root { font: 14px/1.5 system-ui, sans-serif; background: Canvas; color: CanvasText; }
  body { margin: 0; }
  [hidden] { display: none !important; }
  main { box-sizing: border-box; display: flex; flex-direction: column; gap: 0.5rem; }
  main { height: 100dvh; max-width: 38rem; margin: auto; padding: 0.75rem; }
  main > section, #thread { display: none; flex: 1; flex-direction: column; gap: 0.5rem; }
  main > section, #thread { overflow: auto; }
  [data-view=home] #start, [data-view=help] #help, [data-view=thread] #thread { display: flex; }
  [data-view=hidden] > :not(#away) { display: none; }
  [data-view=home] [name=home], main:has(#thread:empty) [value=history] { display: none; }
  header, .own, #composer > button { background: var(--accent); color: var(--on-accent); }
  header { display: grid; justify-items: start; padding: 0.75rem 1rem; border-radius: 0.75rem; }
  header img { max-width: 8rem; height: 1.5rem; object-fit: contain; }
  h1 { margin: 0; font-size: 1rem; }
  p { margin: 0; white-space: pre-wrap; overflow-wrap: anywhere; }
  small, footer { color: light-dark(#555, #aaa); }
  article { align-self: start; max-width: 80%; padding: 0.5rem 0.75rem; background: #8882; }
  article { overflow-wrap: anywhere; }
  article button { margin-top: 0.25rem; }
  article:has(> .face) { position: relative; padding-inline-start: 3rem; }
  .face { position: absolute; inset-inline-start: 0.5rem; width: 2rem; height: 2rem; }
  .face { border-radius: 50%; object-fit: cover; background: #8884; }
  i.face { font: 0.75rem/2rem system-ui; text-align: center; }
  .own { align-self: end; }
  .own a { color: inherit; }
  [name=home] { align-self: start; }
  [name=starter] { text-align: start; background: #8882; }
  [name=starter] small, article small { display: block; }
  [name=rate] { padding-inline: 0.5rem; }
  ${ANSWERS_STYLE}
  form, fieldset { display: flex; flex-wrap: wrap; gap: 0.5rem; }
  fieldset, form > div { flex: 1 0 100%; }
  fieldset { margin: 0; padding: 0; border: 0; }
  label { display: grid; flex: 1 1 9rem; }
  input { flex: 1; min-width: 0; }
  article, input, button { border-radius: 0.5rem; }
  input, button { padding: 0.5rem 0.75rem; border: 1px solid #888; background: none; font: inherit; }
  input, button { color: inherit; }
  .file { display: inline-flex; color: LinkText; cursor: pointer; overflow-wrap: anywhere; }
  .file:focus-within { outline: 2px solid; }
  .file input { width: 1px; height: 1px; padding: 0; border: 0; opacity: 0; }
  #away { padding: 0.5rem 0.75rem; border-inline-start: 3px solid var(--accent); }`;

/**
 * Fixes the language once, so the helpers below need only a key, which is checked against the text
 * table.
 */
type Say = (key: TextKey<typeof WEB_CHAT_TEXTS>) => string;

/** What the company has set for its widget, as far as a page without a launcher can follow it. */
export function webChatPage(
  company: CompanyContext,
  widget: StoredWidget,
  { name, language }: { name: string; language: Language },
) {
  const { settings } = widget;
  const say: Say = (key) => WEB_CHAT_TEXTS.text(language, key);
  const isClosed = isChatClosed(company, widget.channelId);
  // A closed chat still takes messages if it is set to show a form. With any other behaviour the
  // composer is rendered hidden and no starters are offered.
  const takesMessages = !isClosed || settings.offlineBehavior === 'form';
  // In this view the style sheet displays nothing inside main except the away sentence.
  const isHidden = isClosed && settings.offlineBehavior === 'hide';
  const starters = takesMessages ? startersOf(settings, language) : [];
  // The first view is hidden if the chat is to disappear, home if there are starters, and thread
  // otherwise. Settings that matter in the browser travel as data attributes. The questions start
  // hidden and also disabled: a required field in a disabled fieldset is neither checked nor sent,
  // so it cannot block the composer. The script is inserted raw because escaping its quotes and
  // angle brackets would break it.
  return page(
    { title: name, language, settings },
    html`<main id="chat" aria-labelledby="company" data-view="${isHidden ? 'hidden' : starters.length ? 'home' : 'thread'}"
          data-typing="${settings.typingMode}" ${settings.experience.history ? 'data-history' : ''}
          ${settings.soundEnabled ? 'data-sound' : ''}>
          <header>
            ${logoMarkup(company, widget)}
            <h1 id="company"><bdi>${name}</bdi></h1>
            <p id="label"><bdi>${settings.welcomeMessage || say('lead')}</bdi></p>
          </header>
          ${awayMarkup(settings, say, isClosed)}
          ${starters.length ? html`<button name="home">${say('home')}</button>` : ''}
          <section id="start">${starters.map(starterMarkup)}</section>
          <section id="help">
            <form id="search" role="search">
              <input name="query" type="search" maxlength="300" required
                aria-label="${say('search')}" placeholder="${say('search')}" />
              <button>${say('find')}</button>
            </form>
            <p id="unfound" role="alert" hidden>${say('unfound')}</p>
            <div id="articles" aria-live="polite">
              ${settings.experience.help ? articlesToOffer(company, language).map(articleMarkup) : ''}
            </div>
          </section>
          <div id="thread" role="log" tabindex="0"></div>
          <div id="rating" role="group" aria-label="${say('rate')}" hidden>
            ${say('rate')} ${[1, 2, 3, 4, 5].map((score) => html`<button name="rate" value="${score}">${score} ★</button> `)}
            <p id="unrated" role="alert" hidden>${say('unrated')}</p>
          </div>
          <p id="offline" role="status" hidden>${say('offline')}</p>
          <p id="problem" role="alert" data-failed="${say('failed')}" data-refused="${say('refused')}"
            data-large="${say('tooLarge')}" hidden></p>
          <form id="composer" ${takesMessages ? '' : 'hidden'}>
            <fieldset id="questions" hidden disabled>
              ${questionsOf(settings, isClosed).map((question) => questionMarkup(question, say))}
            </fieldset>
            <input name="body" aria-label="${say('message')}" placeholder="${say('message')}"
              maxlength="4000" autocomplete="off" required />
            <button>${say('send')}</button>
            <div>
              ${settings.uploadsEnabled ? fileMarkup(say) : ''}
              ${settings.typingMode === 'preview' ? html`<small>${say('seen')}</small>` : ''}
            </div>
          </form>
          ${linksMarkup(settings, say)}
        </main>
        <script type="module">${raw(WEB_CHAT_SCRIPT)}</script>`,
  );
}

/**
 * Has no settings to pass on, so page falls back to the automatic theme and the default accent.
 */
export function closedChatPage(language: Language) {
  const sentence = WEB_CHAT_TEXTS.text(language, 'closed');
  return page({ title: sentence, language }, html`<main><h1>${sentence}</h1></main>`);
}

/**
 * Returns a fragment rather than a document, built from the same article markup as the articles on
 * the full page. An empty list gives a sentence instead.
 */
export function foundArticlesMarkup(articles: readonly HelpArticle[], language: Language): Markup {
  const nothing = html`<p>${WEB_CHAT_TEXTS.text(language, 'noArticle')}</p>`;
  return html`${articles.length ? articles.map(articleMarkup) : nothing}`;
}

function logoMarkup(company: CompanyContext, widget: StoredWidget): Markup | '' {
  const { logoLight, logoDark } = widgetFor(company, widget).assets;
  const { theme } = widget.settings;
  // Each logo stands in for the other, so one upload is enough for both themes. After this line
  // either both are set or neither is.
  const [light, dark] = [logoLight ?? logoDark, logoDark ?? logoLight];
  if (!light || !dark) return '';
  const here = company.origin;
  // Only the automatic theme needs the extra source, which the browser picks in dark mode, with
  // img as the light case. A fixed theme puts its one logo straight into img.
  return html`<picture>
    ${theme === 'auto' ? html`<source media="(prefers-color-scheme: dark)" srcset="${here}${dark}" />` : ''}
    <img src="${here}${theme === 'dark' ? dark : light}" alt="" />
  </picture>`;
}

function awayMarkup(
  { offlineBehavior, offlineMessage }: WidgetSettings,
  say: Say,
  isClosed: boolean,
) {
  // The company's own sentence goes first. Otherwise the visitor is invited to leave a message if
  // the form is on, and told that nobody is there if not.
  const sentence = offlineMessage || say(offlineBehavior === 'form' ? 'leave' : 'away');
  // Rendered while open as well, only hidden, so the element is in the document in either case.
  return html`<p id="away" dir="auto" ${isClosed ? '' : 'hidden'}>${sentence}</p>`;
}

function starterMarkup({ kind, label, hint }: Starter) {
  return html`<button name="starter" value="${kind}"><b dir="auto">${label}</b> <small>${hint}</small></button>`;
}

/**
 * Marks the optional questions in words and leaves the required ones to the browser's own check.
 * The question names double as autocomplete values except for phone, where the standard value is
 * tel.
 */
function questionMarkup({ name, isRequired }: Question, say: Say) {
  return html`<label>
    <span>${say(name)} ${isRequired ? '' : html`<small>(${say('optional')})</small>`}</span>
    <input name="${name}" type="${INPUTS[name]}" maxlength="120"
      autocomplete="${name === 'phone' ? 'tel' : name}" ${isRequired ? 'required' : ''} />
  </label>`;
}

/**
 * The size limit travels in data-limit, so the number is defined in one place. The detach button
 * starts hidden and has the type button, as it would otherwise submit the composer.
 */
function fileMarkup(say: Say) {
  return html`<label class="file">
    <span>${say('attach')}</span>
    <input name="file" type="file" title="${say('attach')}" data-limit="${MAX_VISITOR_FILE_BYTES}" />
    </label>
    <button type="button" name="detach" aria-label="${say('detach')}" title="${say('detach')}" hidden>✕</button>`;
}

function linksMarkup({ privacyUrl, termsUrl }: WidgetSettings, say: Say) {
  // A missing address yields null, which the html template renders as nothing, so one link can
  // stand without the other.
  const link = (url: string | null, label: string) =>
    url && html`<a href="${url}" target="_blank" rel="noreferrer">${label}</a> `;
  // Without this the page would end in an empty footer.
  if (!privacyUrl && !termsUrl) return '';
  return html`<footer>${link(privacyUrl, say('privacy'))}${link(termsUrl, say('terms'))}</footer>`;
}

function page(
  { title, language, settings }: { title: string; language: Language; settings?: WidgetSettings },
  body: Markup,
) {
  // Defaults come first and the settings are spread over them. Without settings the spread adds
  // nothing and the defaults remain.
  const { theme, accent } = { theme: 'auto', accent: DEFAULT_WIDGET_ACCENT, ...settings } as const;
  // These go on the html element, so that the whole style sheet can use them. The text colour on
  // the accent is derived from the accent, so a company sets just one colour.
  const look = `color-scheme: ${SCHEMES[theme]}; --accent: ${accent}; --on-accent: ${readableForeground(accent)}`;
  // Direction follows from the language: Arabic runs right to left, and everything else left to
  // right. The style sheet uses logical properties such as padding-inline-start, so one set of
  // rules serves both.
  return html`<!doctype html>
    <html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}" style="${look}">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="data:," />
        <title>${title}</title>
        <style>${raw(STYLE)}</style>
      </head>
      <body>
        ${body}
      </body>
    </html>`;
}
