/*
 * Draws a small label in one of the shared badge tones.
 */
import type { ComponentProps, CSSProperties } from 'react';
import { badgeTones } from '../badge-tones.ts';
import './practice.css';

export type ChipTone = keyof typeof badgeTones;

function chipToneStyle(tone: ChipTone): CSSProperties {
  const { border, background, color } = badgeTones[tone];
  return { borderColor: border, background, color };
}

/**
 * The attributes come last, so a className or style from the caller replaces the chip's own
 * instead of adding to it.
 */
export const PracticeChip = ({ tone, ...attributes }: ComponentProps<'span'> & { tone: ChipTone }) => (
  <span className="practice-chip" style={chipToneStyle(tone)} data-tone={tone} {...attributes} />
);
