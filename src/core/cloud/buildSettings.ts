import type { ClientSettingName } from '@/core/cloud/settingNames';

export interface CloudProjectSettings {
  apiKey: string;
  authDomain: string;
  projectId: string;
  storageBucket: string;
  appId: string;
  measurementId: string;
}

/** Values fixed when the client is built; a missing text is "". Every module reads them here and nowhere else. */
export interface BuildSettings {
  firebase: CloudProjectSettings;
  firebaseDemo: CloudProjectSettings;
  /** Anonymous sign-in whenever nobody is signed in. */
  allowAnonymous: boolean;
  persistentCache: boolean;
  /** The same inside the native application shell. */
  persistentCacheNative: boolean;
  appCheckSiteKey: string;
  appCheckDebugToken: string;
  /** "us-central1" when not set. */
  functionsRegion: string;
  /** Whether user accounts are managed through the account callables. */
  authAdminEnabled: boolean;
  googleMapsApiKey: string;
  googleMapsMapId: string;
  /** Address of the map library's script. */
  mapsLibraryUrl: string;
  openCageApiKey: string;
  openCageUrl: string;
  /** Base address of the routing server. */
  osrmServerUrl: string;
  /** The application that the build is made for; it may fix the role of the login screen. */
  distributionTarget: string;
  /** Origin of the hosted client, to which hard reloads of the native shell go. */
  canonicalAppOrigin: string;
  /** Addresses of the two mailboxes from which electronic documents are fetched. */
  electronicInvoiceMailbox: string;
  erpMailbox: string;
  /** Address of the script that asks for leave to read a mailbox. */
  googleIdentityScriptUrl: string;
  /** Origin on which that script may run; "" for the page's own. */
  mailboxHostingOrigin: string;
  /** Other origins of the application, to which the authorization page hands its result. */
  mailboxBridgeOrigins: readonly string[];
  /** E-mail domain of the login addresses that are formed from user names. */
  internalLoginDomain: string;
  /** Addresses of outside services; "" where there is none, which counts as a service that doesn't answer. */
  geocodingUrl: string;
  /** The electronic-invoicing provider's own web application. */
  invoicingProviderUrl: string;
  /** Public page that verifies an electronic invoice. */
  invoiceVerificationUrl: string;
  tollTariffsUrl: string;
  tollStationsUrl: string;
  fuelPriceUrl: string;
  /** Link that opens the messenger with the text in its parameter `text`. */
  shareLinkUrl: string;
  /** Addresses of the local cloud, the database apart from the other services; null unless the build is made for it. */
  localCloud: { firestore: string; services: string } | null;
}

interface LocalCloudPage {
  project: string;
  demoProject: string;
  firestore: string;
  services: string;
  /** The stand-in's mailboxes, and the two names of this machine between which their authorization is tried. */
  mail?: { electronica: string; erp: string; hostingHost: string; openerHost: string };
}

/** For a page that names no local cloud: a port on which nothing ever answers. */
const NO_LOCAL_CLOUD: LocalCloudPage = {
  project: 'sin-nube',
  demoProject: '',
  firestore: 'http://127.0.0.1:9',
  services: 'http://127.0.0.1:9',
};

/** The server scripts import the login-address rule too, without a bundler. */
const values: Readonly<Record<string, string | undefined>> =
  typeof __BUILD_SETTINGS__ === 'undefined' ? {} : __BUILD_SETTINGS__;

const text = (name: ClientSettingName) => values[name]?.trim() ?? '';
const isOnUnlessFalse = (name: ClientSettingName) => text(name).toLowerCase() !== 'false';
const isTrueOrUnset = (name: ClientSettingName) =>
  values[name] === undefined || text(name).toLowerCase() === 'true';

/** The page of a build for the local cloud says which project it uses and where the cloud listens. */
function readLocalCloudPage(): LocalCloudPage {
  const element = typeof document === 'undefined' ? null : document.getElementById('local-cloud');
  return element?.textContent
    ? { ...NO_LOCAL_CLOUD, ...(JSON.parse(element.textContent) as Partial<LocalCloudPage>) }
    : NO_LOCAL_CLOUD;
}

/** The local cloud tells projects apart by the API key alone. */
const localProject = (name: string): CloudProjectSettings => ({
  apiKey: name,
  authDomain: name && `${name}.local`,
  projectId: name,
  storageBucket: name && `${name}.local`,
  appId: name && `local-${name}`,
  measurementId: '',
});

const localCloudPage =
  typeof __FOR_LOCAL_CLOUD__ !== 'undefined' && __FOR_LOCAL_CLOUD__ ? readLocalCloudPage() : null;

const localService = (path: string) =>
  localCloudPage && `${localCloudPage.services}/outside/${localCloudPage.project}${path}`;

/** Address of somebody else's service; the local cloud answers in its place, each project apart. */
const outsideService = (path: string, name: ClientSettingName) => localService(path) ?? text(name);

/** No real key travels to the local cloud. */
const outsideKey = (name: ClientSettingName) => (localCloudPage ? 'local' : text(name));

const localMail = localCloudPage?.mail;
const onPortOfPage = (host: string) => `http://${host}:${location.port}`;

export const buildSettings: Readonly<BuildSettings> = Object.freeze({
  firebase: localCloudPage
    ? localProject(localCloudPage.project)
    : {
        apiKey: text('FIREBASE_API_KEY'),
        authDomain: text('FIREBASE_AUTH_DOMAIN'),
        projectId: text('FIREBASE_PROJECT_ID'),
        storageBucket: text('FIREBASE_STORAGE_BUCKET'),
        appId: text('FIREBASE_APP_ID'),
        measurementId: text('FIREBASE_MEASUREMENT_ID'),
      },
  firebaseDemo: localCloudPage
    ? localProject(localCloudPage.demoProject)
    : {
        apiKey: text('FIREBASE_DEMO_API_KEY'),
        authDomain: text('FIREBASE_DEMO_AUTH_DOMAIN'),
        projectId: text('FIREBASE_DEMO_PROJECT_ID'),
        storageBucket: text('FIREBASE_DEMO_STORAGE_BUCKET'),
        appId: text('FIREBASE_DEMO_APP_ID'),
        measurementId: text('FIREBASE_DEMO_MEASUREMENT_ID'),
      },
  allowAnonymous: isOnUnlessFalse('FIREBASE_ALLOW_ANON'),
  persistentCache: isTrueOrUnset('FIREBASE_PERSISTENT_CACHE'),
  persistentCacheNative: isTrueOrUnset('FIREBASE_PERSISTENT_CACHE_NATIVE'),
  appCheckSiteKey: text('FIREBASE_APPCHECK_SITE_KEY'),
  appCheckDebugToken: text('FIREBASE_APPCHECK_DEBUG_TOKEN'),
  functionsRegion: text('FIREBASE_FUNCTIONS_REGION') || 'us-central1',
  authAdminEnabled: isOnUnlessFalse('FIREBASE_ENABLE_AUTH_ADMIN'),
  googleMapsApiKey: outsideKey('GOOGLE_MAPS_API_KEY'),
  googleMapsMapId: text('GOOGLE_MAPS_MAP_ID'),
  mapsLibraryUrl: localService('/maps/api/js') ?? 'https://maps.googleapis.com/maps/api/js',
  openCageApiKey: outsideKey('OPENCAGE_API_KEY'),
  openCageUrl: localService('/geocode/v1/json') ?? 'https://api.opencagedata.com/geocode/v1/json',
  osrmServerUrl: outsideService('', 'OSRM_SERVER_URL'),
  distributionTarget: text('DISTRIBUTION_TARGET'),
  canonicalAppOrigin: text('CANONICAL_APP_ORIGIN'),
  electronicInvoiceMailbox: text('ELECTRONIC_INVOICE_MAILBOX') || (localMail?.electronica ?? ''),
  erpMailbox: text('ERP_MAILBOX') || (localMail?.erp ?? ''),
  googleIdentityScriptUrl:
    outsideService('/gsi/client', 'GOOGLE_IDENTITY_SCRIPT_URL') ||
    'https://accounts.google.com/gsi/client',
  mailboxHostingOrigin: localMail
    ? onPortOfPage(localMail.hostingHost)
    : text('CANONICAL_APP_ORIGIN').replace(/\/+$/, ''),
  mailboxBridgeOrigins: localMail
    ? [onPortOfPage(localMail.openerHost)]
    : (text('MAILBOX_BRIDGE_ORIGINS').match(/[^\s,]+/g) ?? []),
  internalLoginDomain: 'usuarios.solvane.internal',
  geocodingUrl: outsideService('/geocode/json', 'GEOCODING_URL'),
  invoicingProviderUrl: outsideService('', 'INVOICING_PROVIDER_URL'),
  invoiceVerificationUrl: text('INVOICE_VERIFICATION_URL'),
  tollTariffsUrl: outsideService('', 'TOLL_TARIFFS_URL') || 'https://www.datos.gov.co',
  tollStationsUrl: outsideService('', 'TOLL_STATIONS_URL'),
  fuelPriceUrl: outsideService('', 'FUEL_PRICE_URL'),
  shareLinkUrl: text('SHARE_LINK_URL') || 'https://wa.me/',
  localCloud: localCloudPage && {
    firestore: localCloudPage.firestore,
    services: localCloudPage.services,
  },
});

/** Region of the callables. */
export const FIREBASE_FUNCTIONS_REGION = buildSettings.functionsRegion;
