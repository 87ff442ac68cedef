import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import type { PerfilVehiculo } from '@/dispatch/pay-schemes/paySchemeRecords';
import styles from './PayPanels.module.css';

interface VehicleProfileRowProps {
  profile: PerfilVehiculo;
  isActive: boolean;
  onSelect(): void;
  onToggle(): void;
}

/** A vehicle that can be chosen for editing, and offered for dispatches or not. */
export function VehicleProfileRow({
  profile,
  isActive,
  onSelect,
  onToggle,
}: VehicleProfileRowProps) {
  const { nombre, enabled } = profile;
  return (
    <li className={isActive ? styles.activeProfile : undefined}>
      <button
        type="button"
        className={styles.profileName}
        aria-current={isActive ? 'true' : undefined}
        onClick={onSelect}
      >
        <DispatchIcon name="car" />
        {nombre}
      </button>
      <button
        type="button"
        className={`pill ${enabled ? 'ok' : ''} ${styles.profileSwitch}`}
        role="switch"
        aria-checked={enabled}
        aria-label={`Ofrecer ${nombre}`}
        onClick={onToggle}
      >
        {enabled ? 'Activo' : 'Off'}
      </button>
    </li>
  );
}
