/** As the services that send messages want it. */
export const INTERNATIONAL_PHONE = /^\+[1-9]\d{7,14}$/;

/** An extension, or a word on when to call, may follow. */
const PHONE = /^\+?\d{6,15}(?!\d)/;

/** People write "+44 (0)7700 900123" or "(+44) (0)7700": from abroad, that 0 is not dialled. */
const HOME_ZERO = /^(\(?(?:\+|00)\d+\)?)\(0\)/;

/** In Latin digits, without what people write between them, or copy along with them. */
export function compactPhone(phone: string): string {
  return phone
    .replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/[\s./\p{Pd}\u200B-\u200F\u202A-\u202E\u2066-\u2069]/gu, '')
    .replace(HOME_ZERO, '$1')
    .replace(/[()]/g, '');
}

export function isPhone(phone: string): boolean {
  return PHONE.test(compactPhone(phone));
}
