/*
 * Tells the user that this view is closed to them, in compact form unless `isWholeScreen` is set.
 */
import { AccessDenied } from '@/controls/AccessDenied';

export function NoAccess({ isWholeScreen }: { isWholeScreen?: boolean }) {
  return <AccessDenied compact={!isWholeScreen} message="No tiene acceso a esta vista." />;
}
