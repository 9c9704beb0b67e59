/** Training badges, such as target times and goals: each tone is mixed from the theme's colours. */

export interface BadgeTone {
  readonly border: string;
  readonly background: string;
  readonly color: string;
}

const mix = (color: string, percent: number): string => `color-mix(in srgb, var(--${color}) ${percent}%, transparent)`;

const signal = (color: string): BadgeTone => ({
  border: mix(color, 55),
  background: mix(color, 12),
  color: `var(--${color})`,
});

export const badgeTones = Object.freeze({
  muted: { border: mix('ink', 18), background: mix('ink', 5), color: 'var(--muted)' },
  info: { border: mix('info', 35), background: mix('info', 8), color: 'var(--ink)' },
  success: signal('success'),
  warn: signal('warning'),
} satisfies Record<string, BadgeTone>);
