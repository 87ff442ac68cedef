/*
 * Builds the readers that turn the loosely typed contents of the configuration documents into
 * typed lists and settings. Each is put together once, when the module loads, from a table that
 * gives the kind of every field it reads. The list readers wrap a record reader for one entry, and
 * the settings reader nests two more levels for the print layouts.
 */
import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import type { EstadoPedido } from '@/core/records/estadoPedido';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { Numeracion } from '@/core/records/numeracion';
import type { TipoOferta } from '@/core/records/offerTypes';
import type { AjustesApp, AjustesImpresion, FormatoImpresion } from '@/core/records/settingsRecord';

// Each takes the field of a document of `configuracion` that holds its list or record.

/** An entry that has lost its name can still be listed, named anew and deleted. */
const NAMELESS = { nombre: '' };

/**
 * One table serves entries of different master lists, so client KPI limits and trip costs stand
 * side by side. `nombre` alone has a fallback; callers must allow for the others being absent.
 */
export const readMasterList = listOf(
  recordOf<MaestroItem>(
    {
      id: 'text',
      nombre: 'text',
      label: 'text',
      kpiPrioridad: 'number',
      diasSinCompraMin: 'number',
      diasSinCompraMax: 'number',
      compras12MesesMin: 'number',
      visitasSinPedidoMin: 'number',
      usarFrecuenciaCliente: 'flag',
      kpiBgColor: 'text',
      kpiTextColor: 'text',
      noVentaIcon: 'text',
      noVentaButtonColor: 'text',
      peajesIda: 'number',
      kmTotal: 'number',
      gastoGasolinaCOP: 'number',
      costoPeajesTotalCOP: 'number',
      costoTotalViajeCOP: 'number',
    },
    NAMELESS,
  ),
);

export const readPriceLists = listOf(
  recordOf<ListaPrecios>(
    {
      id: 'text',
      nombre: 'text',
      margen_default: 'number',
      activa: 'flag',
    },
    NAMELESS,
  ),
);

/**
 * `action` is read as plain text, with no check here against the values that the code knows.
 */
export const readOrderStates = listOf(
  recordOf<EstadoPedido>(
    {
      id: 'text',
      nombre: 'text',
      action: 'text',
    },
    NAMELESS,
  ),
);

export const readOfferTypes = listOf(
  recordOf<TipoOferta>(
    {
      id: 'text',
      nombre: 'text',
      descripcion: 'text',
      requiere_sku: 'flag',
      limite_uso_cliente: 'number',
      combinable_con: 'text',
      minimo_pedido: 'number',
      regla_avanzada_texto: 'text',
    },
    NAMELESS,
  ),
);

/**
 * Has no `nombre` and so takes no fallback: a numbering that lacks `siguienteNum` is not given one
 * here.
 */
export const readNumberingList = listOf(
  recordOf<Numeracion>({
    id: 'text',
    prefijo: 'text',
    numInicial: 'number',
    numFinal: 'number',
    siguienteNum: 'number',
    activa: 'flag',
    resolucion: 'text',
  }),
);

/**
 * Shared by receipt and letter, so a switch added to this table is read for both layouts.
 */
const printFormat = recordOf<FormatoImpresion>({
  showLogo: 'flag',
  showCompanyName: 'flag',
  showCompanyNit: 'flag',
  showCompanyAddress: 'flag',
  showCompanyPhone: 'flag',
  showOrderId: 'flag',
  showDateTime: 'flag',
  showClientName: 'flag',
  showClientId: 'flag',
  showClientAddress: 'flag',
  showClientPhone: 'flag',
  showSku: 'flag',
  showPresentation: 'flag',
  showEmpaque: 'flag',
  showUnitPrice: 'flag',
  showTags: 'flag',
  fontHeader: 'text',
  fontBody: 'text',
  fontFooter: 'text',
  alignHeader: 'text',
  alignFooter: 'text',
});

/**
 * Has to stand below `printFormat` and above `readStoredSettings`: the tables are evaluated on
 * load, and a constant used before its own line throws.
 */
const printSettings = recordOf<AjustesImpresion>({
  title: 'text',
  footerText: 'text',
  showSeller: 'flag',
  showComments: 'flag',
  receipt: printFormat,
  letter: printFormat,
});

/**
 * Partial because no fallbacks are given: whoever reads the settings has to supply the defaults.
 */
export const readStoredSettings = createRecordReader<Partial<AjustesApp>>({
  logoUrl: 'text',
  companyName: 'text',
  companyNit: 'text',
  companyAddress: 'text',
  companyPhone: 'text',
  defaultPrintFormat: 'text',
  printSettings: printSettings,
});
