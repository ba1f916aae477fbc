import { html, raw } from 'hono/html';
import type { Language } from '#contracts/language.ts';
import { defineTexts } from '#core/texts/text-table.ts';
import { ANSWERS_STYLE } from '#service/areas/support/conversation/reply-extras.ts';

const TEXTS = defineTexts({
  lead: ['Write to us, and we answer here.', 'اكتب لنا، وسنردّ عليك هنا.'],
  message: ['Your message', 'رسالتك'],
  send: ['Send', 'إرسال'],
  closed: ['This chat is not available.', 'هذه الدردشة غير متاحة.'],
  failed: ['Your message was not sent. Try again.', 'لم تُرسل رسالتك. حاول مجددًا.'],
});

const STYLE = `
  :root { color-scheme: light dark; font: 14px/1.5 system-ui, sans-serif; background: Canvas; }
  body { margin: 0; }
  main { box-sizing: border-box; display: flex; flex-direction: column; gap: 0.5rem; }
  main { height: 100dvh; max-width: 38rem; margin: auto; padding: 0.75rem; }
  h1 { margin: 0; font-size: 1rem; }
  p { margin: 0; white-space: pre-wrap; overflow-wrap: anywhere; }
  small, #label { color: light-dark(#555, #aaa); }
  #thread { display: flex; flex: 1; flex-direction: column; gap: 0.5rem; overflow: auto; }
  article { align-self: start; max-width: 80%; padding: 0.5rem 0.75rem; background: #8882; }
  article { overflow-wrap: anywhere; }
  article button { margin-top: 0.25rem; }
  .own { align-self: end; background: #3a7bd533; }
  ${ANSWERS_STYLE}
  form { display: flex; gap: 0.5rem; }
  input { flex: 1; min-width: 0; }
  article, input, button { border-radius: 0.5rem; }
  input, button { padding: 0.5rem 0.75rem; border: 1px solid #888; background: none; font: inherit; }`;

const SCRIPT = `
  const [thread, composer, label, problem] = ['thread', 'composer', 'label', 'problem']
    .map((id) => document.getElementById(id));
  const field = composer.elements.body;
  const shown = new Set();
  const given = location.pathname.split('.')[1];
  let handle = given ?? crypto.randomUUID();
  let clientId;
  let unconfirmed = null;
  let handoff = null;
  try {
    if (!given) handle = localStorage['velkari:chat-handle'] ??= handle;
  } catch {
    // A frame may be refused storage: the conversation then lasts as long as this page.
  }

  async function post(step, content) {
    const headers = { 'Content-Type': 'application/json' };
    const body = JSON.stringify({ handle, ...content });
    const answer = await fetch(location.pathname + '/' + step, { method: 'POST', headers, body });
    if (!answer.ok) throw new Error(answer.statusText);
    return answer.json();
  }

  function show({ id, body, isOwn, name, extras }) {
    if (shown.has(id)) return;
    shown.add(id);
    const make = (tag, fields) => Object.assign(document.createElement(tag), fields);
    const card = make('article', { className: isOwn ? 'own' : '' });
    if (!isOwn) card.append(make('small', { textContent: name }));
    card.append(make('p', { textContent: body, dir: 'auto' }));
    // Escaped by the service.
    card.insertAdjacentHTML('beforeend', extras);
    thread.append(card);
    thread.scrollTop = thread.scrollHeight;
  }

  // What is asked for counts as read, so a page that nobody looks at waits.
  const refresh = () => document.hidden ||
    post('thread').then(({ messages }) => messages.forEach(show), console.debug);

  async function send(body) {
    // Under the old id, an edited text would pass for the one whose answer was lost.
    if (body !== unconfirmed) clientId = crypto.randomUUID();
    unconfirmed = body;
    problem.hidden = await post('messages', { body, clientId, handoff }).then(() => true, () => false);
    if (!problem.hidden) return false;
    unconfirmed = handoff = null;
    if (field.value === body) field.value = '';
    refresh();
    return true;
  }

  composer.onsubmit = (event) => { event.preventDefault(); send(field.value); };
  thread.onclick = async ({ target }) => {
    if (target.name !== 'answer') return;
    target.disabled = true;
    target.disabled = await send(target.value);
  };

  onmessage = ({ source, data }) => {
    if (source !== parent || data?.type !== 'vk:office-handoff') return;
    handoff = data.handoff;
    label.textContent = data.label;
    field.value ||= data.text;
    if (data.send && field.value === data.text) composer.requestSubmit();
  };

  parent.postMessage({ type: 'vk:embed-ready' }, '*');
  setInterval(refresh, 2000);
  refresh();`;

export function webChatPage(companyName: string, welcome: string, language: Language) {
  const text = (key: 'lead' | 'message' | 'send' | 'failed') => TEXTS.text(language, key);
  return page(
    companyName,
    language,
    html`<main aria-labelledby="company">
          <h1 id="company"><bdi>${companyName}</bdi></h1>
          <p id="label"><bdi>${welcome || text('lead')}</bdi></p>
          <div id="thread" role="log" tabindex="0"></div>
          <p id="problem" role="alert" hidden>${text('failed')}</p>
          <form id="composer">
            <input name="body" aria-label="${text('message')}" placeholder="${text('message')}"
              maxlength="4000" autocomplete="off" required />
            <button>${text('send')}</button>
          </form>
        </main>
        <script type="module">${raw(SCRIPT)}</script>`,
  );
}

export function closedChatPage(language: Language) {
  const sentence = TEXTS.text(language, 'closed');
  return page(sentence, language, html`<main><h1>${sentence}</h1></main>`);
}

function page(title: string, language: Language, body: ReturnType<typeof html>) {
  return html`<!doctype html>
    <html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}">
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
