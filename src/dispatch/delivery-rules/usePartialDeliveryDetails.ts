import { useState } from 'react';
import { useRead } from '@/controls/useRead';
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
  loadPartialDeliveryDetails(orderIds: string[]): void;
}

const NO_DETAILS: PartialDeliveryDetails['partialDetails'] = {};

export function usePartialDeliveryDetails(): PartialDeliveryDetails {
  const [asked, setAsked] = useState<{ orderIds: string[] } | null>(null);
  const { data, isLoading } = useRead(
    asked?.orderIds.length ? 'partial' : null,
    () => readPartialDeliveries(asked?.orderIds ?? []),
    {
      refreshOn: [asked],
      onFailure: () => showErrorAlert('No se pudo cargar detalle de parciales'),
    },
  );
  return {
    partialDetails: data ?? NO_DETAILS,
    partialDetailsLoading: isLoading,
    loadPartialDeliveryDetails: (orderIds) => setAsked({ orderIds }),
  };
}
