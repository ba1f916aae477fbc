/**
 * Holds the style and the two browser scripts as strings: showPage inlines the style, and two
 * routes serve the scripts. The page script reads the error texts from the body, loads free times
 * into a form and posts its filled fields as JSON, then goes to the returned url or shows the
 * matching err_ text. A run counter lets only the latest request for times fill the list. The
 * widget script builds an iframe address with embed=1 from its data attributes and shows it in
 * place or in a dialog. These are template literals, so a backtick or dollar-brace inside would be
 * evaluated here.
 */
export const PAGE_STYLE = `
  :root { color-scheme: light dark; font: 15px/1.5 system-ui, sans-serif; --line: #8885; }
  * { box-sizing: border-box; }
  body { max-width: 44rem; margin: 0 auto; padding: 1.5rem 1rem 3rem; overflow-wrap: anywhere; }
  header { display: flex; align-items: center; gap: .75rem; margin-bottom: 2rem; }
  header img { max-height: 2rem; max-width: 8rem; }
  header strong { min-width: 0; overflow-wrap: anywhere; }
  header a { flex: none; margin-inline-start: auto; color: inherit; }
  main, form, details > form, .times, label { display: grid; gap: 1rem; }
  label { gap: .25rem; }
  h1, h2, h3, p { margin: 0; }
  h1 { font-size: 1.6rem; line-height: 1.25; outline: none; }
  h2, h3 { font-size: 1rem; }
  p { white-space: pre-line; }
  .quiet { color: light-dark(#555, #aaa); }
  .card { display: grid; gap: .75rem; padding: 1.25rem; border: 1px solid var(--line); border-radius: .75rem; }
  a.card { gap: .25rem; color: inherit; text-decoration: none; border-inline-start: 4px solid var(--mark); }
  a.card:hover, button:hover, .slot:hover { background: #8882; }
  input, textarea, select, button, .slot { font: inherit; color: inherit; background: Canvas; padding: .5rem .75rem; border: 1px solid #888; border-radius: .5rem; }
  button, summary, .slot { cursor: pointer; }
  button[type=submit] { justify-self: start; padding-inline: 1.5rem; font-weight: 600; }
  button.filled, .slot:has(:checked) { background: var(--accent); border-color: var(--accent); color: var(--on-accent); }
  button:disabled, [inert] { opacity: .5; cursor: default; }
  .times[inert]:empty::before { content: '…'; }
  fieldset { display: grid; grid-template-columns: repeat(auto-fill, minmax(6rem, 1fr)); gap: .375rem; margin: 0; padding: 0; border: 0; }
  legend { padding: 0; margin-bottom: .375rem; font-weight: 600; }
  .slot { position: relative; padding-inline: 0; text-align: center; border-color: var(--line); }
  .slot input { position: absolute; inset: 0; width: 100%; height: 100%; margin: 0; opacity: 0; cursor: pointer; }
  .slot:has(:focus-visible) { outline: 2px solid; outline-offset: 1px; }
  .turn { display: flex; justify-content: space-between; }
  details.card { display: block; }
  details > form { margin-top: 1rem; }
  [role=alert] { color: light-dark(#b3261e, #ffb4ab); }
  [role=alert]:empty, [hidden] { display: none; }`;

/** Sends every form as JSON and follows the answer's address; fetches the free times into it. */
export const PAGE_SCRIPT = `
const zone = Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC';
const errors = JSON.parse(document.body.dataset.errors);
// After a press on the page before. Inside a website, nobody may be here yet.
if (document.hasFocus()) document.querySelector('h1').focus();

for (const form of document.forms) {
  const times = form.querySelector('.times');
  const alert = form.querySelector('[role=alert]');
  const send = form.querySelector('[type=submit]');
  const say = (code) => { alert.textContent = errors['err_' + code] ?? errors.err_other; };
  let from = '';
  let latest = 0;

  async function showTimes() {
    const run = ++latest;
    // A time that is chosen now would go with the others, unnoticed.
    times.inert = true;
    const address = new URL(times.dataset.address, location);
    const host = form.elements.host?.value;
    for (const [name, value] of Object.entries({ zone, from, host })) {
      if (value) address.searchParams.set(name, value);
    }
    try {
      const answer = await fetch(address);
      if (!answer.ok) return say((await answer.json()).error.code);
      const markup = await answer.text();
      if (run === latest) times.innerHTML = markup;
    } catch {
      say();
    } finally {
      if (run === latest) times.inert = false;
    }
  }

  if (times) {
    showTimes();
    addEventListener('online', () => times.childElementCount || showTimes());
  }
  form.elements.host?.addEventListener('change', showTimes);
  times?.addEventListener('click', async ({ target }) => {
    if (!target.dataset.from) return;
    from = target.dataset.from;
    await showTimes();
    const turns = [...times.querySelectorAll('.turn :enabled')];
    (turns.find(({ id }) => id === target.id) ?? turns[0])?.focus();
  });

  form.addEventListener('submit', async (event) => {
    event.preventDefault();
    const body = Object.fromEntries([...new FormData(form)].filter(([, value]) => value));
    if (body.requestKey) body.timezone = zone;
    send.disabled = true;
    alert.textContent = '';
    try {
      const headers = { 'Content-Type': 'application/json' };
      const sent = await fetch(form.action, { method: 'POST', headers, body: JSON.stringify(body) });
      const { url, error } = await sent.json();
      if (url) return void ((form.target ? top : window).location.href = url);
      say(error.code);
      if (error.code === 'SLOT_UNAVAILABLE' || times?.childElementCount === 0) showTimes();
    } catch {
      say();
    }
    send.disabled = false;
    if (document.activeElement === document.body) send.focus();
  });
  send.disabled = false;
}`;

/** Runs on a company's own website, and puts the booking page where its script element stands. */
export const WIDGET_SCRIPT = `(() => {
  const script = document.currentScript;
  const { company, type, mode, lang, color = '#2f6bff', label } = script.dataset;
  const path = [company, type].filter(Boolean).map(encodeURIComponent).join('/');
  const address = new URL('book/' + path, script.src);
  address.search = new URLSearchParams({ embed: 1, color, ...(lang && { lang }) });
  const isArabic = (lang ?? navigator.language).startsWith('ar');
  const title = label ?? (isArabic ? 'احجز موعدًا' : 'Book an appointment');
  const make = (tag, properties, css) => {
    const element = Object.assign(document.createElement(tag), properties);
    element.style.cssText = css;
    return element;
  };
  const frame = make('iframe', { src: address, title, loading: mode === 'button' ? 'lazy' : 'eager' }, 'width:100%;height:640px;border:0');
  // Pasted into the head, it would show nothing there.
  const show = (...elements) => {
    if (!script.closest('head')) script.after(...elements);
    else if (document.body) document.body.append(...elements);
    else addEventListener('DOMContentLoaded', () => show(...elements));
  };
  if (mode !== 'button') return show(frame);
  const button = make('button', { type: 'button', textContent: title }, 'font:inherit;padding:.6em 1.2em;border:0;border-radius:.5em;cursor:pointer');
  const [red, green, blue] = [1, 3, 5].map((at) => (parseInt(color.slice(at, at + 2), 16) / 255) ** 2.2);
  const isLight = 0.2126 * red + 0.7152 * green + 0.0722 * blue > 0.2;
  Object.assign(button.style, { background: color, color: isLight ? '#000' : '#fff' });
  const dialog = make('dialog', { ariaLabel: title }, 'width:min(46rem,92vw);padding:.5rem;border:0;border-radius:.75rem');
  const close = make('button', { type: 'button', textContent: isArabic ? 'إغلاق' : 'Close' }, 'display:block;margin-inline-start:auto;padding:.4em .8em;font:15px system-ui;color:inherit;background:none;border:0;cursor:pointer');
  dialog.append(close, frame);
  button.onclick = () => dialog.showModal();
  close.onclick = () => dialog.close();
  show(button, dialog);
})();`;
