import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { PROJECT_ROOT } from '#scripts/settings.ts';

const WEB = join(PROJECT_ROOT, 'apps/web');
const STAYS = /position: (sticky|fixed)/;
/** Over the office, these colours let through what lies behind. */
const SEE_THROUGH = /background[^;]*--app-(canvas|surface)/;

test('what sticks or floats hides what passes below it, over the office too', () => {
  const styles = readdirSync(WEB, { recursive: true, encoding: 'utf8' }).filter((file) =>
    file.endsWith('.css'),
  );
  const rulesOf = (file: string) => readFileSync(join(WEB, file), 'utf8').split(/[{}]/);
  const faulty = styles.filter((file) =>
    rulesOf(file).some((declared) => STAYS.test(declared) && SEE_THROUGH.test(declared)),
  );
  expect(faulty).toEqual([]);
});
