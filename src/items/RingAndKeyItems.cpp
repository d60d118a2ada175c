// Rings, keys and a bullet that lift a limit for their holder, and that no other code names.
#include "core/GameObjectExtensions.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "render/SimpleSpriteRotator.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "ui/Minimap.h"

namespace {
// Nobody needs keys any more.
class SkeletonKeyItem : public PassiveItem {
public:
    // The holder passed in doesn't matter, since the switch reaches every player.
    void EnableEffect(PlayerController*) override { SetInfiniteKeys(true); }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // A null player leaves the keys as they are, but the base class is told either way.
        if (disablingPlayer) SetInfiniteKeys(false);
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    static void SetInfiniteKeys(bool value) {
        for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
            player->carriedConsumables.m_infiniteKeys = value;
            // The flag alone doesn't redraw the counter, so each player's display is refreshed
            // with it.
            player->carriedConsumables.ForceUpdateUI();
        }
    }
};
CLASS(SkeletonKeyItem, PassiveItem);

// Pits hold its holder up.
class RingOfPitFriendship : public PassiveItem {
public:
    // The override goes by key, so this ring adds and removes its own entry and leaves other
    // sources of immunity alone.
    void EnableEffect(PlayerController* player) override { player->ImmuneToPits.SetOverride(boolKey, true); }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer) disablingPlayer->ImmuneToPits.SetOverride(boolKey, false);
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    // Each ring has its own, so that one of two can go.
    static std::string NewKey() {
        // Shared by all rings and only ever counted up: the first gets "ringPitFriend1", the next
        // "ringPitFriend2".
        static int s_lastKey = 0;
        return "ringPitFriend" + std::to_string(++s_lastKey);
    }

    // Made once and then kept, because DisableEffect must clear the very key that EnableEffect
    // set.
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
        // Read before the base class handles the pickup, which may mark the item as picked up this
        // run.
        bool isFirst = !m_pickedUpThisRun;
        PassiveItem::Pickup(player);
        if (executeOnPickup && isFirst) PossiblyRevealMap();
    }
    void EnableEffect(PlayerController*) override {
        // DisableEffect has to take this off again, or the event would go on calling a ring that
        // is no longer worn.
        GameManager::Instance()->OnNewLevelFullyLoaded.Add<&CartographersRingItem::PossiblyRevealMap>(this);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // With no game manager there is no event to leave, yet the base class must still run.
        if (GameManager::HasInstance())
            GameManager::Instance()->OnNewLevelFullyLoaded.Remove<&CartographersRingItem::PossiblyRevealMap>(this);
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    void PossiblyRevealMap() {
        // At 0.5 a draw of 0.3 reveals the map and 0.7 doesn't. The number is drawn first, so one
        // is used up even without a minimap.
        if (Random::Value() < revealChanceOnLoad && Minimap::HasInstance())
            Minimap::Instance()->RevealAllRooms(revealSecretRooms);
    }
};
CLASS(CartographersRingItem, PassiveItem, revealChanceOnLoad, revealSecretRooms, executeOnPickup);

// Opens the way to its holder's past. It is seen as it is, not in the game's pixels, and no map shows it.
class BulletThatCanUndoThePast : public PassiveItem {
public:
    void Pickup(PlayerController* player) override {
        if (m_pickedUp) return;
        for (SimpleSpriteRotator* rotator : gameObject()->GetComponentsInChildren<SimpleSpriteRotator>())
            rotator->gameObject()->Destroy();
        // The primary player gets the access, whoever picks the bullet up.
        GameManager::Instance()->PrimaryPlayer()->PastAccessible = true;
        ShowMap(true);
        PassiveItem::Pickup(player);
    }
    DebrisObject* Drop(PlayerController* player) override {
        DebrisObject* debris = PassiveItem::Drop(player);
        // Comes after the base class has dropped it, so that this layer is the one that lasts.
        SetLayerRecursively(gameObject(), Layers::Unpixelated);
        return debris;
    }
    void WhenStarted() override {
        SetLayerRecursively(gameObject(), Layers::Unpixelated);
        if (!m_pickedUp) SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f);
        ShowMap(false);
    }
    void EachFrame() override {
        PassiveItem::EachFrame();
        // Other code may move it to another layer while it lies on the floor, so this is looked at
        // each frame; the test spares the walk through its children when nothing has changed.
        if (!m_pickedUp && gameObject()->Layer() != Layers::Unpixelated)
            SetLayerRecursively(gameObject(), Layers::Unpixelated);
    }

private:
    // A global shader value, so it acts on everything that reads it: WhenStarted turns it off and
    // Pickup turns it on.
    static void ShowMap(bool isShown) { GlobalShaderValues().SetFloat("_MapActive", isShown ? 1 : 0); }
};
CLASS(BulletThatCanUndoThePast, PassiveItem);
}  // namespace
