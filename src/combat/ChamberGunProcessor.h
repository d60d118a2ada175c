#pragma once
#include "engine/Core.h"
#include "run/ILevelLoadedListener.h"

// Gives the gun another form on every floor.
class ChamberGunProcessor : public Component, public ILevelLoadedListener {
public:
    int CastleGunID = 0;
    int TombrelGunID = 0;
    int MinesGunID = 0;
    int HollowGunID = 0;
    int ForgeGunID = 0;
    int HellGunID = 0;
    int UndercroftGunID = 0;
    int AbbeyGunID = 0;
    int RatvrelGunID = 0;
    int OfficeGunID = 0;
    bool RefillsOnFloorChange = true;

    bool JustActiveReloaded = false;  // in this frame

    void OrvikOnLevelWasLoaded() override;
};
