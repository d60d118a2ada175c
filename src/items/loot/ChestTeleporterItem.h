#pragma once
#include "items/active/PlayerItem.h"
#include "items/loot/CachedChestData.h"

class RoomHandler;

// Sends chests on to the next floor.
class ChestTeleporterItem : public PlayerItem {
public:
    Ref<GameObject> TeleportVFX;
    float ChanceToBossFoyerAndUpgrade = 0.5f;

    // The room before the one of the floor's boss; null without either.
    static RoomHandler* FindBossFoyer();

    bool CanBeUsed(PlayerController* user) override;
    void Pickup(PlayerController* player) override;
    void WhenDestroyed() override;
    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;

protected:
    void DoOwnersEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;
    void CopyStateFrom(PlayerItem* other) override;

private:
    void HandleNewFloorLoaded(PlayerController* player);
    Routine LaunchChestSpawns();
    static bool Place(const CachedChestData& chest, RoomHandler* room);

    std::vector<CachedChestData> m_chestos;  // in the order in which they were sent
    bool m_isSpawning = false;
};
