#pragma once
#include "items/PassiveItem.h"

ENUM(ExtraLifeItemExtraLifeMode, ESCAPE_ROPE = 0, DARK_SOULS = 1, CLONE = 2);

// Saves its holder from death, each kind in another way.
class ExtraLifeItem : public PassiveItem {
public:
    using ExtraLifeMode = ExtraLifeItemExtraLifeMode;

    ExtraLifeMode extraLifeMode = ExtraLifeMode::ESCAPE_ROPE;
    bool consumedOnUse = true;
    bool DropDarkSoulsItems = false;
    int DarkSoulsCursedHealthMax = -1;
    bool DoesBonfireSynergy = false;
    Ref<GameObject> BonfireSynergyBonfire;

    static inline Ref<GameObject> LastActivatedBonfire;  // on this floor
    static void ClearPerLevelData();

    void EnableEffect(PlayerController* player) override;
    void EachFrame() override;

private:
    void HandlePreDeath(Vector2 damageDirection);
    bool IsSavedByAnother() const;
    void HandleEscapeRopeStyle();
    void HandleDarkSoulsStyle();
    void HandleCloneStyle();
    void PlaceBonfire(RoomHandler& room) const;

    static inline std::vector<Ref<RoomHandler>> s_bonfiredRooms;  // of this floor, whether or not they got a bonfire
};
