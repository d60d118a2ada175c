#pragma once
#include "engine/core/Enum.h"

// The bonuses that active synergies grant. Guns, items and projectiles name the one that they wait for.
ENUM(CustomSynergyType, ANGRIER_BULLETS = 14, GILDED_TABLES = 15, TRASHDEZIZA = 73, INSIGHT = 74, FOSSIL_PHOENIX = 75,
     ROCKET_POWERED_TABLES = 90, MINOR_BLANKABLES = 98, DOUBLE_CHEST_FRIENDS = 225, TABLE_TECH_BEES = 263,
     MR_SHADOW = 269, POWERHOUSE_OF_THE_CELL = 373, TWO_KINDS_OF_PEOPLE = 376, ELDER_BLANK_BULLETS = 383,
     HIDDEN_TECH_FLARE = 385, WHALE_OF_A_TIME = 394, NATURAL_SELECTION = 402);
