import { day, files, phone, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** Someone who may work on the site only with a valid certificate. */
export const worker = defineEntity('ProjectWorker', {
  Name: text,
  WorkNumber: text,
  IDCardNumber: text,
  PhoneNumber: phone,
  Team: text,
  /** The trade. */
  Jobs: text,
  OnTheJobDate: day,
  LeavingDate: day,
  WorkStatus: text,
  SafetyEducation: text,
  SubcontractedUnits: text,
  HasContract: text,
  Photo: files,
  IDCardPhoto: files,
  DocumentsPhoto: files,
  SafetyEducationPhoto: files,
  ContractPhoto: files,
  Remark: text
})
export type Worker = RecordOf<typeof worker.fields>
