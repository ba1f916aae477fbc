import { createContext } from 'react';

/** The areas that have their pages. The frame offers no action that would end at a placeholder. */
export const BuiltAreasContext = createContext<ReadonlySet<string>>(new Set());
