/**
 * The phone's push client: Apple's service on iOS, Firebase's on Android.
 *
 * An Android build without Firebase's settings crashes at the first call of it, and the plugin can't be asked whether
 * it has them. So the build says whether push is set up, and nothing is stopped that was not started.
 */
import { Capacitor } from '@capacitor/core';
import { PushNotifications } from '@capacitor/push-notifications';
import type { PushPort, PushStatus } from '@tavrinel/client/account/push/push-registrar.ts';
import { hasServer, namesRealServer } from '@tavrinel/client/base/build-addresses.ts';
import { late } from '@tavrinel/client/base/late.ts';

/** The provider's name for the phone comes by an event, when it comes. A later one is found by the next sync. */
const TOKEN_WAIT_MS = 5000;

const isStandIn = hasServer && !namesRealServer;
const environment: string | undefined =
  import.meta.env.TAVRINEL_PUSH_ENVIRONMENT || (isStandIn ? 'sandbox' : undefined);

let isStarted = false;
let isRegistered = false;
let clientId: string | undefined;
let onAnswer = () => {};

const listening = late(async () => {
  await PushNotifications.addListener('registration', ({ value }) => {
    clientId = value;
    onAnswer();
  });
  await PushNotifications.addListener('registrationError', () => onAnswer());
});

async function status(): Promise<PushStatus> {
  if (!environment || !Capacitor.isPluginAvailable('PushNotifications')) return { configured: false, enabled: false };
  const enabled = isStarted && (await PushNotifications.checkPermissions()).receive === 'granted';
  const provider = Capacitor.getPlatform() === 'ios' ? 'apns' : 'fcm';
  return { configured: true, enabled, clientId, provider, environment };
}

async function start(): Promise<PushStatus> {
  isStarted = true;
  if ((await PushNotifications.requestPermissions()).receive === 'granted') {
    await listening();
    const answered = new Promise<void>((resolve) => {
      onAnswer = resolve;
      setTimeout(resolve, TOKEN_WAIT_MS);
    });
    await PushNotifications.register();
    isRegistered = true;
    await answered;
  }
  return status();
}

async function stop(): Promise<void> {
  isStarted = false;
  clientId = undefined;
  if (isRegistered) await PushNotifications.unregister();
  isRegistered = false;
}

export const RecordPush: Pick<PushPort, 'start' | 'status' | 'stop'> = { start, status, stop };
