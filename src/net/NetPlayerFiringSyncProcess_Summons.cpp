/*
 * Moves the own player to the partner or to a given place, either at once or after a call that he
 * can accept. A call opens a window in the battle UI and starts a routine that waits for him to
 * walk there himself. Accepting, refusing or arriving is answered through the owner's
 * PlayerStateNbe, and SyncSummonResult handles such an answer on the caller's side. The watcher in
 * coroutine has to be stopped whenever a call ends in another way than by his arrival.
 */
#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/RoomHandler.h"
#include "engine/scene/Routines.h"
#include "input/CameraController.h"
#include "net/ClientBaseNbe.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/PlayerStateNbe.h"
#include "online/UIBattleWindow.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/MineCartController.h"

static constexpr float kSecondsToAnswer = 10, kNear = 3;

static std::string TextOf(const char* key) { return UIExtension::GetLocalString(GameEntry::UI(), key); }

static void ShowToCamera(PlayerController* player) {
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->ForceToPlayerPosition(player);
}

void NetPlayerFiringSyncProcess::SyncPlayerWarpTo(PlayerController* remotePlayer) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    if (!player) return;
    // Goes to the partner's bare position, without the shift for body corners that PlaceFor makes.
    player->WarpToPoint(remotePlayer->transform()->Position());
    player->PitOut();
    ShowToCamera(player);
}

// Where the bodies of both players lie over each other.
static Vector2 PlaceFor(PlayerController* player, Vector2 targetPoint) {
    const PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    if (!other) return targetPoint;
    auto cornerOf = [](const PlayerController* whose) {
        const SpeculativeRigidbody* body = whose->specRigidbody();
        return body->UnitBottomLeft() - body->Position().UnitPosition();
    };
    // If the other corner lies 0.25 above his position and the own one 0.5 above, the player is
    // put 0.25 below targetPoint, and both corners are then 0.25 above it.
    return targetPoint + cornerOf(other) - cornerOf(player);
}

static void BringTo(PlayerController* player, Vector2 targetPoint, bool hasEffect) {
    // The cart has to let go of him first, or he would be warped while still riding in it.
    if (player->IsInMinecart()) player->currentMineCart->Evacuate(false, false);
    player->WarpToPoint(PlaceFor(player, targetPoint), hasEffect, false, hasEffect);
    player->PitOut();
}

void NetPlayerFiringSyncProcess::SyncOtherPlayerPosition(Vector3 targetPoint, bool needForceCamera) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    if (!player) return;
    BringTo(player, targetPoint, true);
    if (needForceCamera) ShowToCamera(player);
}

// --- Calls ---

static void Answer(bool isAgree) {
    // Without a player object on the net there is nobody to send through, and the answer is
    // dropped.
    if (ClientBaseNbe::HasPlayerNbe())
        ClientBaseNbe::OwnerInstance->PlayerStateNbe->SendPlayerSummonResultSyncInfo(isAgree);
}

void NetPlayerFiringSyncProcess::SyncSummon(Vector3 targetPoint, bool isOpenChest) {
    UIBattleWindow* window = UIBattleWindow::Instance();
    if (!window) return;
    // Held by the callbacks, since the window may call them long after this method has returned.
    Ref<NetPlayerFiringSyncProcess> self = this;
    window->SetShowBeCallTeam(
        TextOf(isOpenChest ? "#T_NEW_FLY_TIPS_43" : "#T_CALL_TIPS"), kSecondsToAnswer,
        [self, targetPoint] { self->AcceptSummon(targetPoint); },
        [self] {
            // Stopped first, or he could still walk to the place and say yes after having refused.
            self->StopSummonCoroutine();
            Answer(false);
        });
    // A new call replaces the earlier watcher, so two places are never watched at once.
    StopSummonCoroutine();
    coroutine = GameEntry::Coroutine()->Run(CheckMoveTopoint(targetPoint, GameManager::Instance()->PrimaryPlayer()));
}

void NetPlayerFiringSyncProcess::AcceptSummon(Vector3 targetPoint) {
    GameManager* game = GameManager::Instance();
    if (PlayerController* player = game->PrimaryPlayer()) {
        BringTo(player, targetPoint, false);
        ShowToCamera(player);
        const IntVector2 cell = ToIntVector2(targetPoint, VectorConversions::Round);
        // No floor or no room at that cell only means that nothing is lit up; the player has been
        // moved already.
        RoomHandler* room = game->Dungeon() ? game->Dungeon()->GetRoomFromPosition(cell) : nullptr;
        if (room) {
            room->OnBecameVisible(player);
            room->SetVisibility(RoomHandler::VisibilityStatus::VISITED);
        }
    }
    // Once warped he is as good as there, and the watcher would send a second answer in the next
    // frame.
    StopSummonCoroutine();
    Answer(true);
}

Routine NetPlayerFiringSyncProcess::CheckMoveTopoint(Vector3 targetPoint, Ref<PlayerController> mainPlayer) {
    // Nothing but arrival ends this loop from within. Refusing or accepting must therefore stop
    // the routine from outside. While there is no player it goes on waiting.
    while (!mainPlayer || Vector2::Distance(mainPlayer->transform()->Position(), targetPoint) >= kNear)
        co_await NextFrame();
    UIBattleWindow* window = UIBattleWindow::Instance();
    // The window may be gone by now, but the answer is sent all the same.
    if (window && window->BeCallTeamIsShow()) window->CloseBeCallTeam();
    Answer(true);
}

void NetPlayerFiringSyncProcess::StopSummonCoroutine() {
    if (coroutine) GameEntry::Coroutine()->StopRoutine(coroutine.Get());
    coroutine = nullptr;
}

void NetPlayerFiringSyncProcess::SyncSummonResult(bool isAgree) {
    UIBattleWindow* window = UIBattleWindow::Instance();
    if (!window) return;
    // The waiting window is closed only if it is still open, while the tip tells the outcome in
    // both cases.
    if (window->CallTeamIsShow()) window->CloseCallTeam();
    window->ShowTips(TextOf(isAgree ? "#T_NEW_FLY_TIPS_21" : "#T_NEW_FLY_TIPS_20"));
}
