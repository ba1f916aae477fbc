/*
 * Builds the application menu and the tray menu from one set of labels and actions. itemMakers
 * binds the system's language and the given actions, and both menus put their items together with
 * what it returns. On macOS the product's items sit in the menu bar; elsewhere the tray offers
 * opening, updates, settings and quitting.
 */
import {
  inSystemLanguage,
  type Label,
  PRODUCT_NAME,
  resourceFile,
} from '#desktop/main/platform.ts';
import type { MenuItem, MenuRole, Runtime } from '#desktop/runtime/runtime.ts';
import type { MainWindow } from './main-window.ts';

export interface MenuActions {
  show(): void;
  checkForUpdates(): void;
  openSettings(): void;
  quit(): void;
}

/**
 * Each key is also the name of a menu role or of an action, except for the plain headings, so one
 * key finds both the label and what the item does. The pairs hold English first, then Arabic.
 */
const LABELS = {
  show: ['Open Velkari', 'فتح Velkari'],
  checkForUpdates: ['Check for Updates…', 'البحث عن تحديثات…'],
  openSettings: ['Settings…', 'الإعدادات…'],
  quit: ['Quit Velkari', 'إنهاء Velkari'],
  about: ['About Velkari', 'حول Velkari'],
  hide: ['Hide Velkari', 'إخفاء Velkari'],
  hideOthers: ['Hide Others', 'إخفاء الآخرين'],
  unhide: ['Show All', 'إظهار الكل'],
  edit: ['Edit', 'تحرير'],
  undo: ['Undo', 'تراجع'],
  redo: ['Redo', 'إعادة'],
  cut: ['Cut', 'قص'],
  copy: ['Copy', 'نسخ'],
  paste: ['Paste', 'لصق'],
  selectAll: ['Select All', 'تحديد الكل'],
  view: ['View', 'عرض'],
  togglefullscreen: ['Full Screen', 'ملء الشاشة'],
  resetZoom: ['Actual Size', 'الحجم الفعلي'],
  zoomIn: ['Zoom In', 'تكبير'],
  zoomOut: ['Zoom Out', 'تصغير'],
  window: ['Window', 'نافذة'],
  minimize: ['Minimize', 'تصغير'],
  zoom: ['Zoom', 'تكبير النافذة'],
  close: ['Close Window', 'إغلاق النافذة'],
} as const satisfies Record<string, Label>;

/**
 * One object shared by all menus, so it must not be changed in place.
 */
const SEPARATOR: MenuItem = { type: 'separator' };

function itemMakers({ system }: Runtime, actions: MenuActions) {
  const label = (key: keyof typeof LABELS) => inSystemLanguage(system, LABELS[key]);
  return {
    label,
    // The type admits only roles that have a label here: standard('undo') gives one item with the
    // role 'undo' and its translated label.
    standard: (...roles: (MenuRole & keyof typeof LABELS)[]): MenuItem[] =>
      roles.map((role) => ({ role, label: label(role) })),
    // The function is handed over without its object, so an action must not rely on `this`.
    action: (key: keyof MenuActions): MenuItem => ({ label: label(key), click: actions[key] }),
  };
}

export function applicationMenu(runtime: Runtime, actions: MenuActions): void {
  const { label, standard, action } = itemMakers(runtime, actions);
  const { platform, packaged } = runtime.app.info;
  const isMac = platform === 'darwin';

  // Put together on all platforms but placed in the menu on macOS alone.
  const product = [
    ...standard('about'),
    action('checkForUpdates'),
    SEPARATOR,
    { ...action('openSettings'), accelerator: 'Cmd+,' },
    SEPARATOR,
    ...standard('hide', 'hideOthers', 'unhide'),
    SEPARATOR,
    { ...action('quit'), accelerator: 'Cmd+Q' },
  ];
  const edit = [
    ...standard('undo', 'redo'),
    SEPARATOR,
    ...standard('cut', 'copy', 'paste', 'selectAll'),
  ];
  const view = [
    ...standard('togglefullscreen'),
    SEPARATOR,
    ...standard('resetZoom', 'zoomIn', 'zoomOut'),
  ];
  // This item has no entry in LABELS and so carries just its role.
  if (!packaged) view.push(SEPARATOR, { role: 'toggleDevTools' });
  const window = isMac ? standard('minimize', 'zoom', 'close') : standard('minimize', 'close');

  runtime.system.setMenu([
    ...(isMac ? [{ label: PRODUCT_NAME, submenu: product }] : []),
    { label: label('edit'), submenu: edit },
    { label: label('view'), submenu: view },
    { label: label('window'), role: 'window', submenu: window },
  ]);
}

/** False on macOS, where the dock does this work. */
export function createTray(runtime: Runtime, window: MainWindow, actions: MenuActions): boolean {
  const { info } = runtime.app;
  if (info.platform === 'darwin') return false;
  const { action } = itemMakers(runtime, actions);
  runtime.system.createTray({
    iconFile: resourceFile(info, 'tray.png'),
    tooltip: PRODUCT_NAME,
    menu: [
      action('show'),
      action('checkForUpdates'),
      action('openSettings'),
      SEPARATOR,
      action('quit'),
    ],
    // Hides the window only if it is both visible and focused, so one lying behind others is
    // brought forward instead. The current window is looked up at each click, since it may have
    // been closed and created anew.
    onClick() {
      const state = window.current?.state();
      if (state?.isVisible && state.isFocused) window.current?.hide();
      else actions.show();
    },
  });
  return true;
}
