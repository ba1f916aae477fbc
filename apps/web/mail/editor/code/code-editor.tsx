import { html } from '@codemirror/lang-html';
import { indentUnit } from '@codemirror/language';
import { Compartment, EditorState, Transaction } from '@codemirror/state';
import { EditorView, keymap } from '@codemirror/view';
import { basicSetup } from 'codemirror';
import { useEffect, useEffectEvent, useRef } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { SEARCH_PHRASES } from './search-phrases.ts';

export interface CodeEditorProps {
  value: string;
  onChange(value: string): void;
  readOnly: boolean;
  label: string;
  /** By Ctrl+S, which then goes no further. */
  onSave?: (() => void) | undefined;
  className?: string;
}

/** The colour behind it is the page's own, and its search as large as the code. */
const THEME = {
  '.cm-gutters, .cm-panels': { background: 'none' },
  '.cm-activeLineGutter': { background: '#cceeff44' },
  '.cm-textfield, .cm-button': { fontSize: 'inherit' },
  // Each a box of its own, so that a label in Arabic stays beside its tick.
  '.cm-panel.cm-search label': { display: 'inline-block', fontSize: 'inherit' },
};

/** An editor for HTML. Take it from `lazy-code-editor.tsx`: it is large. */
export function HtmlCodeEditor({
  value,
  readOnly,
  label,
  className,
  ...handlers
}: CodeEditorProps) {
  const language = useLanguage();
  const place = useRef<HTMLDivElement>(null);
  const view = useRef<EditorView>(null);
  const writing = useRef(new Compartment());
  const onChange = useEffectEvent(handlers.onChange);
  const save = useEffectEvent(() => {
    handlers.onSave?.();
    return true;
  });

  const create = useEffectEvent((parent: HTMLElement) => {
    const saveKey = { key: 'Mod-s', run: save, preventDefault: true, stopPropagation: true };
    return new EditorView({
      parent,
      doc: value,
      extensions: [
        // Without an action of its own, the key is left to the page.
        keymap.of(handlers.onSave ? [saveKey] : []),
        basicSetup,
        html(),
        indentUnit.of('  '),
        EditorView.lineWrapping,
        EditorView.theme(THEME),
        EditorState.phrases.of(SEARCH_PHRASES.of(language)),
        EditorView.contentAttributes.of({ 'aria-label': label, dir: 'ltr' }),
        writing.current.of(EditorState.readOnly.of(readOnly)),
        EditorView.updateListener.of(({ docChanged, state, transactions }) => {
          const isTyped = !transactions.some((one) => one.annotation(Transaction.remote));
          if (docChanged && isTyped) onChange(state.doc.toString());
        }),
      ],
    });
  });

  useEffect(() => {
    if (!place.current) return;
    const created = create(place.current);
    view.current = created;
    return () => created.destroy();
  }, []);

  useEffect(() => {
    const shown = view.current?.state.doc;
    if (!shown || shown.toString() === value) return;
    view.current?.dispatch({
      changes: { from: 0, to: shown.length, insert: value },
      // Given from outside: reported as typing, an undo of the design would end its redo.
      annotations: Transaction.remote.of(true),
    });
  }, [value]);

  useEffect(() => {
    const effects = writing.current.reconfigure(EditorState.readOnly.of(readOnly));
    view.current?.dispatch({ effects });
  }, [readOnly]);

  return <div ref={place} className={classNames('mail-code-editor', className)} dir="ltr" />;
}
