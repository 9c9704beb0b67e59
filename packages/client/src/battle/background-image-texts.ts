import type { LocalizedText } from '../base/localized-text.ts';

/** The controls of a local battle's background. */
export const backgroundImageTexts = Object.freeze({
  background: { en: 'Background', zh: '背景' },
  color: { en: 'Background color', zh: '背景色' },
  image: { en: 'Image', zh: '图片' },
  set: { en: 'Set', zh: '已上传' },
  reset: { en: 'Reset', zh: '重置' },
  opacity: { en: 'Opacity', zh: '不透明度' },
  scale: { en: 'Scramble size', zh: '打乱大小' },
  failed: { en: 'Unable to read image', zh: '无法读取图片' },
  large: { en: 'Image too large, ≤4MB', zh: '图片太大，≤4MB' },
} satisfies Record<string, LocalizedText>);

/** A larger picture is refused. */
export const maxBackgroundImageBytes = 4 * 1024 * 1024;
