/** A change within the box lays out the box alone, not the page. An input does not stretch to its edges by itself. */
export const ownLayout = { contain: 'size layout', width: '100%', height: '100%' };
