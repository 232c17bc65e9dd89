/** Where drivers may work: the backend's code, and its name for people. */
export const DRIVER_OPERATING_CITIES = [
  { code: 'JOHANNESBURG', label: 'Johannesburg (City of Johannesburg)' },
  { code: 'PRETORIA', label: 'Pretoria (City of Tshwane)' },
  { code: 'DURBAN', label: 'Durban (eThekwini)' },
  { code: 'CAPE_TOWN', label: 'Cape Town (City of Cape Town)' },
  { code: 'GQEBERHA', label: 'Gqeberha / Port Elizabeth (Nelson Mandela Bay)' },
  { code: 'BLOEMFONTEIN', label: 'Bloemfontein (Mangaung)' },
  { code: 'EKURHULENI', label: 'Ekurhuleni (East Rand)' },
  { code: 'BUFFALO_CITY', label: "Buffalo City (East London / King William's Town)" },
  { code: 'POLOKWANE', label: 'Polokwane' },
  { code: 'MBOMBELA', label: 'Mbombela' },
  { code: 'MAHIKENG', label: 'Mahikeng' },
  { code: 'RUSTENBURG', label: 'Rustenburg' },
  { code: 'KIMBERLEY', label: 'Kimberley' },
] as const;
