import { Suspense, useEffect } from 'react';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { GlobalStyles } from '@/controls/styles/GlobalStyles';
import { AlertModal } from '@/core/messages/AlertModal';
import { BrandSplash } from '@/shell/app/BrandSplash';
import { setUpPage } from '@/shell/app/pageSetup';
import { SignedOutApp } from '@/shell/app/SignedOutApp';
import { signedInApp } from '@/shell/app/signedInCode';
import { useSesionAplicacion } from '@/shell/app/useSesionAplicacion';
import { useSyncVersionListener } from '@/shell/app/useSyncVersionListener';

/** The login screen or the signed-in half. The login waits for all that is imported here, so keep it little. */
export function App() {
  const { sesion } = useSesionAplicacion();
  useEffect(setUpPage, []);
  useSyncVersionListener();

  return (
    <>
      <GlobalStyles />
      <AlertModal />
      <Suspense fallback={<BrandSplash />}>
        {sesion ? (
          // The home has a boundary of its own; this one is for what is held around it.
          <SectionErrorBoundary name="Aplicación">{signedInApp.draw({})}</SectionErrorBoundary>
        ) : (
          <SignedOutApp />
        )}
      </Suspense>
    </>
  );
}
