/**
 * Makes up street names by joining a random first name to an ending that suits the road's rank,
 * such as Avenue or Lane.
 */
export type Rank = 'motorway' | 'primary' | 'secondary' | 'tertiary' | 'street';

/**
 * A name is drawn by its position, so adding, removing or reordering entries renames streets even
 * when the random numbers stay the same.
 */
export const firstNames =
  'Acacia Albatross Aloe Amber Anemone Apricot Arum Ash Aster Baobab Barbet Bauhinia Bluegum Boekenhout Bottlebrush Buffalo Bulbul Bushwillow Camellia Candlewood Cassia Cedar Clivia Coral Cormorant Crane Cypress Dahlia Daisy Disa Dove Duiker Ebony Egret Eland Erica Falcon Fern Fig Finch Flamingo Freesia Gannet Gazania Gemsbok Guava Hadeda Heron Hibiscus Honeysuckle Hoopoe Ibis Impala Iris Ironwood Ivory Jacaranda Jasmine Jasper Karee Kestrel Kiaat Kingfisher Klipspringer Kudu Lapwing Lark Lavender Leadwood Lemon Lily Loerie Lotus Magnolia Mahogany Marigold Marula Mimosa Mulberry Myrtle Nerina Nightjar Nyala Oak Oleander Olive Opal Orchid Oribi Osprey Palm Peach Pear Pelican Petrea Pine Plover Plumbago Poplar Protea Quartz Quince Robin Rooibos Rose Sable Sage Sandpiper Springbok Starling Steenbok Stork Strelitzia Sunbird Swallow Tamboti Teak Thorn Topaz Tulip Umbrella Violet Wagtail Warbler Waterbuck Weaver Willow Wisteria Yellowwood Zinnia'.split(
    ' ',
  );
/**
 * Repeats are weights: a small street ends in Street in three of seven draws and in Lane in one.
 */
const last = {
  motorway: ['Highway'],
  primary: ['Road', 'Drive'],
  secondary: ['Road', 'Avenue'],
  tertiary: ['Avenue', 'Street', 'Road'],
  street: ['Street', 'Street', 'Street', 'Avenue', 'Lane', 'Close', 'Crescent'],
} satisfies Record<Rank, string[]>;

/**
 * random must stay below 1, or the index falls past the end.
 */
const pick = <T>(list: readonly T[], random: () => number) => list[Math.floor(random() * list.length)] as T;

export const streetNames = {
  next: (random: () => number, rank: Rank) => `${pick(firstNames, random)} ${pick(last[rank], random)}`,
};
