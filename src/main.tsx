import { createRoot } from 'react-dom/client';

/** Fetched by itself, so that a page without a session never opens the cloud. */
async function renderApplication(root: HTMLElement): Promise<void> {
  const [{ ProveedorSesion }, { App }] = await Promise.all([
    import('@/shell/app/ProveedorSesion'),
    import('@/shell/app/App'),
  ]);
  createRoot(root).render(
    <ProveedorSesion>
      <App />
    </ProveedorSesion>,
  );
}

const root = document.getElementById('root');
if (root) void renderApplication(root);
