/*
 * Puts whole offices, as text, through `serialize` and `deserialize`, and older ones through
 * `migrateWorld`. Sound offices must come back equal. Damaged or oversized texts must fail with a
 * message fit for display, which the tests match by pattern. The hostile inputs are assembled as
 * raw text, because several of them cannot be written by `JSON.stringify`. One property test swaps
 * single values of a full office for junk and accepts either a readable refusal or an office that
 * can be stored again.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { anEntity, aRecipe, at, aWall, bareOffice, posed } from '#rules/office/testing/fixtures.ts';
import { near } from '#rules/office/testing/near.ts';
import { migrateWorld, WorldSerializer } from './world-codec.ts';

/**
 * Both are called without their object below, which works because neither reads `this`.
 */
const { serialize, deserialize } = WorldSerializer;

/** An office's text, with a piece of raw JSON in place of the text "HERE". */
function textWith(fields: object, json = 'null'): string {
  // `JSON.stringify` writes Infinity as null, so a number such as 1e999 has to be spliced into the
  // finished text. Only the first "HERE" is replaced, together with its quotes.
  return JSON.stringify({ ...bareOffice(), ...fields }).replace('"HERE"', json);
}

const nested = (depth: number) => `${'['.repeat(depth)}${']'.repeat(depth)}`;

test('an office comes back as it left, whatever the order of its fields', () => {
  const office = createTestOffice();
  const text = serialize(office);
  expect(deserialize(text)).toEqual(office);
  // Only the top-level fields change order. `toEqual` ignores key order, so the comparison of
  // texts is what pins it.
  const reversed = Object.fromEntries(Object.entries(office).reverse());
  expect(serialize(deserialize(JSON.stringify(reversed)))).toBe(text);
  expect(text).toMatch(/^{\n {2}"worldId"/);
});

test('a piece that lies inside a wall comes out, with what stands on it', () => {
  const inside = {
    transform: posed(at(1, 0, 1.5), 180),
    properties: { wallId: 'wall', wallSide: 1 },
  };
  const vase = anEntity('vase', { parentId: 'shelf', transform: posed(at(1.2, 0, 1.6)) });
  // It was dragged from that wall into the next.
  const print = anEntity('print', { ...inside, transform: posed(at(4, 2, 1.5), 180) });
  // The print still names `wall` but stands at x 4, on the line of `next`. It must move to 3.88
  // and take over the id of the wall it came out of.
  const walls = [aWall(), aWall({ id: 'next', start: at(4, 0), end: at(4, 3) })];
  const entities = [anEntity('shelf', inside), vase, anEntity('desk'), print];
  const office = deserialize(JSON.stringify(bareOffice({ walls, entities })));
  const places = office.entities.map(({ transform }) => transform.position);
  // The shelf moves 0.12 m off the wall's line and the vase moves by the same amount because the
  // shelf is its parent. The desk stays where it was.
  const outside = [at(1, 0.12, 1.5), at(1.2, 0.12, 1.6), at(0, 0), at(3.88, 2, 1.5)];
  expect(places).toEqual(outside.map(near));
  expect(office.entities.at(-1)?.properties.wallId).toBe('next');
});

describe('texts from outside', () => {
  test('the size limit is exactly ten million characters', () => {
    // Trailing spaces are legal JSON, so the padded text still parses. With the extra x it would
    // also be invalid JSON; the size message shows that the length is tested before parsing.
    const full = textWith({}).padEnd(10_000_000);
    expect(deserialize(full).worldId).toBe('test-office');
    expect(() => deserialize(`${full}x`)).toThrow(new Error('World file exceeds the 10 MB limit.'));
  });

  // An issue without a path is shown under "World". 1e999 parses to Infinity, which is how endless
  // numbers get in. A million zones exceed the 60,000 entries up to which issues are itemised, so
  // one summary replaces them. Twelve null entities give twelve issues, of which eight are shown:
  // seven lines with a line break and a last one without.
  test.each([
    ['cut off', textWith({}).slice(0, -9), /^Invalid JSON\. Check commas, quotes and brackets\.$/],
    ['no record', '[]', /^World: /],
    ['only brackets', nested(200_000), /^World: /],
    ['of a later version', textWith({ schemaVersion: '2.0.0' }), /^schemaVersion: [^\n]+$/],
    [
      'without its entry point',
      textWith({ settings: { defaultSpawnPoint: 'x', gridSize: 1, maxPlayers: 1 } }),
      /^World: Default spawn point does not exist$/,
    ],
    [
      'with an endless number',
      textWith({ lighting: { ambient: 'HERE', sun: 1, direction: at(0, 0) } }, '1e999'),
      /^lighting\.ambient: /,
    ],
    [
      'with an endless property',
      textWith(
        { entities: [anEntity('a', { properties: { colliders: [{ x: 'HERE' }] } })] },
        '-1e999',
      ),
      /^entities\.0\.properties: Numbers must be finite$/,
    ],
    [
      'with bottomless metadata',
      textWith({ metadata: { pit: 'HERE' } }, nested(200_000)),
      /^metadata: Values are nested too deeply$/,
    ],
    [
      'with a million empty zones',
      textWith({ zones: 'HERE' }, `[${'{},'.repeat(1_000_000)}{}]`),
      /^World: Too many entries, and not all are valid$/,
    ],
    ['with a list for a map', textWith({ metadata: [] }), /^metadata: /],
    [
      'with twelve issues',
      textWith({ entities: Array(12).fill(null) }),
      /^(entities\.[0-6]: .+\n){7}entities\.7: .+$/,
    ],
  ])('a text %s is refused', (_, text, message) => {
    expect(() => deserialize(text)).toThrow(message);
  });

  test('a sound office is accepted however many entries it has', () => {
    // 100,000 tags are more than the 60,000 entries above which `validateWorld` first asks for a
    // plain yes or no. A yes must lead on to the normal parse.
    const entities = [anEntity('a', { tags: Array(100_000).fill('tag') })];
    expect(deserialize(textWith({ entities })).entities[0]?.tags).toHaveLength(100_000);
  });

  test('bottomless nesting in a field that nobody knows is dropped with it', () => {
    // `migrateWorld` deep-copies the record before validation drops the unknown field, so the copy
    // has to cope with this depth as well.
    expect(deserialize(textWith({ pit: 'HERE' }, nested(200_000)))).toEqual(bareOffice());
  });

  test('prototype keys reach neither the document nor any prototype', () => {
    // `JSON.parse` makes `__proto__` an ordinary own key, whereas an object literal would set the
    // prototype. A copy by plain assignment would then do the same, so the key is planted at the
    // top, in the metadata and inside a list.
    const poison = '"__proto__":{"polluted":true}';
    const text = textWith({ metadata: 'HERE' }, `{${poison},"inner":[{${poison},"kept":1}]}`);
    const office = deserialize(text.replace('{', `{${poison},`));
    expect(office.metadata).toStrictEqual({ inner: [{ kept: 1 }] });
    expect(JSON.stringify(office)).not.toContain('polluted');
    // `in` follows the prototype chain, which `JSON.stringify` does not show. The fresh `{}` would
    // reveal a change to `Object.prototype`.
    expect([office, office.metadata, {}].some((record) => 'polluted' in record)).toBe(false);
  });

  test('whatever replaces a value, the text is refused with a sentence or can be stored again', () => {
    const office = createTestOffice();
    let places = 0;
    // Counts the replacer's calls, the first of which is for the office itself, so place 0
    // replaces the whole document.
    JSON.stringify(office, (_, value) => {
      places++;
      return value;
    });
    const damage = fc.property(fc.nat(places - 1), fc.jsonValue({ maxDepth: 2 }), (place, junk) => {
      let seen = 0;
      // The replacer also visits what lies inside the junk, but by then `seen` is past `place`, so
      // exactly one value is swapped.
      const text = JSON.stringify(office, (_, value) => (seen++ === place ? junk : value));
      const outcome = attempt(text);
      // A TypeError from inside the code would start with "TypeError:" and fail here, so a crash
      // does not pass for a refusal.
      if (outcome instanceof Error) expect(String(outcome)).toMatch(/^Error: [\w.]+: \S/);
      else expect(serialize(deserialize(serialize(outcome)))).toBe(serialize(outcome));
    });
    fc.assert(damage, { seed: 5, numRuns: 500 });
  });
});

/**
 * Returns the error instead of throwing it, so that the property can judge both outcomes.
 */
function attempt(text: string) {
  try {
    return deserialize(text);
  } catch (failure) {
    if (failure instanceof Error) return failure;
    throw failure;
  }
}

describe('an office of the first version', () => {
  const look = aRecipe();
  const someone = { id: 'host', ownerType: 'npc', ownerId: 'host', appearance: look };
  const own = {
    id: 'local-character',
    ownerType: 'human',
    ownerId: 'local-user',
    appearance: look,
  };

  // A null or absent list becomes an empty one, and only an empty list is filled from the look in
  // the metadata. A broken look leaves it empty; existing characters win over the look.
  test.each([
    { when: 'it holds a look', localCharacter: look, had: null, characters: [own] },
    { when: 'its look is broken', localCharacter: { parts: 1 }, had: undefined, characters: [] },
    { when: 'it has characters', localCharacter: look, had: [someone], characters: [someone] },
  ])('is upgraded when $when', ({ localCharacter, had, characters }) => {
    const metadata = { localCharacter };
    const old = {
      ...bareOffice({ schemaVersion: '1.0.0', metadata }),
      walls: null,
      characters: had,
    };
    // The look also stays in the metadata, since `old` is expected back with nothing else changed.
    expect(migrateWorld(old)).toEqual({ ...old, schemaVersion: '1.1.0', walls: [], characters });
    expect(old.schemaVersion).toBe('1.0.0');
  });

  test('is written as the present version', () => {
    expect(serialize(bareOffice({ schemaVersion: '1.0.0' }))).toBe(serialize(bareOffice()));
  });
});
