import { expect } from 'vitest';

/** `await refused(owner.post(…), 'VERSION_CONFLICT')` */
export const refused = (call: Promise<unknown>, code: string) =>
  expect(call).rejects.toMatchObject({ code });
