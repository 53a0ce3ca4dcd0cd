/** A tag says where its component lives: `cm-car-cell` belongs to the vehicle pages, `d-navbar` to everybody. */
export const homes = {
  h: 'pages/home',
  w: 'pages/workbench',
  m: 'pages/message',
  b: 'pages/subpages/board',
  em: 'pages/subpages/event-manager',
  pm: 'pages/subpages/personwork-manager',
  sm: 'pages/subpages/safe-manager',
  mm: 'pages/subpages/mainte-manager',
  cm: 'pages/subpages/car-manager',
  am: 'pages/subpages/asset-manager',
  plm: 'pages/subpages/personal-manager',
  se: 'pages/subpages/sanitation-env',
  ms: 'pages/subpages/mobile-station',
  bm: 'pages/subpages/barrier-manager',
  com: 'pages/subpages/course-manager',
  my: 'pages/subpages/profile',
}
