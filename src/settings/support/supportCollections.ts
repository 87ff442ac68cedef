/*
 * Keeps the Firestore paths of support in one place; messages lie beneath their ticket, so
 * reaching them takes its id.
 */
import { collection } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';

export const ticketsCollection = () => collection(db, 'soporte_tickets');
export const messagesCollection = (ticketId: string) =>
  collection(ticketsCollection(), ticketId, 'mensajes');
export const notificationsCollection = () => collection(db, 'soporte_notificaciones');
export const incidentsCollection = () => collection(db, 'soporte_incidencias');
