import { log } from '@/base/log';
import { network } from '@/platform/network';

/** Whether the phone has a connection at this moment. It may still lead nowhere: the request will tell. */
export async function isConnectedToInternet(): Promise<boolean> {
  try {
    return (await network.state()).connected;
  } catch {
    log('the phone cannot tell whether it is online');
    return false;
  }
}
