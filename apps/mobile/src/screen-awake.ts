/** The phone's switch that keeps the screen lit. */
import { KeepAwake } from '@capacitor-community/keep-awake';

export const ScreenAwake = {
  setKeepAwake: ({ enabled }: { enabled: boolean }) => (enabled ? KeepAwake.keepAwake() : KeepAwake.allowSleep()),
};
