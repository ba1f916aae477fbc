import { isReplaced } from './new-version.ts';

export class CodeNotLoaded extends Error {
  override readonly name = 'CodeNotLoaded';
  /** After a new version has replaced it, trying again would not help. */
  readonly reason: 'replaced' | 'notLoaded';

  constructor(cause: unknown, reason: CodeNotLoaded['reason']) {
    super('A part of the application could not be loaded.', { cause });
    this.reason = reason;
  }
}

/** Code that a page or an action needs only now. Where it does not come, the failure tells why. */
export async function fetchCode<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load();
  } catch (failure) {
    throw new CodeNotLoaded(failure, (await isReplaced()) ? 'replaced' : 'notLoaded');
  }
}
