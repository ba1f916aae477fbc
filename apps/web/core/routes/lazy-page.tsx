import { type ComponentType, lazy, type ReactNode, Suspense } from 'react';
import { EntryLoading } from '#core/entry/entry-loading.tsx';

/** The component that a module exports as `name`. Its code is fetched when it is first shown. */
export function lazyPage<Name extends string, Props extends object = object>(
  load: () => Promise<Record<NoInfer<Name>, ComponentType<Props>>>,
  name: Name,
) {
  return lazy(async () => ({ default: (await load())[name] }));
}

export function LazyPage({ children }: { children: ReactNode }) {
  return <Suspense fallback={<EntryLoading />}>{children}</Suspense>;
}
