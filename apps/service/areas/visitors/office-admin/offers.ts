/*
 * Collects from the neighbouring areas what an office can be linked to, reduced to ids and names.
 * The set-up code uses these lists twice, to fill the choices of the form and to check what was
 * chosen.
 */
import type { AiDeskRow, OfficeAdminData } from '#contracts/visitors/office-admin.ts';
import { employedAiOf, presenceOf } from '#service/areas/assistant/ai-employees.ts';
import { typesOf } from '#service/areas/bookings/booking-records.ts';
import { IN_USE, queuesOf, widgetsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** What other areas have for the public office to choose from. */
export function officeOptions(company: CompanyContext): OfficeAdminData['options'] {
  return {
    widgets: widgetsOf(company)
      .where(IN_USE)
      .map(({ id, settings }) => ({ id, name: settings.name, publicId: id })),
    bookingTypes: typesOf(company)
      .where({ status: 'published', isArchived: false })
      .map(({ id, name }) => ({ id, name })),
    queues: queuesOf(company)
      .where(IN_USE)
      .map(({ id, name }) => ({ id, name })),
  };
}

/**
 * These fields come from the employee and not from the desk's settings. officeAdminData lays them
 * over the stored desk, so they win where both have a field.
 */
export function aiDeskHolders(
  company: CompanyContext,
): Pick<AiDeskRow, 'agentId' | 'name' | 'enabled' | 'desk'>[] {
  // Enabled means online at this moment. An employee without a place in the office has no desk
  // either.
  return employedAiOf(company).map((employee) => ({
    agentId: employee.id,
    name: employee.name,
    enabled: presenceOf(company, employee).status === 'online',
    desk: employee.world && { deskEntityId: employee.world.deskEntityId },
  }));
}
