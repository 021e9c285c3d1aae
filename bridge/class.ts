/** Someone of the trainee's class. */
export interface ClassMember {
  readonly id: string;
  readonly login: string;
  /** The shown name, or the login where the platform shows none. */
  readonly name: string;
  readonly hasPublicName: boolean;
  readonly groups: readonly string[];
  readonly isSelf: boolean;
}

export interface ClassRepresentative {
  readonly name: string;
  /** Only where exactly one member has this name. */
  readonly member?: ClassMember;
  readonly isSelf: boolean;
}

/** What the class's page on the platform says. */
export interface ClassNotices {
  readonly group: { readonly refId: string; readonly title: string };
  readonly representatives: readonly ClassRepresentative[];
  /** Safe inline HTML, in the page's order. */
  readonly announcements: readonly string[];
  readonly members: readonly ClassMember[];
  /** The ref ids of the class's rooms in the virtual classroom. */
  readonly buildings: { readonly classroom?: string; readonly tutor?: string };
}
