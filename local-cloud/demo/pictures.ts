import { readFileSync } from 'node:fs';
import { materialPath } from './material/demoFiles';

const addresses = new Map<string, string>();

/** Address of a photo of material/pictures; the picture is in the address itself, so that it holds at any port. */
export function picture(name: string): string {
  const known = addresses.get(name);
  if (known) return known;
  const drawing = readFileSync(materialPath(`pictures/${name}.svg`));
  const address = `data:image/svg+xml;base64,${drawing.toString('base64')}`;
  addresses.set(name, address);
  return address;
}
