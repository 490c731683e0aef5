/** Addresses by their parts: province, city and district. */
import { type Area, areaData } from '@/forms/pickers/columns/areas'

const below = (names: readonly string[]): Area[] =>
  names.reduce<Area[]>((areas, name) => areas.find(({ label }) => label === name)?.children ?? [], areaData)

export const OnSite = {
  /** The choices one level further down. */
  Load: (above: readonly string[] = []): string[] => below(above).map(({ label }) => label),
  Get: (names: readonly string[]): string => names.join(''),
  /** The parts of an address, however long each is. What follows them is left out. */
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
