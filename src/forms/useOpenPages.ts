import { useEffect, useRef, useState } from 'react';
import type { ScrollView, View } from 'react-native';

import { space } from '@/components/theme/look';

import { isShown, type AnyForm } from './check';
import { isOnPage, type AnyPage } from './layout';
import { top, type OpenForm } from './openForm';

/** The page or the sections of a form that are open, and the way to one of its fields. */
export function useOpenPages(form: OpenForm, pages: readonly AnyPage[], pagesAs: AnyForm['pagesAs']) {
  const [page, setPage] = useState(0);
  const [unfolded, setUnfolded] = useState<readonly number[]>([]);
  const folds = pagesAs === 'sections';
  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const closed = useRef(false);
  useEffect(() => {
    closed.current = false;
    return () => {
      closed.current = true;
    };
  }, []);

  const scrollTo = (name: string, tries = 40) => {
    const view = form.views.get(name);
    if (view && content.current) {
      view.measureLayout(content.current, (_, y) => scroll.current?.scrollTo({ y: y - space.l }));
    } else if (pages.length > 0 && tries > 0 && !closed.current) {
      // The field's page is still being drawn.
      setTimeout(() => scrollTo(name, tries - 1), 50);
    }
  };

  return {
    page,
    unfolded,
    setUnfolded,
    folds,
    scroll,
    content,
    /** Whether the form has left the screen. */
    closed,
    turnTo(place: number) {
      setPage(place);
      scroll.current?.scrollTo({ y: 0, animated: false });
    },
    bringIntoView(name: string | undefined) {
      if (name === undefined) return;
      const home = pages.findIndex((one) => isShown(one, form.situation(top)) && isOnPage(one, name));
      if (home >= 0) setPage(home);
      if (!folds) return scrollTo(name);
      setUnfolded([home]);
      // The sections above the field close first.
      setTimeout(() => scrollTo(name), 50);
    },
  };
}
