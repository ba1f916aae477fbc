import { Link } from 'react-router';
import type { RelyingRecord } from '#contracts/error-envelope.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { linkFor } from '#rules/people/area-permissions.ts';

/** What has to change before the record may go; a page that its reader may not open is only named. */
export function RelyingLinks({ records }: { records: readonly RelyingRecord[] }) {
  const { organizationId, membership } = useWorkspace();
  return (
    <span className="app-relying">
      {records.map(({ name, link }) => {
        const path = linkFor(membership.permissions, link);
        return path ? (
          <Link
            key={`${link} ${name}`}
            to={`${companyHomePath(organizationId)}/${path}`}
            dir="auto"
          >
            {name}
          </Link>
        ) : (
          <bdi key={`${link} ${name}`}>{name}</bdi>
        );
      })}
    </span>
  );
}
