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
