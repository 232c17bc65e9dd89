/** No line ends within a number plate: it is by the plate that people tell a car. */
export const wholePlate = (plate: string | null | undefined) => plate?.replaceAll(' ', '\u00A0');
