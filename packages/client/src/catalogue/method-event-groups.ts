/** The stages of each 3x3x3 method, which are trained apart. */
export const METHOD_EVENT_GROUPS = Object.freeze([
  {
    id: 'cfop',
    label: { en: 'CFOP', zh: 'CFOP' },
    events: ['cross', 'f2l', 'll', 'oll', 'pll', 'coll', 'cll', 'ell', 'eocp', '2gll', 'ollcp'],
  },
  { id: 'zb', label: { en: 'ZB', zh: 'ZB' }, events: ['zbll', 'zzll', 'zbls'] },
  { id: 'roux', label: { en: 'Roux', zh: '桥式' }, events: ['cmll', 'lse', 'l10p'] },
] as const);
