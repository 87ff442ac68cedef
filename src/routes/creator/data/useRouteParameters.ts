/*
 * Holds the date, half of the month, seller and name with which a route is saved. At the turn of
 * the day the date and the half move on, unless a route has been begun.
 */
import { useState } from 'react';
import { useTurnOfDay } from '@/controls/useWorkingDate';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { isSellerRole } from '@/core/users/roleCategories';
import type { Usuario } from '@/core/users/userRecords';
import { type CreatorSeller, NO_SELLER_ID } from '@/routes/creator/data/creatorRecords';

/**
 * Day 15 still gives 1 and day 16 gives 2, by the device's local clock.
 */
const halfOfMonth = (): 1 | 2 => (new Date().getDate() <= 15 ? 1 : 2);

/** What goes into a saved route beside its clients. None of it filters the list. */
export function useRouteParameters(users: readonly Usuario[]) {
  const [date, setDate] = useState(todayLocalISODate);
  const [cycle, setCycle] = useState(halfOfMonth);
  const [sellerId, setSellerId] = useState(NO_SELLER_ID);
  const [routeName, setRouteName] = useState('');
  useTurnOfDay(() => {
    // A chosen seller or a typed name marks a begun route, whose date must not change overnight.
    if (sellerId !== NO_SELLER_ID || routeName) return;
    setDate(todayLocalISODate());
    setCycle(halfOfMonth());
  });
  // `activo` has to be false to exclude a seller; users without the field stay.
  const sellers: CreatorSeller[] = users
    .filter(({ roleId, activo }) => isSellerRole(roleId) && activo !== false)
    .map(({ id, username }) => ({ id, nombre: username || 'Usuario Sin Nombre' }));
  // Looked up at each render, so a seller who drops out of the list becomes null.
  const seller = sellers.find(({ id }) => id === sellerId) ?? null;
  return { date, setDate, cycle, sellers, seller, setSellerId, routeName, setRouteName };
}

export type RouteParameters = ReturnType<typeof useRouteParameters>;
