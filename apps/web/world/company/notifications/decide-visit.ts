import { useLiveStore } from '#core/live/live-store.ts';
import { productApi } from '#core/service/product-api.ts';

/** When it fails, the visitor stays among those who wait. */
export async function decideVisit(organizationId: string, visitId: string, approve: boolean) {
  await productApi.guests(organizationId).decide(visitId, approve);
  useLiveStore.setState(({ guestRequests }) => ({
    guestRequests: guestRequests.filter((request) => request.visitId !== visitId),
  }));
}
