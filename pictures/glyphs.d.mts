export declare const glyphs: Record<string, string>
export declare const icon: (name: string, color: string) => string
export declare const badge: (name: string, color: string) => string
export declare const marker: (name: string, color: string) => string
export declare const backdrop: (from: string, to: string) => string
