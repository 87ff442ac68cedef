import { PLACEHOLDER_MAP_LINK_PREFIX } from '@/clients/record/clientMapLink';
import type { LatLng } from '@/core/rules/geometry';

const NUMBER = String.raw`([+-]?\d+\.\d+)`;

/** In the order in which they are believed. */
const POINT_FORMS = [
  `@${NUMBER},${NUMBER}`,
  `q=${NUMBER},${NUMBER}`,
  `ll=${NUMBER},${NUMBER}`,
  String.raw`([+-]?\d{1,2}\.\d+),\s*([+-]?\d{1,3}\.\d+)`,
  `!3d${NUMBER}!4d${NUMBER}`,
].map((form) => new RegExp(form));

/** Imports once filled these in for clients without a position. */
const PLACEHOLDER_LINKS = ['/16', '/24'].map(
  (path) => new URL(PLACEHOLDER_MAP_LINK_PREFIX).host + path,
);

/** The first point that one of the forms finds in the text and that `accepts` lets pass; each form gets one try. */
export function matchPoint(
  text: string,
  forms: readonly RegExp[],
  accepts: (point: LatLng) => boolean,
): LatLng | null {
  for (const form of forms) {
    const match = form.exec(text);
    const point = match && { lat: Number(match[1]), lng: Number(match[2]) };
    if (point && accepts(point)) return point;
  }
  return null;
}

/** The first point in these values of a client's fields: map links of any known form, or pasted pairs. */
export function findLinkPoint(
  candidates: readonly unknown[],
  accepts: (point: LatLng) => boolean = () => true,
): LatLng | null {
  for (const candidate of candidates) {
    if (!candidate) continue;
    const text = String(candidate).replace(/%2C/gi, ',');
    if (PLACEHOLDER_LINKS.some((link) => text.includes(link))) continue;
    const point = matchPoint(text, POINT_FORMS, accepts);
    if (point) return point;
  }
  return null;
}
