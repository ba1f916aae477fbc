/**
 * Keeps the steps that can be undone and redone: a step moves from the past to the future on undo
 * and back on redo, and a new step empties the future.
 */
export interface EditStep {
  execute(): void;
  undo(): void;
}

const MAX_STEPS = 100;

export class EditHistory {
  #past: EditStep[] = [];
  #future: EditStep[] = [];

  get canUndo(): boolean {
    return this.#past.length > 0;
  }

  get canRedo(): boolean {
    return this.#future.length > 0;
  }

  execute(step: EditStep): void {
    step.execute();
    this.record(step);
  }

  /** For a step that has already happened. */
  record(step: EditStep): void {
    // With 100 steps kept, the 101st pushes out the oldest, which can then no longer be undone.
    this.#past = [...this.#past, step].slice(-MAX_STEPS);
    this.#future = [];
  }

  undo(): void {
    const step = this.#past.pop();
    if (!step) return;
    step.undo();
    this.#future.push(step);
  }

  redo(): void {
    const step = this.#future.pop();
    if (!step) return;
    step.execute();
    this.#past.push(step);
  }

  clear(): void {
    this.#past = [];
    this.#future = [];
  }
}
