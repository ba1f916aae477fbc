import {
  createContext,
  type ReactNode,
  type RefObject,
  use,
  useId,
  useLayoutEffect,
  useRef,
} from 'react';

export interface SectionItem<Value extends string = string> {
  value: Value;
  label: ReactNode;
  icon?: ReactNode;
  count?: number;
  group?: string;
}

/** A page's own navigation, as the sidebar draws it. */
export interface ServiceNav {
  title?: ReactNode;
  label: string;
  items: readonly SectionItem[];
  value: string;
  onChange(value: string): void;
  onBack?(): void;
  /** Draws the whole navigation in place of the items. */
  render?(): ReactNode;
}

export interface ServiceNavEntry {
  /** Always holds the page's latest items and handlers. */
  nav: RefObject<ServiceNav>;
  depth: number;
  /** Changes whenever what the sidebar shows changes. */
  signature: string;
}

export interface ServiceNavRegistry {
  set(id: string, entry: ServiceNavEntry | null): void;
}

export interface Surface {
  surface: 'dashboard' | 'world';
  /** On the dashboard. */
  serviceNav?: ServiceNavRegistry;
  sectionTitle?: ReactNode;
  /** In the office's workspace sheet: its subtitle, the place for a page's actions, and whether a record is shown. */
  setSection?(label: ReactNode): void;
  actionsSlot?: HTMLElement | null;
  detail?: boolean;
  /** Closes the workspace sheet. */
  onClose?(): void;
}

export const SurfaceContext = createContext<Surface>({ surface: 'dashboard' });
export const SectionDepthContext = createContext(0);

export function useSurface(): Surface {
  return use(SurfaceContext);
}

/** Hands a navigation to the dashboard's sidebar. False where the page has to draw it itself. */
export function useServiceNav(nav: ServiceNav | null, signature: string): boolean {
  const { surface, serviceNav } = useSurface();
  const depth = use(SectionDepthContext);
  const id = useId();
  const holder = useRef(nav ?? NO_NAVIGATION);
  const registry = surface === 'dashboard' && nav ? serviceNav : undefined;

  useLayoutEffect(() => {
    if (nav) holder.current = nav;
  });
  // By signature only: a registration redraws the frame, and with it the page.
  useLayoutEffect(() => {
    registry?.set(id, { nav: holder, depth, signature });
  }, [registry, id, depth, signature]);
  // Apart from the above, so that a new signature keeps the entry's place among the others.
  useLayoutEffect(() => () => registry?.set(id, null), [registry, id]);

  return registry !== undefined;
}

const NO_NAVIGATION: ServiceNav = { label: '', items: [], value: '', onChange() {} };
