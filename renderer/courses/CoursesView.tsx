import type { ChatFile, Person, RoleRecipient } from '../frame/handovers';
import type { OpenRequests } from '../frame/openRequests';
import { ComingArea } from '../frame/ComingArea';

export interface CoursesViewProps {
  readonly active: boolean;
  readonly openRequest: OpenRequests['courses'];
  readonly onDiscuss: (file: ChatFile) => void;
  readonly onWriteTo: (recipient: Person) => void;
  readonly onWriteToRoles: (roles: readonly RoleRecipient[]) => void;
}

/** The trainee's courses, once they are built. */
export const CoursesView = ({ active }: CoursesViewProps) => <ComingArea area="courses" active={active} />;
