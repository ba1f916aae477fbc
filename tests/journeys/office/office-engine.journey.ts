/*
 * Drives real browser pages against one running app and asks the office engine on each page what
 * it holds. All tests share the app and the browser, but open their own pages through
 * `computerOf`, which also fails a test whose page threw an uncaught error. Most checks go through
 * `sees`, which polls the state gathered by `look` until it matches. The studio on the server is
 * shared too, so the later tests first publish a fresh test office and count versions from a
 * number they were given, not from a fixed one.
 */
import type { Browser, Page, Route } from 'playwright';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import type { PublishedWorld } from '#contracts/office/worlds.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import type { Vec3, WorldDocument } from '#rules/office/world-document.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { clientOf, signInAs } from '#tests/support/sign-in.ts';
import type { WorldAgent } from '#world/engine/people/agent-records.ts';

const STUDIO = `organizations/${SAMPLE_COMPANY_ID}/worlds/${SAMPLE_STUDIO_ID}`;
const SLOW_DRAWING_MS = 120_000;
/**
 * Sharp gives the entropy of the greyscale picture in bits: a single flat colour gives 0, and 256
 * evenly used greys give 8.
 */
const EMPTY_FLOOR_ENTROPY = 5;
const BEHIND_CHAIR = { x: -1.8, y: 0, z: -0.6 };

let app: RunningApp;
let browser: Browser;

beforeAll(async () => {
  [app, browser] = await Promise.all([
    startApp({ page: 'tests/pages/office.ts' }),
    launchBrowser(),
  ]);
});
afterAll(() => Promise.all([browser.close(), app.close()]));

/** Who comes back within half a minute keeps place and status: take others to look at these. */
async function computerOf(key: string): Promise<Page> {
  const preferences = { quality: 'low', renderScale: 0.5, shadows: false, reducedMotion: true };
  const page = await openPage(browser, { viewport: { width: 640, height: 440 }, preferences });
  const crashes: Error[] = [];
  page.on('pageerror', (crash) => crashes.push(crash));
  // The context closes before the list is compared, so errors thrown up to the last moment count
  // too. The listener is set before signing in, so that part is covered as well.
  onTestFinished(async () => {
    await page.context().close();
    expect(crashes).toEqual([]);
  });
  await signInAs(page, app.origin, key);
  return page;
}

/**
 * Needs a signed-in page. The stores may not exist yet when polling starts, hence the `?.`. Giving
 * the page back lets callers chain this after `computerOf`.
 */
async function enterStudio(page: Page): Promise<Page> {
  await page.goto(`${app.origin}/?live=studio&blind`);
  await page.waitForFunction(() => window.stores?.ui.getState().loading === 100);
  return page;
}

/** A colleague publishes from somewhere else. Gives the new version. */
async function publish(snapshot: WorldDocument): Promise<number> {
  // The version read here goes along with the new content, and the result assumes that nobody else
  // publishes in between.
  const admin = await clientOf(app.origin, 'admin');
  const { version } = await admin.get<PublishedWorld>(`live/${STUDIO}/snapshot`);
  await admin.put(`${STUDIO}/snapshot`, { version, snapshot, confirmOfficeChanges: true });
  return version + 1;
}

/** What the page holds now; poll it with `sees`. */
function look(page: Page) {
  return page.evaluate(() => {
    const { ui, live, anchors, builder } = window.stores;
    const { inside, engine } = window.office;
    const { location, interactionId, navigating, modal, toast } = ui.getState();
    const { connection, players, objects, knocks, session } = live.getState();
    // Only the first of the others is looked at, which is enough for two people. With nobody else
    // there, `other` is undefined, and the tests use that to see that someone has left.
    const [other] = inside.remotePeople();
    const world = engine.getWorld();
    // Only plain values can leave the page, so the engine's objects are reduced to fields here.
    // `building` is true only once the builder is open and no longer busy, so waiting for it also
    // waits for the last change to settle. `status` is undefined as long as there is no session.
    return {
      ...{ location, interactionId, navigating, modal, toast, connection, objects, knocks },
      status: session?.status,
      version: engine.live.version,
      other: other && { ...players[other.sessionId], drawnAt: other.position },
      agents: inside
        .aiPeople()
        .map(({ agentId: id, seated, position: { x, z } }) => ({ id, seated, x, z })),
      nearAgent: anchors.getState().aiNear,
      nameTags: anchors.getState().players.length,
      focus: anchors.getState().focus,
      building: ui.getState().builder && !builder.getState().busy,
      conflicts: builder.getState().officeConflicts,
      entityIds: world?.entities.map(({ id }) => id),
      plants: world?.entities.filter(({ entityType }) => entityType === 'plant').length,
      walls: world?.walls.length,
    };
  });
}

/**
 * Keys that are not named in `expected` are ignored, but arrays must agree in length: `agents:
 * [atDesk]` also says that there is no second agent, and `knocks: []` that nobody knocks. The
 * result must be awaited, or nothing is checked.
 */
function sees(page: Page, expected: object) {
  return expect.poll(() => look(page)).toMatchObject(expected);
}

async function backups(page: Page) {
  const offices = await page.evaluate(() => window.office.engine.listWorlds());
  return offices.filter(({ backup }) => backup);
}

/**
 * With 0 digits, `closeTo` accepts a difference below 0.5: for x = -1.8, anything between -2.3 and
 * -1.3. Height is left out.
 */
function near({ x, z }: Vec3) {
  return { x: expect.closeTo(x, 0), z: expect.closeTo(z, 0) };
}

/**
 * Callers spread the pair straight into a mouse call and do not keep it, as the place on the page
 * holds only for the current view.
 */
async function onPage(page: Page, point: Vec3): Promise<[number, number]> {
  await page.evaluate(() => window.office.frames(2));
  const { x, y } = await page.evaluate((where) => window.office.onPage(where), point);
  return [x, y];
}

test('a page that does nothing else shows the headquarters', async () => {
  const page = await computerOf('employee');
  const complaints: string[] = [];
  // Listens before the page is opened, so that complaints made while loading are caught.
  page.on('console', (line) => line.text().startsWith('[KARI]') && complaints.push(line.text()));
  await page.goto(app.origin);
  await page.waitForFunction(() => window.stores?.ui.getState().loading === 100, null, {
    timeout: SLOW_DRAWING_MS,
  });
  // One frame, read at once: a screenshot waits through many, each drawn without a graphics card.
  const picture = await page.evaluate(() => {
    const { engine, scene } = window.office.inside;
    // The browser may clear a WebGL canvas once it has shown it, so rendering and reading must
    // stay in the same task, with no await between them.
    scene().render();
    const drawn = engine.getRenderingCanvas()?.toDataURL() ?? '';
    window.office.close();
    return drawn.slice(drawn.indexOf(',') + 1);
  });
  const { entropy } = await sharp(Buffer.from(picture, 'base64')).stats();
  expect(entropy).toBeGreaterThan(EMPTY_FLOOR_ENTROPY);
  expect(complaints).toEqual([]);
});

test('two people see each other walk, sit, use a door and knock, also across a publication', async () => {
  const [owner, employee] = await Promise.all([
    computerOf('owner').then(enterStudio),
    computerOf('employee').then(enterStudio),
  ]);
  // Both must see each other before anything moves, or the first steps could happen unobserved.
  await sees(owner, { nameTags: 1, other: { animation: 'idle' } });

  // By double click to a chair, and down.
  await employee.mouse.dblclick(...(await onPage(employee, BEHIND_CHAIR)));
  await sees(owner, { other: { drawnAt: near(BEHIND_CHAIR), roomId: TEST_OFFICE.openRoomId } });
  // The key acts on what is within reach, so the walk has to be over and the chair on offer before
  // it is pressed.
  await sees(employee, { navigating: false, interactionId: 'chair-1' });
  await employee.keyboard.press('e');
  await sees(owner, { other: { animation: 'sit' } });
  // What is set as `busy` here reaches the others as `do_not_disturb`, which the owner's checks
  // look for below.
  await employee.evaluate(() => window.office.engine.setUserStatus('busy'));
  const { location: seat } = await look(employee);

  await owner.evaluate(() => window.office.engine.navigateToPoint({ x: 3, y: 0, z: -1.5 }));
  await sees(owner, { navigating: false, focus: { id: 'door:door-meeting', roomId: 'meeting' } });
  // The same key opens and then closes. Both pages must show the first state before the second
  // press, so each press starts from a known one.
  for (const state of ['open', 'closed']) {
    await owner.keyboard.press('e');
    await sees(employee, { objects: { [TEST_OFFICE.doorId]: { state } } });
    await sees(owner, { objects: { [TEST_OFFICE.doorId]: { state } } });
  }

  // The owner makes the meeting room private, and nobody loses their place by it.
  const { location: atDoor, version } = await look(owner);
  const next = (version ?? 0) + 1;
  await owner.evaluate(async () => {
    const { engine } = window.office;
    await engine.buildMode(true, 'desktop');
    engine.updateRoom('meeting', { permissions: { public: false, roles: [] } });
    await engine.publish();
    await engine.buildMode(false, 'desktop');
  });
  await sees(employee, { version: next, connection: 'connected' });
  // The seated person must keep the very same position. The owner, who stands at the door, only
  // has to be within half a unit of the old place.
  await sees(employee, { location: { position: seat.position, seated: true } });
  await sees(owner, {
    version: next,
    connection: 'connected',
    location: { position: near(atDoor.position) },
    other: { animation: 'sit', status: 'do_not_disturb' },
  });

  // Up by a walking key, turned away at the door, let in.
  await employee.keyboard.down('s');
  await sees(employee, { location: { seated: false } });
  await employee.keyboard.up('s');
  const walkIn = () => employee.evaluate(() => window.office.engine.navigateToRoom('meeting'));
  await walkIn();
  await Promise.all([
    sees(owner, { knocks: [{ roomId: 'meeting' }] }),
    sees(employee, { navigating: false, toast: 'Room access is required.' }),
  ]);
  await owner.evaluate(() => {
    const [knock] = window.stores.live.getState().knocks;
    window.office.engine.decideKnock(knock?.knockId ?? '', true);
  });
  await sees(employee, { toast: 'Room access approved. You can enter.' });
  // Approval does not move anyone: the employee has to set out again, and this time gets in.
  await walkIn();
  await sees(owner, { knocks: [], other: { roomId: 'meeting' } });

  // A new look means a new session, which is as busy as the old one.
  await employee.evaluate(() => {
    const { engine } = window.office;
    return engine.saveAppearance({ ...engine.getAppearance(), hairColor: '#aa3311' });
  });
  await sees(owner, {
    other: { appearance: { appearance: { hairColor: '#aa3311' } }, status: 'do_not_disturb' },
  });
  await employee.evaluate(() => window.office.close());
  await sees(owner, { other: undefined, nameTags: 0 });
});

test('an office is built with the pointer, and a publication waits for the builder', async () => {
  // The base for all version numbers below: the colleague makes `version + 1`, the confirmed
  // publication `version + 2`, and the one with the lost answer `version + 3`.
  const version = await publish(createTestOffice());
  const page = await enterStudio(await computerOf('owner'));
  const click = async (point: Vec3) => page.mouse.click(...(await onPage(page, point)));
  await page.evaluate(() => window.office.engine.setBuilder(true));
  await sees(page, { building: true, plants: 2, walls: 4 });

  await page.evaluate(() => window.office.engine.setBuildTool('place', 'VK-PL-001'));
  await click({ x: -4, y: 0, z: -4 });
  await sees(page, { building: true, plants: 3 });
  await page.evaluate(() => window.office.engine.setBuildTool('wall'));
  // A wall is drawn by dragging: press at one end, move in three steps, release at the other. The
  // second point is worked out while the button is held.
  await page.mouse.move(...(await onPage(page, { x: -2, y: 0, z: -4 })));
  await page.mouse.down();
  await page.mouse.move(...(await onPage(page, { x: 2, y: 0, z: -4 })), { steps: 3 });
  await page.mouse.up();
  await sees(page, { building: true, walls: 5 });
  await page.keyboard.press('Control+z');
  await sees(page, { building: true, walls: 4 });

  // Escape puts the wall tool away, so the click selects the desk instead of starting a wall. The
  // point lies at 0.74 above the floor, on the desk and not beside it.
  await page.keyboard.press('Escape');
  await click({ x: -3.9, y: 0.74, z: 0.8 });
  await page.keyboard.press('Delete');
  await sees(page, { building: true, entityIds: expect.not.arrayContaining(['desk-2']) });

  // A colleague is quicker. The draft stays on show, and cannot overwrite their version.
  const heard = await page.evaluate(() => window.stores.live.getState().messagesIn);
  await publish(createTestOffice({ entities: [] }));
  await page.waitForFunction((before) => window.stores.live.getState().messagesIn > before, heard);
  // The code is taken from the error inside the page, since an error's own fields do not survive
  // the way out. Had the publication succeeded, its result would fail the comparison.
  const refusal = await page.evaluate(() =>
    window.office.engine.publish().catch(({ code }) => code),
  );
  expect(refusal).toBe('VERSION_CONFLICT');
  await sees(page, { building: true, plants: 3, version });
  const kept = await page.evaluate(() => window.office.engine.listVersions());
  expect(kept.map((one) => one.version)).toEqual([version]);

  // Their version is fetched until it arrives.
  await page.route('**/live/**/snapshot', (route) => route.abort(), { times: 1 });
  await page.keyboard.press('Escape');
  await sees(page, {
    building: false,
    entityIds: [],
    version: version + 1,
    connection: 'connected',
  });
  await page.evaluate(() => window.office.engine.setBuilder(true));
  await sees(page, { building: true, entityIds: [] });
  // The draft that lost against the colleague's version was not thrown away: it is the only
  // backup.
  expect(await backups(page)).toMatchObject([{ objects: 10 }]);

  // Places that the company still uses are given up only after a confirmation.
  const conflicts = [{ kind: 'desk', id: 'desk-1', label: 'Reception' }];
  // This route has no `times` and stays for the rest of the test, which is why the page's later
  // publications all pass `true`. Without it, `publish` gives false and the version stays as it
  // was.
  await page.route('**/office-check', (route) => route.fulfill({ json: { conflicts } }));
  expect(await page.evaluate(() => window.office.engine.publish())).toBe(false);
  await sees(page, { conflicts, version: version + 1 });
  // The wait begins before the publication and is awaited after it, because a request that has
  // already gone out would be missed.
  const sent = page.waitForRequest((request) => request.method() === 'PUT');
  expect(await page.evaluate(() => window.office.engine.publish(true))).toBe(true);
  expect((await sent).postDataJSON()).toMatchObject({ confirmOfficeChanges: true });
  await sees(page, { conflicts: null, version: version + 2, connection: 'connected' });

  // An answer is lost; then the button is pressed twice. That makes one version.
  const loseAnswer = (route: Route) => route.fetch().then(() => route.abort());
  await page.route('**/snapshot', loseAnswer, { times: 1 });
  const presses = await page.evaluate(async () => {
    const press = () => window.office.engine.publish(true).catch(() => 'failed');
    // The first press must have failed before the other two start together. All three count as one
    // publication: the version goes from `version + 2` to `version + 3`.
    return [await press(), ...(await Promise.all([press(), press()]))];
  });
  expect(presses).toEqual(['failed', true, true]);
  await sees(page, { version: version + 3, connection: 'connected' });

  // A draft that nobody worked on is not worth a backup.
  await page.evaluate(() => window.office.engine.buildMode(false, 'desktop'));
  // The argument is evaluated first, so the publication is complete before the polling starts.
  await sees(page, { version: await publish(createTestOffice()) });
  await page.evaluate(() => window.office.engine.awaitSync());
  expect(await page.evaluate(() => window.office.engine.buildMode(true, 'desktop'))).toBe(true);
  // Still the one backup from the draft above; opening and leaving the builder unchanged added
  // none.
  expect(await backups(page)).toHaveLength(1);
});

test('the office opens although the connection drops while joining, and joins later', async () => {
  await publish(createTestOffice());
  const page = await computerOf('sales');
  let isDown = true;
  // Must be set before the page opens its socket. While `isDown` holds, a socket opens but closes
  // at the first message the page sends, so the connection is lost in the middle of joining and
  // not before it. The flag is read once for each new socket, so clearing it helps only sockets
  // opened later.
  await page.routeWebSocket(/./, (socket) => {
    if (isDown) socket.onMessage(() => socket.close());
    else socket.connectToServer();
  });
  await enterStudio(page);
  // Without such a mark this gives false, which fails the comparison just as a successful joining
  // would.
  const marked = await page.evaluate(() => {
    const [mark] = performance.getEntriesByName('velkari:live-joined');
    return mark instanceof PerformanceMark && mark.detail;
  });
  expect(marked).toEqual({ joined: false });
  await sees(page, { status: undefined, location: { position: { x: 1.5, z: -1.5 } } });

  await page.keyboard.press('e');
  await sees(page, { toast: 'Reconnecting — shared actions are temporarily unavailable.' });

  isDown = false;
  // Opens a new socket, which now goes through to the server.
  await page.evaluate(() => window.office.engine.retryLive());
  await sees(page, { connection: 'connected', status: 'online' });
  await page.evaluate(() => window.office.engine.teleportToRoom('meeting'));
  await sees(page, { toast: 'Walk to the room entrance while connected to Live.' });
});

test('an AI agent sits at its desk, walks by plan and is there only while one is joined', async () => {
  await publish(createTestOffice());
  const page = await enterStudio(await computerOf('manager'));
  const ailune: WorldAgent = {
    id: 'ailune',
    worldId: SAMPLE_STUDIO_ID,
    name: 'Ailune',
    avatar: 'ailune-v1',
    posture: 'seated',
    deskEntityId: 'chair-2',
    position: { x: 0, y: 0, z: 0 },
    rotation: 0,
    floorId: 'ground',
    status: 'online',
  };
  // The second agent belongs to another world and must not appear.
  const roster = [ailune, { ...ailune, id: 'elsewhere', worldId: 'another' }];
  await page.evaluate((agents) => window.office.engine.setAiAgents(agents), roster);
  // The agent's own position is 0, 0, so being found here shows that the place comes from the
  // chair named in `deskEntityId`.
  const atDesk = { id: 'ailune', seated: true, ...near({ x: -3.5, y: 0, z: 0.25 }) };
  await sees(page, { agents: [atDesk], nearAgent: null });

  // The plan is put straight into the store, without the server. It is built in the page because
  // `receivedAt` has to come from that page's own clock. With a `walkMs` of 0 the way is already
  // behind the agent, who is expected at x = 1.5 and not at the start, -1.8.
  await page.evaluate((from) => {
    const to = { x: 1.5, y: 0, z: -2.8 };
    const walk = { agentId: 'ailune', floorId: 'ground', from, to, rotation: 0, walkMs: 0 };
    const plan = { ...walk, elapsedMs: 2500, receivedAt: performance.now() };
    window.stores.live.setState({ ai: { ailune: plan } });
  }, BEHIND_CHAIR);
  await sees(page, { agents: [{ seated: false, x: 1.5 }], nearAgent: { agentId: 'ailune' } });

  await page.evaluate(() => window.office.engine.leaveLive());
  await sees(page, { agents: [], connection: 'offline' });
  const office = [SAMPLE_COMPANY_ID, SAMPLE_STUDIO_ID] as const;
  await page.evaluate((ids) => window.office.engine.joinLive(...ids), office);
  // The roster was not set again: the engine kept it while offline. The agent is back at the desk,
  // not where the plan had ended.
  await sees(page, { agents: [atDesk], connection: 'connected' });
});
