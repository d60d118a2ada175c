// Rings, keys and a bullet that lift a limit for their holder, and that no other code names.
#include "core/OverridableBool.h"
#include "core/shown/FloorMap.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
// Nobody needs keys any more.
class SkeletonKeyItem : public PassiveItem {
public:
    void EnableEffect(PlayerController*) override {
        s_holders.Hold(this);
        ShowPurses();
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        s_holders.LetGo(this);
        if (disablingPlayer) ShowPurses();
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    static void ShowPurses() {
        for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
            player->carriedConsumables.m_infiniteKeys = s_holders.Value();
            player->carriedConsumables.ForceUpdateUI();
        }
    }

    // All keys that are carried: one of two can go.
    inline static OverridableBool s_holders{false};
};
CLASS(SkeletonKeyItem, PassiveItem);

// Pits hold its holder up.
class RingOfPitFriendship : public PassiveItem {
public:
    void EnableEffect(PlayerController* player) override { player->ImmuneToPits.SetOverride(boolKey, true); }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer) disablingPlayer->ImmuneToPits.SetOverride(boolKey, false);
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    // Each ring has its own, so that one of two can go.
    static std::string NewKey() {
        static int s_lastKey = 0;
        return "ringPitFriend" + std::to_string(++s_lastKey);
    }

    std::string boolKey = NewKey();
};
CLASS(RingOfPitFriendship, PassiveItem);

// New floors may come with a map.
class CartographersRingItem : public PassiveItem {
public:
    float revealChanceOnLoad = 0.5f;
    bool revealSecretRooms = false;
    bool executeOnPickup = false;

    void Pickup(PlayerController* player) override {
        if (m_pickedUp) return;
        bool isFirst = !m_pickedUpThisRun;
        PassiveItem::Pickup(player);
        if (executeOnPickup && isFirst && !loadFromSave) PossiblyRevealMap();
    }
    void EnableEffect(PlayerController*) override {
        GameManager::Instance()->OnNewLevelFullyLoaded.Add<&CartographersRingItem::PossiblyRevealMap>(this);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (GameManager::HasInstance())
            GameManager::Instance()->OnNewLevelFullyLoaded.Remove<&CartographersRingItem::PossiblyRevealMap>(this);
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    // The map of a floor that a saved run goes on with is as it was.
    void PossiblyRevealMap() {
        if (!std::exchange(loadFromSave, false) && Random::Value() < revealChanceOnLoad && FloorMap::HasInstance())
            FloorMap::Instance()->RevealAllRooms(revealSecretRooms);
    }
};
CLASS(CartographersRingItem, PassiveItem, revealChanceOnLoad, revealSecretRooms, executeOnPickup);
}  // namespace
