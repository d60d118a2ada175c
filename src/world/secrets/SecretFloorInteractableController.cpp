/*
 * Leads to another floor once its locks are open: by interaction at a door, or by falling into or
 * hovering over a pit. Placement turns the cells into a pit that holds nobody yet; EachFrame waits
 * for the locks and then lets those cells drop people. The trigger handlers keep a fall's
 * destination in the player's LevelToLoadOnPitfall: the target level, or the saved run when the
 * cryo elevator was chosen. With that choice a check one frame later saves and leaves instead of
 * waiting for the fall. That check and the hover path share m_isLoading, so the two can't both
 * start a departure.
 */
#include "world/secrets/SecretFloorInteractableController.h"

#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "engine/audio/Audio.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "world/InteractableLock.h"
#include "world/elevators/LevelExit.h"

CLASS(SecretFloorInteractableController, DungeonPlaceableBehaviour, IsRedudizaruzIvuPit, GoesToRatFloor,
      targetLevelName, WorldLocks, FlightCollider, OverridePitIndex, cryoAnimator, cryoArriveAnimation,
      cyroDepartAnimation);

constexpr const char* kSavedRun = "midgamesave";  // in place of a level

static GameManager& Game() { return *GameManager::Instance(); }

// --- Its place ---

// The place counts from the corner of its area.
void SecretFloorInteractableController::ForPitCells(
    IntVector2 corner, const std::function<void(CellData& cell, IntVector2 place)>& doThis) const {
    // A rat floor's pit leaves its outermost ring alone, but place still counts from the outer
    // corner: in a 6 by 6 object it runs from 1 to 4 on both axes. Positions where GetCell finds
    // nothing are skipped.
    int rim = GoesToRatFloor ? 1 : 0;
    for (int x = rim; x < placeableWidth - rim; ++x)
        for (int y = rim; y < placeableHeight - rim; ++y)
            if (CellData* cell = GetCell((corner + IntVector2(x, y)).ToVector2())) doThis(*cell, {x, y});
}

GameObject* SecretFloorInteractableController::InstantiateObject(RoomHandler* targetRoom, IntVector2 location,
                                                                 bool deferConfiguration, int, int) {
    // The cells are marked before the base class builds the object. They are a pit from then on,
    // and fallingPrevented holds people up until EachFrame lifts it.
    if (IsRedudizaruzIvuPit)
        ForPitCells(targetRoom->area->basePosition + location, [this](CellData& cell, IntVector2 place) {
            cell.type = CellType::PIT;
            cell.fallingPrevented = true;
            if (!OverridePitIndex) return;
            const TileIndexList& tiles =
                place.y == placeableHeight - 1 ? OverridePitIndex->topIndices : OverridePitIndex->centerIndices;
            cell.cellVisualData.HasTriggeredPitVFX = true;
            cell.cellVisualData.PitVFXCooldown = std::numeric_limits<float>::max();
            cell.cellVisualData.pitOverrideIndex = tiles.GetIndexByWeight();
        });
    return DungeonPlaceableBehaviour::InstantiateObject(targetRoom, location, deferConfiguration);
}

void SecretFloorInteractableController::WhenStarted() {
    RoomHandler* room = GetAbsoluteParentRoom();
    if (room) {
        for (InteractableLock* lock : WorldLocks) room->RegisterInteractable(lock);
        ConnectCryoButton(*room);
    }
    // A door gets no trigger handlers. The flight collider below doesn't depend on the kind and is
    // connected wherever it is set.
    if (SpeculativeRigidbody* body = IsRedudizaruzIvuPit ? specRigidbody() : nullptr) {
        body->OnEnterTrigger.Add<&SecretFloorInteractableController::HandleTriggerEntered>(this);
        body->OnExitTrigger.Add<&SecretFloorInteractableController::HandleTriggerExited>(this);
        body->OnTriggerCollision.Add<&SecretFloorInteractableController::HandleTriggerRemain>(this);
    }
    if (FlightCollider)
        FlightCollider->OnTriggerCollision.Add<&SecretFloorInteractableController::HandleFlightCollider>(this);
}

void SecretFloorInteractableController::ConnectCryoButton(const RoomHandler& room) {
    if (!room.hierarchyParent) return;
    for (TalkDoerLite* talker : room.hierarchyParent->gameObject()->GetComponentsInChildren<TalkDoerLite>()) {
        // The first talker with this in its name ends the search, so a second button in the room
        // would stay unconnected.
        if (talker->Name().find("CryoButton") == std::string::npos) continue;
        talker->OnGenericFSMActionA.Add<&SecretFloorInteractableController::SwitchToCryoElevator>(this);
        talker->OnGenericFSMActionB.Add<&SecretFloorInteractableController::RescindCryoElevator>(this);
        m_cryoOption.Connect(*talker);
        m_cryoOption.Show(false, true);
        return;
    }
}

void SecretFloorInteractableController::SwitchToCryoElevator() {
    m_cryoOption.Choose(true, cryoAnimator, cryoArriveAnimation);
}
void SecretFloorInteractableController::RescindCryoElevator() {
    m_cryoOption.Choose(false, cryoAnimator, cyroDepartAnimation);
}

bool SecretFloorInteractableController::IsValidForUse() const { return InteractableLock::AreAllOpen(WorldLocks); }

void SecretFloorInteractableController::EachFrame() {
    // The locks are polled until they are first found open. m_hasOpened then ends the polling for
    // good, so the clip starts once and a lock shut again later doesn't close the pit.
    if (!IsRedudizaruzIvuPit || m_hasOpened || !IsValidForUse()) return;
    m_hasOpened = true;
    spriteAnimator()->Play(spriteAnimator()->DefaultClip());
    // Here the corner comes from the object's position, in InstantiateObject from the room's area.
    // Both must give the same cell, or others than the marked ones would open.
    ForPitCells(IntXY(transform()->Position()), [this](CellData& cell, IntVector2 place) {
        // In a 6 by 6 object the cells (1, 1), (1, 4), (4, 1) and (4, 4) keep holding people up on
        // the way to the rat floor.
        bool isCorner =
            (place.x == 1 || place.x == placeableWidth - 2) && (place.y == 1 || place.y == placeableHeight - 2);
        if (!GoesToRatFloor || !isCorner) cell.fallingPrevented = false;
    });
}

// --- Falling in ---

void SecretFloorInteractableController::HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*,
                                                             CollisionData*) {
    if (auto* player = body->GetComponent<PlayerController>()) LeadDown(*player);
}

void SecretFloorInteractableController::LeadDown(PlayerController& player) const {
    player.LevelToLoadOnPitfall = m_cryoOption.IsChosen() ? kSavedRun : targetLevelName;
}

void SecretFloorInteractableController::HandleTriggerExited(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
    // Left in place, the destination would go along to a later fall into some other pit.
    if (auto* player = body ? body->GetComponent<PlayerController>() : nullptr) player->LevelToLoadOnPitfall.clear();
}

void SecretFloorInteractableController::HandleTriggerRemain(SpeculativeRigidbody* body, SpeculativeRigidbody*,
                                                            CollisionData*) {
    auto* player = body->GetComponent<PlayerController>();
    if (!player || m_isLoading) return;
    // The choice may change after the player has entered, so the destination is set again on each
    // call while they stand. Once they fall it stays as it was.
    if (!player->IsFalling()) LeadDown(*player);  // the button is in reach from the brink
    // Each call starts another routine, so several can be waiting. The first to pass sets
    // m_isLoading and the rest stop at it.
    if (IsValidForUse()) StartRoutine(FrameDelayedTriggerRemainCheck(player));
}

// The Ref is tested after the wait, as the player may be gone by the next frame. Without the cryo
// choice this ends and the fall itself uses LevelToLoadOnPitfall. The target must also be the
// scene of a known RunFloor, whose tileset goes to SaveAndLeave.
Routine SecretFloorInteractableController::FrameDelayedTriggerRemainCheck(Ref<PlayerController> targetPlayer) {
    co_await NextFrame();
    const RunFloor* below = RunFloor::FindByScene(targetLevelName);
    if (m_isLoading || !below || !targetPlayer || !(targetPlayer->IsFalling() || targetPlayer->IsFlying()) ||
        !m_cryoOption.IsChosen())
        co_return;
    m_isLoading = true;
    LevelExit::FadeOut(1);
    Audio::Post("Stop_MUS_All", gameObject());
    targetPlayer->specRigidbody()->Velocity = {};
    targetPlayer->LevelToLoadOnPitfall = kSavedRun;
    LevelExit::SaveAndLeave(below->tileset, 1.5f);
}

void SecretFloorInteractableController::HandleFlightCollider(SpeculativeRigidbody* body, SpeculativeRigidbody*,
                                                             CollisionData*) {
    constexpr float kHoverTime = 0.5f;
    if (m_isLoading || targetLevelName.empty() || Game().IsLoadingLevel() || !IsValidForUse()) return;
    auto* player = body->GetComponent<PlayerController>();
    if (!PlaysOn(player) || !player->IsFlying()) return;
    // Each contact adds the time of its frame: at 0.2 seconds a frame two contacts make 0.4, and
    // the third passes kHoverTime with 0.6.
    m_timeHovering += OrvikTime::DeltaTime();
    const PlayerController* partner = GameManager::IsLocalCoop() ? Game().GetOtherPlayer(player) : nullptr;
    // A partner who neither flies nor is a ghost holds the flyer back and sets the count to zero.
    if (partner && !partner->IsFlying() && !partner->IsGhost) {
        m_timeHovering = 0;
        return;
    }
    // In a net game the vice client doesn't start the load, and the other side needs a distance to
    // the remote player. The time counts on meanwhile, so the load can follow at the next contact
    // once that is there.
    bool areTogether =
        !GameNetPortal::IsMultiplayerMode() || (!GameNetPortal::IsViceClient() && Game().GetRemotePlayerDistance());
    if (m_timeHovering <= kHoverTime || !areTogether) return;
    m_isLoading = true;
    Game().LoadCustomLevel(targetLevelName);
}

// --- As a door ---

void SecretFloorInteractableController::Interact(PlayerController*) {
    // Pits aren't refused here; IsInReach does that.
    if (IsValidForUse()) Game().LoadCustomLevel(targetLevelName);
}
