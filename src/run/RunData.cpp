/*
 * Registers what a run and its shops remember, field by field.
 */
#include "run/RunData.h"

CLASS(MidGameStaticShopData, Object, MainShopkeepStealChance, MainShopkeepItemsStolen, EmptyFutureShops,
      HasDroppedSerDeziza);

CLASS(RunData, Object, SpawnAngryToadie, HollwinInjectionRunCounts, ThemesHeard);
