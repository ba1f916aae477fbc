/** Runs in the visitor's page. What comes as markup was escaped by the service. */
export const WEB_CHAT_SCRIPT = `
  const [main, thread, composer, questions, away, label, problem, search, articles] = [
    'chat', 'thread', 'composer', 'questions', 'away', 'label', 'problem', 'search', 'articles',
  ].map((id) => document.getElementById(id));
  const field = composer.elements.body;
  const shown = new Set();
  const given = location.pathname.split('.')[1];
  let handle = given ?? crypto.randomUUID();
  let clientId;
  let unconfirmed = null;
  let handoff = null;
  let hasLooked = false;
  try {
    if (!given) handle = localStorage['velkari:chat-handle'] ??= handle;
  } catch {
    // A frame may be refused storage: the conversation then lasts as long as this page.
  }

  async function post(step, content) {
    const headers = { 'Content-Type': 'application/json' };
    const body = JSON.stringify({ handle, ...content });
    const address = location.pathname + '/' + step + '?lang=' + document.documentElement.lang;
    const answer = await fetch(address, { method: 'POST', headers, body });
    if (!answer.ok) throw new Error(answer.statusText);
    return answer.json();
  }

  const count = (event) => post('events', { event }).catch(console.debug);
  const turnTo = (view) => { main.dataset.view = view; };

  function show({ id, isOwn, name, content }) {
    shown.add(id);
    const make = (tag, fields) => Object.assign(document.createElement(tag), fields);
    const card = make('article', { className: isOwn ? 'own' : '' });
    if (!isOwn) card.append(make('small', { textContent: name }));
    card.insertAdjacentHTML('beforeend', content);
    thread.append(card);
  }

  async function refresh() {
    // What is asked for counts as read, so a page that nobody looks at waits.
    if (document.hidden) return;
    const chat = await post('thread');
    away.hidden = !chat.isClosed;
    composer.hidden = !chat.mayWrite;
    questions.hidden = questions.disabled = chat.hasBegun || handoff !== null;
    const added = chat.messages.filter(({ id }) => !shown.has(id));
    const isPast = !hasLooked && chat.isPast;
    hasLooked = true;
    if (isPast && !('history' in main.dataset)) added.forEach(({ id }) => shown.add(id));
    else added.forEach(show);
    if ((added.length > 0 && !isPast) || !chat.mayWrite) turnTo('thread');
    if (added.length > 0) thread.scrollTop = thread.scrollHeight;
  }

  async function send(body) {
    // Under the old id, an edited text would pass for the one whose answer was lost.
    if (body !== unconfirmed) clientId = crypto.randomUUID();
    unconfirmed = body;
    const message = { ...Object.fromEntries(new FormData(composer)), body, clientId, handoff };
    problem.hidden = await post('messages', message).then(() => true, () => false);
    if (!problem.hidden) return false;
    unconfirmed = handoff = null;
    if (field.value === body) field.value = '';
    turnTo('thread');
    refresh().catch(console.debug);
    return true;
  }

  function begin(starter) {
    count('starters');
    turnTo(starter.value === 'help' ? 'help' : 'thread');
    if (starter.value === 'help') return search.elements.query.focus();
    if (starter.value === 'history') return thread.focus();
    // Selected: it can be sent as it stands, and whoever types replaces it.
    field.value ||= starter.firstElementChild.textContent;
    field.select();
  }

  composer.onsubmit = (event) => { event.preventDefault(); send(field.value); };
  main.onclick = async ({ target }) => {
    const button = target.closest('button');
    if (button?.name === 'starter') begin(button);
    if (button?.name === 'home') turnTo('home');
    if (button?.name !== 'answer') return;
    button.disabled = true;
    count('quickReplies');
    button.disabled = await send(button.value);
  };
  search.onsubmit = (event) => {
    event.preventDefault();
    post('help', { query: search.elements.query.value })
      .then((found) => { articles.innerHTML = found.articles; }, console.debug);
  };
  // It does not bubble.
  main.addEventListener('toggle', ({ target }) => target.open && count('articleViews'), true);

  onmessage = ({ source, data }) => {
    if (source !== parent || data?.type !== 'vk:office-handoff') return;
    handoff = data.handoff;
    questions.hidden = questions.disabled = true;
    label.textContent = data.label;
    field.value ||= data.text;
    if (data.send && field.value === data.text) composer.requestSubmit();
  };

  parent.postMessage({ type: 'vk:embed-ready' }, '*');
  count('opens');
  setInterval(() => refresh().catch(console.debug), 2000);
  refresh().catch(console.debug);`;
