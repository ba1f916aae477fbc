/*
 * Holds the state of a trial: its token, the sandbox the service knows, the templates and the
 * current step of the wizard. A page first calls restore, which turns a stored token into a
 * sandbox or ends in "expired"; start makes a new one instead. Later changes go through save,
 * which queues them and takes over the sandbox that the service returns. The token is kept both
 * here and in sandboxToken, so the actions that set or drop it change both.
 */
import { create } from 'zustand';
import type { InstantTemplate, Sandbox, SandboxPatch } from '#contracts/accounts/instant.ts';
import type { Language } from '#contracts/language.ts';
import { ApiError } from '#core/service/api-error.ts';
import { instantApi } from './instant-api.ts';
import { sandboxToken } from './sandbox-token.ts';

export const INSTANT_STEPS = ['name', 'devices', 'questions', 'template'] as const;
export type InstantStep = (typeof INSTANT_STEPS)[number];

/** Where a claimed sandbox leads, with the reason. */
export const CLAIMED_PATH = '/sign-in?error=SANDBOX_CLAIMED';

const REFUSALS = [401, 403, 404, 410];
/**
 * Spread over the state to forget a trial; the templates are not part of it and stay loaded.
 */
const NO_SANDBOX = { token: null, sandbox: null, step: 'name' } as const;

interface SandboxStore {
  status: 'idle' | 'loading' | 'ready' | 'expired';
  token: string | null;
  sandbox: Sandbox | null;
  templates: readonly InstantTemplate[];
  step: InstantStep;
  /** Never rejects. Without an answer the stored token stays, so that the next call tries again. */
  restore(): Promise<Sandbox | undefined>;
  start(name: string, language: Language): Promise<void>;
  loadTemplates(): Promise<void>;
  save(patch: SandboxPatch): Promise<void>;
  go(step: InstantStep): void;
  reset(): void;
}

export const sandboxStore = create<SandboxStore>()((set, get) => {
  // Saves take turns: of two looks chosen in a row, the second must be the one that stays.
  let lastSave: Promise<unknown> = Promise.resolve();

  return {
    status: 'idle',
    templates: [],
    ...NO_SANDBOX,

    async restore() {
      const token = sandboxToken.get();
      if (!token) {
        set({ status: 'ready', ...NO_SANDBOX });
        return undefined;
      }
      set({ status: 'loading' });
      try {
        const sandbox = await instantApi.get(token);
        set({ status: 'ready', token, sandbox, step: sandboxStep(sandbox) });
        void instantApi.event('returned_later');
        return sandbox;
      } catch (failure) {
        // Must come before the state turns "expired": the name step then reads the stored token to
        // tell a refusal from a missing answer.
        if (failure instanceof ApiError && REFUSALS.includes(failure.status)) sandboxToken.clear();
        set({ status: 'expired', ...NO_SANDBOX });
        return undefined;
      }
    },

    async start(name, language) {
      const { token, sandbox } = await instantApi.start(name, language);
      sandboxToken.set(token);
      set({ status: 'ready', token, sandbox, step: 'devices' });
    },

    async loadTemplates() {
      // An empty list counts as not loaded and is fetched again on the next call.
      if (get().templates.length === 0) set({ templates: (await instantApi.templates()).items });
    },

    async save(patch) {
      const { token } = get();
      if (!token) return;
      const send = () => instantApi.update(token, patch);
      // Passing send twice lets the queue go on after a failed save; that failure reaches only its
      // own caller.
      const saving = lastSave.then(send, send);
      lastSave = saving;
      const sandbox = await saving;
      // If the trial was reset or replaced while the request ran, its answer is dropped.
      if (get().token === token) set({ sandbox });
    },

    go: (step) => set({ step }),

    reset() {
      sandboxToken.clear();
      set({ status: 'ready', ...NO_SANDBOX });
    },
  };
});

function sandboxStep({ templateKey, devices }: Sandbox): InstantStep {
  // The furthest choice wins: a template leads to "template" even without devices. An empty
  // devices object still counts as done, and saved answers play no part.
  if (templateKey) return 'template';
  return devices ? 'questions' : 'devices';
}
