/** Units and their contacts are saved with separate requests, but read together. */
import { type Crud, crud, type Scope } from '@/api/crud'
import type { AnyRecord } from '@/api/endpoint'
import {
  addOrzCommissionedContact,
  addOrzCommissionedUnit,
  deleteOrzCommissionedUnit,
  getOrzCommissionedUnit,
  getOrzCommissionedUnitInfo,
  putOrzCommissionedContact,
  putOrzCommissionedUnit
} from '@/api/OrzContractIndex'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { isEditConflict } from '@/utils/request'

const api = crud(getOrzCommissionedUnit, addOrzCommissionedUnit, putOrzCommissionedUnit, deleteOrzCommissionedUnit)

interface Sent {
  OrzCommissionedContacts?: object[]
}

/** IDs of created units, by the context of the form. If saving the contacts has failed, a retry updates the unit. */
const added = new WeakMap<Scope, string>()

async function saveContacts(send: typeof addOrzCommissionedContact, { organisation }: Scope, id: string, contacts: object[]) {
  const param = contacts.map(contact => ({ ...contact, IsDefault: true }))
  try {
    await send({ OrzID: organisation, id, param }, { quiet: true })
  } catch (error) {
    if (isEditConflict(error)) throw error
    emitChange({ kind: 'stale', id })
    $tip.toast('单位已保存，联系人未保存，请重试')
    throw error
  }
}

async function edit(at: Scope, id: string, { OrzCommissionedContacts = [], ...unit }: Sent): Promise<AnyRecord | undefined> {
  const saved = await api.edit(at, id, unit)
  // Sent even if there are none: they replace the old ones.
  await saveContacts(putOrzCommissionedContact, at, id, OrzCommissionedContacts)
  return saved && { ...saved, OrzCommissionedContacts }
}

export const unitApi: Crud = {
  ...api,
  find: ({ organisation }, id, options) => getOrzCommissionedUnitInfo({ OrzID: organisation, id }, options),
  async add(at, { OrzCommissionedContacts = [], ...unit }: Sent) {
    const knownID = added.get(at)
    if (knownID) return { ID: knownID, ...(await edit(at, knownID, { OrzCommissionedContacts, ...unit })) }
    const saved = await addOrzCommissionedUnit({ ...unit, OrzID: at.organisation })
    added.set(at, saved.ID)
    if (OrzCommissionedContacts.length) await saveContacts(addOrzCommissionedContact, at, saved.ID, OrzCommissionedContacts)
    return { ...saved, OrzCommissionedContacts }
  },
  edit
}
