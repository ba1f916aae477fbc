import { MESSAGE_SCRIPT } from './message-script.ts';

/** Runs in the customer's page. The thread comes as markup, escaped by the service. */
export const CUSTOMER_SCRIPT = `${MESSAGE_SCRIPT}

  const [thread, composer, problem, website] = ['thread', 'composer', 'problem', 'website']
    .map((id) => document.getElementById(id));
  const { body: field, file: picker } = composer.elements;
  const address = (step) => location.pathname + '/' + step + location.search;
  const NO_ANSWER = 'No answer. Try again · لا استجابة. حاول مجددًا';
  const complain = (failure) => {
    problem.textContent = failure instanceof TypeError ? NO_ANSWER : failure.message;
  };
  let shown = '';
  let visit = Promise.resolve({ visitId: null });

  async function post(step, body) {
    const headers = { 'Content-Type': 'application/json' };
    const keepalive = step === 'leave';
    const request = { method: 'POST', headers, body: JSON.stringify(body), keepalive };
    const answer = await fetch(address(step), request);
    const content = await answer.json();
    if (!answer.ok) throw new Error(content.error.message);
    return content;
  }

  async function refresh() {
    // What is asked for counts as read, so a page that nobody looks at waits.
    if (document.hidden) return;
    const answer = await fetch(address('thread'));
    const markup = answer.ok ? await answer.text() : shown;
    if (markup === shown) return;
    const articles = () => [...thread.querySelectorAll('details')];
    const opened = articles().map(({ open }) => open);
    thread.innerHTML = shown = markup;
    articles().forEach((article, index) => { article.open = opened[index] ?? false; });
    composer.scrollIntoView({ block: 'nearest' });
  }

  async function send(body, file) {
    await post('messages', await prepare(body, file));
    if (file) picker.value = '';
    unconfirmed = {};
    if (field.value === body) field.value = '';
    problem.textContent = '';
    await refresh();
  }

  function answer(button) {
    button.disabled = true;
    send(button.value).catch((failure) => {
      button.disabled = false;
      complain(failure);
    });
  }

  function browse({ value: path, textContent: title }) {
    visit = visit.then((before) =>
      post('visit', { ...before, path, title }).catch((failure) => (complain(failure), before)));
  }

  composer.onsubmit = (event) => {
    event.preventDefault();
    send(field.value, picker.files[0]).catch(complain);
  };
  thread.onclick = ({ target }) => {
    if (target.name === 'answer') answer(target);
    else if (target.value) post('rating', { score: Number(target.value) }).then(refresh, complain);
  };
  setInterval(() => refresh().catch(complain), 1000);
  refresh().catch(complain);

  if (website) {
    field.oninput = () => post('typing', { body: field.value }).catch(complain);
    website.onclick = ({ target }) => void (target.value && browse(target));
    onpagehide = () => visit.then((last) => last.visitId && post('leave', last));
    browse(website.querySelector('button'));
  }`;
