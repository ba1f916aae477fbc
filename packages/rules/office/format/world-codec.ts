import { characterRecipeSchema } from '#rules/avatar/recipe.ts';
import { takeOutOfWalls } from '#rules/office/editing/wall-places.ts';
import { deepCopy, isRecord } from '#rules/office/plain-data.ts';
import { LOCAL_CHARACTER, type WorldDocument } from '#rules/office/world-document.ts';
import { convertLegacyAssets } from './legacy-assets.ts';
import { validateWorld, type WorldIssue, worldDocumentSchema } from './world-validation.ts';

const MAX_TEXT_LENGTH = 10_000_000;
const MAX_SHOWN_ISSUES = 8;

/** Every office that enters or leaves as text passes through here. */
export const WorldSerializer = {
  serialize(document: WorldDocument): string {
    return JSON.stringify(worldDocumentSchema.parse(migrateWorld(document)), null, 2);
  },

  /** The message of what it throws is meant to be shown as it is. */
  deserialize(text: string): WorldDocument {
    requireReadableSize(text);
    return readWorld(parseJson(text));
  },
};

/** An office as a file, this device or the service has it. It throws as `deserialize` does. */
export function readWorld(value: unknown): WorldDocument {
  const result = validateWorld(migrateWorld(value));
  if (!result.ok) throw new Error(describeIssues(result.issues));
  takeOutOfWalls(result.document);
  return result.document;
}

export function requireReadableSize(text: string): void {
  if (text.length > MAX_TEXT_LENGTH) throw new Error('World file exceeds the 10 MB limit.');
}

/** Of a huge file only as much as shows that it is too long: a character has at most three bytes. */
export function readWorldFile(file: Blob): Promise<string> {
  return file.slice(0, (MAX_TEXT_LENGTH + 2) * 3).text();
}

export function describeIssues(issues: readonly WorldIssue[]): string {
  return issues
    .slice(0, MAX_SHOWN_ISSUES)
    .map(({ path, message }) => `${path.join('.') || 'World'}: ${message}`)
    .join('\n');
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (cause) {
    throw new Error('Invalid JSON. Check commas, quotes and brackets.', { cause });
  }
}

/** An upgraded copy. Whatever is malformed is left for validation to report. */
export function migrateWorld(value: unknown): unknown {
  if (!isRecord(value)) return value;
  const document = deepCopy(value);
  if (document.schemaVersion === '1.0.0') upgradeFirstVersion(document);
  return convertLegacyAssets(document);
}

/** The first version had neither walls nor characters; it kept the own look in the metadata. */
function upgradeFirstVersion(document: Record<string, unknown>): void {
  document.schemaVersion = '1.1.0';
  document.walls ??= [];
  document.characters ??= [];
  const { characters, metadata } = document;
  if (!isRecord(metadata) || !Array.isArray(characters) || characters.length > 0) return;
  const look = characterRecipeSchema.safeParse(metadata.localCharacter);
  if (look.success) document.characters = [{ ...LOCAL_CHARACTER, appearance: look.data }];
}
