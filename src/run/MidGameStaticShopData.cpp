/*
 * Lists the fields of the shops' memory that CLASS registers.
 */
#include "run/MidGameStaticShopData.h"

CLASS(MidGameStaticShopData, Object, MainShopkeepStealChance, MainShopkeepItemsStolen, EmptyFutureShops,
      HasDroppedSerDeziza);
