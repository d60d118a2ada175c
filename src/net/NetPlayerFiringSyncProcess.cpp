/*
 * Lets a player call his partner to a place, or bring him there unasked. Each PlayerEvent pairs a
 * Tell on one peer with the handler that the other peer runs. An incoming call opens a window and
 * starts a routine that watches whether the called player walks there himself. Accepting, refusing
 * or arriving sends s_answer back, which closes the caller's window. The coroutine member holds
 * the current watcher, and it is stopped before the window's own answers are sent, so that a call
 * isn't answered twice.
 */
#include "net/NetPlayerFiringSyncProcess.h"

#include "core/CoroutineComponent.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Routines.h"
#include "net/ITeamCalls.h"
#include "net/PlayerEvent.h"
#include "net/PlayerService.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/WallCorrection.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

static constexpr float kSecondsToAnswer = 10, kNear = 3;

static void ShowToCamera(PlayerController* player) {
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->ForceToPlayerPosition(player);
}

// Where the bodies of both players lie over each other.
static Vector2 PlaceFor(PlayerController* player, Vector2 targetPoint) {
    const PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    if (!other) return targetPoint;
    auto cornerOf = [](const PlayerController* whose) {
        const SpeculativeRigidbody* body = whose->specRigidbody();
        return body->UnitBottomLeft() - body->Position().GetPixelVector2();
    };
    // Takes targetPoint as the other player's position and shifts it by the difference between the
    // two body corners. If his corner lies at x -0.5 from his position and the own one at -0.25,
    // the result is targetPoint.x - 0.25, and both corners come to lie at targetPoint.x - 0.5.
    return targetPoint + cornerOf(other) - cornerOf(player);
}

static void BringTo(PlayerController* player, Vector2 targetPoint, bool hasEffect) {
    // The walls are dealt with after the warp, because the correction works on the body where it
    // now stands.
    player->WarpToPoint(PlaceFor(player, targetPoint), hasEffect, false, hasEffect);
    MoveOutOfWalls(*player->specRigidbody());
    player->PitOut();
}

static const PlayerEvent<Vector3, bool> s_bring({1696942219, 2419213425}, [](Vector3 place, bool needForceCamera) {
    PlayerController* player = OwnPlayer();
    if (!player) return;
    // He wasn't asked and may be in a menu, so that is left before he is moved. No answer goes
    // back.
    GameManager::Instance()->LeaveMenus();
    BringTo(player, place, true);
    if (needForceCamera) ShowToCamera(player);
});
void NetPlayerFiringSyncProcess::Bring(Vector3 place, bool needForceCamera) { s_bring.Tell(place, needForceCamera); }

// --- Calls ---

// Whoever called from the last floor, which he left later, isn't.
static bool IsPartnerNear(Vector2 place) {
    constexpr float kFarthest = 30;
    const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    // Without a partner nothing is near. At a distance of 12 the call holds; at exactly 30 it no
    // longer does.
    return partner && Vector2::Distance(partner->transform()->Position(), place) < kFarthest;
}

static const PlayerEvent<Vector3, bool, bool> s_summon({2419718044, 2467620158}, [](Vector3 place, bool isOpenChest,
                                                                                    bool isStopSummon) {
    auto* process = NetPlayerFiringSyncProcess::DirectInstance.Get();
    ITeamCalls* window = ITeamCalls::Instance();
    if (!process || !window) return;
    // A stop carries no useful place, so only a real call is checked for distance. One from too
    // far away is dropped without an answer.
    if (!isStopSummon) {
        if (IsPartnerNear(place)) process->SyncSummon(place, isOpenChest);
        return;
    }
    // With no window open the call is already over, and there is nothing left to stop.
    if (!window->BeCallTeamIsShow()) return;
    window->CloseBeCallTeam();
    process->StopSummonCoroutine();
});
static const PlayerEvent<bool> s_answer({2803004839, 2380361178}, [](bool isAgree) {
    ITeamCalls* window = ITeamCalls::Instance();
    if (!window) return;
    // The window may have been closed in the meantime, but the tip is shown either way.
    if (window->CallTeamIsShow()) window->CloseCallTeam();
    window->ShowTips(
        PlayerService::Instnace()->TextAboutPartner(isAgree ? "#T_NEW_FLY_TIPS_21" : "#T_NEW_FLY_TIPS_20"));
});

void NetPlayerFiringSyncProcess::Summon(Vector3 place, bool isOpenChest) { s_summon.Tell(place, isOpenChest, false); }
// Place and chest are mere fillers: the handler doesn't read them when the last flag is set.
void NetPlayerFiringSyncProcess::CancelSummon() { s_summon.Tell({}, false, true); }

void NetPlayerFiringSyncProcess::SyncSummon(Vector3 targetPoint, bool isOpenChest) {
    ITeamCalls* window = ITeamCalls::Instance();
    if (!window) return;
    // The window keeps the callbacks after this method has returned, so they hold a ref that keeps
    // the process alive.
    Ref<NetPlayerFiringSyncProcess> self = this;
    window->SetShowBeCallTeam(
        PlayerService::Instnace()->TextAboutPartner(isOpenChest ? "#T_NEW_FLY_TIPS_43" : "#T_CALL_TIPS"),
        kSecondsToAnswer, [self, targetPoint] { self->AcceptSummon(targetPoint); },
        [self] {
            self->StopSummonCoroutine();
            s_answer.Tell(false);
        });
    // The earlier watcher goes first, so that only the newest place is watched. The window must
    // already be open by now, because the routine gives up when it finds it closed.
    StopSummonCoroutine();
    coroutine = CoroutineComponent::Instance()->Run(CheckMoveTopoint(targetPoint, OwnPlayer()));
}

void NetPlayerFiringSyncProcess::ShowWhereHeIs(PlayerController* player) {
    ShowToCamera(player);
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    // The room is looked up from where the player stands, so he has to be moved before this is
    // called.
    const IntVector2 cell = ToIntVector2(player->transform()->Position(), VectorConversions::Round);
    RoomHandler* room = floor ? floor->GetRoomFromPosition(cell) : nullptr;
    if (!room) return;
    if (!room->IsVisible()) room->SetVisibility(RoomHandler::VisibilityStatus::VISITED);
    room->OnBecameVisible(player);  // last, or it would stay dim when he comes in
}

void NetPlayerFiringSyncProcess::AcceptSummon(Vector3 targetPoint) {
    PlayerController* player = OwnPlayer();
    // Tested again because the partner may have moved on while the window was open. If he has, the
    // player stays where he is and the answer is no, although he accepted.
    const bool comes = player && IsPartnerNear(targetPoint);
    if (comes) {
        BringTo(player, targetPoint, false);
        ShowWhereHeIs(player);
    }
    // He may now stand within kNear of the place, where a watcher still running would answer a
    // second time.
    StopSummonCoroutine();
    s_answer.Tell(comes);
}

// The call may end without an answer: when the next floor is loaded, say.
FreeRoutine NetPlayerFiringSyncProcess::CheckMoveTopoint(Vector3 targetPoint, Ref<PlayerController> mainPlayer) {
    // The distance is tested before the first wait, so a player who is already within 3 of the
    // place has arrived at once. Without a player the loop only ends with the window.
    while (!mainPlayer || Vector2::Distance(mainPlayer->transform()->Position(), targetPoint) >= kNear) {
        co_await NextFrame();
        if (!ITeamCalls::Instance() || !ITeamCalls::Instance()->BeCallTeamIsShow()) co_return;
    }
    ITeamCalls::Instance()->CloseBeCallTeam();
    s_answer.Tell(true);
}

void NetPlayerFiringSyncProcess::ClearLevelData() {
    // The call is dropped without an answer. Both the watcher and the window have to go, since the
    // place belongs to the floor being left.
    StopSummonCoroutine();
    if (ITeamCalls* window = ITeamCalls::Instance(); window && window->BeCallTeamIsShow()) window->CloseBeCallTeam();
}

void NetPlayerFiringSyncProcess::StopSummonCoroutine() {
    // Clearing the ref lets this be called again with no effect, as happens when several ways of
    // ending a call follow one another.
    if (coroutine) CoroutineComponent::Instance()->StopRoutine(coroutine.Get());
    coroutine = nullptr;
}
