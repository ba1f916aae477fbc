import type { Store } from './store.ts';

/**
 * State that must not reach the data file, one for each running service. It is gone after a
 * restart and is not undone when a request is refused.
 */
export function keptInMemory<State, Context extends { store: Store } = { store: Store }>(
  create: (context: Context) => State,
) {
  const states = new WeakMap<Store, State>();
  return (context: Context): State => {
    const state = states.get(context.store) ?? create(context);
    states.set(context.store, state);
    return state;
  };
}
