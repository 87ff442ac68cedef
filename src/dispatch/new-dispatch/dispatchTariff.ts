import type {
  ControlTowerView,
  DispatchPayPreview,
  PaySettings,
} from '@/dispatch/control-tower/controlTowerContext';
import type { ManifestTariffOptions } from '@/dispatch/manifests/manifestDispatch';
import { firstKmRate } from '@/dispatch/pay-schemes/payRules';
import type { RouteTravelEstimate } from '@/dispatch/pay-schemes/routeEstimate';

export interface DispatchTariffInput extends PaySettings {
  view: ControlTowerView;
  payPreview: DispatchPayPreview;
  /** Counts for a travelling dispatch only. */
  route: RouteTravelEstimate;
}

export interface DispatchTariff {
  /** The deliverer's pay, pesos. */
  pagoTotal: number;
  tarifa: ManifestTariffOptions;
}

/** The pay terms that the screen shows and the manifest freezes. */
export function buildDispatchTariff(input: DispatchTariffInput): DispatchTariff {
  const { view, payPreview, urbanPay, travelPay, route } = input;
  const { tarifaCantidad, porcentaje, pagoPuntos } = payPreview;
  if (view === 'DESPACHO_VIAJERO') {
    return {
      pagoTotal: tarifaCantidad + route.tarifaKm,
      tarifa: {
        tipoDespacho: 'VIAJERO',
        tarifaCantidad,
        tarifaKm: route.tarifaKm,
        porcentajeRecaudo: porcentaje,
        valorKm: firstKmRate(travelPay.reglasKm),
        kmRuta: route.kmTotal,
        costoRuta: route.totalRuta,
        gastoGasolina: route.gastoGasolina,
        costoPeajes: route.costoPeajes,
        ciudadRuta: route.ciudadPrincipal,
        puntoPartida: travelPay.puntoPartida,
      },
    };
  }
  return {
    pagoTotal: urbanPay.pagoBase + tarifaCantidad + pagoPuntos,
    tarifa: {
      tipoDespacho: 'URBANO',
      tarifaCantidad,
      tarifaKm: pagoPuntos,
      pagoBase: urbanPay.pagoBase,
      porcentajeRecaudo: porcentaje,
      valorKm: firstKmRate(urbanPay.reglasKm),
      kmRuta: 0,
      puntosEntrega: payPreview.puntosEntrega,
      bonoDispersion: urbanPay.bonoDispersion,
      bonoDispersionAplicado: payPreview.bonoDispersionAplicado,
      puntoPartida: urbanPay.puntoPartida,
    },
  };
}
