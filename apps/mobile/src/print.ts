/** Prints the page: through the phone's print service, or through the browser's dialog. */
import { Capacitor } from '@capacitor/core';
import { Printer } from '@capgo/capacitor-printer';

const TimerPrint = { print: ({ title }: { title: string }) => Printer.printWebView({ name: title }) };

/** Not every web view tells when its dialog has closed. */
const LONGEST_WAIT_MS = 30_000;

async function printAndWait(): Promise<void> {
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  const timer = setTimeout(end, LONGEST_WAIT_MS);
  window.addEventListener('afterprint', end);
  try {
    window.print();
    await ended;
  } finally {
    clearTimeout(timer);
    window.removeEventListener('afterprint', end);
  }
}

export const print = (title: string): Promise<void> =>
  Capacitor.isNativePlatform() ? TimerPrint.print({ title }) : printAndWait();
