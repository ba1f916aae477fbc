import type { AiEmployeeDraft, DraftIssues } from '#assistant/admin/employee-draft-rules.ts';
import type { HiringOptions } from '#contracts/assistant/ai-employees.ts';

/** The forms know nothing of saving; the fieldset around them disables them. */
export interface EmployeeFormProps {
  draft: AiEmployeeDraft;
  patch(changes: Partial<AiEmployeeDraft>): void;
  options: HiringOptions;
  issues: DraftIssues;
}
