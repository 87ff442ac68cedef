import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import { preloadSellerSubview } from '@/seller/screens/sellerSubviews';
import type { SellerControllerInput, SellerScreenId } from './sellerController';

const SCROLL_REGIONS =
  '.vendedor-screen-scroll, .vendedor-pedidos-scroll, .mis-facturas-wrap, .pedidos-view-root';
const WHOLE_HISTORY_SCREENS = ['RUTA_KPI', 'FACTURAS_ANTERIORES', 'PEDIDOS_CLIENTE'];

function scrollToStart() {
  window.scrollTo(0, 0);
  for (const region of document.querySelectorAll(SCROLL_REGIONS)) region.scrollTo(0, 0);
}

type ScreenInput = Pick<
  SellerControllerInput,
  'currentScreenExternal' | 'setVendedorCurrentScreen' | 'onEnsureFullData'
>;

/** The screen shown. The App learns of a switch a frame later, and moves the screen itself for the back gesture. */
export function useSellerScreen(input: ScreenInput) {
  const { currentScreenExternal: appScreen } = input;
  const [currentScreen, setCurrentScreen] = useState(appScreen || 'DASHBOARD');
  const shown = useLatestRef(currentScreen);
  /** Chosen here and not yet come back from the App, whose older screen must not be followed meanwhile. */
  const localChoice = useRef<string>(null);
  /** The screen whose code is awaited; any later switch calls it off. */
  const awaited = useRef<string>(null);

  const switchSellerScreen = (screen: SellerScreenId) => {
    const show = () => {
      if (awaited.current !== screen) return;
      if (screen !== shown.current) localChoice.current = screen;
      setCurrentScreen(screen);
    };
    awaited.current = screen;
    const loading = preloadSellerSubview(screen);
    if (loading) loading.then(show);
    else show();
  };

  const tellApp = useEffectEvent((screen: string) => input.setVendedorCurrentScreen(screen));
  const askForHistory = useEffectEvent(() => void input.onEnsureFullData());
  useEffect(() => {
    const isLocal = localChoice.current === currentScreen;
    if (WHOLE_HISTORY_SCREENS.includes(currentScreen)) askForHistory();
    const frame = requestAnimationFrame(() => {
      scrollToStart();
      if (isLocal) startTransition(() => tellApp(currentScreen));
    });
    return () => cancelAnimationFrame(frame);
  }, [currentScreen]);

  useEffect(() => {
    if (appScreen === currentScreen) localChoice.current = null;
    else if (appScreen && localChoice.current !== currentScreen) {
      awaited.current = null;
      setCurrentScreen(appScreen);
    }
  }, [appScreen, currentScreen]);

  return { currentScreen, switchSellerScreen };
}
