/*
 * Leads the hero from the mines through the hidden trapdoor to a locked door behind secret walls.
 * Go decides anew in each frame from what he carries and where he stands: first the key, then a
 * blank, then the trapdoor, and below it the door or, failing that, the ladder. No stage is stored
 * but the corner of the dirt that he walks to next. The Spares methods keep keys, money and blanks
 * for this way while he does other things.
 */
#include "playtest/PlaytestLairWay.h"

#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/MarkerItems.h"
#include "items/loot/Chest.h"
#include "items/shops/ShopItemController.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "world/InteractableLock.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/elevators/UsableBasicWarp.h"
#include "world/secrets/SecretFloorInteractableController.h"

// Serves both for what he carries and, handed to Buy, for what a shop offers. Null or another kind
// of thing gives false.
static bool IsKey(const PickupObject* thing) {
    const auto* key = dynamic_cast<const SpecialKeyItem*>(thing);
    return key && key->keyType == SpecialKeyItem::SpecialKeyType::THIEVING_RAT_LAIR;
}

static bool HasKey(const PlayerController& hero) {
    return std::ranges::any_of(hero.passiveItems, [](const PassiveItem* item) { return IsKey(item); });
}

// The key is dear, and the trapdoor has a lock, too.
bool PlaytestLairWay::Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const {
    // If the trapdoor's floor has depth 3, things are still spared on level 3, but no longer on
    // level 4.
    if (RunFloor::Current().LevelIndex() > RunFloor::With(FloorTrait::Trapdoor).Depth()) return false;
    const auto* chest = dynamic_cast<Chest*>(&thing);
    return dynamic_cast<ShopItemController*>(&thing) || dynamic_cast<InteractableLock*>(&thing) ||
           (chest && chest->IsLocked && sight.hero->carriedConsumables.DuzEvudirs() < 2);
}

// They are for the walls below.
bool PlaytestLairWay::SparesBlanks() const { return !StaticReferenceManager::AllRatTrapdoors.empty(); }

// The room's flag is taken as the sign of being below, on a floor that has a trapdoor.
static bool IsBelow(const PlaytestSight& sight) {
    return !StaticReferenceManager::AllRatTrapdoors.empty() && sight.room && sight.room->PreventMinimapUpdates;
}

// Nothing else can be done there.
bool PlaytestLairWay::IsPressing(const PlaytestSight& sight) const { return IsBelow(sight); }

bool PlaytestLairWay::Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    if (StaticReferenceManager::AllRatTrapdoors.empty()) return false;
    // Asked before key and blanks, since he must find his way on or back even when he has neither.
    if (IsBelow(sight)) return GoToDoor(sight, pad, way) || ClimbBack(sight, pad, way);
    if (!HasKey(*sight.hero)) return Buy(sight, pad, way, IsKey, "key to his door");
    if (sight.hero->Blanks() == 0) return GiveUp("no blank for the walls");
    return FindTrapdoor(*StaticReferenceManager::AllRatTrapdoors.front(), sight, pad, way);
}

// By the ladder.
bool PlaytestLairWay::ClimbBack(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    for (UsableBasicWarp* ladder : FindAll<UsableBasicWarp>())
        if (ladder->IsRatTrapdoorLadder && Use(sight, pad, way, *ladder)) return true;
    return GiveUp("no way back from below");
}

// To and fro over the dirt, and then down.
bool PlaytestLairWay::FindTrapdoor(const RedudizaruzIvuMinesHiddenTrapdoor& door, const PlaytestSight& sight,
                                   PlaytestPad& pad, PlaytestWay& way) {
    constexpr Vector2 kCorners[] = {{0.8f, 0.8f}, {3.2f, 1.6f}, {0.8f, 2.4f}, {3.2f, 3.2f}};
    constexpr Vector2 kMiddle(2, 2);
    const Vector2 place = door.transform()->Position();
    // An open lock comes first: then neither dirt nor key matters any more.
    if (!door.Lock->IsLocked) return JumpInto(sight, pad, way, place + kMiddle) || GiveUp("no way to the trapdoor");
    if (!door.Lock->Suppress)
        return sight.hero->carriedConsumables.DuzEvudirs() == 0
                   ? BuyKey(sight, pad, way)
                   : Use(sight, pad, way, *door.Lock) || GiveUp("no way to the trapdoor's lock");
    // The corners form a zigzag with rows 0.8 apart. When Walk reports true the next one is due,
    // and after the fourth the first again.
    if (way.Walk(sight, pad, place + kCorners[m_corner])) m_corner = (m_corner + 1) % std::size(kCorners);
    return true;
}

// What clears the air breaks the walls of secret rooms, too, from the room before them.
bool PlaytestLairWay::GoToDoor(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr Vector2 kMiddle(3, 3);
    constexpr int kPause = 120;
    const auto* door = FindFirst<SecretFloorInteractableController>(true);
    if (!door) return false;
    // Relies on the door having at least one lock.
    InteractableLock& lock = *door->WorldLocks.front();
    if (lock.IsLocked && !HasKey(*sight.hero)) return false;
    const Vector2 middle = Vector2(door->transform()->Position()) + kMiddle;
    const RoomHandler* room = GetAbsoluteRoom(middle);
    if (!room->IsSecretRoom()) {
        if (lock.IsLocked) return Use(sight, pad, way, lock);
        // While the door is open but not ready he waits, and true keeps him from climbing back.
        return !door->IsValidForUse() || JumpInto(sight, pad, way, middle);
    }
    while (room->parentRoom && room->parentRoom->IsSecretRoom()) room = room->parentRoom;
    // The loop has stopped at the outermost secret room. With ordinary room A, then secret B and
    // C, it goes from C to B, and the blank is used in A. Once B no longer counts as secret it
    // stops at C, and B is the place to stand.
    if (!room->parentRoom || sight.hero->Blanks() == 0) return false;
    if (sight.room != room->parentRoom)
        way.Walk(sight, pad, room->parentRoom->GetCenterCell().ToCenterVector2());
    else if (PlaytestClock::Now() % kPause == 0)
        pad.Tap(InputControlType::RightStickButton);
    return true;
}
