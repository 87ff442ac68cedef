/*
 * Gathers the shared configuration of a session, from app settings and master lists to price lists
 * and messages. Constants describe where a document keeps its field and how to read it, and the
 * hook hands them to `useConfigState` one by one. The values and save functions come back in two
 * groups, `lists` and `savers`. Two effects carry data further: price lists go to browser storage
 * for the next visit, and stored texts go to the message catalog.
 */
import { useEffect } from 'react';
import {
  type AppMessages,
  applyMessageOverrides,
  getDefaultMessages,
} from '@/core/messages/messageCatalog';
import type { EstadoPedido } from '@/core/records/estadoPedido';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { Numeracion } from '@/core/records/numeracion';
import type { TipoOferta } from '@/core/records/offerTypes';
import type { AjustesApp } from '@/core/records/settingsRecord';
import {
  readMasterList,
  readNumberingList,
  readOfferTypes,
  readOrderStates,
  readPriceLists,
} from '@/core/records/storedConfiguration';
import { readCachedList } from '@/core/storage/cachedList';
import { writeScopedJson } from '@/core/storage/scopedStorage';
import { saveNumberingList } from '@/shell/data/configSavers';
import {
  DEFAULT_APP_SETTINGS,
  DEFAULT_OFFER_TYPES,
  DEFAULT_ORDER_STATUSES,
} from '@/shell/data/defaults';
import { mergeAppSettings } from '@/shell/data/recordNormalizers';
import { type SharedConfig, useConfigState } from '@/shell/data/useConfigState';

const PRICE_LISTS_CACHE = 'app_cached_price_lists_v1';

/** A master list, in `items` of its document. */
const masterList = (documentId: string, live = false): SharedConfig<MaestroItem[]> => ({
  documentId,
  field: 'items',
  fallback: [],
  toValue: readMasterList,
  live,
});

/**
 * Drops entries that aren't text: a stored {a: 'Hola', b: 5} gives {a: 'Hola'}, so the default for
 * b survives the merge in MESSAGES.
 */
const readMessages = (stored: object): AppMessages =>
  Object.fromEntries(Object.entries(stored).filter(([, text]) => typeof text === 'string'));

/**
 * These configurations stand outside the hook because `useConfigState` recognizes the fallback by
 * identity; one rebuilt on each render would be put through `toValue` like a stored field.
 */
const SETTINGS: SharedConfig<AjustesApp> = {
  documentId: 'ajustesApp',
  field: 'settings',
  fallback: DEFAULT_APP_SETTINGS,
  toValue: mergeAppSettings,
};
const OFFER_TYPES: SharedConfig<TipoOferta[]> = {
  documentId: 'ofertasTipos',
  field: 'tipos',
  fallback: [...DEFAULT_OFFER_TYPES],
  toValue: readOfferTypes,
};
const NUMBERINGS: SharedConfig<Numeracion[]> = {
  documentId: 'maestroNumeraciones',
  field: 'numeraciones',
  fallback: [],
  toValue: readNumberingList,
  live: true,
  write: saveNumberingList,
};
const ORDER_STATUSES: SharedConfig<EstadoPedido[]> = {
  documentId: 'maestroPedidosStatuses',
  field: 'items',
  fallback: [...DEFAULT_ORDER_STATUSES],
  // A stored list without one readable state gives the built-in statuses. A single readable state
  // replaces them all; the two lists are not merged.
  toValue: (stored) => {
    const states = readOrderStates(stored);
    return states.length ? states : [...DEFAULT_ORDER_STATUSES];
  },
};
const PRICE_LISTS: SharedConfig<ListaPrecios[]> = {
  documentId: 'listasPrecios',
  field: 'items',
  fallback: [],
  toValue: readPriceLists,
  // A list that the office makes today prices today's orders.
  live: true,
  // The cached copy passes the same reader as the stored field, since an earlier visit wrote it
  // and its shape may differ.
  readCache: () => readPriceLists(readCachedList(PRICE_LISTS_CACHE)),
};
const MESSAGES: SharedConfig<AppMessages> = {
  documentId: 'maestroMensajes',
  field: 'items',
  fallback: getDefaultMessages(),
  toValue: (stored) => ({ ...getDefaultMessages(), ...readMessages(stored) }),
  // The device's copy answers at once; until then an alert shows its key.
  live: true,
};
const PACKAGINGS = masterList('maestroEmpaques');
const SEGMENTS = masterList('maestroSegmentos');
const PAYMENT_TERMS = masterList('maestroFormasPago');
const VISIT_REASONS = masterList('maestroMotivosVisita');
const CHANNELS = masterList('maestroCanales');
/**
 * Followed live, unlike the other lists made by `masterList`, which are read once.
 */
const NO_SALE_REASONS = masterList('maestroMotivosNoVenta', true);
const ROUTES = masterList('maestroRutas');

/** The configuration documents that every session reads. */
export function useCompanySettings(user: string | null) {
  // No `enabled` argument is given here or below, so reading is switched on by having a user.
  const settings = useConfigState(SETTINGS, user);
  const offerTypes = useConfigState(OFFER_TYPES, user);
  const packagings = useConfigState(PACKAGINGS, user);
  const segments = useConfigState(SEGMENTS, user);
  const paymentTerms = useConfigState(PAYMENT_TERMS, user);
  const numberings = useConfigState(NUMBERINGS, user);
  const visitReasons = useConfigState(VISIT_REASONS, user);
  const channels = useConfigState(CHANNELS, user);
  const orderStatuses = useConfigState(ORDER_STATUSES, user);
  const noSaleReasons = useConfigState(NO_SALE_REASONS, user);
  const routes = useConfigState(ROUTES, user);
  const priceLists = useConfigState(PRICE_LISTS, user);
  const messages = useConfigState(MESSAGES, user);

  const priceListsRead = priceLists.stored !== null;
  // Before the read, or after a failed one, the value may be the cached copy itself, so it isn't
  // written back. An empty list isn't written either; the earlier copy stays in storage.
  useEffect(() => {
    if (priceListsRead && priceLists.value.length) {
      writeScopedJson(PRICE_LISTS_CACHE, priceLists.value);
    }
  }, [priceListsRead, priceLists.value]);

  // Works from the field as it was read, not from the merged `messages.value`; until a read
  // succeeds nothing is applied.
  useEffect(() => {
    if (messages.stored) applyMessageOverrides(readMessages(messages.stored));
  }, [messages.stored]);

  // `loadedAppSettings` stays undefined until the settings are read, which lets a caller tell them
  // from the defaults in `appSettings`. `awaitsPriceLists` is true with nothing read and nothing
  // cached: one cached list makes it false, and so does reading an empty list.
  return {
    lists: {
      appSettings: settings.value,
      loadedAppSettings: settings.stored ? settings.value : undefined,
      tiposOfertas: offerTypes.value,
      empaques: packagings.value,
      segmentos: segments.value,
      formasDePago: paymentTerms.value,
      numeraciones: numberings.value,
      motivosVisita: visitReasons.value,
      canales: channels.value,
      pedidosStatuses: orderStatuses.value,
      motivosNoVenta: noSaleReasons.value,
      rutas: routes.value,
      listasDePrecios: priceLists.value,
      appMessages: messages.value,
    },
    savers: {
      setAppSettings: settings.save,
      setTiposOfertas: offerTypes.save,
      setEmpaques: packagings.save,
      setSegmentos: segments.save,
      setFormasDePago: paymentTerms.save,
      setNumeraciones: numberings.save,
      setMotivosVisita: visitReasons.save,
      setCanales: channels.save,
      setPedidosStatuses: orderStatuses.save,
      setMotivosNoVenta: noSaleReasons.save,
      setRutas: routes.save,
      setListasDePrecios: priceLists.save,
      setAppMessages: messages.save,
    },
    establecerNumeraciones: numberings.set,
    awaitsPriceLists: !priceListsRead && !priceLists.value.length,
  };
}
