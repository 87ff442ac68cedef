import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';

export const offerProps: ScreenPropsBuilders<'OFERTAS'> = {
  OFERTAS: ({ props, navigation }) => ({
    ofertas: props.ofertas,
    setOfertas: props.setOfertas,
    catalogo: props.catalogo,
    tiposOfertas: props.tiposOfertas,
    onNavigate: navigation.navigateAdminView,
  }),
};
