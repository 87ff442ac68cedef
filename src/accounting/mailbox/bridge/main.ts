// The script of the authorization page. It is bundled alone, and imports neither React nor Firebase.
import { runBridgePage } from '@/accounting/mailbox/bridge/runBridgePage';
import { addGoogleIdentityScript } from '@/accounting/mailbox/googleIdentity';
import './page.css';

runBridgePage(new URLSearchParams(location.search));
addGoogleIdentityScript().addEventListener('load', () => window.startGoogleAuthorization?.());
