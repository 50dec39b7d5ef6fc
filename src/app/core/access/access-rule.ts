export interface PermissionEntry {
  id: string | number;
  /** Empty or absent: any connection. */
  connections?: { name: string }[];
}

export interface RoleEntry {
  id: string | number;
  permissions?: PermissionEntry[];
}

/** Who may see a configured item. Empty and absent lists admit everyone. */
export interface AccessRule {
  access?: RoleEntry[];
  connections?: { name: string }[];
  roles?: RoleEntry[];
  /** Counts only together with `maxVersion`. */
  minVersion?: string;
  maxVersion?: string;
}
