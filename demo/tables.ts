import type { PlanItem } from './attendance.ts'
import type { CarPlanItem } from './vehicle-plans.ts'
import type { Row } from './world.ts'

/** Every kind of record, by the name of its table; what is told of them stands where they are filled in. */
interface Tables {
  // People
  staff: Row
  passwords: Row
  entries: Row
  leaves: Row
  badges: Row
  filings: Row
  overtime: Row
  'spot checks': Row
  recognitions: Row

  // Their work
  shifts: Row
  'plan items': PlanItem
  'card replacements': Row
  inspections: Row
  'staff alarms': Row
  disinfections: Row
  events: Row
  'event handlings': Row

  // Places
  departments: Row
  areas: Row
  quarters: Row
  grids: Row
  points: Row
  roads: Row
  lines: Row
  'line stretches': Row
  'line points': Row
  sites: Row
  suppliers: Row
  facilities: Row
  'facility tasks': Row
  'facility inspections': Row
  'facility repairs': Row

  // Vehicles
  cars: Row
  'car plan items': CarPlanItem
  'car alarms': Row
  trips: Row
  fuelings: Row
  waterings: Row
  chargings: Row
  loads: Row
  'annual inspections': Row
  insurances: Row
  bindings: Row
  collections: Row
  transfers: Row
  'snow visits': Row
  'snow entries': Row
  accidents: Row

  // Assets
  'asset types': Row
  assets: Row
  uses: Row
  returns: Row
  counts: Row
  'count rows': Row
  'protect-apply': Row
  'protect-register': Row
  'protect-remind': Row
  'repair-apply': Row
  'repair-register': Row
  'inspect-register': Row

  // Machines
  compressors: Row
  'compressor settings': Row
  'compressor faults': Row
  'compressor loads': Row
  gates: Row
  'gate passages': Row
  'gate openings': Row

  // Safety and courses
  hazards: Row
  'hazard handlings': Row
  meetings: Row
  trainings: Row
  'course tasks': Row
  courses: Row
  'course progress': Row
  'course notices': Row
  exams: Row
  'exam results': Row

  // The office
  bills: Row
  notices: Row
  feedback: Row
  'feedback replies': Row
  files: Row
  'launch pages': Row
  versions: Row
}

export type Table = keyof Tables
/** What a table holds; of one that is only known when the platform runs, any record. */
export type RecordOf<Name extends Table> = [Table] extends [Name] ? Row : Tables[Name]

/**
 * The records that belong to a project company: they name it themselves, or they are about a record that does. All others
 * are everybody's, and so is what names neither.
 */
export const owners: Partial<Record<Table, [field: string, owner?: Table]>> = {
  departments: ['companyId'],
  staff: ['companyId'],
  entries: ['companyId'],
  leaves: ['companyId'],
  badges: ['staffId', 'staff'],
  filings: ['companyId'],
  overtime: ['companyId'],
  'spot checks': ['childId', 'staff'],
  recognitions: ['taskId', 'spot checks'],
  'plan items': ['staffId', 'staff'],
  'card replacements': ['staffId', 'staff'],
  inspections: ['staffId', 'staff'],
  'staff alarms': ['staffId', 'staff'],
  disinfections: ['assetId', 'sites'],
  events: ['companyId'],
  'event handlings': ['eventId', 'events'],

  quarters: ['companyId'],
  grids: ['companyId'],
  points: ['companyId'],
  roads: ['companyId'],
  lines: ['companyId'],
  sites: ['companyId'],
  facilities: ['companyId'],
  'facility tasks': ['companyId'],
  'facility inspections': ['facilityId', 'facilities'],
  'facility repairs': ['facilityId', 'facilities'],

  cars: ['companyId'],
  'car plan items': ['assetId', 'cars'],
  'car alarms': ['assetId', 'cars'],
  trips: ['assetId', 'cars'],
  fuelings: ['assetId', 'cars'],
  waterings: ['assetId', 'cars'],
  chargings: ['assetId', 'cars'],
  loads: ['assetId', 'cars'],
  bindings: ['assetId', 'cars'],
  collections: ['assetId', 'cars'],
  transfers: ['assetId', 'cars'],
  'annual inspections': ['assetId', 'cars'],
  insurances: ['assetId', 'cars'],
  'snow visits': ['assetId', 'cars'],
  'snow entries': ['parkInOutId', 'snow visits'],
  accidents: ['companyId'],

  assets: ['companyId'],
  uses: ['companyId'],
  returns: ['companyId'],
  counts: ['companyId'],
  'count rows': ['inventoryId', 'counts'],
  'protect-apply': ['companyId'],
  'protect-register': ['companyId'],
  'protect-remind': ['assetId', 'cars'],
  'repair-apply': ['companyId'],
  'repair-register': ['companyId'],
  'inspect-register': ['companyId'],

  compressors: ['companyId'],
  'compressor faults': ['companyId'],

  hazards: ['companyId'],
  'hazard handlings': ['blackspotId', 'hazards'],
  meetings: ['companyId'],
  trainings: ['companyId'],
  'course progress': ['userId', 'staff'],
  'exam results': ['userId', 'staff'],

  bills: ['companyId'],
  gates: ['companyId'],
  'gate passages': ['companyId'],
  'gate openings': ['companyId'],
}
