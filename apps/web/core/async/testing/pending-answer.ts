export interface PendingAnswer<Value> {
  promise: Promise<Value>;
  resolve(value: Value): void;
  reject(failure: unknown): void;
}

/** An answer that the test gives by hand, whenever its story says so. */
export function pendingAnswer<Value>(): PendingAnswer<Value> {
  let settle: Omit<PendingAnswer<Value>, 'promise'>;
  const promise = new Promise<Value>((resolve, reject) => {
    settle = { resolve, reject };
  });
  return {
    promise,
    resolve: (value) => settle.resolve(value),
    reject: (failure) => settle.reject(failure),
  };
}
