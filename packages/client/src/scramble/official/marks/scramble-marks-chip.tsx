/*
 * Renders a button with the number of people who did a scramble, the dialog it opens, and a line
 * on how much of a pool has been practiced. The caller holds whether the dialog is open: the
 * button, a dismissal and a followed link only report the wished state through one callback.
 * Button and panel are reached through refs, since the panel is placed by the button's width and
 * position. The practice line depends on neither of them and also stands alone.
 */
import { Check, Users } from 'lucide-react';
import { useId, useRef } from 'react';
import { PageLink, type PageTarget } from '../../../account/pages/page-link.tsx';
import type { Language } from '../../../base/localized-text.ts';
import { CountryFlag } from '../../../server/countries/country-flag.tsx';
import { formatPersonName } from '../../../server/person-names.ts';
import { PopupPanel } from '../../../ui/popups/popup-panel.tsx';
import { placeBeside } from '../../../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../../../ui/popups/use-dismiss-on-outside.ts';
import type { WcaPoolProgress } from '../pool/pool-progress.ts';
import { scrambleMarksTexts } from './marks-texts.ts';
import '../../../ui/popups/menu.css';

/**
 * The labels arrive ready to show. An empty country or time leaves its element out, and an empty
 * formatted name gives way to the id. That id is also the key of the list item, so it must differ
 * between marks.
 */
export interface ShownMark extends Record<'wcaId' | 'name' | 'country' | 'timeLabel' | 'dateLabel', string> {
  /** Only those with a WCA id have one. */
  page: PageTarget | undefined;
}

export interface ScrambleMarksProps {
  language: Language;
  /**
   * The button shows this number, not the length of the list, and is left out at zero.
   */
  markCount: number;
  /** One of them is the signed-in person's. */
  marked: boolean;
  marks: readonly ShownMark[];
  /**
   * Without it the link below the list is left out.
   */
  allMarksPage: PageTarget | undefined;
  open: boolean;
  onOpenChange: (open: boolean) => void;
  /**
   * Without it there is no practice line; once seen reaches total the line takes its finished
   * form.
   */
  progress: WcaPoolProgress | undefined;
  viewportBottomInset: number;
}

/** How many people did this scramble and who, and how much of a small pool has been practiced. */
export function ScrambleMarks(props: ScrambleMarksProps) {
  const { language, markCount, open, onOpenChange, progress, viewportBottomInset: bottomInset } = props;
  const texts = scrambleMarksTexts(language);
  const id = useId();
  const chip = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  useDismissOnOutside(open, () => onOpenChange(false), panel, chip);

  function place(popover: HTMLElement) {
    // Half the difference in width, which is how far apart the start edges lie when both are
    // centred on each other: a panel of 200 and a button of 60 give 70. A button that is not
    // rendered counts as 0 wide.
    const shift = (popover.scrollWidth - (chip.current?.offsetWidth ?? 0)) / 2;
    return placeBeside(popover, chip.current, { gap: 6, align: 'start', shift, bottomInset });
  }

  // Wraps a page so that following its link reports the dialog closed before the page's own
  // navigation runs. Without a page it stays undefined, which is what a mark without a link passes
  // on.
  const closing = (page: PageTarget | undefined) =>
    page && {
      href: page.href,
      onNavigate() {
        onOpenChange(false);
        page.onNavigate();
      },
    };

  return (
    <>
      {markCount > 0 && (
        <button
          ref={chip}
          type="button"
          className="scramble-marks-chip"
          title={texts.marksTitle}
          data-marked={props.marked ? '' : undefined}
          aria-haspopup="dialog"
          aria-expanded={open}
          aria-controls={open ? id : undefined}
          onClick={() => onOpenChange(!open)}
        >
          <Users size={14} aria-hidden="true" />
          {texts.marks(markCount)}
        </button>
      )}
      {open && (
        <PopupPanel
          {...{ id, panel, place, anchor: chip }}
          className="menu scramble-marks-popover"
          role="dialog"
          aria-label={texts.marksTitle}
          tabIndex={-1}
          firstFocus={(popover) => popover.querySelector('a') ?? popover}
          data-no-timer=""
        >
          <ul>
            {props.marks.map(({ wcaId, name, country, timeLabel, dateLabel, page }) => (
              <li key={wcaId}>
                {country && <CountryFlag iso2={country} />}
                <PageLink className="scramble-marks-name" to={closing(page)}>
                  {formatPersonName(name, language === 'zh') || wcaId}
                </PageLink>
                {timeLabel && <span>{timeLabel}</span>}
                <small>{dateLabel}</small>
              </li>
            ))}
          </ul>
          {props.allMarksPage && (
            <PageLink className="scramble-marks-all" to={closing(props.allMarksPage)}>
              {texts.allMarks}
            </PageLink>
          )}
        </PopupPanel>
      )}
      {progress &&
        (progress.seen >= progress.total ? (
          <span className="scramble-practiced" data-done="" title={texts.allPracticedTitle(progress.total)}>
            <Check size={14} aria-hidden="true" />
            {texts.allPracticed(progress.total)}
          </span>
        ) : (
          <span className="scramble-practiced" title={texts.practicedTitle(progress.total)}>
            {texts.practiced(progress.seen, progress.total)}
          </span>
        ))}
    </>
  );
}
