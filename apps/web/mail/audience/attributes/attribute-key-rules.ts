import { ATTRIBUTE_LENGTHS } from '#contracts/mail/mail-limits.ts';

/** "Date of Birth" gives "date_of_birth"; a name without Latin letters gives nothing. */
export function attributeKeyFromName(name: string): string {
  return name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^[^a-z]+/, '')
    .replace(/_+$/, '')
    .slice(0, ATTRIBUTE_LENGTHS.key);
}

/** The key follows the name until somebody writes one of their own. */
export function keyFollowing(
  { key, name }: { key: string; name: string },
  newName: string,
): string {
  return key === '' || key === attributeKeyFromName(name) ? attributeKeyFromName(newName) : key;
}
