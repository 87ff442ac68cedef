import type { ComponentType } from 'react';

export type RoleIcon = ComponentType<{ size?: number; color?: string }>;

/** The signed-in user as headers show them. */
export interface HeaderIdentity {
  displayName: string;
  roleLabel: string;
  /** "#rrggbb". */
  roleColor: string;
  roleIcon: RoleIcon;
}

/** For a home that draws its own header. */
export interface DashboardIdentity extends HeaderIdentity {
  /** Address of the application logo. */
  logoSrc: string;
  onLogout(): void;
}
