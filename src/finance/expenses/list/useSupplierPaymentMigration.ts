import { useEffect, useRef } from 'react';
import { migrarPagosProveedores } from '@/purchasing/services/supplierPayments';

/** Once for each opening of the screen. Nothing waits for it, and the next opening makes up for a failure. */
export function useSupplierPaymentMigration(mayPayPurchases: boolean): void {
  const isAsked = useRef(false);
  useEffect(() => {
    if (!mayPayPurchases || isAsked.current) return;
    isAsked.current = true;
    migrarPagosProveedores().catch((error) => {
      isAsked.current = false;
      console.warn('No fue posible migrar los pagos a proveedores.', error);
    });
  }, [mayPayPurchases]);
}
