/*
 * Loads one AI employee by the id in the address and shows its header above a row of tabs.
 * LoadedEmployee owns the employee resource and passes its reload function down, so the header and
 * the panels refresh the same data. The chosen tab is kept in the address filters rather than in
 * component state.
 */
import { ArrowLeft } from 'lucide-react';
import { Link, useParams } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiPaths, useAiPermissions, useHiringOptions } from '#assistant/admin/ai-hooks.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee } from '#contracts/assistant/ai-employees.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { usePolling } from '#core/async/use-polling.ts';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { ApiError } from '#core/service/api-error.ts';
import { AiEmployeeHeader } from './employee-header.tsx';
import { EMPLOYEE_TABS } from './employee-tabs.tsx';
import type { EmployeeTabProps } from './tab-form.tsx';

/** A draft starts work without anybody's doing. */
const DRAFT_POLL_MS = 3000;

/**
 * The key remounts everything below when the id changes, so no data, open dialog or draft of one
 * employee carries over to the next.
 */
export function AiEmployeeRoute() {
  const { employeeId = '' } = useParams();
  return <LoadedEmployee key={employeeId} id={employeeId} />;
}

/** Only a name comes back once the right to administer is gone. */
function demandWhole(employee: AiEmployee | Pick<AiEmployee, 'id' | 'name'>): AiEmployee {
  // The reduced answer has no version, which tells the two shapes apart. Throwing turns it into a
  // failed load, so no panel reads fields that are absent.
  if ('version' in employee) return employee;
  throw new ApiError('FORBIDDEN', 'You may not see this employee.', 403);
}

function LoadedEmployee({ id }: { id: string }) {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  const { ai } = useAiPaths();
  const employee = useResource(async () => demandWhole(await api.employee(id)), [api, id]);
  // The page does not wait for these options: panels get the whole resource and must cope with
  // missing data, which is null for anyone but an administrator.
  const options = useHiringOptions(useAiPermissions().admin);
  const { data } = employee;
  // The interval is 3000 ms while the loaded status is draft and null otherwise, also before the
  // first load. Once a reload brings another status, the next render passes null.
  usePolling(employee, data?.employmentStatus === 'draft' ? DRAFT_POLL_MS : null);
  return (
    <AdminPageFrame path="ai/employees" title={data?.name ?? tx('pEmployee')} lead={data?.title}>
      <Link className="aie-back" to={`${ai}/employees`}>
        <ArrowLeft className="vk-mirror" />
        {tx('backToRoster')}
      </Link>
      <ResourceView resource={employee} keep>
        {(loaded) => (
          <AiEmployeePage employee={loaded} options={options} reload={employee.reload} />
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function AiEmployeePage(props: Omit<EmployeeTabProps, 'tab'>) {
  const { tx } = useAiEmployeeText();
  const [address, setAddress] = useAddressFilters({ tab: '' });
  // An empty or unknown tab falls back to the first entry: "tools" opens the tools, "toolz" the
  // overview.
  const { value, label, Panel } =
    EMPLOYEE_TABS.find((tab) => tab.value === address.tab) ?? EMPLOYEE_TABS[0];
  return (
    <>
      <AiEmployeeHeader employee={props.employee} reload={props.reload} />
      <PageTabs
        label={tx('pEmployee')}
        items={EMPLOYEE_TABS.map((tab) => ({ value: tab.value, label: tx(tab.label) }))}
        value={value}
        onChange={(tab) => setAddress({ tab })}
      />
      <div className="aie-fields" role="tabpanel" aria-label={tx(label)}>
        <Panel {...props} tab={value} />
      </div>
    </>
  );
}
