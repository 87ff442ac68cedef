import type { OutsideService } from '../contract';

export const MAILBOX_ADDRESSES = {
  electronica: 'facturas@quorvel.example',
  erp: 'soportes@quorvel.example',
};

export const MAIL_CLIENT_ID = 'local-cloud.apps.googleusercontent.com';

/** The one code that the stand-in gives and the callables take. It opens nothing but the sample mails. */
export const AUTHORIZATION_CODE = 'codigo-local';

const SCRIPT = `(window.google ??= {}).accounts = {
  oauth2: {
    initCodeClient: ({ callback }) => ({
      requestCode: () => setTimeout(() => callback({ code: '${AUTHORIZATION_CODE}' })),
    }),
  },
};`;

/** In place of the script that asks for leave to read a mailbox: it opens no window and always gets it. */
export const outsideServices: readonly OutsideService[] = [
  {
    path: '/gsi/client',
    answer: () => ({ contentType: 'text/javascript; charset=utf-8', body: SCRIPT }),
  },
];
