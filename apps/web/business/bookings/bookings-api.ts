/*
 * Gives components the bookings service and the member's rights, both read from the current
 * workspace.
 */
import { useMemo } from 'react';
import { productApi } from '#core/service/product-api.ts';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

function bookingsApiOf(organizationId: string) {
  return productApi.bookings(organizationId);
}

export function useBookingsApi() {
  const { organizationId } = useWorkspace();
  // The same object is returned until the organization changes. Callers list it among the
  // dependencies of their loads, where a new object on each render would count as a change.
  return useMemo(() => bookingsApiOf(organizationId), [organizationId]);
}

export function useBookingPermissions() {
  const { membership } = useWorkspace();
  const { permissions } = membership;
  // Visibility goes through the navigation rule, while the other flags are plain lookups in the
  // member's permission list.
  return {
    visible: canOpenArea(membership, 'bookings'),
    create: permissions.includes('bookings.create'),
    admin: permissions.includes('bookings.admin'),
    crm: permissions.includes('crm.read'),
    createTask: permissions.includes('tasks.create'),
    meetings: permissions.includes('communications.read'),
    meetingsAdmin: permissions.includes('communications.admin'),
  };
}
