import { deviceStorage } from './web-storage.ts';

/** A list that this device keeps, such as what was chosen last. Empty for whatever else is there. */
export function storedTexts(key: string): string[] {
  const stored = deviceStorage.getJson(key);
  return Array.isArray(stored) ? stored.filter((one) => typeof one === 'string' && one !== '') : [];
}
