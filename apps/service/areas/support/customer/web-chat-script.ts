import { MESSAGE_SCRIPT } from './message-script.ts';

/** Runs in the visitor's page. What comes as markup was escaped by the service. */
export const WEB_CHAT_SCRIPT = `${MESSAGE_SCRIPT}

  const { chat: main, thread, composer, questions, away, label, problem, search, articles, unfound,
    rating, unrated, offline } =
    Object.fromEntries([...document.querySelectorAll('[id]')].map((one) => [one.id, one]));
  const { body: field, file: picker } = composer.elements;
  const shown = new Set();
  const given = location.pathname.split('.')[1];
  let handle = given ?? crypto.randomUUID();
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
    const result = await answer.json();
    if (!answer.ok) throw new Error(result.error.code);
    return result;
  }

  /** The sentence stands from a failure to the next try. */
  async function attempt(step, content, sentence) {
    sentence.hidden = true;
    try {
      return await post(step, content);
    } catch (failure) {
      console.debug(failure);
      sentence.hidden = false;
    }
  }

  const count = (event) => post('events', { event }).catch(console.debug);

  function appear() {
    parent.postMessage({ type: 'vk:embed-ready' }, '*');
    count('opens');
  }

  function turnTo(view) {
    if (main.dataset.view === 'hidden') appear();
    main.dataset.view = view;
  }

  function show({ id, isOwn, name, face, content }) {
    shown.add(id);
    const make = (tag, fields) => Object.assign(document.createElement(tag), fields);
    const card = make('article', { className: isOwn ? 'own' : '' });
    if (face) {
      const picture = face.photo
        ? make('img', { src: face.photo, alt: '' })
        : make('i', { textContent: face.initials, ariaHidden: 'true' });
      picture.className = 'face';
      card.append(picture);
    }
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
    rating.hidden = !chat.asksRating;
    questions.hidden = questions.disabled = chat.hasBegun || handoff !== null;
    const added = chat.messages.filter(({ id }) => !shown.has(id));
    const isPast = !hasLooked && chat.isPast;
    if (hasLooked && added.some(({ isOwn }) => !isOwn)) ring();
    hasLooked = true;
    if (isPast && !('history' in main.dataset)) added.forEach(({ id }) => shown.add(id));
    else added.forEach(show);
    // Hidden after hours, but not from somebody who is in a conversation.
    const isBack = main.dataset.view === 'hidden' && chat.mayWrite;
    if (isBack || (added.length > 0 && !isPast)) turnTo('thread');
    if (added.length > 0) thread.scrollTop = thread.scrollHeight;
    // Only the answer was lost, not the message.
    const hasArrived = chat.messages.some(({ clientId }) => clientId === unconfirmed.clientId);
    if (hasArrived && !problem.hidden) settle(unconfirmed);
  }

  function ring() {
    // Without a press on the page, browsers keep it silent.
    if (!('sound' in main.dataset) || !navigator.userActivation?.hasBeenActive) return;
    const audio = new AudioContext();
    const tone = new OscillatorNode(audio, { frequency: 660 });
    tone.connect(new GainNode(audio, { gain: 0.05 })).connect(audio.destination);
    tone.onended = () => audio.close();
    tone.start();
    tone.stop(audio.currentTime + 0.15);
  }

  async function send(body, file) {
    const answers = Object.fromEntries(new FormData(composer));
    const failure = await prepare(body, file)
      .then((message) => post('messages', { ...answers, ...message, handoff }))
      .then(() => null, (one) => one);
    if (failure) {
      const isRefused = failure.message.includes('FILE_');
      // The words can then go without it.
      if (isRefused) detach(file);
      tell(isRefused ? 'refused' : 'failed');
      return false;
    }
    settle({ body, file });
    turnTo('thread');
    refresh().catch(console.debug);
    return true;
  }

  function settle({ body, file }) {
    if (body === unconfirmed.body && file === unconfirmed.file) unconfirmed = {};
    handoff = null;
    if (field.value === body) field.value = '';
    if (file) detach(file);
    tell();
  }

  function tell(reason) {
    problem.hidden = !reason;
    problem.textContent = problem.dataset[reason] ?? '';
  }

  function nameFile() {
    const [file] = picker.files;
    picker.previousElementSibling.textContent = file?.name ?? picker.title;
    composer.elements.detach.hidden = !file;
  }

  function detach(file) {
    if (picker.files[0] !== file) return;
    picker.value = '';
    nameFile();
  }

  function attach() {
    const isTooLarge = picker.files[0]?.size > picker.dataset.limit;
    if (isTooLarge) detach(picker.files[0]);
    else nameFile();
    tell(isTooLarge && 'large');
  }

  function tellTyping() {
    const { typing } = main.dataset;
    // The words leave the page only where the team is shown them, and the visitor told so.
    const body = typing === 'preview' ? field.value : field.value && '…';
    if (typing !== 'off') post('typing', { body }).catch(console.debug);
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

  composer.onsubmit = (event) => { event.preventDefault(); send(field.value, picker?.files[0]); };
  main.onclick = async ({ target }) => {
    const button = target.closest('button');
    if (button?.name === 'starter') begin(button);
    if (button?.name === 'home') turnTo('home');
    if (button?.name === 'detach') detach(picker.files[0]);
    if (button?.name === 'rate') {
      const score = Number(button.value);
      attempt('rating', { score }, unrated).then(refresh).catch(console.debug);
    }
    if (button?.name !== 'answer') return;
    button.disabled = true;
    button.disabled = await send(button.value);
    if (button.disabled) count('quickReplies');
  };
  field.oninput = tellTyping;
  if (picker) picker.onchange = attach;
  search.onsubmit = (event) => {
    event.preventDefault();
    attempt('help', { query: search.elements.query.value }, unfound)
      .then((found) => { if (found) articles.innerHTML = found.articles; });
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

  if (main.dataset.view !== 'hidden') appear();
  const follow = () => refresh().then(
    () => { offline.hidden = true; },
    (failure) => { console.debug(failure); offline.hidden = false; },
  );
  setInterval(follow, 2000);
  follow();`;
