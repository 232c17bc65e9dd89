/*
 * Turns fixed lists of makes, models and body styles into the flat rows that a vehicle form
 * offers. The rows are built once, when the module loads, and are the same for every driver. The
 * year rules are passed on from details.ts, where the oldest accepted model year is worked out
 * from the same table, so what is shown and what is checked change together.
 */
import { yearRules } from './details.ts';

/**
 * A make is written once and becomes one row per model: Audi gives three, from { make: 'Audi',
 * model: 'A3' } to 'Q3'. Rows keep the order written here.
 */
const models: Record<string, string[]> = {
  Audi: ['A3', 'A4', 'Q3'],
  BMW: ['3 Series', '5 Series', 'X3'],
  Chery: ['Tiggo 4 Pro', 'Tiggo 7 Pro', 'Tiggo 8 Pro'],
  Citroën: ['C3', 'C3 Aircross'],
  Datsun: ['Go', 'Go+'],
  Fiat: ['500', 'Tipo'],
  Ford: ['EcoSport', 'Everest', 'Fiesta', 'Figo', 'Focus', 'Ranger', 'Tourneo'],
  GWM: ['P-Series', 'Steed'],
  Haval: ['H2', 'H6', 'Jolion'],
  Honda: ['Amaze', 'Ballade', 'BR-V', 'Brio', 'Fit'],
  Hyundai: ['Accent', 'Atos', 'Creta', 'Grand i10', 'H-1', 'i20', 'Staria', 'Venue'],
  Isuzu: ['D-Max', 'MU-X'],
  Kia: ['Carnival', 'Cerato', 'Pegas', 'Picanto', 'Rio', 'Seltos', 'Sonet', 'Sportage'],
  Mahindra: ['KUV100', 'XUV300', 'XUV700'],
  Mazda: ['CX-3', 'CX-5', 'Mazda2', 'Mazda3'],
  'Mercedes-Benz': ['C-Class', 'E-Class', 'V-Class', 'Vito'],
  Mitsubishi: ['ASX', 'Pajero Sport', 'Xpander'],
  Nissan: ['Almera', 'Magnite', 'Micra', 'NP200', 'Qashqai', 'X-Trail'],
  Opel: ['Corsa', 'Crossland', 'Mokka'],
  Peugeot: ['208', '2008', '3008'],
  Renault: ['Clio', 'Duster', 'Kiger', 'Kwid', 'Logan', 'Sandero', 'Triber'],
  Suzuki: ['Baleno', 'Celerio', 'Dzire', 'Ertiga', 'S-Presso', 'Swift', 'XL6'],
  Toyota: [
    'Avanza',
    'Corolla',
    'Corolla Cross',
    'Corolla Quest',
    'Etios',
    'Fortuner',
    'Hilux',
    'Innova',
    'Quantum',
    'Rumion',
    'Starlet',
    'Urban Cruiser',
    'Vitz',
    'Yaris',
  ],
  Volkswagen: ['Caddy', 'Caravelle', 'Polo', 'Polo Sedan', 'Polo Vivo', 'T-Cross', 'Tiguan', 'Transporter'],
  Volvo: ['S60', 'XC40', 'XC60'],
};

/**
 * Labels are stored whole, with no separate code. saveVehicle reads the style as plain text, so
 * leaving this list doesn't fail there.
 */
const styles = [
  'Sedan (Saloon)',
  'Hatchback',
  'Station Wagon (Estate)',
  'SUV (Sport Utility Vehicle)',
  'Crossover (CUV)',
  'Minivan / MPV (People Mover)',
  'Passenger Minibus',
  'Double-Cab Pickup',
];

/** What drivers choose from when they describe their vehicle. Another style may be typed, another make may not. */
export const vehicleOptions = {
  vehicle_models: Object.entries(models).flatMap(([make, names]) => names.map((model) => ({ make, model }))),
  vehicle_styles: styles.map((style_label) => ({ style_label })),
  vehicle_year_rules: yearRules,
};
