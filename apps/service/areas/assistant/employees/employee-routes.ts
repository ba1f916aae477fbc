/*
 * Connects the calls for AI employees to the functions that do the work, each behind the guard it
 * needs. Listing, hiring, editing and status changes all answer with the same employee view, so a
 * client can replace what it holds with the reply. Records are reached through the request's own
 * context.
 */
import { AI_ADMIN_CALLS } from '#contracts/assistant/ai-admin-calls.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { administersAi } from '#service/areas/assistant/assistant-settings.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { may, requires, requiresModule } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { employeeView, readUsage } from './employee-view.ts';
import { changeJob, changeStatus, hire } from './employment.ts';
import { hiringOptionsFor } from './hiring-options.ts';
import { forget, memoriesFor } from './memories.ts';

export function serveEmployees({ company }: AreaHost): void {
  const serve = serving(company, AI_ADMIN_CALLS);

  serve(
    'GET ailune/employees',
    [requires('ai.admin', 'ai.approve'), requiresModule('module.ai')],
    (c) => {
      // Read once for the whole list. Without it, employeeView would read the support desk again
      // for each employee.
      const usageOf = readUsage(c.var);
      return aiEmployeesOf(c.var)
        .where({}, { orderBy: 'createdAt' })
        .map((employee) => employeeView(c.var, employee, usageOf));
    },
  );
  serve('GET ailune/employees/options', administersAi, (c) => hiringOptionsFor(c.var));
  serve('POST ailune/employees', administersAi, (c, { input }) =>
    employeeView(c.var, hire(c.var, input)),
  );
  serve(
    'GET ailune/employees/:id',
    [requires('ai.admin', 'ai.read'), requiresModule('module.ai')],
    (c, { id }) => {
      const employee = aiEmployeesOf(c.var).get(id);
      // The guard also admits people without 'ai.admin', so the answer is cut down here to the id
      // and the name.
      return may(c.var, 'ai.admin') ? employeeView(c.var, employee) : { id, name: employee.name };
    },
  );
  // The version is split off because it says which state the caller edited; the rest is the job
  // itself.
  serve('PATCH ailune/employees/:id', administersAi, (c, { id, input: { version, ...job } }) =>
    employeeView(c.var, changeJob(c.var, id, version, job)),
  );
  // Each word is both the end of the path and the action handed on. `as const` keeps them literal,
  // so the paths can be checked against the contract.
  for (const action of ['pause', 'resume', 'terminate'] as const) {
    serve(`POST ailune/employees/:id/${action}`, administersAi, (c, { id }) =>
      employeeView(c.var, changeStatus(c.var, id, action)),
    );
  }

  serve('GET ailune/employees/:id/memories', administersAi, (c, { id }) => memoriesFor(c.var, id));
  serve('DELETE ailune/employees/:id/memories/:memoryId', administersAi, (c, { id, memoryId }) => {
    const { name } = aiEmployeesOf(c.var).get(id);
    // Comes before the audit entry, so a failed removal is not logged as done. The entry names the
    // employee and not what was remembered.
    forget(c.var, id, memoryId);
    logAudit(c.var, 'ai.memory.forgotten', `ai_employee:${id}`, name);
    return { id: memoryId };
  });
}
