/*
 * Describes mine carts for the other peer and builds them there from the template index, with
 * their place and their path. RoomOf finds the room for a record and Create puts the cart into it,
 * where PutOnPath ties it to one of the room's paths. Carts of the room behind the hidden trapdoor
 * are marked with forceSend, so that their room can be found in another way.
 */
#include "net/NetMineCartSyncProcess.h"

#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/scene/Scene.h"
#include "net/MineCartNbe.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/carts/PathMover.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

RECORD(MineCartSpawnInfo, netObjId, forceSend, idx, sceneId, roomIdx, localPosParam, pos, assignedPathIDx,
       assignedPathStartNode);

void NetMineCartSyncProcess::Describe(MineCartController& cart, MineCartSpawnInfo& info, bool isForJoined) const {
    info.pos = cart.transform()->Position();
    // Without a joined peer only the position is needed; the rest serves to create the cart.
    if (!isForJoined) return;
    info.idx = Templates().GetIndexByName(cart.Name());
    info.localPosParam = cart.specRigidbody()->Position().UnitPosition();
    info.assignedPathIDx = cart.assignedPathIDx;
    info.assignedPathStartNode = cart.assignedPathStartNode;
    const RoomHandler* room = cart.GetAbsoluteParentRoom();
    info.forceSend = room && RedudizaruzIvuMinesHiddenTrapdoor::LeadsTo(*room);
}

static const NetMineCartSyncProcess::Messages s_messages("矿车", "矿车", "OnCreateMineCarts", {0, 1447775418});
const NetMineCartSyncProcess::Messages& NetMineCartSyncProcess::Session() const { return s_messages; }

RoomHandler* NetMineCartSyncProcess::RoomOf(const MineCartSpawnInfo& info) const {
    // The ordinary lookup goes first. Only a record with forceSend falls back to searching the
    // floor for the room to which the trapdoor leads, and null means that neither way found one.
    if (RoomHandler* room = NetThingsProcess::RoomOf(info)) return room;
    const Dungeon* floor = info.forceSend ? GameManager::Instance()->Dungeon() : nullptr;
    if (!floor || !floor->data) return nullptr;
    const auto room = std::ranges::find_if(floor->data->rooms, [](const Ref<RoomHandler>& other) {
        return other && RedudizaruzIvuMinesHiddenTrapdoor::LeadsTo(*other);
    });
    return room != floor->data->rooms.end() ? room->Get() : nullptr;
}

static void PutOnPath(PathMover& mover, const MineCartSpawnInfo& info, RoomHandler& room) {
    const RuntimePrototypeRoomData* data = room.area->runtimePrototypeData;
    const int index = info.assignedPathIDx;
    // The index comes from the record, so it is checked against this room's own paths: with three
    // paths, 0 to 2 are valid. Otherwise the mover is left untouched.
    if (!data || index < 0 || index >= std::ssize(data->paths)) return;
    mover.Path = data->paths[index];
    mover.RoomHandler = &room;
    mover.PathStartNode = info.assignedPathStartNode;
}

MineCartController* NetMineCartSyncProcess::Create(const MineCartSpawnInfo& info, RoomHandler& room) {
    GameObject* prefab = Templates().GetMineCartByIndex(info.idx);
    GameObject* object =
        prefab ? DungeonPlaceableUtility::InstantiateForNet(prefab, room, info.localPosParam) : nullptr;
    auto* cart = object ? object->GetComponent<MineCartController>() : nullptr;
    if (!cart) return nullptr;
    if (room.hierarchyParent) object->transform()->SetParent(room.hierarchyParent.Get());
    // Set after the parent, so that the cart ends up at the told position whatever the new parent
    // did to it. The instantiation used localPosParam, which is the position of the body and not
    // of the transform.
    object->transform()->SetPosition(info.pos);
    if (auto* mover = object->GetComponent<PathMover>()) PutOnPath(*mover, info, room);
    cart->assignedPathIDx = info.assignedPathIDx;
    cart->assignedPathStartNode = info.assignedPathStartNode;
    room.RegisterInteractable(cart);
    return cart;
}

void NetMineCartSyncProcess::ClearLevelData() {
    if (Network::IsServer()) MineCartNbe::CleanAll();
    NetThingsProcess::ClearLevelData();
}
