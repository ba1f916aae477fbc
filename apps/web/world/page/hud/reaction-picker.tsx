/*
 * Offers one button for each reaction in REACTION_EMOJI, reports the chosen one and closes.
 */
import { REACTION_EMOJI, type Reaction } from '#contracts/office/live.ts';
import { focusOpener } from '#world/page/overlays/use-dismiss.ts';
import { Popover, type PopupProps } from './capsule-parts.tsx';
import { useHudText } from './hud-texts.ts';

const REACTIONS = Object.keys(REACTION_EMOJI) as Reaction[];

export function ReactionPicker(props: PopupProps & { onReact(reaction: Reaction): void }) {
  const { slot, onClose, onReact } = props;
  const { t } = useHudText();

  // The focus moves to the opener before onClose, because closing removes the pressed button, and
  // the focus would be lost with it.
  function choose(reaction: Reaction) {
    onReact(reaction);
    focusOpener(slot);
    onClose();
  }

  return (
    <Popover slot={slot} onClose={onClose}>
      <fieldset className="velkari-reactions" aria-label={t('reactLabel')}>
        {REACTIONS.map((reaction) => (
          <button key={reaction} type="button" onClick={() => choose(reaction)}>
            {REACTION_EMOJI[reaction]}
          </button>
        ))}
      </fieldset>
    </Popover>
  );
}
