/*
 * Leads to the hatch by steps that are read anew from the scene on each frame: a burning fireplace
 * gets a barrel, a hatch in a secret room gets the switch used, a locked lock gets a key, and then
 * he jumps. Apart from the roller no progress is stored, so a step is repeated until the world
 * shows its result. Spares and SparesRoom tell the rest of the play what to leave alone for this.
 */
#include "playtest/PlaytestSewerWay.h"

#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/loot/Chest.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/shops/ShopItemController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestWay.h"
#include "world/InteractableLock.h"
#include "world/breakables/FireplaceController.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MinorBreakable.h"
#include "world/secrets/SecretFloorInteractableController.h"

// A barrel counts only while its breakable part exists and is whole, so a broken one drops out of
// every search here.
static bool HoldsWater(const KickableObject& barrel) {
    const auto* breakable = barrel.GetComponent<MinorBreakable>();
    return barrel.AllowTopWallTraversal && breakable && !breakable->IsBroken();
}

static FireplaceController* FindFireplace() { return FindFirst<FireplaceController>(true); }

bool PlaytestSewerWay::Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const {
    const auto* barrel = dynamic_cast<KickableObject*>(&thing);
    const auto* chest = dynamic_cast<Chest*>(&thing);
    const auto* ware = dynamic_cast<ShopItemController*>(&thing);
    // Water barrels are spared even where no fireplace is, other barrels only in a room that
    // SparesRoom names. Wares and locked chests wait as long as there is a fireplace, since coins
    // and keys may be needed for the hatch's locks.
    return (barrel && (HoldsWater(*barrel) || SparesRoom(sight))) ||
           ((ware || (chest && chest->IsLocked)) && FindFireplace());
}

// The barrels break easily.
bool PlaytestSewerWay::SparesRoom(const PlaytestSight& sight) const {
    return FindFireplace() && std::ranges::any_of(FindAll<KickableObject>(), [&](const KickableObject* barrel) {
               return HoldsWater(*barrel) && GetAbsoluteRoom(barrel->specRigidbody()->UnitCenter()) == sight.room;
           });
}

bool PlaytestSewerWay::Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    FireplaceController* fireplace = FindFireplace();
    const auto* hatch = FindFirst<SecretFloorInteractableController>(true);
    // No reason is given here: the empty obstacle tells PlaytestSideWays::Go that the floor has no
    // such way, and it goes on to the next at once.
    if (!fireplace || !hatch) return false;
    if (fireplace->FireObject->IsActiveSelf()) return PutOut(*fireplace, sight, pad, way);
    way.SetIsGentle(false);
    const RoomHandler* room = GetAbsoluteRoom(hatch->transform()->Position());
    if (!room->IsSecretRoom()) return GoDown(*hatch, sight, pad, way);
    // The fireplace itself is what he uses as the switch. This comes back each frame until the
    // hatch's room is no longer secret.
    return Use(sight, pad, way, *fireplace) || GiveUp("the switch is out of reach");
}

// With the nearest barrel.
bool PlaytestSewerWay::PutOut(const FireplaceController& fireplace, const PlaytestSight& sight, PlaytestPad& pad,
                              PlaytestWay& way) {
    // The hearth lies three cells east and two north of the fireplace's position: from (40, 60) it
    // is (43, 62). Barrels are measured from it, and the chosen one is to roll there.
    const IntVector2 hearth = IntXY(fireplace.transform()->Position()) + IntVector2(3, 2);
    const KickableObject* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const KickableObject* barrel : FindAll<KickableObject>(true)) {
        const float distance = Vector2::Distance(barrel->specRigidbody()->UnitCenter(), hearth.ToVector2());
        // Distance is in a straight line, without regard to walls. The choice is made again each
        // frame, so if a barrel breaks on the way, the next nearest takes its place.
        if (!HoldsWater(*barrel) || distance >= least) continue;
        least = distance;
        nearest = barrel;
    }
    if (!nearest) return GiveUp("no barrel of water is left");
    return m_roller.Roll(sight, pad, way, *nearest, hearth) || GiveUp("no way for the barrel");
}

bool PlaytestSewerWay::GoDown(const SecretFloorInteractableController& hatch, const PlaytestSight& sight,
                              PlaytestPad& pad, PlaytestWay& way) {
    constexpr Vector2 kMiddle(1.5f, 1.5f);
    // The first lock that is still locked decides the whole frame, as each branch returns. With
    // two of them he opens one, finds the other in a later frame, and reaches the jump only when
    // none is left.
    for (InteractableLock* lock : hatch.WorldLocks) {
        if (!lock->IsLocked) continue;
        if (sight.hero->carriedConsumables.DuzEvudirs() == 0) return BuyKey(sight, pad, way);
        return Use(sight, pad, way, *lock) || GiveUp("a lock is out of reach");
    }
    return JumpInto(sight, pad, way, Vector2(hatch.transform()->Position()) + kMiddle) || GiveUp("no way to the hatch");
}
