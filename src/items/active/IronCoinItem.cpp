#include "actors/AIActor.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/IPlayerInteractable.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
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
    void DoEffect(PlayerController* user) override {
        if (OnUsedVFX) user->PlayEffectOnActor(OnUsedVFX, {0, 0.25f, 0}, false);
        std::vector<Ref<RoomHandler>> rooms = GameManager::Instance()->Dungeon()->data->rooms;
        std::erase_if(rooms, [](const RoomHandler* room) {
            return room->visibility() != RoomHandler::VisibilityStatus::OBSCURED ||
                   !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::All) ||
                   room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
        });
        if (!rooms.empty()) user->StartRoutine(SlaughterRoom(this, OrvikUtility::RandomElement(rooms)));
    }

private:
    static FreeRoutine SlaughterRoom(Ref<IronCoinItem> coin, Ref<RoomHandler> room) {
        room->ClearReinforcementLayers();
        std::vector<Ref<AIActor>> victims = room->ActiveEnemies();
        for (AIActor* victim : victims)
            if (victim) victim->SetEnabled(true);
        co_await NextFrame();
        for (AIActor* victim : victims) {
            if (!victim) continue;
            room->DeregisterEnemy(victim, true);  // nobody has won here
            victim->gameObject()->Destroy();
        }
        coin->LeaveNote(room);
    }
    void LeaveNote(RoomHandler* room) const {
        constexpr int kSpace = 3;
        if (!NotePrefab) return;
        bool isFound = false;
        IntVector2 spot = room->GetCenteredVisibleClearSpot(kSpace, kSpace, isFound, true);
        if (!isFound) return;
        IntVector2 cell = spot - room->area->basePosition + IntVector2::One();
        GameObject* note = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
            NotePrefab, room, cell, false, AIActorAwakenAnimationType::Default, false, false, -1, -1);
        if (note)
            for (IPlayerInteractable* part : GetInterfacesInChildren<IPlayerInteractable>(note))
                room->RegisterInteractable(part);
        if (!BloodDefinition) return;
        Vector2 center = (cell + room->area->basePosition).ToVector2() + Vector2(0.75f, 0.5f);
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(BloodDefinition)->AddGoopCircle(center, 2, -1, true);
    }
};
CLASS(IronCoinItem, PlayerItem, OnUsedVFX, NotePrefab, BloodDefinition);
}  // namespace
