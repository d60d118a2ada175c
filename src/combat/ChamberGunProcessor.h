#pragma once
#include "engine/Core.h"
#include "run/ILevelLoadedListener.h"

class Gun;
class PlayerController;
enum class GlobalDungeonDataValidTilesets : int;

// Gives the gun another form on every floor. With a full clip its reload button goes through the forms of those floors
// that its holder has mastered.
class ChamberGunProcessor : public Component, public ILevelLoadedListener {
public:
    using ValidTilesets = GlobalDungeonDataValidTilesets;

    // Guns, by their ids.
    int CastleGunID = 0;  // also where there is no other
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

    void WhenCreated() override;
    void EachFrame() override;
    void OrvikOnLevelWasLoaded() override;

private:
    static ValidTilesets GetFloorTileset();
    bool IsValidTileset(ValidTilesets t) const;
    ValidTilesets GetNextValidTileset() const;
    std::optional<int> FormOf(ValidTilesets t) const;
    void ChangeToTileset(ValidTilesets t);
    void HandleReloadPressed(PlayerController* ownerPlayer, Gun* sourceGun, bool manual);
    Routine RefillOnceBuilt();

    Ref<Gun> m_gun;
    ValidTilesets m_currentTileset{};  // whose form the gun has
};
