import { renderHook } from '@testing-library/react';
import { useState } from 'react';
import { guardarCliente } from '@/clients/record/clientSaveService';
import { alertModalRef } from '@/core/messages/alertService';
import { getSellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { buildDayRouteRows } from '@/seller/day-route/dayRouteRows';
import type { CandidatoRuta } from '@/seller/day-route/sellerRouteCandidates';
import { useRouteIndicators } from '@/seller/indicators/useRouteIndicators';
import { useRouteRows } from '@/seller/indicators/useRouteRows';
import { useNoSale } from '@/seller/no-sale/useNoSale';
import { useSellerOffers } from '@/seller/offers/useSellerOffers';
import { useCurrentOrder } from '@/seller/order/useCurrentOrder';
import { useOrderSave } from '@/seller/order/useOrderSave';
import { useUnsentDrafts } from '@/seller/order/useUnsentDrafts';
import { usePendingSyncs } from '@/seller/route-edits/usePendingSyncs';
import { useRouteEdits } from '@/seller/route-edits/useRouteEdits';
import { aClient } from '@/testing/sampleRecords';

// The hooks of a seller's day for tests, over lists that only they and the test change: no live query runs here.

const NONE: never[] = [];
const NO_CLIENT = aClient({ codigo: '' });
const policy = getSellerSalesPolicy({ max_ediciones_factura: 2 }, {});
const ignore = () => {};

const EMPTY_INPUT: SellerControllerInput = {
  session: { user: 'ven-01', role: 'vendedor' },
  selectedDate: '2026-06-10',
  adminUsers: NONE,
  clientes: NONE,
  catalogo: NONE,
  ofertas: NONE,
  tiposOfertas: NONE,
  allPedidos: NONE,
  allVisitas: NONE,
  allComentarios: NONE,
  numeraciones: NONE,
  segmentos: NONE,
  formasDePago: NONE,
  canales: NONE,
  empaques: NONE,
  listasDePrecios: NONE,
  motivosVisita: NONE,
  motivosNoVenta: NONE,
  kpis: NONE,
  achievements: NONE,
  remuneracionRules: NONE,
  vendorDataIndex: null,
  displayedRoute: NONE,
  vendorActiveRoute: null,
  vendorRouteHistory: NONE,
  isLoadingRuta: false,
  setClientes: ignore,
  onPedidoGuardado: ignore,
  setNumeraciones: ignore,
  actualizarRutaLocal: ignore,
  setVendedorCurrentScreen: ignore,
  currentScreenExternal: 'DASHBOARD',
  dashboardIdentity: {
    displayName: 'Carlos Ruiz',
    roleLabel: 'Vendedor',
    roleColor: '#2f83f4',
    roleIcon: () => null,
    logoSrc: '',
    onLogout: ignore,
  },
  onUpsertVisitaLocal: ignore,
  handleOpenMapsRoute: ignore,
  handleOpenClientMap: ignore,
  onEnsureFullData: async () => {},
  onSaveVisit: () => Promise.reject(new Error('No visit is booked here.')),
  onSaveCliente: ({ id = '', ...fields }) => guardarCliente(id, fields).then(() => true),
};

function useRows(route: CandidatoRuta | null, clientes: readonly Cliente[], date: string) {
  'use memo';
  return buildDayRouteRows(route, clientes, date);
}

function useSellerDay(given: Partial<SellerControllerInput>, firstClientId: string) {
  const base = { ...EMPTY_INPUT, ...given };
  const [allPedidos, setAllPedidos] = useState(base.allPedidos);
  const [clientes, setClientes] = useState(base.clientes);
  const [vendorActiveRoute, actualizarRutaLocal] = useState(base.vendorActiveRoute);
  const [selectedClientId, setSelectedClientId] = useState(firstClientId);
  const [currentScreen, switchSellerScreen] = useState('DASHBOARD');
  const displayedRoute = useRows(vendorActiveRoute, clientes, base.selectedDate);
  const input = {
    ...base,
    allPedidos,
    onPedidoGuardado: (saved: Pedido) =>
      setAllPedidos((orders) => [saved, ...orders.filter(({ id }) => id !== saved.id)]),
    clientes,
    setClientes,
    vendorActiveRoute,
    actualizarRutaLocal,
    displayedRoute,
  };
  const selected =
    clientes.find(({ codigo, id }) => [codigo, id].includes(selectedClientId)) ?? NO_CLIENT;
  const context = {
    input,
    policy,
    currentScreen,
    switchSellerScreen,
    selected,
    selectedClientId,
    setSelectedClientId,
  };

  const noSale = useNoSale(context);
  const today = useRouteIndicators({ ...context, localVisits: noSale.localVisits });
  const order = useCurrentOrder({ ...context, todayCompletedVisits: today.todayCompletedVisits });
  const save = useOrderSave({ ...context, order });
  const offers = useSellerOffers({ ...context, order });
  const edits = useRouteEdits(context);
  const waitingClients = useUnsentDrafts({ ...context, order });
  const rows = useRouteRows({
    ...context,
    today,
    clientePedidosHistoricos: allPedidos,
    waitingClients,
  });
  usePendingSyncs(input);
  return { ...context, ...noSale, ...today, ...order, ...save, ...offers, ...edits, ...rows };
}

/** `told` collects the alerts, `questions` what waits for "Confirmar". */
export function openSellerDay(given: Partial<SellerControllerInput>, clientId = '') {
  const told: string[] = [];
  const questions: { text: string; confirm(): unknown }[] = [];
  alertModalRef.current = {
    show: (text, type) => told.push(`${type}: ${text}`),
    confirm: (text, confirm) => questions.push({ text, confirm }),
  };
  return { ...renderHook(() => useSellerDay(given, clientId)), told, questions };
}
