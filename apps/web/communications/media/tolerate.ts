import { logger } from '#core/kit/logger.ts';

/** For work whose failure changes nothing for the person, such as leaving a room that is gone. */
export async function tolerate(what: string, work: Promise<unknown> | undefined): Promise<void> {
  try {
    await work;
  } catch (failure) {
    logger.debug(`${what} failed`, failure);
  }
}
