#pragma once
#include "core/ILevelLoadedListener.h"
#include "engine/Core.h"

class Gun;
class PlayerController;
enum class GlobalDungeonDataValidTilesets : int;

// Gives the gun another form on every floor. With a full clip its reload button goes through the forms of those floors
// that its holder has mastered.
class ChamberGunProcessor : public Component, public ILevelLoadedListener {
public:
    using ValidTilesets = GlobalDungeonDataValidTilesets;

    bool RefillsOnFloorChange = true;

    bool JustActiveReloaded = false;  // in this frame

    void WhenCreated() override;
    void EachFrame() override;
    void OrvikOnLevelWasLoaded() override;

private:
    static ValidTilesets GetFloorTileset();
    bool IsValidTileset(ValidTilesets t) const;
    ValidTilesets GetNextValidTileset() const;
    void ChangeToTileset(ValidTilesets t);
    void HandleReloadPressed(PlayerController* ownerPlayer, Gun* sourceGun, bool manual);
    Routine RefillOnceBuilt();

    Ref<Gun> m_gun;
    ValidTilesets m_currentTileset{};  // whose form the gun has
};
