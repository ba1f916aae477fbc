/** Tags that stand within a line of text: a blank beside them shows, and must outlast formatting. */
export const INLINE_TAGS = new Set(
  'a abbr b bdi bdo big cite code del dfn em font i ins kbd mark q s samp small span strike strong sub sup time tt u var'.split(
    ' ',
  ),
);
