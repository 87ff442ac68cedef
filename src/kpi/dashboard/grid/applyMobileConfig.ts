import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** So that a card gets the same definition for as long as the stored one is the same. */
const phoneVersions = new WeakMap<SysKpiDefinition, SysKpiDefinition>();

/** On a phone the definition with its phone fields on top; else the definition itself. */
export function applyMobileConfig(
  definition: SysKpiDefinition,
  isPhone: boolean,
): SysKpiDefinition {
  const { id, order, mobileOrder, mobileConfig } = definition;
  if (!isPhone || !mobileConfig) return definition;
  const onPhone = phoneVersions.get(definition) ?? {
    ...definition,
    ...mobileConfig,
    id,
    order,
    mobileOrder,
    mobileConfig,
    // The edit tile's switches write these on the definition itself; the phone fields may hold older ones.
    hideOnMobile: definition.hideOnMobile,
    hideOnDesktop: definition.hideOnDesktop,
  };
  phoneVersions.set(definition, onPhone);
  return onPhone;
}
