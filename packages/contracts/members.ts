/** A row of the members list: a member, or somebody who is invited. */
export interface MemberRow {
  membershipId: string;
  userId: string;
  name: string;
  email: string;
  roles: string[];
  status: string;
}
