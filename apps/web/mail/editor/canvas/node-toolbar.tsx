/*
 * Shows the name of a block or section and the buttons that move, copy, save and delete it. It
 * changes nothing itself: each button calls back to the owner, which also decides what is allowed.
 * Presses and double clicks end at the toolbar, so that using it neither selects something else
 * nor sets off what a double click does further out.
 */
import { ArrowDown, ArrowUp, Bookmark, Copy, GripVertical, Lock, Trash2 } from 'lucide-react';
import type { SyntheticEvent } from 'react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';

interface NodeToolbarProps {
  label: string;
  /**
   * Only adds a word to the label; the buttons work as before.
   */
  isHidden: boolean | undefined;
  /**
   * Blocks deletion alone and shows why. Moving and duplicating stay possible.
   */
  isProtected: boolean;
  /**
   * False for the first of its list, as there is no place before it. The same holds for the last
   * one and the way down.
   */
  canUp: boolean;
  canDown: boolean;
  /**
   * One step at a time: -1 goes towards the start of the mail, 1 towards its end.
   */
  onMove(delta: -1 | 1): void;
  onDuplicate(): void;
  /**
   * Without it the button for saving is not drawn at all, rather than disabled.
   */
  onSave?: (() => void) | undefined;
  onDelete(): void;
}

// A press here must not change the selection.
const keep = (event: SyntheticEvent) => event.stopPropagation();

/** Of one block or section. Its start is what one takes hold of. */
export function NodeToolbar(props: NodeToolbarProps) {
  const { t } = useEditorText();
  const { label, isProtected, onSave } = props;
  return (
    <div
      className="mail-node-tools"
      role="toolbar"
      aria-label={label}
      onMouseDown={keep}
      onDoubleClick={keep}
    >
      <span className="mail-node-label">
        <GripVertical />
        {props.isHidden ? `${label} · ${t('bHidden')}` : label}
        {isProtected && (
          <span className="mail-node-protected" data-tip={t('stProtectedWhy')}>
            <Lock />
            {t('stProtected')}
          </span>
        )}
      </span>
      <IconButton
        size="sm"
        label={t('bMoveUp')}
        icon={<ArrowUp />}
        disabled={!props.canUp}
        onClick={() => props.onMove(-1)}
      />
      <IconButton
        size="sm"
        label={t('bMoveDown')}
        icon={<ArrowDown />}
        disabled={!props.canDown}
        onClick={() => props.onMove(1)}
      />
      <IconButton size="sm" label={t('duplicate')} icon={<Copy />} onClick={props.onDuplicate} />
      {onSave && (
        <IconButton size="sm" label={t('stSaveSection')} icon={<Bookmark />} onClick={onSave} />
      )}
      <IconButton
        size="sm"
        label={t('delete')}
        icon={<Trash2 />}
        disabled={isProtected}
        data-tip={isProtected ? t('stProtectedWhy') : t('delete')}
        onClick={props.onDelete}
      />
    </div>
  );
}
