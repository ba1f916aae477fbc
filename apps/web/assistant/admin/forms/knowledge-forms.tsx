/*
 * Renders what an employee may draw on and what it may remember. The knowledge part edits lists of
 * ids and switches for further sources, the memory part a switch and a number of days. Both write
 * straight to the draft through patch, and only the memory part shows a problem line.
 */
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { AiCheckList, AiNumberField, ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AI_LIMITS } from '#contracts/assistant/assistant-limits.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import type { EmployeeFormProps } from './form-props.ts';

/**
 * Every list reports its complete new selection, which replaces the old array in the draft.
 * Spaces, folders and files are kept as separate id lists, so changing one leaves the others as
 * they were.
 */
export function EmployeeKnowledgeForm({ draft, patch, options }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <p className="app-note">{tx('knowledgeLead')}</p>
      <AiCheckList
        label={tx('fSpaces')}
        empty={tx('noSpaces')}
        items={options.knowledgeSpaces}
        selected={draft.spaceIds}
        onChange={(spaceIds) => patch({ spaceIds })}
      />
      <AiCheckList
        label={tx('fFolders')}
        empty={tx('noFolders')}
        items={options.folders}
        selected={draft.folderIds}
        onChange={(folderIds) => patch({ folderIds })}
      />
      <AiCheckList
        label={tx('fFiles')}
        empty={tx('noFiles')}
        items={options.files}
        selected={draft.fileIds}
        onChange={(fileIds) => patch({ fileIds })}
      />
      <Toggle
        label={tx('fSupportHistory')}
        hint={tx('fSupportHistoryHint')}
        checked={draft.supportHistory}
        onChange={(supportHistory) => patch({ supportHistory })}
      />
      <Toggle
        label={tx('fCannedReplies')}
        checked={draft.cannedReplies}
        onChange={(cannedReplies) => patch({ cannedReplies })}
      />
      <Toggle
        label={tx('fCrmContext')}
        hint={tx('fCrmContextHint')}
        checked={draft.crmContext}
        onChange={(crmContext) => patch({ crmContext })}
      />
    </>
  );
}

/**
 * Turning memory off disables the days field but leaves retentionDays in the draft, so turning it
 * on again brings back the same number. The spread limits come before disabled, value and
 * onChange, so nothing in AI_LIMITS.memoryDays can override those three.
 */
export function EmployeeMemoryForm({ draft, patch, issues }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <Toggle
        label={tx('fMemoryEnabled')}
        hint={tx('fMemoryEnabledHint')}
        checked={draft.memoryEnabled}
        onChange={(memoryEnabled) => patch({ memoryEnabled })}
      />
      <AiNumberField
        label={tx('fMemoryRetention')}
        {...AI_LIMITS.memoryDays}
        disabled={!draft.memoryEnabled}
        value={draft.retentionDays}
        onChange={(retentionDays) => patch({ retentionDays })}
      />
      <ProblemLine problem={issues.memory} />
    </>
  );
}
