import type { ComponentProps } from 'react';

/** A page of the web site, and the way to it inside the app. */
export interface PageTarget {
  readonly href: string;
  onNavigate(): void;
}

export interface PageLinkProps extends Pick<ComponentProps<'a'>, 'className' | 'title' | 'aria-label' | 'children'> {
  to: PageTarget | undefined;
}

/** A link that opens in Tools; plain text where there is nowhere to go. */
export function PageLink({ to, ...attributes }: PageLinkProps) {
  if (!to) return <span className={attributes.className}>{attributes.children}</span>;
  return (
    <a
      {...attributes}
      href={to.href}
      onClick={(event) => {
        event.preventDefault();
        event.stopPropagation();
        to.onNavigate();
      }}
    />
  );
}
