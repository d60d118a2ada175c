/*
 * Brings the teleporters of two peers to the same places and answers a few questions about the
 * partner. The host lists each teleporter's position under its room's id, waits a moment and then
 * tells that its floor stands. The vice client may hear this before or after its own floor is
 * ready, so two flags remember which came first, and SyncTeleprotPos runs once both have happened.
 */
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "engine/text/Utf8.h"
#include "net/GameNetPortal.h"
#include "net/ServerBaseNbe.h"
#include "net/SharedEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/elevators/TeleporterController.h"

// Both peers build the same floor, but chance may put its teleporters elsewhere: those of the host count.

static const std::string& RoomIdOf(const TeleporterController* teleporter) {
    // The function returns a reference, so the empty id needs storage that outlives the call.
    static const std::string kNone;
    const RoomHandler* room = teleporter->GetAbsoluteParentRoom();
    return room ? room->NetGuid : kNone;
}

std::vector<TeleporterController*> GameManager::GetAllTeleportPonit() {
    std::vector<TeleporterController*> teleporters = FindAll<TeleporterController>(true);
    std::ranges::stable_sort(teleporters, {},
                             [](const auto* teleporter) { return Utf8::LowerCase(RoomIdOf(teleporter)); });
    return teleporters;
}

void GameManager::ShareTeleporters() {
    // Set before the message is looked for: from now on one that arrives is acted on at once. An
    // earlier one is used up below, so it can't count for a further floor.
    isCreateRoomOver = true;
    if (GameNetPortal::IsViceClient()) {
        if (std::exchange(haveNetRoomOverMessage, false)) SyncTeleprotPos();
        return;
    }
    ServerBaseNbe* server = ServerBaseNbe::Instance();
    if (!server) return;
    // Without this the places of the previous floor would still be in the list.
    server->ClearCustomValue();
    for (const TeleporterController* teleporter : GetAllTeleportPonit())
        server->AddCustomValue(RoomIdOf(teleporter), teleporter->transform()->Position());
    StartRoutine(TellThatFloorIsBuilt());
}

Routine GameManager::TellThatFloorIsBuilt() {
    co_await Seconds(0.6f);
    DelayFun();
}

static const SharedEvent<ServerBaseNbe> s_floorStands({0, 2598767857}, EventPath::FromHost, [](ServerBaseNbe*) {
    if (Network::IsHost()) return;
    // A message that comes before the floor is built is only noted; ShareTeleporters picks it up.
    if (GameManager::isCreateRoomOver)
        GameManager::Instance()->SyncTeleprotPos();
    else
        GameManager::haveNetRoomOverMessage = true;
});

void GameManager::DelayFun() { s_floorStands.Tell(ServerBaseNbe::Instance()); }

void GameManager::SyncTeleprotPos() {
    const ServerBaseNbe* server = ServerBaseNbe::Instance();
    if (!server) return;
    const std::vector<NetRoomData>& places = server->CustomNetworkVariable.List;
    for (TeleporterController* teleporter : GetAllTeleportPonit()) {
        // Matched by room id and not by order. A teleporter whose room isn't in the host's list
        // stays where it is.
        auto place = std::ranges::find(places, RoomIdOf(teleporter), &NetRoomData::netID);
        if (place != places.end()) teleporter->transform()->SetPosition(place->pos);
    }
}

void GameManager::MainPlayerWarpBossRoomPoint(Vector3 doorPoint, bool haveBoss) {
    if (!haveBoss || !OwnPlayer()) return;
    LeaveMenus();
    OwnPlayer()->WarpToPoint(doorPoint);
}

// Tells whether the partner is near, not how far away he is: centres 4.9 apart give true, exactly
// 5 gives false. Online with no partner present it is true, offline it is false.
bool GameManager::GetRemotePlayerDistance() {
    if (!GameNetPortal::IsMultiplayerMode() || !OwnPlayer()) return false;
    const PlayerController* other = SecondaryPlayer();
    return !other || Vector2::Distance(OwnPlayer()->CenterPosition(), other->CenterPosition()) < 5;
}
