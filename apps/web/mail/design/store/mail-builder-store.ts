/*
 * Builds the single store of the editor by joining the initial state with four groups of
 * operations. Each group gets the same Editing object, through which it reads and changes the
 * state. The design is null until an operation loads one, and the operations on sections and on
 * undo do nothing before that.
 */
import { create } from 'zustand';
import { type BlockOperations, blockOperations } from './block-operations.ts';
import { type DocumentOperations, documentOperations } from './document-operations.ts';
import {
  Editing,
  type EditingState,
  type UndoOperations,
  undoOperations,
} from './editing-and-undo.ts';
import { type SectionOperations, sectionOperations } from './section-operations.ts';

export interface MailBuilderState
  extends EditingState,
    DocumentOperations,
    SectionOperations,
    BlockOperations,
    UndoOperations {}

/** What the one open design editor edits. Everything in it changes the design through this. */
export const mailBuilderStore = create<MailBuilderState>((set, get) => {
  // Shared, because it remembers when the last commit took place, and merging depends on that
  // time.
  const editing = new Editing(get, set);
  return {
    document: null,
    meta: {
      kind: 'marketing',
      mode: 'builder',
      html: '',
      name: '',
      subject: '',
      preheader: '',
      direction: 'ltr',
      language: 'en',
    },
    past: [],
    future: [],
    mergeKey: null,
    selection: null,
    place: null,
    changes: 0,
    savedAt: null,
    refusal: null,
    ...documentOperations(editing),
    ...sectionOperations(editing),
    ...blockOperations(editing),
    ...undoOperations(editing),
  };
});
