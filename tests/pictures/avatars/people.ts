/*
 * Photographs rows of avatars, to judge looks, clothes, seats and movement. The shots are plain
 * data: helpers build the sitters, and shared framings set the size and distance. draw sends the
 * shots one after another to a single page, which answers with a picture as text, and that is
 * scaled down and saved under the shot's name.
 */
import { join } from 'node:path';
import sharp from 'sharp';
import { ASSISTANT } from '#content/avatars/models.ts';
import { type AvatarAppearance, LOOK_IDS, type LookId } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import type { Shot, Sitter } from '#tests/pages/avatar-stage.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { withFigure } from '#world/avatar/figure.ts';

/** Drawn this much larger and scaled down, in place of antialiasing. */
const OVERSAMPLING = 2;

/**
 * What is passed in more is spread last, so it wins over the preset.
 */
const look = (id: LookId, more: Partial<Sitter> = {}): Sitter => ({
  appearance: lookPresetAppearance(id),
  ...more,
});

/**
 * Merges slot by slot: a slot that is left out keeps what the look wears, while one given as null
 * replaces it. { top: null } on 'casual' therefore clears the top and leaves the hair alone.
 */
function changed(
  id: LookId,
  wardrobe: AvatarAppearance['wardrobe'],
  more: Partial<Sitter> = {},
): Sitter {
  const appearance = lookPresetAppearance(id);
  return {
    appearance: { ...appearance, wardrobe: { ...appearance.wardrobe, ...wardrobe } },
    ...more,
  };
}

const SEVEN: LookId[] = [
  'business',
  'business-woman',
  'casual',
  'developer',
  'creative',
  'gulf',
  'gulf-abaya',
];
/**
 * Worked out from the full list, so a look added there turns up in 'more-looks' by itself.
 */
const OTHERS = LOOK_IDS.filter((id) => !SEVEN.includes(id));
/**
 * The turns repeat after three people: the fifth has index 4, and 4 % 3 = 1 gives 0.3.
 */
const inTurn = (ids: LookId[]) =>
  ids.map((id, index) => look(id, { turn: [-0.35, 0.3, 0][index % 3] }));

/**
 * Ids from the furniture catalogue, so people are seen on the seats an office uses.
 */
const SEATS = {
  task: 'VK-SE-001',
  shell: 'VK-SE-004',
  pouf: 'VK-SE-020',
  armchair: 'VK-LN-001',
  sofa: 'VK-LN-007',
};

/**
 * Shots spread this or PORTRAITS first and then state what differs. A field written before the
 * spread would be overwritten by it.
 */
const ROW = { spacing: 0.66, target: 0.78, viewHeight: 2.2, width: 1600, height: 760 };
const PORTRAITS = {
  spacing: 0.36,
  target: 1.3,
  viewHeight: 0.68,
  beta: 1.52,
  width: 1600,
  height: 760,
};

/**
 * The key is both the file name and the name to ask for in SHOTS. Movement is shown as a row of
 * people at different moments rather than as several pictures: in 'walk' the seven stand 0.13
 * seconds apart, from 0 to 0.78, and in 'sit-down' six people go from 0 to 1 second on the same
 * kind of seat. In 'robes' steps 2 and 5 wear the abaya look, the other six 'gulf'.
 */
const SHOTS: Record<string, Shot> = {
  looks: { ...ROW, people: inTurn(SEVEN) },
  'more-looks': { ...ROW, people: inTurn(OTHERS) },
  portraits: { ...PORTRAITS, people: inTurn(['business', 'business-woman', 'gulf', 'gulf-abaya']) },
  'more-portraits': { ...PORTRAITS, people: inTurn(['developer', 'creative', 'casual', 'iraqi']) },
  walk: {
    ...ROW,
    spacing: 0.72,
    viewHeight: 2.5,
    people: SEVEN.map((id, index) =>
      look(id, { action: 'walk', seconds: index * 0.13, turn: -1.3 }),
    ),
  },
  sit: {
    ...ROW,
    spacing: 0.95,
    viewHeight: 2.8,
    beta: 1.35,
    people: (
      [
        ['business', SEATS.task],
        ['business-woman', SEATS.shell],
        ['developer', SEATS.pouf],
        ['gulf', SEATS.armchair],
        ['gulf-abaya', SEATS.shell],
        ['casual', SEATS.sofa],
      ] as const
    ).map(([id, seatId]) => look(id, { action: 'sit', seconds: 2, seatId, turn: -0.9 })),
  },
  'sit-down': {
    ...ROW,
    spacing: 0.85,
    viewHeight: 2.7,
    people: [0, 0.25, 0.45, 0.6, 0.75, 1].map((seconds, index) =>
      look(index % 2 ? 'gulf' : 'cafe', {
        action: 'sit',
        seconds,
        seatId: SEATS.shell,
        turn: -1.5,
      }),
    ),
  },
  backs: {
    ...ROW,
    people: SEVEN.map((id, index) => look(id, { turn: index % 2 ? 2.5 : Math.PI })),
  },
  layers: {
    ...ROW,
    people: [
      changed('casual', { top: null, bottom: null, shoes: null }),
      changed('casual', {
        outerwear: 'outerwear-blazer',
        facialHair: 'facial-stubble',
        eyebrows: 'eyebrows-thick',
      }),
      changed('gulf', { outerwear: 'outerwear-blazer' }, { action: 'walk', turn: -0.5 }),
      changed('business-woman', { headwear: 'headwear-hijab' }),
      look('reception', { action: 'wave', seconds: 1 }),
      { appearance: { presetId: 'business', outfitId: 'velkari-green-outfit' }, seconds: 1.5 },
      look('business', { character: ASSISTANT }),
    ],
  },
  // What was once drawn wrongly for one of the two figures.
  figures: {
    ...ROW,
    people: [
      changed('gulf-abaya', { outerwear: 'outerwear-jacket' }, { turn: 0.4 }),
      changed('gulf-woman', { outerwear: 'outerwear-blazer' }, { turn: -0.5 }),
      changed('reception', { top: 'top-thobe', outerwear: 'outerwear-blazer' }),
      changed('gulf', { outerwear: 'outerwear-jacket' }),
      look('gulf-abaya'),
      { appearance: { presetId: 'reception', outfitId: 'velkari-green-outfit' } },
      { appearance: withFigure({ presetId: 'business', hair: 'bob' }, 'masculine') },
    ],
  },
  // The suit changes the clothes, and nothing about the head.
  outfit: {
    ...ROW,
    people: SEVEN.map((id) => ({
      appearance: { ...lookPresetAppearance(id), outfitId: 'velkari-green-outfit' },
    })),
  },
  faces: {
    ...PORTRAITS,
    spacing: 0.3,
    viewHeight: 0.6,
    target: 1.33,
    people: [
      changed(
        'business',
        { facialHair: 'facial-stubble', eyebrows: 'eyebrows-thick' },
        { turn: -1.3 },
      ),
      look('gulf-woman'),
      look('reception', { seconds: 1.5 }),
      look('gulf', { turn: 0.9 }),
    ],
  },
  // Where cloth is most likely to tear open: raised arms, deep bends, the longest stride.
  strain: {
    ...ROW,
    spacing: 0.62,
    viewHeight: 1.8,
    people: [
      look('creative', { action: 'wave', seconds: 0.8, turn: 0.5 }),
      look('gulf', { action: 'wave', seconds: 0.9 }),
      look('executive', { action: 'sit', seconds: 0.55, seatId: SEATS.pouf, turn: 2.3 }),
      look('developer', { action: 'sit', seconds: 2, seatId: SEATS.task, turn: 1.4 }),
      look('reception', { action: 'walk', seconds: 0.09, turn: 2.4 }),
      look('gulf-woman', { action: 'walk', seconds: 0.2, turn: -0.6 }),
    ],
  },
  // Ankles under a hem, all through the stride.
  robes: {
    ...ROW,
    spacing: 0.75,
    viewHeight: 3.1,
    people: [0, 1, 2, 3, 4, 5, 6, 7].map((step) =>
      look(step % 3 === 2 ? 'gulf-abaya' : 'gulf', {
        action: 'walk',
        seconds: step * 0.04,
        turn: step % 2 ? -0.7 : -1.5,
      }),
    ),
  },
  // Toes under a hem, from the front and above.
  hems: {
    ...ROW,
    spacing: 0.5,
    target: 0.5,
    viewHeight: 1.5,
    beta: 1.1,
    height: 440,
    people: Array.from({ length: 10 }, (_, step) =>
      look(step % 2 ? 'gulf-abaya' : 'gulf', { action: 'walk', seconds: step * 0.03, turn: -0.2 }),
    ),
  },
  ankles: {
    spacing: 0.55,
    target: 0.2,
    viewHeight: 0.7,
    width: 1600,
    height: 340,
    people: [
      changed('casual', { bottom: null, shoes: null }),
      changed(
        'reception',
        { shoes: 'shoes-sandals' },
        { action: 'walk', seconds: 0.02, turn: -0.4 },
      ),
      look('gulf', { action: 'walk', seconds: 0.3, turn: -0.5 }),
      look('gulf', { action: 'walk', seconds: 0.03, turn: 2.6 }),
      look('gulf-abaya', { action: 'walk', seconds: 0.28, turn: -0.5 }),
      look('gulf-abaya', { action: 'walk', seconds: 0.05, turn: 2.6 }),
    ],
  },
  // As large as the far stand-in is ever seen.
  office: {
    people: inTurn([...LOOK_IDS]).map((person) => ({ ...person, action: 'walk', seconds: 0.1 })),
    spacing: 0.9,
    target: 0.7,
    viewHeight: 11,
    beta: 1.1,
    width: 1400,
    height: 1080,
  },
  // People 60 pixels tall, from above as in the office.
  small: {
    people: inTurn([...LOOK_IDS]),
    spacing: 1,
    target: 0.7,
    viewHeight: 5.5,
    beta: 0.95,
    width: 760,
    height: 270,
  },
};

/** `SHOTS=portraits,walk` draws only those. */
export async function draw(folder: string): Promise<void> {
  // The names must match exactly: a space after the comma, or an unknown name, drops that shot
  // without a message. An empty SHOTS draws nothing, since only an unset one falls back to the
  // full list.
  const wanted = process.env.SHOTS?.split(',') ?? Object.keys(SHOTS);
  await using app = await startApp({ page: 'tests/pages/avatar-stage.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  // Passes on what the page logs, which would otherwise stay unseen in the browser.
  page.on('console', (message) => console.log(message.text()));
  await page.goto(app.origin);
  // The page's script may still be running after goto returns, and the calls below need its
  // function.
  await page.waitForFunction(() => 'photograph' in globalThis);
  for (const [name, shot] of Object.entries(SHOTS).filter(([key]) => wanted.includes(key))) {
    // Only the pixels are doubled, 1600 by 760 becoming 3200 by 1520. Spacing and view height
    // stay, so the framing is the same with finer detail.
    const large = {
      ...shot,
      width: shot.width * OVERSAMPLING,
      height: shot.height * OVERSAMPLING,
    };
    // The shot goes along as an argument because the function runs in the browser, where it cannot
    // reach variables of this process.
    const address = await page.evaluate((sent) => photograph(sent), large);
    // The answer is a data address, and the picture is the base64 text after its first comma.
    const picture = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64');
    // Only the width is given, and sharp keeps the proportions, which brings the height back to
    // that of the shot.
    await sharp(picture)
      .resize(shot.width)
      .toFile(join(folder, `${name}.png`));
  }
}
