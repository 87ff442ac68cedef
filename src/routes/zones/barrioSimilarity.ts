import type { ZoneExclusion, ZoneInclusion } from '@/core/records/zoneRecords';
import { stripAccents } from '@/core/text/foldText';

const normalizeBarrio = (text?: string) =>
  stripAccents((text ?? '').toUpperCase())
    .replace(/[^A-Z0-9]+/g, ' ')
    .trim();

/** '' when the address names none. */
export function barrioFromAddress(address?: string): string {
  const words = normalizeBarrio(address)
    .split(' ')
    .filter((word) => !/^(BARRIO|BRR|B)$/.test(word));
  const cut = words.findIndex((word) => /^(SECTOR|ETAPA|MZ|MANZANA)$/.test(word));
  return (cut > 0 ? words.slice(0, cut) : words).slice(-4).join(' ');
}

function toName(barrio?: string) {
  const text = normalizeBarrio(barrio);
  return { text, words: [...new Set(text.split(' ').filter((word) => word.length > 2))] };
}

function compare(a: ReturnType<typeof toName>, b: ReturnType<typeof toName>): number {
  if (!a.text || !b.text) return 0;
  if (a.text === b.text) return 1;
  const [short, long] = a.text.length < b.text.length ? [a.text, b.text] : [b.text, a.text];
  if (short.length >= 5 && long.includes(short)) return 0.9;
  const shared = a.words.filter((word) => b.words.includes(word)).length;
  return shared && shared / (a.words.length + b.words.length - shared);
}

/** 0 to 1. */
export const barrioSimilarity = (a?: string, b?: string) => compare(toName(a), toName(b));

/** The entries whose barrio resembles one of the zone's. */
export function similarBarrioExclusions(
  inclusion: ZoneInclusion,
  entries: readonly ZoneExclusion[],
): Set<ZoneExclusion> {
  const names = [
    ...new Set(
      inclusion.clientesDentro.map(
        ({ barrio, direccion }) => barrio || barrioFromAddress(direccion),
      ),
    ),
  ].map(toName);
  const verdicts = new Map<string | undefined, boolean>();
  const isSimilar = (text: string | undefined) => {
    if (!verdicts.has(text)) {
      const name = toName(text);
      verdicts.set(
        text,
        names.some((own) => compare(own, name) >= 0.5),
      );
    }
    return verdicts.get(text);
  };
  return new Set(
    entries.filter(
      ({ cliente }) => isSimilar(cliente.barrio) || isSimilar(barrioFromAddress(cliente.direccion)),
    ),
  );
}
