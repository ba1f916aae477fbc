type Milestone =
  | 'world-catalogues'
  | 'world-load-start'
  | 'world-placed'
  | 'avatar-dressed'
  | 'live-joined'
  | 'world-warm-start'
  | 'world-ready'
  | 'world-revealed';

/** On the browser's performance timeline, for whoever asks why an office opens slowly. */
export function mark(milestone: Milestone, detail?: object): void {
  performance.mark(`velkari:${milestone}`, { detail });
}
