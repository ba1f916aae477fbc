import { KEPT_WHOLE } from '#rules/mailbox/line-direction.ts';

/** As people wrote it. Arabic lines would put the groups of a telephone number in reverse. */
export function WrittenText({ children }: { children: string }) {
  return children.split(KEPT_WHOLE).map((piece, place) =>
    place % 2 === 0 ? (
      piece
    ) : (
      <bdi
        key={place}
        dir="ltr"
        // A number is not divided between lines while it fits on one.
        style={piece.includes('<') ? undefined : { display: 'inline-block' }}
      >
        {piece}
      </bdi>
    ),
  );
}
