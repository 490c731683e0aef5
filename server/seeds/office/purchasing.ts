/*
 * Stores the suppliers and the material prices of an organisation. Each material row is computed
 * from a base price: a nested function produces one to three quotes, and the first quote supplies
 * the row's own prices. Both lists are written newest first and reversed before they are stored.
 */
import { personText } from '../../people'
import { attachmentsJson } from '../files'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { type Name, userByName } from '../people'
import { store } from '../store'

/**
 * `place` must hold province, city and district, separated by commas without spaces, because it is
 * split into three fields and also stored whole.
 */
const suppliers: [name: string, type: string, nature: string, place: string, goods: string][] = [
  ['明渠电气有限公司', '材料设备供应商', '生产商', '浙江省,杭州市,余杭区', '高低压配电柜、变压器'],
  ['朔风制冷设备有限公司', '材料设备供应商', '生产商', '浙江省,绍兴市,柯桥区', '冷水机组、冷却塔'],
  ['恒岳电梯有限公司', '材料设备供应商', '生产商', '浙江省,湖州市,德清县', '客梯、扶梯'],
  ['临溪建工集团有限公司', '施工承包', '', '浙江省,杭州市,余杭区', '房建总承包'],
  ['望海建设有限公司', '施工承包', '', '浙江省,嘉兴市,桐乡市', '市政总承包'],
  ['聚力劳务有限公司', '劳务分包', '', '浙江省,杭州市,临平区', '木工、钢筋工'],
  ['望山建筑设计研究院', '设计', '', '浙江省,杭州市,西湖区', '建筑与结构设计'],
  ['磐基岩土工程有限公司', '勘察', '', '浙江省,杭州市,拱墅区', '岩土勘察与监测'],
  ['青石建材经营部', '材料设备供应商', '代理商', '浙江省,杭州市,萧山区', '石材、瓷砖'],
  ['启辰舞台设备有限公司', '材料设备供应商', '生产商', '浙江省,宁波市,鄞州区', '舞台机械、吊杆'],
  ['云杉智能科技有限公司', '施工承包', '', '浙江省,杭州市,滨江区', '智能化工程'],
  ['安澜消防工程有限公司', '施工承包', '', '浙江省,杭州市,上城区', '消防工程'],
  ['澄江幕墙装饰有限公司', '施工承包', '', '浙江省,杭州市,余杭区', '幕墙、声学装饰'],
  ['青屿园林建设有限公司', '施工承包', '', '浙江省,湖州市,德清县', '景观绿化']
]

const materials: [name: string, size: string, unit: string, price: number][] = [
  ['改性沥青防水卷材', '4 mm，聚酯胎', 'm²', 41.8],
  ['HRB400E 螺纹钢', 'Φ25', 't', 4180],
  ['C35 P8 商品混凝土', '泵送', 'm³', 486],
  ['加气混凝土砌块', '600×200×240，A5.0', 'm³', 318],
  ['花岗岩石材', '30 mm，荔枝面', 'm²', 268],
  ['中空 Low-E 玻璃', '8+12A+8', 'm²', 345],
  ['BV 电线', '2.5 mm²', 'm', 1.92],
  ['镀锌钢管', 'DN100', 'm', 63.5],
  ['岩棉板', '60 mm，140 kg/m³', 'm²', 37.4],
  ['干粉灭火器', '4 kg', '具', 62],
  ['高压配电柜', 'KYN28-12', '台', 68_500],
  ['干式变压器', 'SCB13-1600', '台', 186_000],
  ['铜芯电缆', 'YJV 4×120+1×70', 'm', 412],
  ['热浸镀锌桥架', '400×100', 'm', 118],
  ['PPR 给水管', 'DN32', 'm', 12.6],
  ['铸铁排水管', 'DN150', 'm', 96.5],
  ['离心玻璃棉', '50 mm，48 kg/m³', 'm²', 21.8],
  ['螺杆式冷水机组', '1200 kW', '台', 865_000],
  ['不锈钢水箱', '60 m³', '座', 74_000],
  ['乘客电梯', '1000 kg，2.5 m/s', '台', 328_000],
  ['铝单板', '3 mm，氟碳喷涂', 'm²', 356],
  ['H 型钢', 'Q355B，400×200', 't', 4460],
  ['高强螺栓', '10.9 级，M24×90', '套', 7.85],
  ['抛光地砖', '800×800', 'm²', 78],
  ['乳胶漆', '内墙，18 L', '桶', 486],
  ['轻钢龙骨', 'C75×0.6', 'm', 8.2],
  ['纸面石膏板', '12 mm', 'm²', 14.5],
  ['防火门', '甲级，1200×2100', '樘', 1680],
  ['LED 筒灯', '12 W', '只', 38],
  ['透水混凝土', 'C25，彩色', 'm³', 742]
]

/** The products of each material's manufacturers. */
const tradeOf = (material: string) =>
  /柜|变压器|电缆|电线|桥架|灯/.test(material) ? '电气' : /机组|水箱|电梯/.test(material) ? '机电' : '建材'

export default function purchasing(organisation: string): void {
  store(
    'OrzSupplier',
    organisation,
    suppliers
      .map(([Name, SupplierType, SupplierNature, Address, SupplyCategory], turn) => {
        const [Province, City, Area] = Address.split(',')
        return {
          by: pickCyclic<Name>(['高一鸣', '唐佳颖'], turn),
          at: at(turn * 9 + 2, '11:15'),
          Name,
          SupplierType,
          SupplierNature,
          Address,
          Province,
          City,
          Area,
          SupplyCategory,
          Remark: turn % 5 ? '' : '合作三年以上，供货及时。'
        }
      })
      .toReversed()
  )
  store(
    'OrzMaterialPrice',
    organisation,
    materials
      .map(([Name, SizeModel, Unit, base], turn) => {
        // The ID depends on the position, not on the name, so inserting a material in the middle
        // passes the existing IDs on to other materials. The quotes derive their IDs from this
        // one.
        const ID = stableId(organisation, 'material price', turn)
        const by = pickCyclic<Name>(['许静怡', '高一鸣', '唐佳颖'], turn)
        const quoteOf = (place: number) => {
          // The price rises by 1% per step of `turn % 4` and by 1.8% per further quote, rounded to
          // cents. For the concrete at turn 2 with base 486, the second quote is 486 × 1.038 =
          // 504.47, and 570.05 with tax.
          const PreTaxPrices = Math.round(base * (1 + (turn % 4) * 0.01 + place * 0.018) * 100) / 100
          // The brand and the contact use the same index into lists of three, so a brand keeps its
          // contact person across all materials.
          const Brand = pickCyclic(['雁山', '清源', '长河'], turn + place)
          const Factory = `${Brand}${tradeOf(Name)}有限公司`
          // The factor 113 in AfterTaxPrice contains the VATRate of 13, so the two must change
          // together. InformationPrice ignores `place` and is equal in all quotes of a material.
          // ValidTime lies between 60 days ahead for the first material and 31 for the last. Only
          // the first quote has an attachment.
          return {
            ID: stableId(ID, place),
            PreTaxPrices,
            VATRate: 13,
            AfterTaxPrice: Math.round(PreTaxPrices * 113) / 100,
            InformationPrice: Math.round(base * 1.02 * 100) / 100,
            Brand,
            Factory,
            ContactUnit: Factory,
            Contact: pickCyclic(['苗青', '温子轩', '骆一帆'], turn + place),
            ContactMobile: String(13800006001 + turn * 11 + place),
            ValidTime: dateDaysAgo(turn - 60),
            Remark: '含运费，不含卸车。',
            AnnexFile: place ? '[]' : attachmentsJson(['quantities', '报价单']),
            CreatedUserInfo: personText(userByName(by)),
            CreatedTime: at(turn * 3 + place, '15:40')
          }
        }
        // One, two or three quotes in rotation.
        const RFQRecord = list(1 + (turn % 3), quoteOf)
        // The first quote is also the cheapest, as each further one adds to the price. The list
        // has at least one entry, so the fallback is not reached.
        const { PreTaxPrices, AfterTaxPrice } = RFQRecord[0] ?? quoteOf(0)
        return {
          by,
          at: at(turn * 3, '15:40'),
          ID,
          Name,
          SizeModel,
          Unit,
          PreTaxPrices,
          AfterTaxPrice,
          MaterialCode: `CL-${String(turn + 1).padStart(4, '0')}`,
          ClassCode: '',
          PriceSource: '询价',
          RFQRecord
        }
      })
      .toReversed()
  )
}
