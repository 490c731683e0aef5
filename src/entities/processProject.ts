import { day, money, named, people, phone, text } from './codecs'
import { defineEntity } from './entity'

/** A process cost project. Its contract, customer and department are stored as a name and an ID. */
export const processProject = defineEntity('CostEditingProject', {
  Name: text,
  ProjectName: text,
  ProjectCode: text,
  ContractName: named('Contract_ID'),
  ConstructionProject: named('ConstructionProject_ID'),
  CommissionedUnit: named('CommissionedUnitID'),
  ResidentUserInfo: people,
  DelegateContact: text,
  Contact: phone,
  Department: named('Department_ID'),
  UserName: named('SysUser_ID'),
  Professional: text,
  Importance: text,
  ReceiptTime: day,
  PlanCompletionTime: day,
  PlanBeginDate: day,
  PlanEndDate: day,
  PlanWorkTime: text,
  ActualBeginDate: day,
  ActualEndDate: day,
  EstimatedConsultingFees: money(),
  CostBudget: money(),
  BuildingFloors: text,
  BuildingHeight: text,
  BuildingSize: text,
  Remark: text
})
