import { createContext } from 'react';

/** The place for a page's actions beside the tabs, or null where no tabs are shown. */
export const MailTabbarSlot = createContext<HTMLElement | null>(null);
