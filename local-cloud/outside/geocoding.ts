import { foldText } from '@/core/text/foldText';
import type { OutsideService } from '../contract';

/** Streets that are known, with the beginning of what is asked for them. */
const KNOWN_ADDRESSES = [
  { address: 'Calle 12 # 13-18 Sur, Ricaurte, Ibagué', lat: 4.42812, lng: -75.23495 },
  { address: 'Carrera 38 Sur # 1-27, Boquerón, Ibagué', lat: 4.41126, lng: -75.26538 },
  { address: 'Carrera 4 # 11-58, Centro, Ibagué', lat: 4.44464, lng: -75.2418 },
  // Only the neighbourhood is known, which is too coarse for a client.
  {
    address: 'Carrera 7 Sur # 32-51, Las Ferias, Ibagué',
    lat: 4.4231,
    lng: -75.2219,
    isArea: true,
  },
];

export const outsideServices: readonly OutsideService[] = [
  {
    path: '/geocode/json',
    answer({ url }) {
      const asked = foldText(url.searchParams.get('address'));
      const found = KNOWN_ADDRESSES.find(({ address }) => asked.startsWith(foldText(address)));
      const results = found
        ? [
            {
              geometry: {
                location: { lat: found.lat, lng: found.lng },
                location_type: found.isArea ? 'APPROXIMATE' : 'ROOFTOP',
              },
            },
          ]
        : [];
      return { body: JSON.stringify({ status: found ? 'OK' : 'ZERO_RESULTS', results }) };
    },
  },
];
