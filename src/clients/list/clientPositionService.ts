import { doc, updateDoc } from 'firebase/firestore';
import { PLACEHOLDER_MAP_LINK_PREFIX } from '@/clients/record/clientMapLink';
import { db } from '@/core/cloud/cloudClient';

/** Stores a position picked on the map under every name that readers of the client look for. */
export async function saveClientPosition(
  documentId: string,
  latitude: number,
  longitude: number,
): Promise<void> {
  await updateDoc(doc(db, 'clientes', documentId), {
    latitud: latitude,
    gps_lat: latitude,
    lat: latitude,
    longitud: longitude,
    gps_lon: longitude,
    lng: longitude,
    gps_url: `${PLACEHOLDER_MAP_LINK_PREFIX}?q=${latitude},${longitude}`,
  });
}
