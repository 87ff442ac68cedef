/*
 * Starts the page in the browser: picks the downloads page or the application by the path, waits
 * for its code to load, and only then renders it into the root element.
 */
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';

const DOWNLOADS_PATH = '/descargar-apps';

// Each page is fetched by itself: the public one opens neither a session nor the cloud.
async function openDownloads(): Promise<ReactNode> {
  const { AndroidDownloadsPage } = await import('@/shell/downloads/AndroidDownloadsPage');
  return <AndroidDownloadsPage />;
}

async function openApplication(): Promise<ReactNode> {
  // The third import is awaited for its effect alone; its result is dropped. If any of the three
  // fails, nothing is rendered.
  const [{ ProveedorSesion }, { App }] = await Promise.all([
    import('@/shell/app/ProveedorSesion'),
    import('@/shell/app/App'),
    import('@/shell/app/signedInCode').then((code) => code.loadCodeOfStoredSession()),
  ]);
  return (
    <ProveedorSesion>
      <App />
    </ProveedorSesion>
  );
}

const root = document.getElementById('root');
if (root) {
  // Trailing slashes are removed so that "/descargar-apps/" also matches.
  const path = window.location.pathname.replace(/\/+$/, '');
  const page = path === DOWNLOADS_PATH ? openDownloads() : openApplication();
  createRoot(root).render(await page);
}
