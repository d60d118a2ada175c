/*
 * Joins the rat's room to the room of its machine and carries the players from one to the other.
 * Begin waits for the finished floor; LateStart then finds both rooms, links them through
 * ConnectRooms and closes the pit. A fall calls PitfallIntoRazerUvevOdaRoom on one peer, or its
 * ForNet twin through s_fall on the other, and both lead to DoRedorEduzPitfall. That routine is
 * static and runs on the GameManager, so it doesn't depend on this component while it prepares the
 * arena, moves the camera and starts the machine's intro.
 */
#include "world/secrets/RedudizaruzIvuBossRoomController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/rat/RazerUvevOdaController.h"
#include "bosses/rat/RazerUvevOdaIntroDoer.h"
#include "bosses/rat/RedudizaruzIvuController.h"
#include "core/Over.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "items/ItemState.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/elevators/HeldFloor.h"
#include "world/secrets/RazerUvevOdaRoomController.h"

CLASS(RedudizaruzIvuBossRoomController, Component, grateAnimator);
SHARED_STATE(RedudizaruzIvuBossRoomController, m_isGrateOpen);

static constexpr const char* kInputOverride = "dize transition";

static GameManager& Game() { return *GameManager::Instance(); }

static const WorldEvent<> s_fall("RatDieMechaRoomSync", EventPath::ToAll,
                                 &RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoomForNet);

// --- The room ---

Routine RedudizaruzIvuBossRoomController::Begin() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    Game().Dungeon()->StartRoutine(this, LateStart());  // the room may sleep
}

// Runs on the dungeon, so this component may be gone when the frame has passed: self is kept as a
// Ref and checked before a member is touched. Without a rat m_ratRoom stays empty, and neither
// sealing nor EnablePitfalls changes a room.
Routine RedudizaruzIvuBossRoomController::LateStart() {
    const Ref self = this;
    co_await NextFrame();
    if (!self) co_return;
    const auto* rat = FindFirst<RedudizaruzIvuController>(true);
    const auto* machine = FindFirst<RazerUvevOdaController>(true);
    if (rat && rat->aiActor()) m_ratRoom = rat->aiActor()->parentRoom;
    if (m_ratRoom && machine && machine->aiActor()) ConnectRooms(machine->aiActor()->parentRoom);
    EnablePitfalls(false);
}

// Needs m_ratRoom, which LateStart has checked. Both handlers are bound to this object: the first
// begins the descent, the second puts seal, grate and floor back.
void RedudizaruzIvuBossRoomController::ConnectRooms(RoomHandler* machineRoom) {
    if (!machineRoom) return;
    m_ratRoom->TargetPitfallRoom = machineRoom;
    m_ratRoom->ForcePitfallForFliers = true;
    m_ratRoom->OnTargetPitfallRoom.Add<&RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoom>(this);
    m_ratRoom->OnDarkSoulsReset.Add<&RedudizaruzIvuBossRoomController::OnDarkSoulsReset>(this);
    machineRoom->AddDarkSoulsRoomResetDependency(m_ratRoom);
}

// The way back is open again for those who leave without falling.
void RedudizaruzIvuBossRoomController::EachFrame() {
    constexpr float kMargin = 2, kMarginBelow = 8;
    const PlayerController* player = m_isRoomSealed && m_ratRoom ? Game().BestActivePlayer() : nullptr;
    if (!player) return;
    const Vector2 place = player->specRigidbody()->GetUnitCenter(ColliderType::Ground);
    const CellArea& area = *m_ratRoom->area;
    // The ground collider's centre must be more than 2 outside at the sides and above, or more
    // than 8 below. With a left edge at 10 and a bottom at 20, x = 7.5 or y = 11.5 lifts the seal,
    // while x = 8.5 and y = 13 keep it.
    if (place.x < area.UnitLeft() - kMargin || place.x > area.UnitRight() + kMargin ||
        place.y < area.UnitBottom() - kMarginBelow || place.y > area.UnitTop() + kMargin)
        SpecialSealRoom(false);
}

// The NPC seal and the boss doors change together, so that they can't disagree. The flag is what
// EachFrame goes by.
void RedudizaruzIvuBossRoomController::SpecialSealRoom(bool seal) {
    m_isRoomSealed = seal;
    if (!m_ratRoom) return;
    m_ratRoom->npcSealState = seal ? RoomHandler::NPCSealState::SealAll : RoomHandler::NPCSealState::SealNone;
    for (DungeonDoorController* door : m_ratRoom->connectedDoors)
        if (door) door->KeepBossDoorSealed = seal;
}

// Leaves the floor as it is: EnablePitfalls(true) is a call of its own. Within this class the seal
// ends with a fall, with a player beyond the margins of EachFrame, or with a reset.
void RedudizaruzIvuBossRoomController::OpenGrate() {
    SpecialSealRoom(true);
    m_isGrateOpen = true;
    if (grateAnimator) grateAnimator->Play("rat_grate");
}

// The only way on leads down here.
void RedudizaruzIvuBossRoomController::GoOnAsRemembered() {
    // Has to come after LateStart: without m_ratRoom EnablePitfalls finds no floor to release, and
    // LateStart would hold it again. The room is not sealed anew.
    if (!m_isGrateOpen) return;
    if (grateAnimator) grateAnimator->Play("rat_grate");
    EnablePitfalls(true);
}

// Takes back the grate, the seal and the open floor. The flag must fall too, or GoOnAsRemembered
// would open the pit of a room that has been reset.
void RedudizaruzIvuBossRoomController::OnDarkSoulsReset() {
    SpecialSealRoom(false);
    m_isGrateOpen = false;
    if (grateAnimator) grateAnimator->StopAndResetFrameToDefault();
    EnablePitfalls(false);
}

// Opening the pit means no longer holding the floor, hence the negation. The spot is counted from
// the room's base: a base of (100, 50) gives (116, 60).
void RedudizaruzIvuBossRoomController::EnablePitfalls(bool value) {
    Log::Message("[老鼠房间]打开第二层掉落坑  EnablePitfalls({0})", value);
    if (m_ratRoom) HoldFloor(m_ratRoom->area->basePosition + IntVector2(16, 10), {4, 4}, !value);
}

// --- The fall ---

void RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoom() {
    if (GameNetPortal::IsHostClient()) s_fall.Tell();
    // Only the ForNet twin asks for this flag: a peer that has fallen by itself and then hears of
    // the other's fall doesn't start the descent twice.
    isRuned = true;
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player) continue;
        player->SetIsOnFire(false);
        player->CurrentFireMeterValue = player->CurrentPoisonMeterValue = 0;
    }
    // With the seal lifted EachFrame has nothing left to watch.
    SpecialSealRoom(false);
    Game().StartRoutine(DoRedorEduzPitfall());
}

// The peer's own player leaves the pit in any case; the shared steps follow only if they haven't
// run here yet.
void RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoomForNet() {
    if (PlayerController* player = OwnPlayer()) player->PitOut();
    if (!isRuned) PitfallIntoRazerUvevOdaRoom();
}

// An enemy counts only if it is a boss and carries the machine's own intro component; the general
// intro component of the same object is returned. On null DoRedorEduzPitfall lands the players
// without a fight.
GenericIntroDoer* RedudizaruzIvuBossRoomController::FindMachine() {
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss() &&
            enemy->GetComponent<RazerUvevOdaIntroDoer>())
            return enemy->GetComponent<GenericIntroDoer>();
    return nullptr;
}

// The machine stands there without light when they come down from far above.
void RedudizaruzIvuBossRoomController::PrepareArena(GenericIntroDoer& machine) {
    machine.triggerType = GenericIntroDoer::TriggerType::BossTriggerZone;
    if (ObjectVisibilityManager* visibility = machine.visibilityManager()) visibility->SuppressPlayerEnteredRoom = true;
    machine.aiAnimator()->PlayUntilCancelled("intro_idle");
    machine.specRigidbody()->Initialize();

    CameraController* camera = Game().MainCameraController();
    machine.GetComponent<RazerUvevOdaIntroDoer>()->ModifyCamera(true);
    camera->SetZoomScaleImmediate();
    camera->SetManualControl(&machine, true, false);  // whose intro goes on with it
    // DoRedorEduzPitfall must clear the override under the same key, or the players would stay
    // locked.
    for (PlayerController* player : Game().AllPlayers())
        if (player) player->SetInputOverride(kInputOverride);

    FloorMap::Instance()->TemporarilyPreventMinimap.Hold(machine.gameObject());
    Hud::Hide();
    machine.GetComponent<RazerUvevOdaIntroDoer>()->Init();
    Pixelator::Instance()->FadeToBlack(0.5f, true);
    if (ObjectVisibilityManager* visibility = machine.visibilityManager())
        visibility->ChangeToVisibility(RoomHandler::VisibilityStatus::CURRENT);
}

FreeRoutine RedudizaruzIvuBossRoomController::DoRedorEduzPitfall() {
    constexpr float kHeight = 4, kSlideTime = 3;
    // A kill camera still running from the fight above would compete for the view, so it ends
    // before PrepareArena takes the camera.
    if (auto* killCamera = FindFirst<BossKillCam>()) killCamera->ForceCancelSequence();
    const Ref machine = FindMachine();
    if (!machine) {  // it was beaten before the run was saved
        RazerUvevOdaRoomController::LandFarBelow();
        co_return;
    }
    PrepareArena(*machine);
    const Vector2 center = machine->BossCenter();  // one that was made while its room slept has a body only now
    auto lookAbove = [center](float height) {
        Game().MainCameraController()->OverridePosition = Vector3(center + Vector2(0, height));
    };
    lookAbove(kHeight);
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player) continue;
        player->DoSpinfallSpawn(kSlideTime);
        player->WarpFollowersToPlayer();
    }
    // The view sinks from 4 above the machine to its centre while the spinfall lasts. SmoothStep
    // begins and ends softly: after a quarter of the time the height is 4 * (1 - 0.15625) = 3.375,
    // after half of it 2.
    co_await Over(kSlideTime, [&](float part) { lookAbove(Mathf::SmoothStep(kHeight, 0, part)); });
    co_await Seconds(2.5f);
    // Input comes back before the machine is checked again: it may have gone during the wait, and
    // the early return must not leave the players locked.
    for (PlayerController* player : Game().AllPlayers())
        if (player) player->ClearInputOverride(kInputOverride);
    if (!machine) co_return;
    machine->SkipWalkIn();
    machine->TriggerSequence(Game().BestActivePlayer(), false);
}
