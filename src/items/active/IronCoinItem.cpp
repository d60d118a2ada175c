/*
 * Removes the enemies of one random unseen room and leaves a note and some blood there. DoEffect
 * picks the room on the user's own peer, sends its id through s_silence and starts SlaughterRoom;
 * on the other peer Silence looks up the same room and starts the same routine. SlaughterRoom
 * empties the room over two frames and ends with LeaveNote, which needs a prefab and a free spot
 * to do anything.
 */
#include "actors/AIActor.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/IPlayerInteractable.h"
#include "items/active/PlayerItem.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

namespace {
// Somewhere on the floor a room falls silent, before anybody has seen it.
class IronCoinItem : public PlayerItem {
public:
    Ref<GameObject> OnUsedVFX;
    Ref<GameObject> NotePrefab;
    Ref<GoopDefinition> BloodDefinition;

protected:
    // On the other peer, too, the room that the user's own peer has picked falls silent.
    void DoEffect(PlayerController* user) override {
        if (OnUsedVFX) user->PlayEffectOnActor(OnUsedVFX, {0, 0.25f, 0}, false);
        if (user->IsRemotePlayer()) return;
        // A copy, so that the sifting below leaves the dungeon's own list whole.
        std::vector<Ref<RoomHandler>> rooms = GameManager::Instance()->Dungeon()->data->rooms;
        std::erase_if(rooms, [](const RoomHandler* room) { return !IsUnseen(*room); });
        if (rooms.empty()) return;
        const Ref<RoomHandler> room = OrvikUtility::RandomElement(rooms);
        s_silence.Tell(user, PickupObjectId, room->NetGuid);
        user->StartRoutine(SlaughterRoom(this, room));
    }

private:
    static const PlayerEvent<int, std::string> s_silence;

    static bool IsUnseen(const RoomHandler& room) {
        auto isThere = [&](const PlayerController* player) { return player && player->CurrentRoom() == &room; };
        return room.visibility() == RoomHandler::VisibilityStatus::OBSCURED &&
               room.HasActiveEnemies(RoomHandler::ActiveEnemyType::All) &&
               room.area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS &&
               std::ranges::none_of(GameManager::Instance()->AllPlayers(), isThere);  // a partner may be further on
    }
    static void Silence(PlayerController* user, int itemId, const std::string& netGuid) {
        // Either lookup may come back empty, and then nothing happens on this peer. The coin from
        // the database serves only for its note and blood.
        IronCoinItem* coin = As<IronCoinItem>(PickupObjectDatabase::GetById(itemId));
        RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
        if (coin && room) user->StartRoutine(SlaughterRoom(coin, room));
    }
    static FreeRoutine SlaughterRoom(Ref<IronCoinItem> coin, Ref<RoomHandler> room) {
        // The waves still to come go first, so that none is left to follow the dead.
        room->ClearReinforcementLayers();
        // Copied because the list is needed again a frame later, while DeregisterEnemy takes
        // enemies out of the room.
        std::vector<Ref<AIActor>> victims = room->ActiveEnemies();
        for (AIActor* victim : victims)
            if (victim) victim->SetEnabled(true);
        co_await NextFrame();
        for (AIActor* victim : victims) {
            if (!victim) continue;
            room->DeregisterEnemy(victim, true);  // nobody has won here
            victim->DropHiddenItems();
            victim->gameObject()->Destroy();
        }
        if (room->IsSealed()) room->CheckHaveEnemy();  // a partner has come in before he heard of it
        coin->LeaveNote(room);
    }
    void LeaveNote(RoomHandler* room) const {
        constexpr int kSpace = 3;
        if (!NotePrefab) return;
        bool isFound = false;
        IntVector2 spot = room->GetCenteredVisibleClearSpot(kSpace, kSpace, isFound, true);
        if (!isFound) return;
        // From floor cells to cells of the room, and one further on each axis: spot (40, 25) in a
        // room based at (30, 20) gives (11, 6).
        IntVector2 cell = spot - room->area->basePosition + IntVector2::One();
        GameObject* note = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
            NotePrefab, room, cell, false, AIActorAwakenAnimationType::Default, false, false, -1, -1);
        if (note)
            for (IPlayerInteractable* part : GetInterfacesInChildren<IPlayerInteractable>(note))
                room->RegisterInteractable(part);
        if (!BloodDefinition) return;
        // Back to floor cells: (11, 6) becomes (41, 26), and the blood spreads around (41.75,
        // 26.5).
        Vector2 center = (cell + room->area->basePosition).ToVector2() + Vector2(0.75f, 0.5f);
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(BloodDefinition)->AddGoopCircle(center, 2, -1, true);
    }
};
CLASS(IronCoinItem, PlayerItem, OnUsedVFX, NotePrefab, BloodDefinition);

const PlayerEvent<int, std::string> IronCoinItem::s_silence("IronCoinItem.Silence", &IronCoinItem::Silence);
}  // namespace
