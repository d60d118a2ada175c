/*
 * Lists the fields of the analytics records for RECORD. Each list holds all the fields of its
 * struct, so a field added to a struct has to be added here too.
 */
#include "online/AnalyticsRecords.h"

#include "engine/core/Class.h"

RECORD(AverageDuration, averageDuration);
RECORD(AverageDurationOnLine, averageDurationOnLine);
RECORD(GameIntoLayer, gameLayerName, gameLayerID);
RECORD(GameIntoLayer_Online, gameLayerName_Online, gameLayerID_Online);
RECORD(UnlockWeapon, allWeapCount, weaponName);
RECORD(IntoBattleInfo, useRole);
RECORD(DieInfo, dieScreen, dieFrom);
RECORD(GameOverInfo, isOnlineGame, useTime, isVictory, playDate);
RECORD(SaveKeypressSetting, saveKeypressSettingCount);
RECORD(KeypressSettingInfo, IsLeftJoystickFixed, IsManualRoll, IsManualFire, IsSwipeRoll, IsShotRoll, IsLeftRoll);
