import type { HiringOptions } from '#contracts/assistant/ai-employees.ts';
import type { AiEmployeeDraft, DraftIssues } from '#rules/assistant/employee-draft-rules.ts';

/** The forms know nothing of saving; the fieldset around them disables them. */
export interface EmployeeFormProps {
  draft: AiEmployeeDraft;
  patch(changes: Partial<AiEmployeeDraft>): void;
  options: HiringOptions;
  issues: DraftIssues;
}
