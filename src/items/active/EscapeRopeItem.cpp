/*
 * Gets a player out of the current room, with a spin, towards the room of the floor's shop.
 * CanBeUsed does the checking: the room must allow leaving and the floor must permit escapes.
 * DoEffect relies on it, since the search for the shop begins at the object that holds all rooms,
 * which CanBeUsed has found to exist.
 */
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/PlayerItem.h"
#include "items/shops/BaseShopController.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "world/carts/MineCartController.h"

namespace {
// Takes its user out of the room, to the shop or to where the floor begins.
class EscapeRopeItem : public PlayerItem {
public:
    bool CanBeUsed(PlayerController* user) override {
        const RoomHandler* room = user ? user->CurrentRoom() : nullptr;
        if (!room || room->CompletelyPreventLeaving || !AllRooms()) return false;
        const RunFloor& floor = RunFloor::Current();
        bool isBossRoom = room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
        // A maze bars the rope everywhere, a last-boss floor only in the boss room. Other boss
        // rooms don't bar it here.
        return !floor.Has(FloorTrait::Maze) && !(floor.Has(FloorTrait::LastBoss) && isBossRoom);
    }

protected:
    void DoEffect(PlayerController* user) override {
        if (user->CurrentRoom()->CompletelyPreventLeaving) return;
        // The player leaves the cart first, so that the escape doesn't begin while still riding.
        if (user->IsInMinecart()) user->currentMineCart->EvacuateSpecificPlayer(user, true);
        Audio::Post("Play_OBJ_rope_escape_01", gameObject());
        user->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true, FindShopRoom());
    }

private:
    // What holds them; null where there is but one, and so nowhere to go.
    static GameObject* AllRooms() {
        const RoomHandler* start = GameManager::Instance()->Dungeon()->data->Entrance;
        const Transform* parent = start && start->hierarchyParent ? start->hierarchyParent->Parent() : nullptr;
        return parent ? parent->gameObject() : nullptr;
    }
    static RoomHandler* FindShopRoom() {
        const auto* shop = AllRooms()->GetComponentInChildren<BaseShopController>(true);
        // Without a shop the escape gets a null room as its target.
        if (!shop) return nullptr;
        // The shop's position is rounded to whole cells, by which the dungeon looks up the room.
        return GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(
            ToIntVector2(shop->transform()->Position(), VectorConversions::Round));
    }
};
CLASS(EscapeRopeItem, PlayerItem);
}  // namespace
