import { Box, type LucideIcon, Mic, Timer } from 'lucide-react';
import type { ReactNode } from 'react';
import './device-pieces.css';

const icons: { readonly [Kind in string]?: LucideIcon } = { 'smart-timer': Timer, stackmat: Mic };

/** The same pictures as the settings categories of these devices. */
export function DeviceKindIcon({ kind }: { kind: string }) {
  const Icon = icons[kind] ?? Box;
  return <Icon size={15} strokeWidth={1.75} aria-hidden="true" />;
}

/** One fact of a device, such as its battery. */
export const DeviceFact = ({ label, value }: { label: ReactNode; value: ReactNode }) => (
  <span className="device-fact">
    <span>{label}</span> <b>{value}</b>
  </span>
);
