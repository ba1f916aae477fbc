/*
 * Draws the bar over the dashboard, from the navigation toggle to the account menu. Opening the
 * navigation, the search, the notifications or a dialog for something new is left to the parent
 * through callbacks. Switching the language and opening the documentation are started from here.
 */
import { Bell, CircleHelp, Languages, Menu, Search } from 'lucide-react';
import { searchShortcut } from '#core/dashboard/search/search-shortcut.ts';
import { Kbd } from '#core/kit/overlay/badge.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { AccountMenu } from './account-menu.tsx';
import { NewActionMenu } from './new-action-menu.tsx';
import { HAS_DOCS, openDocs } from './open-docs.ts';
import { useLanguageSwitch } from './use-language-switch.ts';
import './top-bar.css';

interface TopBarProps {
  /**
   * Only yes or no: the bell gets a dot, not a number.
   */
  hasUnread: boolean;
  onOpenNavigation(): void;
  onOpenSearch(): void;
  onOpenNotifications(): void;
  /**
   * Called just for the actions that have no page to go to.
   */
  onOpenNew(kind: 'task' | 'project'): void;
}

export function TopBar({
  hasUnread,
  onOpenNavigation,
  onOpenSearch,
  onOpenNotifications,
  onOpenNew,
}: TopBarProps) {
  const { t, language } = useText();
  // The account menu offers the same switch, without the `app-wide-only` class that the button
  // here carries.
  const languageSwitch = useLanguageSwitch();
  // Dot and bell travel together as one icon. The dot has no text, so the button's description
  // says "unread" in its place.
  const bell = (
    <>
      <Bell />
      {hasUnread && <i className="vk-dot" data-tone="primary" />}
    </>
  );
  // `aria-keyshortcuts` merely announces the shortcut; the key press is not handled in this
  // component. The help button is there only if `HAS_DOCS` is true, since `openDocs` needs that
  // address.
  return (
    // A layout root of its own, so that its menus open inside this landmark.
    <header className="app-topbar vk-app">
      <IconButton
        className="app-nav-toggle"
        label={t('navigation')}
        icon={<Menu />}
        onClick={onOpenNavigation}
      />
      <button
        type="button"
        className="app-search-btn"
        aria-keyshortcuts="Control+K Meta+K"
        onClick={onOpenSearch}
      >
        <Search />
        <span>{t('searchPlaceholder')}</span>
        <Kbd>{searchShortcut()}</Kbd>
      </button>
      <NewActionMenu onOpenDialog={onOpenNew} />
      <span className="app-topbar-sep app-wide-only" />
      <IconButton
        className="app-wide-only"
        label={languageSwitch.label}
        icon={<Languages />}
        onClick={languageSwitch.toggle}
      />
      <IconButton
        className="app-bell"
        label={t('notifications')}
        aria-description={hasUnread ? t('unread') : undefined}
        icon={bell}
        onClick={onOpenNotifications}
      />
      {HAS_DOCS && (
        <IconButton label={t('help')} icon={<CircleHelp />} onClick={() => openDocs(language)} />
      )}
      <AccountMenu />
    </header>
  );
}
