export interface Gate {
  passed: Promise<void>;
  open(): void;
  fail(reason: Error): void;
}

/** Work that ends when the test says so. */
export function createGate(): Gate {
  let open = () => {};
  let fail = (_reason: Error) => {};
  const passed = new Promise<void>((resolve, reject) => {
    open = resolve;
    fail = reject;
  });
  return { passed, open, fail };
}
