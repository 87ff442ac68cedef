/*
 * Answers two geocoding services and a place search from the known places. Addresses are matched
 * by their beginning, typed text anywhere in a name. An unknown address gives an empty list of
 * results, not a failure.
 */
import { foldText } from '@/core/text/foldText';
import type { OutsideService } from '../contract';
import { KNOWN_ADDRESSES, knownAreas } from './places/knownPlaces';

const MOST_SUGGESTIONS = 5;

/**
 * The question may go on after the known part: "Calle 1, Centro, Town, Country" still matches
 * "Calle 1, Centro, Town".
 */
const beginsWith = (asked: string | null, ...parts: string[]) =>
  foldText(asked).startsWith(foldText(parts.join(', ')));

/** A street is known with its barrio and without. */
const findAddress = (asked: string | null) =>
  KNOWN_ADDRESSES.find(
    ({ name, barrio, town }) =>
      beginsWith(asked, name, barrio, town) || beginsWith(asked, name, town),
  );

export const outsideServices: readonly OutsideService[] = [
  {
    path: '/geocode/json',
    answer({ url }) {
      const found = findAddress(url.searchParams.get('address'));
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
  {
    path: '/geocode/v1/json',
    answer({ url }) {
      const asked = url.searchParams.get('q');
      // A barrio is tried only when no single address fits.
      const found =
        findAddress(asked) ??
        knownAreas().barrios.find(({ name, town }) => beginsWith(asked, name, town));
      const results = found ? [{ geometry: { lat: found.lat, lng: found.lng } }] : [];
      return { body: JSON.stringify({ results }) };
    },
  },
  {
    path: '/maps/places',
    answer({ url }) {
      const typed = foldText(url.searchParams.get('input'));
      const { barrios, towns } = knownAreas();
      // Towns stand first and so are the last to fall to the cut below. Without typed text nothing
      // is suggested, as every name would contain the empty text.
      const suggestions = [...towns, ...barrios, ...KNOWN_ADDRESSES]
        .map(({ name, town, lat, lng }) => ({ name: town ? `${name}, ${town}` : name, lat, lng }))
        .filter(({ name }) => typed && foldText(name).includes(typed));
      return { body: JSON.stringify(suggestions.slice(0, MOST_SUGGESTIONS)) };
    },
  },
];
