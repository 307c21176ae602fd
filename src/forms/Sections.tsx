import { Fragment } from 'react';
import { Image, Pressable, StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone, TOUCH } from '@/components/theme/look';

import { FieldCard } from './Pages';
import { isShown, resolve } from './check';
import type { AnyPage } from './layout';
import { useSituation } from './useFormHand';

interface Props {
  pages: readonly AnyPage[];
  /** The places of the open pages among all. */
  open: readonly number[];
  onOpen: (places: readonly number[]) => void;
  busy: boolean;
}

/** Pages under one another, each opened and closed by its own heading. A closed one is not drawn. */
export function Sections({ pages, open, onOpen, busy }: Props) {
  const { t } = useLanguage();
  const at = useSituation();
  return pages.map((page, place) => {
    if (!isShown(page, at)) return null;
    const isOpen = open.includes(place);
    const title = t(resolve(page.label, at));
    return (
      <Fragment key={place}>
        <Pressable
          role="button"
          aria-label={title}
          aria-expanded={isOpen}
          onPress={() => onOpen(isOpen ? open.filter((one) => one !== place) : [...open, place])}
          style={styles.heading}
        >
          {page.icon ? <Image source={page.icon} style={styles.icon} resizeMode="contain" alt="" /> : null}
          <AppText preset="HEADING_B_16" color="text" style={styles.title} tx={title} />
          <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} color={tone.ink} />
        </Pressable>
        {isOpen ? <FieldCard fields={page.fields} busy={busy} /> : null}
      </Fragment>
    );
  });
}

const styles = StyleSheet.create({
  heading: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  icon: { width: 24, height: 24 },
  title: { flex: 1 },
});
