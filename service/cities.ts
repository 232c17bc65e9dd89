/** Where drivers may work, by the code that the app sends. */
export const cities: Record<string, string> = {
  JOHANNESBURG: 'Johannesburg (City of Johannesburg)',
  PRETORIA: 'Pretoria (City of Tshwane)',
  DURBAN: 'Durban (eThekwini)',
  CAPE_TOWN: 'Cape Town (City of Cape Town)',
  GQEBERHA: 'Gqeberha / Port Elizabeth (Nelson Mandela Bay)',
  BLOEMFONTEIN: 'Bloemfontein (Mangaung)',
  EKURHULENI: 'Ekurhuleni (East Rand)',
  BUFFALO_CITY: "Buffalo City (East London / King William's Town)",
  POLOKWANE: 'Polokwane',
  MBOMBELA: 'Mbombela',
  MAHIKENG: 'Mahikeng',
  RUSTENBURG: 'Rustenburg',
  KIMBERLEY: 'Kimberley',
};
