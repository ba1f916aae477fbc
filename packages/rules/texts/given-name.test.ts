/*
 * Checks which words of a full name, in Arabic or Latin script, make up the given name.
 */
import { expect, test } from 'vitest';
import { givenName } from './given-name.ts';

// "عبد" alone has nothing to complete it and stays whole. "Drew" keeps its "Dr", which no dot or
// space follows.
test.each([
  ['Layla Haddad', 'Layla'],
  [' عبد الرحمن خالد سالم المطيري', 'عبد الرحمن'],
  ['عبدالله سالم', 'عبدالله'],
  ['أبو بكر الصديق', 'أبو بكر'],
  ['أم كلثوم', 'أم كلثوم'],
  ['عبد رب النبي حسن', 'عبد رب النبي'],
  ['نور الدين علي', 'نور الدين'],
  ['Abd Al Rahman Khaled', 'Abd Al Rahman'],
  ['Dr. Abdul Aziz Khan', 'Abdul Aziz'],
  ['د. لينا حداد', 'لينا'],
  ['أ.د. عبد الله سالم', 'عبد الله'],
  ['الدكتورة سارة علي', 'سارة'],
  ['عبد', 'عبد'],
  ['Drew Barr', 'Drew'],
  ['أمل سالم', 'أمل'],
  ['', ''],
])('"%s" is called "%s"', (name, called) => {
  expect(givenName(name)).toBe(called);
});
