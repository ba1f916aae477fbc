import { randomUUID } from 'node:crypto';
import type { CompanyContext } from '#service/frame/context.ts';
import { jobRunnerOf } from './job-runner.ts';

/** What a job does. `Input` is stored as JSON: ids rather than records, and never a secret. */
export interface JobRules<Input = unknown, Result = unknown> {
  /** Stored with each job, so it must stay: "chat/send-later". */
  name: string;
  /**
   * The slow part, while requests go on. It reads before its first `await` and writes nothing,
   * since after a restart it is done again. The signal tells that nobody waits for it any more.
   */
  prepare?(company: CompanyContext, input: Input, signal: AbortSignal): Promise<Result>;
  /** In one transaction with the job's removal, so what it writes happens exactly once. */
  run(company: CompanyContext, input: Input, prepared: Result): void;
  /** After a `Refusal`, the last failed try or its `until`: the place to mark a record as failed. */
  giveUp?(company: CompanyContext, input: Input, failure: unknown): void;
  /**
   * For what comes again and again: plans the next time. Asked after each run, and also after one
   * that was given up, so that no failure ends the chain.
   */
  planNext?(company: CompanyContext, input: Input): void;
}

interface Timing {
  /** A time as records keep it. With neither this nor `inMs`, as soon as the change is saved. */
  at?: string | undefined;
  inMs?: number;
  /** From then on it no longer matters: a service that was off meanwhile drops it. */
  until?: string | null;
  /** Replaces this job's earlier one with the same key, and lets `cancel` find it. */
  key?: string;
}

export interface Job<Input> extends JobRules<Input> {
  schedule(company: CompanyContext, input: Input, timing?: Timing): void;
  cancel(company: CompanyContext, key: string): void;
}

/** Work for later that outlasts a restart. It must stand in the `jobs` of its area. */
export function defineJob<Input, Result = void>(rules: JobRules<Input, Result>): Job<Input> {
  const { name } = rules;
  const idOf = (company: CompanyContext, key: string) => `${name} ${company.organizationId} ${key}`;
  return {
    ...rules,
    schedule(company, input, { at, inMs = 0, until, key = randomUUID() } = {}) {
      const { organizationId, clock } = company;
      const dueAt = at === undefined ? clock.now() + inMs : Date.parse(at);
      if (!Number.isFinite(dueAt)) throw new Error(`The job ${name} was given no real time.`);
      const id = idOf(company, key);
      jobRunnerOf(company).save({ id, name, organizationId, input, dueAt, until, failures: 0 });
    },
    cancel: (company, key) => jobRunnerOf(company).remove(idOf(company, key)),
  };
}
