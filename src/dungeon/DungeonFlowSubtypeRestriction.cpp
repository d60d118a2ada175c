/*
 * Lists the restriction's six fields for the record macro, in the struct's own order.
 */
#include "dungeon/DungeonFlowSubtypeRestriction.h"

RECORD(DungeonFlowSubtypeRestriction, baseCategoryRestriction, normalSubcategoryRestriction, bossSubcategoryRestriction,
       specialSubcategoryRestriction, secretSubcategoryRestriction, maximumRoomsOfSubtype);
