/*
 * Runs stored jobs when they fall due, with the record in the store as the truth and the timers in
 * memory only as its shadow. Saving writes the record and, after the commit, sets a timer; the
 * timer reads the record again, lets the slow part run outside a transaction, then removes the
 * record together with the last step in one. A failure either saves the job again for later or
 * gives it up. Timers exist only between start and stop.
 */
import { randomUUID } from 'node:crypto';
import { hasPassed, MINUTE_MS, SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { keptInMemory } from '#service/store/memory.ts';
import type { JobRules } from './job.ts';

/** The code with which a job is given up whose `until` has passed. */
export const TOO_LATE = 'TOO_LATE';

/**
 * Indexed by the failures so far: the first waits 10 seconds, the second a minute, the third 10
 * minutes. With three failures counted the index finds nothing, so the fourth failed try is the
 * last.
 */
const RETRY_AFTER_MS = [10 * SECOND_MS, MINUTE_MS, 10 * MINUTE_MS];

interface StoredJob {
  id: string;
  /** New with every save, which tells a job from the one that has replaced it. */
  revision: string;
  name: string;
  organizationId: string;
  input: unknown;
  dueAt: number;
  until?: string | null | undefined;
  failures: number;
}

const jobsIn = sharedCollection<StoredJob>('jobs');

/** The service asks first, so that jobs get its context and never that of a request. */
export const jobRunnerOf = keptInMemory((context: ServiceContext) => new JobRunner(context));

/** Keeps a timer for each stored job. */
class JobRunner {
  readonly #context: ServiceContext;
  readonly #awaited = new Map<string, AbortController>();
  #isRunning = false;

  constructor(context: ServiceContext) {
    this.#context = context;
  }

  start(): void {
    this.#isRunning = true;
    // Overdue jobs all get a delay of zero, so the order in which their timers are set has to come
    // from the due time.
    const jobs = jobsIn(this.#context).where({}, { orderBy: 'dueAt' });
    for (const job of jobs) this.#await(job);
  }

  /** What is not done stays stored for the next start. */
  stop(): void {
    this.#isRunning = false;
    for (const id of this.#awaited.keys()) this.#forget(id);
  }

  save(details: Omit<StoredJob, 'revision'>): void {
    if (!this.#findRules(details.name)) throw unlisted(details.name);
    const job = jobsIn(this.#context).save({ ...details, revision: randomUUID() });
    // Waiting for the commit means that a change which is undone leaves no timer behind.
    this.#context.store.afterCommit(() => this.#await(job));
  }

  remove(id: string): void {
    jobsIn(this.#context).remove(id);
    this.#context.store.afterCommit(() => this.#forget(id));
  }

  #await({ id, dueAt, revision }: StoredJob): void {
    if (!this.#isRunning) return;
    // A job saved under the same id takes the place of the earlier one: its timer is cancelled, or
    // its slow part is told to stop.
    this.#forget(id);
    const { clock } = this.#context;
    const wanted = new AbortController();
    const cancel = clock.after(Math.max(0, dueAt - clock.now()), () => {
      // The record may have been removed or replaced since the timer was set, so only the same
      // revision may go on.
      const job = jobsIn(this.#context).find(id);
      return job?.revision === revision ? this.#attempt(job, wanted.signal) : undefined;
    });
    wanted.signal.addEventListener('abort', cancel);
    this.#awaited.set(id, wanted);
  }

  #forget(id: string): void {
    this.#awaited.get(id)?.abort();
    this.#awaited.delete(id);
  }

  async #attempt(job: StoredJob, signal: AbortSignal): Promise<void> {
    const company = { ...this.#context, organizationId: job.organizationId };
    const rules = this.#findRules(job.name);
    if (job.until && hasPassed(company.clock, job.until)) {
      const failure = new Refusal(409, TOO_LATE, 'The service was off when it was due.');
      return this.#end(job, signal, () => rules?.giveUp?.(company, job.input, failure));
    }
    try {
      if (!rules) throw unlisted(job.name);
      const prepared = rules.prepare && (await rules.prepare(company, job.input, signal));
      await this.#end(job, signal, () => {
        rules.run(company, job.input, prepared);
        rules.planNext?.(company, job.input);
      });
    } catch (failure) {
      // Work that was called off may fail because of it; that counts neither as a failure nor as a
      // reason to try again.
      if (!signal.aborted) await this.#fail(company, job, signal, failure);
    }
  }

  async #fail(company: CompanyContext, job: StoredJob, signal: AbortSignal, failure: unknown) {
    // A refusal is final and is not retried, whatever the count of failures.
    const waitMs = failure instanceof Refusal ? undefined : RETRY_AFTER_MS[job.failures];
    const rules = this.#findRules(job.name);
    const isExpected = failure instanceof Refusal && rules?.giveUp;
    if (!isExpected) console.error(`The job ${job.name} failed:`, failure);
    await this.#end(job, signal, () => {
      if (waitMs === undefined) {
        rules?.giveUp?.(company, job.input, failure);
        rules?.planNext?.(company, job.input);
      } else {
        this.save({ ...job, dueAt: company.clock.now() + waitMs, failures: job.failures + 1 });
      }
    });
  }

  /** Removes the job together with its last step, unless it was called off or replaced. */
  async #end(job: StoredJob, signal: AbortSignal, lastStep: () => void): Promise<void> {
    if (signal.aborted) return;
    await this.#context.store.transaction(() => {
      // The signal is aborted only after another change has been committed, so the record itself
      // decides here, inside the transaction.
      if (jobsIn(this.#context).find(job.id)?.revision !== job.revision) return;
      // Removal comes before the last step, which may save the same id again for a retry or the
      // next time. The other way round, the new record and its timer would be lost.
      this.remove(job.id);
      return lastStep();
    });
  }

  #findRules(name: string): JobRules | undefined {
    return this.#context.areas.flatMap(({ jobs = [] }) => jobs).find((job) => job.name === name);
  }
}

function unlisted(name: string): Error {
  return new Error(`No area lists the job ${name}.`);
}
