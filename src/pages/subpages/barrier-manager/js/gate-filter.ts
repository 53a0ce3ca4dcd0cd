/** What gate records can be narrowed to; empty texts mean all of them. */
export const anyRecord = {
  equipmentName: '',
  gateName: '',
  carNo: '',
  equipmentTypeId: '',
  inOutType: '',
  ftSysCar: '',
}
