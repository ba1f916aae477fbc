// Making a format costs far more than using it, and a long list writes thousands of them.

const numbers = new Map<string, Intl.NumberFormat>();
const dates = new Map<string, Intl.DateTimeFormat>();

export function numberFormat(locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat {
  const key = JSON.stringify([locale, options]);
  const format = numbers.get(key) ?? new Intl.NumberFormat(locale, options);
  numbers.set(key, format);
  return format;
}

/** A format keeps the time zone in which it was made, so one is needed for each `zoneOffset`. */
export function dateFormat(
  locale: string,
  options: Intl.DateTimeFormatOptions,
  zoneOffset = 0,
): Intl.DateTimeFormat {
  const key = JSON.stringify([locale, options, zoneOffset]);
  const format = dates.get(key) ?? new Intl.DateTimeFormat(locale, options);
  dates.set(key, format);
  return format;
}
