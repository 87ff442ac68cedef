import { doc } from 'firebase/firestore';
import { PLACEHOLDER_MAP_LINK_PREFIX } from '@/clients/record/clientMapLink';
import { db } from '@/core/cloud/cloudClient';
import { writeAtomically } from '@/core/documents/writeAtomically';

/** Stores a position picked on the map under every name that readers of the client look for. */
export async function saveClientPosition(
  documentId: string,
  latitude: number,
  longitude: number,
): Promise<void> {
  const fields = {
    latitud: latitude,
    gps_lat: latitude,
    lat: latitude,
    longitud: longitude,
    gps_lon: longitude,
    lng: longitude,
    gps_url: `${PLACEHOLDER_MAP_LINK_PREFIX}?q=${latitude},${longitude}`,
  };
  await writeAtomically([{ action: 'update', document: doc(db, 'clientes', documentId), fields }]);
}
