/** A list of people from many countries. Its letters tell less than those of a single language. */
const MIXED_WEST = 'àáâãäåæçèéêëìíîïñòóôõöøœßùúûüÿ';

/**
 * What spreadsheets save without saying so: the code pages of Windows, older Macs and MS-DOS. Of
 * each, the letters beyond ASCII of the languages that are written in it, the more likely first.
 */
const CODE_PAGES: readonly (readonly [encoding: string, ...alphabets: string[]])[] = [
  [
    'windows-1252',
    'äöüß',
    'àâæçéèêëîïôœùûüÿ',
    'áéíóúñüçï',
    'ãâáàçéêíóõôú',
    'åäöæøéü',
    'àèéìíòóùú',
    'äõöü',
  ],
  // A capital "İ" becomes two signs in small letters.
  ['windows-1254', 'çğıiöşüâîû\u0307'],
  ['windows-1252', 'þðáéíóúýæö'],
  [
    'windows-1250',
    'ąćęłńóśźż',
    'áčďéěíňóřšťúůýž',
    'áäčďéíĺľňóôŕšťúýž',
    'áéíóöőúüű',
    'ăâîşţ',
    'čćđšž',
  ],
  ['windows-1257', 'āčēģīķļņšūž', 'ąčęėįšųūž'],
  ['windows-1256', 'ءآأؤإئابةتثجحخدذرزسشصضطظعغفقكلمنهوىيپچژگàâçèéêëîïôùû'],
  ['windows-1251', 'абвгдежзийклмнопрстуфхцчшщъыьэюяёєіїґ'],
  ['windows-1253', 'αβγδεζηθικλμνξοπρστυφχψωςάέήίόύώϊϋ'],
  ['macintosh', 'äöüßàâæçéèêëîïôœùûáíóúñåø'],
  ['ibm850', 'äöüßàâæçéèêëîïôùûáíóúñåø'],
  ['windows-1252', MIXED_WEST],
];

/** Stand beside words in any language. */
const SIGNS = '€“”„‘’–—…•™®©«»°§ºª²½·،؛؟ـًٌٍَُِّْ\u00A0\u200E\u200F';

/**
 * What no word has: a sign inside it, a small letter before a foreign capital, such a capital as the
 * second of two, letters of two scripts side by side, an Arabic vowel sign on a Latin letter, three
 * accented letters in a row, or a place that the code page leaves empty.
 */
const MISFITS =
  /(?<=\p{L})[¹²³ºª¡¿¢£¤¥¦§©®«»±µ¶¼½¾×÷°](?=\p{L})|(?<![\p{L}\d.])ª(?=\p{L})|(?<=\p{Ll})(?![A-Z])\p{Lu}|(?<=\p{Lu})(?![A-Z])\p{Lu}(?=\p{Ll})|(?<=(?![a-z])\p{Ll})[A-Z]|(?<=\p{Script=Latin})(?!\p{Script=Latin})\p{L}|(?<=(?!\p{Script=Latin})\p{L})\p{Script=Latin}|(?<=\p{Script=Latin})\p{M}|(?:(?![A-Za-z])\p{Script=Latin}){3}|[\u0080-\u009F\uFFFD]/gu;

/** From the first letter that tells something; more would only take longer. */
const BYTES_JUDGED = 100_000;

/** A text file in whatever encoding an office program saved it. */
export function textOfBytes(bytes: Uint8Array): string {
  const start = `${bytes[0]} ${bytes[1]}`;
  const marked = { '255 254': 'utf-16le', '254 255': 'utf-16be' }[start];
  // Databases leave the mark out. No other text has a zero beside its first letter.
  const wide = marked ?? (bytes[1] === 0 ? 'utf-16le' : bytes[0] === 0 ? 'utf-16be' : undefined);
  if (wide) return new TextDecoder(wide).decode(bytes);
  const text = new TextDecoder().decode(bytes);
  const broken = text.match(/\uFFFD/g)?.length ?? 0;
  // One broken letter among many good ones does not make it another encoding.
  const isUtf8 = broken === 0 || broken * 10 < (text.match(/[^\0-\x7F]/g)?.length ?? 0);
  return isUtf8 ? text : decoded(bytes, codePageOf(bytes));
}

/** The upper half of the code page that "CSV (MS-DOS)" has. Decoders do not know it. */
const IBM850 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00AD±‗¾¶§÷¸°¨·¹³²■\u00A0';

/** As a stream, since Node takes windows-1252 for Latin-1 otherwise, and loses the euro sign. */
function decoded(bytes: Uint8Array, codePage: string): string {
  if (codePage !== 'ibm850') return new TextDecoder(codePage).decode(bytes, { stream: true });
  const letterOf = (byte: number) => IBM850[byte - 128] ?? String.fromCharCode(byte);
  return Array.from(bytes, letterOf).join('');
}

/** The one in which most letters belong to a single language. */
function codePageOf(bytes: Uint8Array): string {
  const first = bytes.findIndex((byte) => byte > 127);
  const part = bytes.subarray(Math.max(0, first - 20), first + BYTES_JUDGED);
  const judged = CODE_PAGES.flatMap(([encoding, ...alphabets]) => {
    const text = decoded(part, encoding);
    const letters = text.toLowerCase().match(/[^\0-\x7F]/g) ?? [];
    const misfits = text.match(MISFITS)?.length ?? 0;
    return alphabets.map((alphabet) => {
      const known = new Set(alphabet + SIGNS);
      const weight = alphabet === MIXED_WEST ? 0.75 : 1;
      const fit = weight * letters.filter((one) => known.has(one)).length - 2 * misfits;
      return { encoding, fit };
    });
  });
  return judged.reduce((best, next) => (next.fit > best.fit ? next : best)).encoding;
}
