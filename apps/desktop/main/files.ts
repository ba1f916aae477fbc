import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** A reader, or the next start after a crash, finds the old content or the new: never half. */
export function writeAtomically(file: string, content: string | Buffer, mode?: number): void {
  const temporary = `${file}.tmp`;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(temporary, content, { mode });
  renameSync(temporary, file);
}

/** A missing file is an empty record; so is a damaged one, after `onDamage` was told. */
export function readRecord(file: string, onDamage: () => void): Record<string, unknown> {
  try {
    const content: unknown = JSON.parse(readFileSync(file, 'utf8'));
    if (isRecord(content)) return content;
  } catch (failure) {
    if (isMissingFile(failure)) return {};
  }
  onDamage();
  return {};
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function isMissingFile(failure: unknown): boolean {
  return isRecord(failure) && failure.code === 'ENOENT';
}

/** For writes whose loss costs nothing that memory does not still hold. Tells whether it worked. */
export function attempt(write: () => void): boolean {
  try {
    write();
    return true;
  } catch {
    return false;
  }
}
