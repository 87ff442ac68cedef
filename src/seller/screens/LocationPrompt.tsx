import { MapPin } from 'lucide-react';
import { Modal } from '@/controls/Modal';
import { findClientByCode } from '@/seller/controller/placeholderClient';
import type { SellerController } from '@/seller/controller/sellerController';
import styles from './SellerScreens.module.css';
import { useTapGuard } from './useTapGuard';

/** Asks about a client without a position before it is selected. */
export function LocationPrompt({ controller }: { controller: SellerController }) {
  const { handleCancelarGPS, handleContinuarSinGPS, handleActualizarGPS } = controller;
  const client = findClientByCode(controller.props.clientes, controller.pendingClientId);
  const guardTap = useTapGuard();
  return (
    <Modal
      open={controller.showGPSAlert}
      onClose={handleCancelarGPS}
      maxWidth="460px"
      useSheetMobile
      title={
        <span className={styles.promptTitle}>
          <MapPin aria-hidden="true" />
          Ubicación pendiente
        </span>
      }
      footer={
        <div className={styles.promptButtons}>
          <button className="btn" type="button" onClick={guardTap(handleCancelarGPS)}>
            Cancelar
          </button>
          <button className="btn" type="button" onClick={guardTap(handleContinuarSinGPS)}>
            Continuar
          </button>
          <button className="btn primary" type="button" onClick={guardTap(handleActualizarGPS)}>
            Actualizar
          </button>
        </div>
      }
    >
      <div className="layout-section">
        <p>Este cliente no tiene GPS válido registrado para la ruta.</p>
        <p className="layout-stack-sm">
          <b>{client?.nombre_negocio || client?.nombre}</b>
          <span className="muted">{client?.direccion}</span>
        </p>
        <p className="notice info">¿Actualizar ubicación ahora?</p>
      </div>
    </Modal>
  );
}
