/** Picture numbers by the weather texts that they stand for; everything else is a clear sky. */
const pictures = {
  '02': '少云 晴间多云',
  '03': '有风 平静 微风 和风 清风',
  '04': '强风/劲风 疾风 大风 烈风',
  '05': '龙卷风',
  '06': '风暴 狂暴风 狂爆风 飓风 热带风暴',
  '07': '多云 阴',
  '08': '雾 轻雾',
  '09': '浓雾 大雾',
  '10': '强浓雾 特强浓雾',
  '11': '浮尘',
  '12': '霾',
  '13': '中度霾',
  '14': '严重霾',
  '15': '重度霾',
  '16': '扬沙',
  '17': '沙尘暴 强沙尘暴',
  '18': '小雨 毛毛雨/细雨 雨',
  '19': '中雨 小雨-中雨',
  '20': '大雨 中雨-大雨',
  '21': '暴雨 大暴雨 特大暴雨 大雨-暴雨 暴雨-特大暴雨',
  '22': '阵雨 强阵雨',
  '23': '雷阵雨 强雷阵雨',
  '24': '冻雨',
  '25': '极端降雨',
  '26': '雷阵雨并伴有冰雹',
  '27': '雨雪天气 雨夹雪 阵雨夹雪',
  '28': '小雪 雪',
  '29': '中雪 阵雪 小雪-中雪',
  '30': '大雪 中雪-大雪',
  '31': '暴雪 大雪-暴雪',
}

/** The coarser pictures of the board tab. */
const boardPictures = {
  '02': '少云 晴间多云 有风 平静 微风 和风 清风',
  '03': '多云 阴',
  '04': '强风/劲风 疾风 大风',
  '05': '烈风 龙卷风 风暴 狂暴风 狂爆风 飓风 热带风暴',
  '06': '雾 轻雾 浓雾 大雾 强浓雾 特强浓雾',
  '07': '霾 中度霾 严重霾 重度霾',
  '08': '浮尘 扬沙',
  '09': '沙尘暴 强沙尘暴',
  '10': '小雨 毛毛雨/细雨 雨',
  '11': '中雨 小雨-中雨 大雨 中雨-大雨',
  '12': '暴雨 大暴雨 特大暴雨 大雨-暴雨 暴雨-特大暴雨',
  '13': '阵雨 强阵雨 雷阵雨 强雷阵雨',
  '14': '冻雨 极端降雨 雷阵雨并伴有冰雹',
  '15': '雨雪天气 雨夹雪 阵雨夹雪',
  '16': '小雪 雪 中雪 阵雪 小雪-中雪',
  '17': '大雪 中雪-大雪 暴雪 大雪-暴雪',
}

/**
 * Turns a table inside out once, so that each lookup is a single step. Texts are parted at spaces
 * alone: one with a slash, such as "强风/劲风", is a single key and matches only as a whole.
 */
const finder = (table: Record<string, string>) => {
  const numbers = new Map(
    Object.entries(table).flatMap(([number, texts]) => texts.split(' ').map((text) => [text, number] as const)),
  )
  // Neither table lists "01", the number for a missing or unknown text.
  return (weather?: string) => numbers.get(weather ?? '') ?? '01'
}

/**
 * The same text can have different numbers in the two finders: "阴" is "07" here and "03" in the
 * one below, so each number belongs with its own set of pictures.
 */
export const weatherIcon = finder(pictures)
export const weatherIcon2 = finder(boardPictures)
