/** The first word that an id contains decides. */
const FAMILY_WORDS = [
  'DOCENA',
  'COMBO',
  'ESCALERA',
  'REMAT',
  'SEMILLA',
  'ARRIENDO',
  'FACHADA',
  'TOMA',
  'KIT',
  'BILLETE',
  'IMPULSO',
];

/** Key under which guidance texts of related strategies are kept; the id itself when it belongs to no family. */
export function getStrategyFamily(strategyId: string): string {
  const word = FAMILY_WORDS.find((candidate) => strategyId.includes(candidate));
  return word === 'REMAT' ? 'REMATE' : (word ?? strategyId);
}
