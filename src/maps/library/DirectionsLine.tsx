/*
 * Joins the paths of all steps in all legs, in travel order, and draws them as one line.
 */
import { MapLine, type MapLineProps } from '@/maps/library/MapLine';
import type { DirectionsAnswer } from '@/maps/mapLibraryObjects';

interface DirectionsLineProps extends Omit<MapLineProps, 'path'> {
  directions: DirectionsAnswer;
}

/** The whole way of an answer, street by street. */
export function DirectionsLine({ directions, ...look }: DirectionsLineProps) {
  // Both levels are flattened, since a leg holds steps and a step holds points.
  const path = directions.legs.flatMap(({ steps }) => steps.flatMap((step) => step.path));
  return <MapLine path={path} {...look} />;
}
