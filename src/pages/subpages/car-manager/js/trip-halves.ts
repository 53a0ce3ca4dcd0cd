/** A trip is registered twice, when the vehicle goes out and when it comes back. The platform names them differently. */
export const tripHalves = [
  {
    word: '出车',
    stateType: 2,
    picture: 'car_out',
    path: 'carOutRecord/',
    id: 'id',
    time: 'outTime',
    address: 'outAddress',
    itemState: 'itemOutStatus',
    itemStateName: 'itemOutStatusName',
  },
  {
    word: '收车',
    stateType: 5,
    picture: 'car_in',
    path: 'carCollectRecord/',
    id: 'collectRecId',
    time: 'collectTime',
    address: 'collectAddress',
    itemState: 'itemCollectStatus',
    itemStateName: 'itemCollectStatusName',
  },
] as const
