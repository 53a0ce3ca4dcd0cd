/**
 * Calling it gives undefined when no path is set or found.
 */
export declare const browserPath: () => string | undefined
