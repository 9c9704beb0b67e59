/** Place names kept by hand: what open data lacks, or words otherwise than competitions do. They hold over it. */

type Rows = Readonly<Record<string, string>>;

/** Two cities of one spelling, told apart by their province. */
export const ambiguousCities: Rows = {
  'baoshan|shanghai': '宝山',
  'baoshan|yunnan': '保山',
  'fuzhou|fujian': '福州',
  'fuzhou|jiangxi': '抚州',
  'qianjiang|chongqing': '黔江',
  'qianjiang|hubei': '潜江',
  'suzhou|anhui': '宿州',
  'suzhou|jiangsu': '苏州',
  'taizhou|jiangsu': '泰州',
  'taizhou|zhejiang': '台州',
  'wuxi|chongqing': '巫溪',
  'wuxi|jiangsu': '无锡',
  'yichun|heilongjiang': '伊春',
  'yichun|jiangxi': '宜春',
  'yulin|guangxi': '玉林',
  'yulin|shaanxi': '榆林',
};

/** Among them, what an ambiguous city is taken for when no province is named. */
export const keptSlugs: Rows = {
  alxaleague: '阿拉善',
  baoshan: '宝山',
  china: '中国',
  fuzhou: '福州',
  hongkong: '香港',
  minhang: '闵行',
  macau: '澳门',
  qianjiang: '潜江',
  suzhou: '宿州',
  taiwan: '中华台北',
  taizhou: '泰州',
  wuxi: '无锡',
  yichun: '伊春',
  yulin: '玉林',
};

/** These stay in English in the address of a Chinese competition. */
export const countriesInEnglish: readonly string[] = `
Afghanistan, Albania, Algeria, Angola, Anguilla, Antigua, Argentina, Armenia, Aruba, Australia, Austria,
Azerbaijan, Bahamas, Bahrain, Bangladesh, Barbados, Belarus, Belgium, Belize, Benin, Bhutan, Bolivia,
Bosnia and Herzegovina, Botswana, Brazil, British Virgin Islands, Brunei, Bulgaria, Burkina Faso, Cambodia,
Cameroon, Canada, Central African Republic, Chad, Chile, Colombia, Comoros, Congo, Cook Islands, Costa Rica,
Cote d'Ivoire, Croatia, Cuba, Cyprus, Czech Republic, Denmark, Djibouti, Dominica, Dominican Republic, DR Congo,
Ecuador, Egypt, El Salvador, Equatorial Guinea, Eritrea, Estonia, Ethiopia, Fiji, Finland, France, French Guiana,
French Polynesia, Gabon, Gambia, Georgia, Germany, Ghana, Greece, Grenada, Guatemala, Guernsey, Guinea, Guyana,
Haiti, Honduras, Hungary, Iceland, India, Indonesia, Iran, Iraq, Ireland, Isle of Man, Israel, Italy, Jamaica,
Japan, Jordan, Kazakhstan, Kenya, Kiribati, Korea, Kosovo, Kuwait, Laos, Latvia, Lebanon, Lesotho, Liberia,
Libya, Lithuania, Luxembourg, Macedonia, Madagascar, Malawi, Malaysia, Mali, Malta, Marshall Islands, Mauritania,
Mauritius, Mayotte, Mexico, Moldova, Mongolia, Montenegro, Montserrat, Morocco, Mozambique, Myanmar, Namibia,
Nauru, Nepal, Netherlands, New Caledonia, New Zealand, Nicaragua, Niger, Nigeria, Niue, North Korea, Norway,
Oman, Pakistan, Palestine, Panama, Papua New Guinea, Paraguay, Peru, Philippines, Pitcairn Islands, Poland,
Portugal, Puerto Rico, Qatar, Romania, Russia, Saint Kitts and Nevis, Saint Lucia,
Saint Vincent and the Grenadines, Samoa, San Marino, Sao Tome and Principe, Saudi Arabia, Senegal, Serbia,
Sierra Leone, Singapore, Slovakia, Slovenia, Solomon Islands, Somalia, South Africa, South Sudan, Spain,
Sri Lanka, Sudan, Suriname, Swaziland, Sweden, Switzerland, Syria, Tajikistan, Tanzania, Thailand, Togo, Tonga,
Trinidad and Tobago, Tunisia, Turkey, Turks and Caicos Islands, Tuvalu, Uganda, Ukraine, United Arab Emirates,
United Kingdom, Uruguay, USA, Uzbekistan, Vanuatu, Venezuela, Vietnam, Yemen, Zambia, Zimbabwe`
  .trim()
  .split(/,\s/);

/**
 * A key is the country's code in capitals, a colon and what placeKey makes of the name, so
 * "Warszawa" in PL is found as "PL:warszawa". The word "City" remains in the key, which is why
 * Taipei, Keelung and Kaohsiung have a row with it and one without. The keys "IL:" and "KR:" would
 * answer for every name that has an empty key; fitsKey therefore lets a name reach them only if it
 * contains the town in townsWithoutKey. So "수원시" becomes 水原市, while "서울" stays as it is. Another
 * such row needs its town there too, and a country can have only one.
 */
export const keptCities: Rows = {
  'AT:wien': '维也纳',
  'CR:hatillo3': '阿蒂略3区',
  'CZ:praha': '布拉格',
  'DE:munchen': '慕尼黑',
  'DK:aarhus': '奥胡斯',
  'DK:arhus': '奥胡斯',
  'DK:kbenhavn': '哥本哈根',
  'GB:bermuda': '百慕大',
  'GB:cardiff': '加的夫',
  'GB:gibraltar': '直布罗陀',
  'GR:voulaathens': '武拉—雅典',
  'HK:hongkong': '香港',
  'IL:': '霍德夏沙隆',
  'IT:milan': '米兰',
  'IT:milano': '米兰',
  'IT:roma': '罗马市',
  'KR:': '水原市',
  'MO:macau': '澳门',
  'NL:almereamsterdam': '阿尔默勒—阿姆斯特丹',
  'PH:quezoncity': '奎松市',
  'PL:aleksandrowodzki': '罗兹地区亚历山德鲁夫',
  'PL:odz': '罗兹',
  'PL:warszawa': '华沙',
  'TW:kaohsiung': '高雄市',
  'TW:kaohsiungcity': '高雄市',
  'TW:kaohsiungcity81157': '高雄',
  'TW:keelung': '基隆市',
  'TW:keelungcity': '基隆市',
  'TW:taipei': '台北市',
  'TW:taipeicity': '台北市',
  'US:guam': '关岛',
  'US:newyork': '纽约市',
  'US:northernmarianaislands': '北马里亚纳群岛',
  'US:puertorico': '波多黎各',
};

/** The towns that the two rows with an empty key stand for, in their own script. */
export const townsWithoutKey: Rows = { IL: 'הוד השרון', KR: '수원' };

/** How competitions say that they are held in several towns. */
export const severalTowns: readonly string[] = [
  ...'XA XE XF XM XN XO XS XW AR BO CA ES FI GB IE IN IT MY NO PH SE UA US ZA'
    .split(' ')
    .map((code) => `${code}:multiplecities`),
  'BR:multiplascidades',
  'CO:multiplelocations',
  'DK:flerebyer',
  'DK:flerebyermultiplecities',
  'RO:multiplecitiesseeinformationtabs',
  'UA:kyivandkharkiv',
  'XA:multiplecitiesinchina',
  'XA:multiplecitiesseewebsite',
  'XE:multiplecitiesseeinformationtabs',
  'XE:multiplecitiesseewebsite',
  'XS:multiplecitiesseewebsite',
];

/**
 * Keys are built as for the cities, but localizePlacePart asks for a region only behind the first
 * comma, and before it tries the cities. In "Seattle,Washington" the second part is thus 华盛顿,
 * while a "Washington" in first place is looked up as a city. Each part is translated by itself,
 * so a joining word has to be part of its row: "Multiple cities, Hong Kong, and Taiwan" in XA
 * takes 香港 from "XA:hongkong" and 及中国台湾 from "XA:andtaiwan". A row that repeats its own text, such
 * as "PH:8000", ends the look-up there and leaves the part unchanged.
 */
export const keptRegions: Rows = {
  'CA:ontario': '安大略省',
  'FR:saintmartin': '圣马丁',
  'GB:aberdeenshire': '阿伯丁郡',
  'JP:kanagawa': '神奈川县',
  'NL:sintmaarten': '圣马丁',
  'PH:8000': '8000',
  'PH:9000': '9000',
  'PT:madeira': '马德拉',
  'US:california': '加利福尼亚州',
  'US:districtofcolumbia': '华盛顿哥伦比亚特区',
  'US:massachusetts': '马萨诸塞州',
  'US:washington': '华盛顿',
  'XA:andtaiwan': '及中国台湾',
  'XA:hongkong': '香港',
};

/**
 * Keys here are names as cleanCityName leaves them, without a country, and they must match to the
 * letter: hence both "Sao Paulo" and "São Paulo". For Chinese, such names are the last resort
 * after the slugs and the keys with a country, so "Tokyo" is found even if no country is given,
 * while "Suzhou" in CN is already settled as 宿州 by its slug. The same names also decide what
 * English shows: "Taizhou, Zhejiang" is cut to "Taizhou" because that is a known name. A new row
 * can therefore shorten the English text as well.
 */
export const keptEnglishCities: Rows = {
  ChangChun: '长春',
  Changchun: '长春',
  'Chia-yi': '嘉义',
  Chiayi: '嘉义',
  Dusseldorf: '杜塞尔多夫',
  Düsseldorf: '杜塞尔多夫',
  Fuzhou: '福州',
  'Hong Kong SAR': '香港',
  'Hong Kong': '香港',
  'Macao SAR': '澳门',
  Macao: '澳门',
  'Macau SAR': '澳门',
  Macau: '澳门',
  Monaco: '摩纳哥',
  'Multiple Cities': '多地',
  'Multiple cities in China': '中国多地',
  'Multiple cities': '多地',
  'New Taipei': '新北',
  Qianjiang: '潜江',
  'Sao Paulo': '圣保罗',
  Singapore: '新加坡',
  Suzhou: '苏州',
  'São Paulo': '圣保罗',
  Taipei: '台北',
  Taizhou: '台州',
  Taoyuan: '桃园',
  Tokyo: '东京',
  Wuxi: '无锡',
  "Xi'an": '西安',
  Xian: '西安',
  Yunlin: '云林',
};
