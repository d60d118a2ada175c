/*
 * Brings a player's character back in steps that Update takes from frame to frame, beginning once
 * SetAutoSelectMyPlayer has stored a prefab. While no place is known, AskForPosition asks the
 * host, whose answer comes through s_position; a later frame creates the character and clears
 * cachePrefab, which ends the work. The host's half is TellPosition.
 */
#include "net/NetAutoSelectMyPlayerProcess.h"

#include "core/GameWindows.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/net/Network.h"
#include "input/InputManagerEx.h"
#include "net/ClientBaseNbe.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/LoadingPanelManager.h"
#include "run/PlayerManager.h"
#include "run/WhoPlays.h"

static constexpr double kSecondsToAnswer = 5;

void NetAutoSelectMyPlayerProcess::SetAutoSelectMyPlayer(const std::string& prefab) {
    // A prefab that isn't a player is stored as empty, which Update takes for nothing to do.
    cachePrefab = PlayerManager::IsPlayer(prefab) ? prefab : "";
}

void NetAutoSelectMyPlayerProcess::PlaceMyPlayerAtPosition(Vector3 pos) {
    Log::Message("设置生成点！pos=({0}, {1}, {2})", pos.x, pos.y, pos.z);
    cachePos = pos;
    RequestingPos.reset();
}

void NetAutoSelectMyPlayerProcess::Update() {
    if (cachePrefab.empty() || !GameManager::HasInstance()) return;
    const int sceneId = GameManager::Instance()->GetCurrentSceneId();
    if (sceneId <= 0) return;  // not on a floor
    // On the server the place is known at once, yet the character comes a frame later, since this
    // returns either way.
    if (!cachePos) return AskForPosition();
    // If somebody is here already, only the creation is skipped; the panel, pause button and
    // camera are still put right.
    if (!IsAnybodyHere()) CreateMyPlayer(sceneId);
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance()) panel->HideLoadingPanel();
    if (InputManagerEx* input = InputManagerEx::Instance()) input->SetPauseBtnActive(true);
    GameWindows::SetShown(true);
    GameManager::Instance()->ToggleUICamera(true);
    cachePrefab.clear();
}

static const WorldEvent<Vector3> s_position("AutoSelectPosition", EventPath::FromHost, [](Vector3 pos) {
    if (auto* process = NetAutoSelectMyPlayerProcess::DirectInstance.Get()) process->PlaceMyPlayerAtPosition(pos);
});
// Until the lift has brought the host's player, he is in no room.
static FreeRoutine TellPosition(uint64_t clientId) {
    // Takes the client's id and not his hub, which may be gone when the wait is over.
    GameManager* game = GameManager::Instance();
    while (game->IsLoadingLevel() || (OwnPlayer() && !OwnPlayer()->CurrentRoom())) co_await NextFrame();
    // Looked up anew, as the wait may also end with no player; then bornPos is told.
    const PlayerController* player = OwnPlayer();
    Vector3 place = Dungeon::bornPos;
    if (player) {
        const Vector2 beside = player->FindPlaceBeside(player->CurrentRoom());
        place = {beside.x, beside.y, player->transform()->Position().z};
    }
    s_position.TellOnly(clientId, place);
}
static const SharedEvent<ClientBaseNbe> s_askPosition("ClientBaseNbe.GetAutoSelectPosition", EventPath::ToHost,
                                                      [](ClientBaseNbe* hub) {
                                                          // The answer may take many frames, so the handler
                                                          // only starts a routine.
                                                          GameManager::Instance()->StartRoutine(
                                                              TellPosition(hub->OwnerClientId()));
                                                      });

void NetAutoSelectMyPlayerProcess::AskForPosition() {
    if (Network::IsServer()) return PlaceMyPlayerAtPosition(Dungeon::bornPos);  // whoever was asked has left
    if (ClientBaseNbe::Own()) {
        // Update comes here each frame; without this, each would send another question.
        if (RequestingPos) return;
        s_askPosition.Tell(ClientBaseNbe::Own());
        RequestingPos = Time::SecondsSinceStart();
    } else if (RequestingPos && Time::SecondsSinceStart() - *RequestingPos >= kSecondsToAnswer) {
        RequestingPos.reset();
    }
}

void NetAutoSelectMyPlayerProcess::CreateMyPlayer(int sceneId) {
    PlayerController* player =
        GameManager::PlayerManager->CreatePlayer(cachePrefab, *cachePos, Network::LocalClientId(), -1);
    player->PlayerIDX = 0;
    GameManager::Instance()->SetPrimaryPlayer(player);
    if (Hud* hud = Hud::Instance()) hud->ToggleLowerPanels(true);
    // The seed is read back from the finished player, not from the -1 given above, so the others
    // are told the value that he holds.
    if (auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get())
        players->SendSpawnPlayer(player, sceneId, player->transform()->Position(), player->CharacterPrefabPath,
                                 player->randomStartingEquipmentSeed);
}
