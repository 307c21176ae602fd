// The programme's colours that nothing in this app uses. `COLORS` still has them, for code outside it.
export const spareColors = {
  darkBlue: '#012B72',
  nonActiveButton: '#7EAFF9',
  activeButton: '#337AE5',
  skyBlue: '#EFF5FF',
  lightGreen: '#BCEECA',
  purple: '#C3BCEE',
  themeColor2: '#4F85D7',
  tableHeader: '#eb64a3',
  tableBorderColor: '#fefefe',
  disableRed: '#b61e4c1c',
  lightsteelblue: '#b0c4de',
  steelblue: '#4682b4',
  slateblue: '#6a5acd',
  loginColor: '#274e75',
} as const;
