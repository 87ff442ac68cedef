import { createRecordReader, isRecord, listOf, recordOf } from '@/core/documents/fieldKinds';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';

const records = listOf(recordOf({}));

const benefit = recordOf<BeneficioOferta>({
  productos_config: records,
  skus_lider: listOf('text'),
  productos_combo: records,
  tiers: records,
});

/** A plan whose texts are texts and whose lists are lists, as far as a seller's order depends on them. */
export const readOfferTerms = createRecordReader<Oferta>({
  nombre: 'text',
  etiqueta: 'text',
  tipo: 'text',
  skuObsequio: 'text',
  regla_activacion: records,
  limite_uso: (stored) => (isRecord(stored) ? undefined : records(stored)),
  beneficio: benefit,
  parametros_mecanica: benefit,
});
