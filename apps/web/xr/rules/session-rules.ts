export type XrFailure = 'not_allowed' | 'not_supported' | 'context_lost' | 'unknown';

export interface XrSessionState {
  phase: 'idle' | 'starting' | 'active' | 'paused' | 'ending' | 'failed';
  /** Outlives the session, so that the page can show it until the next request. */
  failure: XrFailure | null;
  /** How many sessions became active since the page was loaded. */
  sessions: number;
}

export type XrSessionAction =
  | { type: 'request' | 'started' | 'exit' | 'ended' | 'reset' }
  | { type: 'visibility'; state: 'visible' | 'visible-blurred' | 'hidden' }
  | { type: 'failed'; reason: XrFailure };

export const XR_SESSION_INITIAL: XrSessionState = { phase: 'idle', failure: null, sessions: 0 };

/** An action without effect gives the same object back, so that nobody is told of a change. */
export function xrSessionReducer(state: XrSessionState, action: XrSessionAction): XrSessionState {
  const from = (phases: XrSessionState['phase'][], change: Partial<XrSessionState>) =>
    phases.includes(state.phase) ? { ...state, ...change } : state;

  switch (action.type) {
    case 'request':
      return from(['idle', 'failed'], { phase: 'starting', failure: null });
    case 'started':
      return from(['starting'], { phase: 'active', sessions: state.sessions + 1 });
    case 'visibility':
      return action.state === 'visible'
        ? from(['paused'], { phase: 'active' })
        : from(['active'], { phase: 'paused' });
    case 'exit':
      return from(['active', 'paused'], { phase: 'ending' });
    case 'ended':
      return state.phase === 'idle' ? state : { ...state, phase: 'idle' };
    case 'failed':
      return state.phase === 'failed' && state.failure === action.reason
        ? state
        : { ...state, phase: 'failed', failure: action.reason };
    case 'reset':
      return from(['failed'], { phase: 'idle', failure: null });
  }
}
