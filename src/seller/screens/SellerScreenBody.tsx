import { useState } from 'react';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';
import type { RouteStatusFilter, StatusFilterProps } from './routeStatusFilter';
import { SellerAdvanceScreen } from './SellerAdvanceScreen';
import { SellerClientScreens } from './SellerClientScreens';
import { INDICATOR_SCREENS, type SellerIndicatorScreenProps } from './SellerIndicatorScreens';
import { SellerOrderScreens } from './SellerOrderScreens';
import { SellerRouteScreen } from './SellerRouteScreen';
import styles from './SellerScreens.module.css';
import type { ScreenMemory } from './useScreenMemory';

interface SellerScreenBodyProps extends SellerIndicatorScreenProps {
  memory: ScreenMemory;
  /** `fraction` is how much of the top bar shows while the product search has the focus. */
  onProductSearchFocus(focused: boolean, fraction?: number): void;
}

/** The current screen. Always mounted: what must outlive a change of screen is kept here. */
export function SellerScreenBody(props: SellerScreenBodyProps) {
  const { currentScreen, handleNavigation } = props.controller;
  const [statusFilter, setStatusFilter] = useState<RouteStatusFilter>('ALL');

  const toggleStatusFilter = (filter: RouteStatusFilter) => {
    if (filter === statusFilter) return setStatusFilter('ALL');
    setStatusFilter(filter);
    handleNavigation('RUTA');
  };

  return (
    <SectionErrorBoundary key={currentScreen} name={currentScreen}>
      <Screen {...props} statusFilter={statusFilter} onToggleStatusFilter={toggleStatusFilter} />
    </SectionErrorBoundary>
  );
}

function Screen(props: SellerScreenBodyProps & StatusFilterProps) {
  const { currentScreen } = props.controller;
  switch (currentScreen) {
    case 'DASHBOARD':
      return null;
    case 'RUTA':
      return <SellerRouteScreen {...props} />;
    case 'RUTA_KPI':
      return <SellerAdvanceScreen {...props} />;
    case 'REGISTRAR_VENTA':
    case 'HISTORIAL':
    case 'FACTURAS_ANTERIORES':
    case 'PEDIDOS_CLIENTE':
      return <SellerOrderScreens {...props} />;
    case 'CLIENTE':
    case 'VISITA':
    case 'REGISTRAR_NO_VENTA':
      return <SellerClientScreens {...props} />;
    case 'CAMBIOS_DEVOLUCIONES':
      if (props.controller.canManageReturns) return <SellerClientScreens {...props} />;
  }
  const IndicatorScreen = INDICATOR_SCREENS.get(currentScreen);
  if (!IndicatorScreen) return <SectionPlaceholderCard viewName="Error de Vista" />;
  return (
    <div className={styles.page}>
      <IndicatorScreen {...props} />
    </div>
  );
}
