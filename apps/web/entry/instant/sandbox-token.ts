import { TOKEN_PATTERN } from '#contracts/tokens.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';

const STORAGE_KEY = 'velkari:sandbox:v1';

/** Where the browser stores nothing, the trial lasts as long as the page. */
let unstored: string | undefined;

export const sandboxToken = {
  get(): string | undefined {
    const token = unstored ?? deviceStorage.getItem(STORAGE_KEY) ?? '';
    return TOKEN_PATTERN.test(token) ? token : undefined;
  },

  set(token: string): void {
    unstored = deviceStorage.setItem(STORAGE_KEY, token) ? undefined : token;
  },

  clear(): void {
    unstored = undefined;
    deviceStorage.removeItem(STORAGE_KEY);
  },
};
