/** Storage that the browser may block or that may be full: reads give null, writes say false. */
function tolerantStorage(open: () => Storage) {
  function attempt<Result>(use: (storage: Storage) => Result): Result | null {
    try {
      return use(open());
    } catch {
      return null; // blocked, full, or not there at all
    }
  }
  return {
    getItem: (key: string) => attempt((storage) => storage.getItem(key)),
    setItem: (key: string, value: string) =>
      attempt((storage) => storage.setItem(key, value)) !== null,
    removeItem: (key: string) => attempt((storage) => storage.removeItem(key)) !== null,
    /** Null also for what is not JSON; the caller checks the shape. */
    getJson: (key: string): unknown =>
      attempt((storage) => JSON.parse(storage.getItem(key) ?? 'null')),
  };
}

export const deviceStorage = tolerantStorage(() => localStorage);
export const tabStorage = tolerantStorage(() => sessionStorage);
