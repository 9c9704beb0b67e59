import type { ReactNode } from 'react';

export interface ShellTopBarProps {
  brand?: ReactNode;
  controls?: ReactNode;
  actions?: ReactNode;
  className?: string;
}

/** The bar above a screen: what chooses in its centre, what acts at its right end. */
export function ShellTopBar({ brand, controls, actions, className = '' }: ShellTopBarProps) {
  return (
    <header className={`shell-topbar surface-chrome ${className}`}>
      {brand}
      <div className="shell-topbar-left">{controls}</div>
      <div className="shell-topbar-right">{actions}</div>
    </header>
  );
}
