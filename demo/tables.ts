// Records are as loose as the platform's own; the app's types say what its pages read.
export type Row = Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any

/**
 * Who works when and where: one record for each person and day, in the table "plan items". A day without one is free. Plans
 * write these records; live maps, clocking in, the attendance of a month and the list of the day all read them.
 */
export interface PlanItem {
  id: string
  staffId: string
  /** "YYYY-MM-DD". */
  workDay: string
  /** The shift, a record of "shifts". */
  durationId: string
  /** What is done, as codes of `personwork_work_plan-work_type` with commas between them. */
  workTypes: string
  /** The grids and sites of the work range, as ids with commas between them; they are also the places to clock in at. */
  gridIds: string
  sanitationIds: string
  /** When and where the person clocked in and out with the app. Change an item in place, so that it keeps them. */
  beginAttendantTime?: string
  beginAttendantAddress?: string
  endAttendantTime?: string
  endAttendantAddress?: string
  /** What went wrong on a day that somebody clocked without it. */
  mishap?: Clocking
}

/** When people clock, in minutes after the begin and before the end of their shift. */
export interface Clocking {
  came?: number
  went?: number
}

/** What one vehicle does on one day: one record for each in the table "car plan items". A day without one is free. */
export interface CarPlanItem {
  id: string
  assetId: string
  /** "YYYY-MM-DD". */
  workDay: string
  driverId: string
  classesSetupId: string
  workType: string
  lineId: string
}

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
