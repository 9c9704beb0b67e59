/*
 * Props for a panel that needs the language itself besides the shared settings props.
 */
import type { Language } from '../../base/localized-text.ts';
import type { SettingsPanelProps } from '../../settings/settings-rows.tsx';

export type PanelProps = SettingsPanelProps & { language: Language };
