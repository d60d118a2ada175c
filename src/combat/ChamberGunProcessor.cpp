#include "combat/ChamberGunProcessor.h"

CLASS(ChamberGunProcessor, Component, CastleGunID, TombrelGunID, MinesGunID, HollowGunID, ForgeGunID, HellGunID,
      UndercroftGunID, AbbeyGunID, RatvrelGunID, OfficeGunID, RefillsOnFloorChange);

void ChamberGunProcessor::OrvikOnLevelWasLoaded() { NotBuiltYet(); }
