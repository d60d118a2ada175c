/*
 * Reports at once whether the rooms that count are known and, if some are missing, leaves
 * NotifyComplete listening to the floor so that a notice appears when the last one is found. The
 * action finishes in both cases, so the subscription outlasts it. The static IsQuestCallbackActive
 * is shared by all instances and tells whether somebody listens already.
 */
#include "text/actions/CheckEntireFloorVisited.h"

#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/scene/WorldStatic.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"

CLASS(CheckEntireFloorVisited, NpcAction, HasVisited, HasNotVisited, IncludeSecretRooms, IncludeWarpRooms,
      OnlyIncludeStandardRooms);
WORLD_STATIC(CheckEntireFloorVisited::IsQuestCallbackActive);

void CheckEntireFloorVisited::OnEnter() {
    Dungeon* floor = GameManager::Instance()->Dungeon();
    const bool isComplete = TestCompletion();
    // Entering again while rooms are still missing finds the flag set and adds no second
    // subscription.
    if (isComplete && IsQuestCallbackActive)
        floor->OnAnyRoomVisited.Remove<&CheckEntireFloorVisited::NotifyComplete>(this);
    else if (!isComplete && !IsQuestCallbackActive)
        floor->OnAnyRoomVisited.Add<&CheckEntireFloorVisited::NotifyComplete>(this);
    IsQuestCallbackActive = !isComplete;
    SendEvent(isComplete ? HasVisited : HasNotVisited);
    Finish();
}

bool CheckEntireFloorVisited::TestCompletion() const {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    // With nothing left out, the floor's own test is enough.
    if (IncludeSecretRooms && IncludeWarpRooms && !OnlyIncludeStandardRooms) return floor->AllRoomsVisited();
    return std::ranges::none_of(floor->data->rooms, [this](const RoomHandler* room) { return IsMissing(*room); });
}

bool CheckEntireFloorVisited::IsMissing(const RoomHandler& room) const {
    using enum PrototypeDungeonRoomRoomCategory;
    // Anything but OBSCURED counts as seen, and rooms with their own tilemap are left out
    // altogether.
    if (room.visibility() != RoomHandler::VisibilityStatus::OBSCURED || room.OverrideTilemap) return false;
    if (!IncludeSecretRooms && room.IsSecretRoom()) return false;
    if (!IncludeWarpRooms && room.IsStartOfWarpWing()) return false;
    const auto category = room.area->PrototypeRoomCategory;
    // With OnlyIncludeStandardRooms set, a REWARD or SPECIAL room still counts though
    // IsStandardRoom denies it.
    const bool counts = !OnlyIncludeStandardRooms || room.IsStandardRoom() || category == SPECIAL || category == REWARD;
    // A room revealed on the map isn't missing, even if nobody has entered it.
    return counts && !room.RevealedOnMap();
}

// Runs at each room visit and does nothing until the test passes. It then unsubscribes, so the
// notice comes once.
void CheckEntireFloorVisited::NotifyComplete() {
    if (!TestCompletion()) return;
    IsQuestCallbackActive = false;
    GameManager::Instance()->Dungeon()->OnAnyRoomVisited.Remove<&CheckEntireFloorVisited::NotifyComplete>(this);
    const TalkDoerLite* npc = Npc();
    const spkBaseSprite* picture = npc ? npc->OptionalCustomNotificationSprite.Get() : nullptr;
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(StringTableManager::GetString("#LOSTADVENTURER_NOTIFICATION_HEADER"),
                                      StringTableManager::GetString("#LOSTADVENTURER_NOTIFICATION_BODY"),
                                      picture ? picture->Collection() : nullptr, picture ? picture->spriteId() : -1,
                                      Notices::NotificationColor::GOLD);
}
