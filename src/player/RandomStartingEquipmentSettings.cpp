/*
 * Hands the quality chances and the excluded pickups to RECORD by name.
 */
#include "player/RandomStartingEquipmentSettings.h"

RECORD(RandomStartingEquipmentSettings, D_CHANCE, C_CHANCE, B_CHANCE, A_CHANCE, S_CHANCE, ExcludedPickups);
