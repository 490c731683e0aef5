/** The photos of a worker, and of their ID card and certificates. */
export const photos = [
  { code: 'Photo', label: '人员照片' },
  { code: 'IDCardPhoto', label: '身份证照片' },
  { code: 'DocumentsPhoto', label: '有效上岗证件照片' },
  { code: 'SafetyEducationPhoto', label: '安全教育' },
  { code: 'ContractPhoto', label: '合同照片' }
] as const
