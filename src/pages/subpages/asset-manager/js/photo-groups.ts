/** The photos that prove a count: what its form asks for, and what its detail calls them. */
export const photoGroups = [
  {
    field: 'identificationImg',
    title: '唯一识别图:',
    tips: '车牌号等，可体现改资产的唯一身份识别',
    shown: '唯一识别图片',
  },
  { field: 'empUserImg', title: '使用人图片:', tips: '上传当前该资产的使用人图片', shown: '使用人图片' },
  { field: 'assetOverviewImg', title: '资产全貌图:', tips: '上传该资产的全貌图片', shown: '资产全貌图片' },
] as const
