const TAG = '[KARI]';

/** The page's one way of writing diagnostics. */
export const logger = {
  /** Discarded: the calls stay in the code as places to look when hunting a fault. */
  debug(_message: string, _data?: unknown): void {},
  info(message: string): void {
    console.info(`${TAG} ${message}`);
  },
  warn(message: string, data?: unknown): void {
    console.warn(`${TAG} ${message}`, data ?? '');
  },
  error(message: string, data?: unknown): void {
    console.error(`${TAG} ${message}`, data ?? '');
  },
};
