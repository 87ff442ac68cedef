/*
 * Runs a desk action for one ticket: it takes an attempt id, awaits the action's `store` with it,
 * and then reports success.
 */
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { TicketAction } from '@/settings/support/desk/deskTicket';
import type { SupportActor } from '@/settings/support/supportRecords';

/** Flow, reopening, resolution and incident: one at a time, each stored once. */
export function useTicketAction(ticketId: string, actor: SupportActor) {
  const { isBusy, run } = useAction();
  const attempt = useAttemptId();
  const runTicketAction = ({
    values,
    store,
    success: [title, detail],
    failureText,
  }: TicketAction) =>
    void run(async () => {
      // If `store` fails, the attempt is not settled and no success is shown; the failure goes to
      // `run` along with `failureText`.
      await store({ id: attempt.take([ticketId, title, values]), ticketId, actor });
      attempt.settle();
      showSuccessAlert(title, [detail]);
    }, failureText);
  return { ticketBusy: isBusy, runTicketAction };
}
