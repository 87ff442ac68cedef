import { MAILBOX_ADDRESSES } from '../local-cloud/outside/mailAuthorization';

/** Opened as "localhost", the application is on another origin and authorizes a mailbox through the bridge page. */
const mail = { ...MAILBOX_ADDRESSES, hostingHost: '127.0.0.1', openerHost: 'localhost' };

/** What a page made for the local cloud has to know about it. */
export interface LocalCloudAddress {
  project: string;
  demoProject: string;
  /** Base address of the database; apart from the rest, because a browser opens six connections a host and port. */
  firestore: string;
  /** Base address of sign-in, callables and files. */
  services: string;
}

/** The page with the element from which the client's build settings take project and addresses. */
export function pageForLocalCloud(html: string, address: LocalCloudAddress): string {
  const content = JSON.stringify({ ...address, mail }).replaceAll('<', '\\u003c');
  const element = `<script type="application/json" id="local-cloud">${content}</script>`;
  return html.replace('</head>', () => `${element}</head>`);
}
