/*
 * Assembles a service from a data file and a list of areas. The store, bytes, data key, clock and
 * events form one context, which the areas, the job runner, the router and the data preparation
 * share. Areas are mounted first, then the data is prepared, and jobs start only when that has
 * succeeded. If it fails, all that was opened is disposed of and the failure is passed on.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import type { RouterRoute } from 'hono/types';
import { AREAS } from './areas/areas.ts';
import { ByteStore } from './bytes/byte-store.ts';
import type { Area, AreaHost, UpgradeHandler } from './frame/area.ts';
import { type Clock, systemClock } from './frame/clock.ts';
import type { ServiceContext } from './frame/context.ts';
import { ServiceEvents } from './frame/events.ts';
import { errorAnswer } from './frame/pipeline/error-answer.ts';
import { createRouter } from './frame/pipeline/router.ts';
import type { Connection } from './frame/route.ts';
import { jobRunnerOf } from './jobs/job-runner.ts';
import { turnTakingClock } from './jobs/turn-taking-clock.ts';
import { prepareData } from './sample/prepare-data.ts';
import { DataKey } from './store/data-key.ts';
import { Store } from './store/store.ts';

export interface ServiceOptions {
  /** A path, or `IN_MEMORY`. */
  dataFile: string;
  origin: string;
  /** Without one, the second origin can be reached in this process only. */
  secondOrigin?: string | undefined;
  samplePassword: string;
  clock?: Clock | undefined;
  areas?: readonly Area[] | undefined;
}

export interface Service extends ServiceContext {
  /** Never rejects: every failure is answered with the error envelope. */
  fetch(request: Request, connection?: Connection): Promise<Response>;
  /** Who takes WebSocket upgrades, by path. */
  upgrades: ReadonlyMap<string, UpgradeHandler>;
  /** Every middleware and handler, in the order in which they are tried. */
  routes: readonly RouterRoute[];
  dispose(): Promise<void>;
}

export async function createService(options: ServiceOptions): Promise<Service> {
  const { origin, secondOrigin = 'http://127.0.0.1:1', areas = AREAS } = options;
  const store = new Store(options.dataFile);
  const bytes = new ByteStore(store, options.dataFile);
  const dataKey = new DataKey(options.dataFile);
  const clock = turnTakingClock(options.clock ?? systemClock, store);
  const events = new ServiceEvents(store);
  const context = { store, bytes, dataKey, clock, areas, origin, secondOrigin, events };
  // Only made here; it is started once the data is ready.
  const jobs = jobRunnerOf(context);
  const { router, upgrades, cleanUps } = mountAreas(context);

  async function fetch(request: Request, connection: Connection = {}): Promise<Response> {
    try {
      return await router.fetch(request, connection);
    } catch (failure) {
      const { border } = connection;
      // Whatever escapes the router becomes an answer here. Where the connection has a border, its
      // `refuse` gets the failure first, and what it returns is answered instead.
      return errorAnswer(border ? border.refuse(failure) : failure, randomUUID());
    }
  }

  async function dispose(): Promise<void> {
    jobs.stop();
    // `splice` empties the list, so a second call repeats no clean-up. The reversed order undoes
    // the latest registration first, while the store is still open.
    for (const cleanUp of cleanUps.splice(0).reverse()) cleanUp();
    await store.close();
    bytes.dispose();
  }

  try {
    await prepareData(context, options);
  } catch (failure) {
    await dispose();
    throw failure;
  }
  jobs.start();
  return { ...context, fetch, upgrades, routes: router.routes, dispose };
}

/**
 * Every area registers its routes, upgrade handlers and clean-ups on the same host object. The
 * router is created after the loop, when the Hono apps already hold all the routes.
 */
function mountAreas(context: ServiceContext) {
  const upgrades = new Map<string, UpgradeHandler>();
  const cleanUps: (() => void)[] = [];
  const host: AreaHost = {
    ...context,
    company: new Hono(),
    liveCompany: new Hono(),
    api: new Hono(),
    local: new Hono(),
    secondSite: new Hono(),
    // A path has one handler: a later registration for the same path replaces the earlier one.
    onUpgrade: (path, handler) => upgrades.set(path, handler),
    onDispose: (cleanUp) => cleanUps.push(cleanUp),
  };
  // The order of the areas matters, since Hono tries the routes of an app in the order in which
  // they were added.
  for (const area of context.areas) area.mount?.(host);
  return { router: createRouter(context, host), upgrades, cleanUps };
}
