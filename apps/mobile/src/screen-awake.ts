/** The phone's switch that keeps the screen lit. */
import { KeepAwake } from '@capacitor-community/keep-awake';
import { createNativeScreenWakeLock } from '@tavrinel/client/shell/solving/native-wake-lock.ts';

export const ScreenAwake = {
  setKeepAwake: ({ enabled }: { enabled: boolean }) => (enabled ? KeepAwake.keepAwake() : KeepAwake.allowSleep()),
};

/**
 * Made once, as the module loads, so all who import it share one lock. It works the plugin through
 * an on/off flag.
 */
export const nativeKeepAwakeRequest = createNativeScreenWakeLock((enabled) => ScreenAwake.setKeepAwake({ enabled }));
