import { randomUUID } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { errorAnswer } from '#service/frame/pipeline/error-answer.ts';
import { Refusal } from '#service/frame/refusals.ts';

/** The one refusal whose writes stay: a wrong code has to count. Needs `keepsWrongTries`. */
export class WrongTry extends Refusal {}

export const keepsWrongTries = createMiddleware(async (_c, next) => {
  try {
    return await next();
  } catch (failure) {
    if (failure instanceof WrongTry) return errorAnswer(failure, randomUUID());
    throw failure;
  }
});
