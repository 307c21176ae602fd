import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppState } from 'react-native';

import { AppOkAlert, question } from '@/base/alerts';
import { t } from '@/base/texts';
import type { RecordKind } from '@/records/kinds';

import type { AnyField, AnyValues } from './check';
import {
  broughtIn,
  draftText,
  hasKnownRows,
  lacksNumber,
  readDraft,
  standsOn,
  typedIn,
  writeDraft,
} from './draft';
import { top, type OpenForm } from './openForm';

const PAUSE = 1500;

/**
 * Keeps what is typed on the phone while the form is open, and offers it when the same form is opened again
 * after the app was killed. Without a key there is nothing to keep.
 */
export function useDraft(
  form: OpenForm,
  fields: readonly AnyField[],
  key: string | undefined,
  kind?: RecordKind,
) {
  const [changed, setChanged] = useState(false);
  /** The draft that stays when she leaves the form. */
  const [heldKey, setHeldKey] = useState<string>();
  const hand = useRef({ forget() {}, keep() {}, hold() {} });
  // Fields may be made anew while she types. The effect must not run for that: it would offer her own draft to her.
  const typedText = useEffectEvent(() =>
    draftText(fields, form.stood ?? form.start, form.all(), {
      brought: form.brought,
      isEdit: !!form.before(top) || hasKnownRows(form.start),
    }),
  );

  const isOver = useEffectEvent((draft: AnyValues) => standsOn(draft, form.start, kind?.together));

  useEffect(() => {
    if (!key) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let forgotten = false;
    let isOpen = true;
    let wasStuck = false;

    const write = () => {
      clearTimeout(timer);
      timer = undefined;
      if (!forgotten) writeDraft(key, typedText()).catch(console.warn);
    };
    const others = async () => (await form.formerDraftKeys()).filter((one) => one !== key);
    const forgetOthers = () =>
      void others()
        .then((names) => Promise.all(names.map((name) => writeDraft(name, undefined))))
        .catch(console.warn);
    const writeWaiting = () => {
      if (timer) write();
    };
    const stopWatching = form.whenTyped(() => {
      setChanged(true);
      // Once it can be saved, she is asked again before she leaves it.
      if (wasStuck && form.holds.size === 0) setHeldKey(undefined);
      timer ??= setTimeout(write, PAUSE);
    });
    hand.current = {
      forget() {
        forgotten = true;
        clearTimeout(timer);
        setChanged(false);
        setHeldKey(undefined);
        writeDraft(key, undefined).catch(console.warn);
        forgetOthers();
      },
      keep() {
        if (!forgotten) return;
        forgotten = false;
        setHeldKey(undefined);
        setChanged(true);
        write();
      },
      hold() {
        wasStuck = form.isStuck();
        setHeldKey(key);
        write();
      },
    };

    // The first reading is asked for at once: her own typing must not be offered to her.
    const readAny = async () => {
      const own = await readDraft(key);
      if (own) return own;
      for (const name of await others()) {
        const draft = await readDraft(name);
        if (draft) return draft;
      }
      return undefined;
    };
    readAny()
      .then((draft) => {
        if (!draft || forgotten || !isOpen) return;
        question(t('Begin anew'), t('Go on with it'))(
          t('You had not finished this form. Do you want to go on with what you typed?'),
          () => {
            if (!isOpen) return;
            form.stood = isOver(draft);
            form.change({ ...form.stood, ...typedIn(draft) });
            Object.assign(form.brought, broughtIn(draft));
            if (lacksNumber(draft))
              AppOkAlert(t('For safety, the Aadhaar number was not kept. Please enter it once more.'));
            setChanged(true);
            write();
            forgetOthers();
          },
          () => {
            // She reads it over another form, and answers for that one.
            if (!isOpen) return;
            writeDraft(key, undefined).catch(console.warn);
            forgetOthers();
          },
        );
      })
      .catch(console.warn);

    // The phone may end an app that is not in front without telling it.
    const watch = AppState.addEventListener('change', writeWaiting);
    return () => {
      isOpen = false;
      stopWatching();
      watch.remove();
      writeWaiting();
    };
  }, [form, key]);

  return {
    changed,
    /** What she has changed would be lost if she left the form. */
    isAtRisk: changed && heldKey !== key,
    forget: () => hand.current.forget(),
    /** Keeps the draft again, after a save that did not go through. */
    keep: () => hand.current.keep(),
    /** Keeps the draft from now on, also when she leaves the form: nobody needs to ask her then. */
    hold: () => hand.current.hold(),
  };
}
