import { useRef, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import {
  readPartialDeliveries,
  type StoredDeliveryRecord,
} from '@/dispatch/delivery-rules/deliveryRecords';

export interface PartialDeliveryDetails {
  /** Newest partial delivery by order id. */
  partialDetails: Record<string, StoredDeliveryRecord>;
  partialDetailsLoading: boolean;
  /** Replaces the details; a failure is shown and leaves them as they are. */
  loadPartialDeliveryDetails(orderIds: string[]): Promise<void>;
}

export function usePartialDeliveryDetails(): PartialDeliveryDetails {
  const [partialDetails, setPartialDetails] = useState<Record<string, StoredDeliveryRecord>>({});
  const [partialDetailsLoading, setLoading] = useState(false);
  /** Counts the loads: an answer that a later one has overtaken changes nothing. */
  const latestLoad = useRef(0);

  const loadPartialDeliveryDetails = async (orderIds: string[]) => {
    latestLoad.current += 1;
    const load = latestLoad.current;
    const isLatest = () => load === latestLoad.current;
    setLoading(orderIds.length > 0);
    if (!orderIds.length) {
      setPartialDetails({});
      return;
    }
    try {
      const details = await readPartialDeliveries(orderIds);
      if (isLatest()) setPartialDetails(details);
    } catch {
      if (isLatest()) showErrorAlert('No se pudo cargar detalle de parciales');
    }
    if (isLatest()) setLoading(false);
  };

  return { partialDetails, partialDetailsLoading, loadPartialDeliveryDetails };
}
