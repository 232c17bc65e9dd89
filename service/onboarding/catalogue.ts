import { yearRules } from './details.ts';

const models: Record<string, string[]> = {
  BMW: ['3 Series', '5 Series', 'X3'],
  Ford: ['EcoSport', 'Everest', 'Ranger'],
  Honda: ['Amaze', 'Ballade', 'BR-V'],
  Hyundai: ['Accent', 'Creta', 'Grand i10', 'H-1', 'Staria'],
  Kia: ['Carnival', 'Pegas', 'Picanto', 'Rio', 'Sportage'],
  'Mercedes-Benz': ['C-Class', 'E-Class', 'V-Class', 'Vito'],
  Nissan: ['Almera', 'Magnite', 'NP200', 'X-Trail'],
  Renault: ['Kiger', 'Kwid', 'Triber'],
  Suzuki: ['Dzire', 'Ertiga', 'Swift'],
  Toyota: [
    'Avanza',
    'Corolla',
    'Corolla Cross',
    'Corolla Quest',
    'Fortuner',
    'Hilux',
    'Innova',
    'Quantum',
    'Rumion',
    'Starlet',
    'Vitz',
  ],
  Volkswagen: ['Caddy', 'Caravelle', 'Polo', 'Polo Vivo', 'T-Cross', 'Transporter'],
};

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

/** What drivers choose from when they describe their vehicle; anything else may be typed. */
export const vehicleOptions = {
  vehicle_models: Object.entries(models).flatMap(([make, names]) => names.map((model) => ({ make, model }))),
  vehicle_styles: styles.map((style_label) => ({ style_label })),
  vehicle_year_rules: yearRules,
};
