import { useLanguage } from '#core/preferences/preferences.ts';
import { type XrTextKey, xrText } from '#xr/rules/xr-texts.ts';

/** For the flat pages: panels get their texts from their context. */
export function useXrText() {
  const language = useLanguage();
  return (key: XrTextKey) => xrText(language, key);
}
