// One file, so that all these journeys share a build, a service, a browser and its few pages.
import { afterAll, afterEach, beforeAll, describe } from 'vitest';
import { stage } from './stage.ts';

beforeAll(() => stage.start());
afterEach(() => stage.clear());
afterAll(() => stage.close());

describe('media rooms', async () => void (await import('./rooms.ts')));
describe('meetings', async () => void (await import('./meetings.ts')));
describe('hearing', async () => void (await import('./hearing.ts')));
