/*
 * Lets a page switch between its sections and decides where the choices appear. `PageSections`
 * offers its navigation to the surroundings first; if they take it, the mode is "sidebar",
 * otherwise number and grouping of the items decide between tabs and a side list. The page owns
 * the chosen value: a press only calls `onChange`, and the page passes the new value back in.
 * Alongside, the chosen label is reported to the surface for as long as the sections are mounted.
 */
import { type ReactNode, use, useEffect } from 'react';
import type { ChoiceProps } from '#core/kit/overlay/tabs.tsx';
import {
  SectionDepthContext,
  type SectionItem,
  type ServiceNav,
  useServiceNav,
  useSurface,
} from './surface.ts';
import { PageTabs } from './tabs.tsx';
import './nav-rows.css';
import './sections.css';

/**
 * Applies to ungrouped items without `asTabs`: five are tabs, six a side list. A single group name
 * makes a list of even two items.
 */
const MOST_TABS = 5;

interface PageSectionsProps<Value extends string>
  extends ChoiceProps<Value, SectionItem<NoInfer<Value>>> {
  toolbar?: ReactNode;
  /** Tabs however many they are, for pages that need the whole width. */
  asTabs?: boolean;
  title?: ReactNode;
  onBack?(): void;
  children?: ReactNode;
}

/** The sections of a page: in the dashboard's sidebar where there is one, else as tabs or a list. */
export function PageSections<Value extends string>({
  toolbar,
  asTabs,
  children,
  ...choice
}: PageSectionsProps<Value>) {
  // The rest object is new on every render, so it cannot show by itself whether anything changed.
  // That is why a signature made of its content goes along with it.
  const nav: ServiceNav = choice;
  const depth = use(SectionDepthContext);
  const isInSidebar = useServiceNav(nav, signatureOf(nav));
  const chosen = nav.items.find((item) => item.value === nav.value);
  useSheetSubtitle(chosen?.label ?? null);

  const fitsTabs = nav.items.length <= MOST_TABS && !nav.items.some((item) => item.group);
  const ownMode = asTabs || fitsTabs ? 'tabs' : 'side';
  // The sidebar takes precedence even over `asTabs`.
  const mode = isInSidebar ? 'sidebar' : ownMode;
  // In the other modes this is false, and spreading false adds no attributes.
  const panel = mode === 'tabs' && { role: 'tabpanel', 'aria-label': plainText(chosen?.label) };

  return (
    <div className="app-sections-host">
      <div className="app-sections" data-mode={mode}>
        {mode === 'sidebar' && (
          <div className="app-sections-phone">
            <PageTabs {...nav} />
          </div>
        )}
        {mode === 'tabs' && (
          <div className="app-sections-bar">
            <PageTabs {...nav} />
            {toolbar && <div className="app-sections-tools">{toolbar}</div>}
          </div>
        )}
        {mode === 'side' && <SideNavigation {...nav} />}
        <div className="app-sections-body" {...panel}>
          {mode !== 'tabs' && toolbar && <div className="app-sections-bar">{toolbar}</div>}
          <SectionDepthContext value={depth + 1}>{children}</SectionDepthContext>
        </div>
      </div>
    </div>
  );
}

/**
 * A count of zero is not drawn. Labels that are not plain text get no `title`.
 */
function SideNavigation({ label, items, value, onChange }: ServiceNav) {
  return (
    <nav className="app-subnav app-nav-rows" aria-label={label}>
      {runsByGroup(items).map((run) => (
        <div key={run[0].value} className="app-subnav-group">
          {run[0].group && <h3>{run[0].group}</h3>}
          {run.map((item) => (
            <button
              key={item.value}
              type="button"
              aria-current={item.value === value ? 'page' : undefined}
              title={plainText(item.label) || undefined}
              onClick={() => onChange(item.value)}
            >
              {item.icon}
              <span>{item.label}</span>
              {(item.count ?? 0) > 0 && <em>{item.count}</em>}
            </button>
          ))}
        </div>
      ))}
    </nav>
  );
}

function useSheetSubtitle(label: ReactNode): void {
  const { setSection } = useSurface();
  useEffect(() => {
    setSection?.(label);
    // Runs before the next label is set and on unmounting, so no label outlives its sections.
    return () => setSection?.(null);
  }, [setSection, label]);
}

/** The same group further down starts a run of its own. */
function runsByGroup(items: readonly SectionItem[]) {
  // The tuple type records that a run is never empty, which lets callers read `run[0]` unchecked.
  const runs: [SectionItem, ...SectionItem[]][] = [];
  for (const item of items) {
    const run = runs.at(-1);
    // Only the latest run is compared, which keeps the items in their order: A A B A gives three
    // runs. Callers key a run by its first item's value, as group names can repeat.
    if (run && run[0].group === item.group) run.push(item);
    else runs.push([item]);
  }
  return runs;
}

/**
 * Covers title, chosen value and each item's value, label, group and count. Icons and callbacks
 * are not part of it, and a label or group that is an element counts as empty text.
 */
function signatureOf({ title, value, items }: ServiceNav): string {
  const rows = items.map((item) => [
    item.value,
    plainText(item.label),
    plainText(item.group),
    item.count ?? 0,
  ]);
  return JSON.stringify([plainText(title), value, rows]);
}

function plainText(content: ReactNode): string {
  return typeof content === 'string' || typeof content === 'number' ? String(content) : '';
}
