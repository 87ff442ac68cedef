import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { OfferNotice } from '@/seller/offers/offerOutcome';

const ALERTS = { success: showSuccessAlert, warning: showWarningAlert, error: showErrorAlert };

export const showOfferNotice = ({ kind, key, args }: OfferNotice): void => ALERTS[kind](key, args);
