/** A number plate within a sentence: no line ends in it, for it is by the plate that people tell a car. */
export const wholePlate = (plate: string | null | undefined) => plate?.replaceAll(' ', '\u00A0');
