import { expect, test } from 'vitest';
import { readAddress } from './addresses.ts';
import { isMonthFirst, readDay } from './days.ts';
import { decimalSignOf, readDecimal, readNumber } from './numbers.ts';
import { textOfBytes } from './text-of-bytes.ts';

/** As a program saves it that knows only this code page. */
function saved(text: string, encoding: string): Uint8Array {
  const decoder = new TextDecoder(encoding);
  const places = new Map(
    Array.from({ length: 256 }, (_, byte) => [
      decoder.decode(Uint8Array.of(byte), { stream: true }),
      byte,
    ]),
  );
  return Uint8Array.from(text, (letter) => places.get(letter) ?? Number.NaN);
}

test.each([
  ['windows-1252', 'Vorname;Nachname\nJörg;Müller\nZoë;Groß\nBjörn;Schäfer'],
  ['windows-1252', 'Prénom;Nom\nFrançois;Lefèvre\nHélène;Bâtie\n12 €;O’Brien'],
  ['windows-1252', 'Søren;Kjær\nJørgen;Åse'],
  ['windows-1252', 'José;Muñoz;Madrid\nMira;Lund;Malmö'],
  ['windows-1252', 'Hélène;Zürich\nJosé;Muñoz\nInês;Nicolò\nNicolò;Åse'],
  ['windows-1250', 'Imię;Nazwisko\nŁukasz;Wójcik\nŻaneta;Dąbrowska'],
  ['windows-1250', 'Jméno;Příjmení\nJiří;Dvořák\nTomáš;Černý'],
  ['windows-1250', 'Vezetéknév\nSzőke;Győző\nFűzi;László'],
  ['windows-1254', 'Adı;Soyadı\nAyşe;Yılmaz\nİbrahim;Güneş'],
  ['windows-1257', 'Vārds;Uzvārds\nJānis;Bērziņš'],
  ['windows-1251', 'Имя;Company\nИван;Noor\nЮлия;Щербакова'],
  ['windows-1253', 'Όνομα;Επώνυμο\nΓιώργος;Αγγέλου'],
  ['windows-1256', 'الاسم الأول,Company\nأمل,Noor\nسامي,الخطيب وأولاده'],
  ['windows-1256', 'Nom;Société\nأمل;حداد'],
  ['windows-1256', 'Name;E-Mail\nأمل;amal@noor.test'],
  ['macintosh', 'Vorname;Nachname\nJörg;Müller\nZoë;Groß'],
])('what was saved in %s keeps every letter', (encoding, text) => {
  expect(textOfBytes(saved(text, encoding))).toBe(text);
});

test('what was saved for MS-DOS keeps every letter', () => {
  const bytes = Buffer.from('J\x94rg M\x81ller;Zo\x89 Gro\xE1;B\x84ckerei \x8Epfel', 'latin1');
  expect(textOfBytes(bytes)).toBe('Jörg Müller;Zoë Groß;Bäckerei Äpfel');
});

test('two bytes for each letter are seen without a mark that says so', () => {
  expect(textOfBytes(Buffer.from('Name;E-Mail\nJörg;أمل', 'utf16le'))).toBe(
    'Name;E-Mail\nJörg;أمل',
  );
});

test('one broken letter does not spoil a good file', () => {
  const bytes = new TextEncoder().encode(
    'Jörg Müller, Zoë Groß, François Lefèvre, Åse Ærø, أمل\n?',
  );
  expect(textOfBytes(Uint8Array.of(...bytes, 0xe9))).toContain('Jörg Müller');
});

test.each([
  ['1,234.5', 1234.5],
  ['1.234,56', 1234.56],
  ['1.234.567', 1_234_567],
  ['1 234,50 €', 1234.5],
  ["CHF 1'234.50", 1234.5],
  ['١٬٢٣٤٫٥ د.إ', 1234.5],
  ['12,-', 12],
  ['(1,234)', -1234],
  ['0,125', 0.125],
  ['1.200', 1200],
  ['1,200', 1200],
  ['A12', undefined],
  ['1.2.3', undefined],
  ['2024-01-05', undefined],
])('%s is the number %s', (written, number) => {
  expect(readNumber(written)).toBe(number);
});

test.each<readonly [string, string | null]>([
  ['99,90', '99.90'],
  ['1.234,50', '1234.50'],
  ['1,234.50', '1234.50'],
  ['1 234,50', '1234.50'],
  ["CHF 1'234.50", '1234.50'],
  ['US$1,234', '1234'],
  ['\u200F1,250.500 \u2068د.ك.\u2069\u200F', '1250.500'],
  ['1,00,000', '100000'],
  ['10,000', '10000'],
  ['10.000', '10000'],
  ['0,125', '0.125'],
  ['1234,567', '1234.567'],
  ['١٬٢٣٤٫٥', '1234.5'],
  ['۱۲٫۵۰۰', '12.500'],
  ['50 %', '50'],
  ['99.999 %', '99.999'],
  ['-7,5', '-7.5'],
  ['.5', '0.5'],
  ['5.', '5'],
  ['12345678901234567890,12', '12345678901234567890.12'],
  [' ', null],
  ...['-', '1.2.3', '10-12', '1e3', '5 mio', '30 min', '50-', 'soon'].map(
    (text) => [text, 'unreadable'] as const,
  ),
])('"%s" in a field is %s', (typed, decimal) => {
  expect(readDecimal(typed)).toBe(decimal);
});

test('a column tells what its unclear numbers mean', () => {
  const column = ['12,50', '1.200', ''];
  expect(readNumber('1.200', decimalSignOf(column))).toBe(1200);
  expect(readNumber('1.200', decimalSignOf(['12.50']))).toBe(1.2);
  expect(decimalSignOf(['1.200', '2.500'])).toBeUndefined();
});

test.each([
  ['31.01.24', '2024-01-31'],
  ['12.05.68', '1968-05-12'],
  ['31. 1. 2024', '2024-01-31'],
  ['1/31/2026', '2026-01-31'],
  ['2024/1/5 14:30', '2024-01-05'],
  ['20240105', '2024-01-05'],
  ['46054.5', '2026-02-01'],
  ['5-Jan-2024', '2024-01-05'],
  ['5. Januar 2024', '2024-01-05'],
  ['03. Mrz 24', '2024-03-03'],
  ['1er février 2024', '2024-02-01'],
  ['5 stycznia 2024', '2024-01-05'],
  ['٥ يناير ٢٠٢٤ م', '2024-01-05'],
  ['5 كانون الثاني 2024', '2024-01-05'],
  ['12/06/1445 هـ', '2023-12-25'],
  ['30.02.2024', undefined],
  ['2024', undefined],
  ['soon', undefined],
])('%s is the day %s', (written, day) => {
  expect(readDay(written)).toBe(day);
});

test('a column tells which number is the month', () => {
  const monthFirst = isMonthFirst(['1/2/2026', '1/31/2026']);
  expect(readDay('1/2/2026', { monthFirst })).toBe('2026-01-02');
  expect(readDay('1/2/2026')).toBe('2026-02-01');
  expect(isMonthFirst(['1/2/2026', '31/1/2026'])).toBe(false);
  expect(isMonthFirst(['1.2.2026'])).toBe(false);
  expect(isMonthFirst(['1/2/2026', 'soon'])).toBeUndefined();
});

test.each([
  ['https://https://shop.example/more?a=1#b', 'https://shop.example/more?a=1#b'],
  ['https://http://shop.example', 'http://shop.example'],
  ['shop.example/morehttps://', 'https://shop.example/more'],
  [' \u200ewww.shop.example/sale ', 'https://www.shop.example/sale'],
  ['shop.example:8080', 'https://shop.example:8080'],
  ['متجر.السعودية/عرض', 'https://متجر.السعودية/عرض'],
  ['anna@shop.example', 'mailto:anna@shop.example'],
  ['https://anna@shop.example', 'mailto:anna@shop.example'],
  ['https://mailto:anna@shop.example', 'mailto:anna@shop.example'],
  ['https://social.example/@anna.b', 'https://social.example/@anna.b'],
  ['social.example/@anna.b', 'https://social.example/@anna.b'],
  ['https://intranet:8080/x', 'https://intranet:8080/x'],
  ['https://shop.example/?to=https://a.example', 'https://shop.example/?to=https://a.example'],
  ['https://', 'https://'],
  ['tel:+966500000000', 'tel:+966500000000'],
  ['{{ unsubscribe_url }}', '{{ unsubscribe_url }}'],
  ['/sale', '/sale'],
  ['see below', 'see below'],
])('a link to %j leads to %s', (typed, address) => {
  expect(readAddress(typed)).toBe(address);
});
