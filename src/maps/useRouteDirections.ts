import { useEffect, useState } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { requestDirections } from '@/maps/library/requestDirections';
import type { DirectionsAnswer } from '@/maps/mapLibraryObjects';
import { type RouteTimeSummary, summarizeRouteLegs } from '@/maps/routeTimeSummary';

/** The service takes no more stops between the first and the last. */
const MOST_BETWEEN = 23;

interface RouteDirections {
  result: DirectionsAnswer | null;
  summary: RouteTimeSummary | null;
}

const NONE: RouteDirections = { result: null, summary: null };

/** The road line through the stops and its times; asked again whenever `stops` is another list. */
export function useRouteDirections(input: {
  stops: readonly LatLng[];
  enabled: boolean;
}): RouteDirections {
  const { stops, enabled } = input;
  const [found, setFound] = useState(NONE);
  useEffect(() => {
    const [first, ...between] = stops;
    const last = between.pop();
    if (!enabled || !first || !last) return;
    const sent = between.slice(0, MOST_BETWEEN);
    let isLatest = true;
    void requestDirections(first, last, sent).then(({ directions }) => {
      if (!isLatest || !directions) return;
      setFound({
        result: directions,
        summary: summarizeRouteLegs(directions.legs, sent.length + 2),
      });
    });
    return () => {
      isLatest = false;
      setFound(NONE);
    };
  }, [stops, enabled]);
  return found;
}
