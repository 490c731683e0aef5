/** Addresses by their parts: province, city and district. */
import { type Area, areaData } from '@/forms/pickers/columns/areas'

const below = (names: readonly string[]): Area[] =>
  names.reduce<Area[]>((areas, name) => areas.find(({ label }) => label === name)?.children ?? [], areaData)

/** Provinces, cities and districts. */
export const OnSite = {
  /** Returns the names below a province or city; all provinces by default. */
  Load: (above: readonly string[] = []): string[] => below(above).map(({ label }) => label),
  /** Joins the names of an address. */
  Get: (names: readonly string[]): string => names.join(''),
  /** Splits an address into the names of its province, city and district. */
  Set(address: string): string[] {
    const names: string[] = []
    let rest = address
    for (;;) {
      const name = OnSite.Load(names).find(one => rest.startsWith(one))
      if (!name) return names
      names.push(name)
      rest = rest.slice(name.length)
    }
  }
}
