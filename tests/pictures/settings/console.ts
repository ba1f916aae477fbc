/*
 * Photographs the administration console. The setup overview comes first, then the plain screens
 * listed in `SCREENS`, which need no more than an address and a wait. Offices, domains and
 * integrations follow by hand, because they need menus, dialogs or drawers opened in a fixed
 * order. In that last part each step works on what the step before left open.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

/**
 * The key becomes the picture's name; the pair holds the path below the admin address and a
 * selector that appears once the screen has its content.
 */
const SCREENS = {
  permissions: ['access/permissions', '.ad-permissions'],
  roles: ['access/roles', 'tbody tr'],
  'guest-policies': ['access/guest-policies', '.st-parts li'],
  notifications: ['people/notifications', '.ad-rule'],
  floors: ['workspace/floors', 'tbody tr'],
  rooms: ['workspace/rooms', 'tbody tr'],
  environments: ['workspace/environments', '.ad-tile'],
  branding: ['workspace/branding', '.ad-logo'],
  profile: ['company/profile', '.app-kv'],
  addresses: ['company/addresses', 'tbody tr'],
  audit: ['company/audit', 'tbody tr'],
} as const;

export const draw = (folder: string) => drawScreens(folder, '/app/sample/admin', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function open(path: string, sign: string) {
    await page.goto(new URL(`/app/sample/admin/${path}`, page.url()).href);
    await page.locator(sign).first().waitFor();
  }
  // `place` counts from zero among the items of the open menu, so the pictures depend on the order
  // of the menu entries.
  const chooseFromMenu = async (within: string, place: number) => {
    await page.locator(`${within} [aria-haspopup=menu]`).first().click();
    await page.getByRole('menuitem').nth(place).click();
  };

  // Index 4 is the fifth setup item, so the overview is not shot while the list is still shorter
  // than that.
  await page.locator('.ad-setup li').nth(4).waitFor();
  await shoot('overview');
  for (const [screen, [path, sign]] of Object.entries(SCREENS)) {
    await open(path, sign);
    await shoot(screen);
  }

  await open('workspace/worlds', 'tbody tr');
  await chooseFromMenu('tbody', 0);
  await shoot('offices');

  await open('company/domains', 'tbody tr');
  await page.locator('.app-admin-actions button').click();
  // The row count goes into the name, so it changes as domains are added: with two rows listed the
  // name is team2.example.com, and after one more it is team3.example.com.
  await page
    .locator('.app-dialog input')
    .fill(`team${await page.locator('tbody tr').count()}.example.com`);
  await page.keyboard.press('Enter');
  await page.locator('.st-dns').waitFor();
  await shoot('domains');

  await open('integrations', '.ad-tile');
  await shoot('integrations');
  await page.locator('[data-key=github] button').click();
  await page.locator('.app-drawer .ig-rows').first().waitFor();
  await shoot('github');
  // Closes the drawer so that the next integration's button can be clicked.
  await page.keyboard.press('Escape');
  await page.locator('[data-key=teams] button').click();
  await page.locator('.ad-channels').waitFor();
  await shoot('channels');
  await chooseFromMenu('.ad-channels', 0);
  await shoot('channel-form');
  // The form from the first menu entry must be closed before the same menu is opened again for the
  // second.
  await page.keyboard.press('Escape');
  await chooseFromMenu('.ad-channels', 1);
  await page.locator('.ad-deliveries').waitFor();
  await shoot('channel-posts');
}
