/*
 * Opens a hole that seizes a player, hides him and takes the run off this floor. Begin chooses
 * once, as soon as somebody is there, between three courses: no hole at all, a hole that opens
 * under whoever enters the trigger, or a hole that is open already and seizes at close range. The
 * last two meet in GrabPlayer, whose routine saves and leaves. The cryo button comes only with the
 * open hole and turns the ending into a return to the choice of the character.
 */
#include "world/elevators/HellDragZoneController.h"

#include "core/OrvikTime.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "world/elevators/FloorWarp.h"
#include "world/elevators/LevelExit.h"

CLASS(HellDragZoneController, OrvikBehaviour, HoleObject, HellDragVFX, CryoButtonPrefab, cryoAnimatorName,
      cryoArriveAnimation, cyroDepartAnimation);

static GameManager& Game() { return *GameManager::Instance(); }
static GameStatsManager& Stats() { return *GameStatsManager::Instance(); }
static bool HasBeenInHell() { return Stats().GetPlayerStatValue(TrackedStats::TIMES_REACHED_BULLET_HELL) >= 1; }

void HellDragZoneController::WhenStarted() { StartRoutine(Begin()); }

Routine HellDragZoneController::Begin() {
    constexpr float kOpenSize = 0.25f;
    HoleObject->SetActive(false);
    HoleMaterial = HoleObject->GetComponent<MeshRenderer>()->OwnMaterial();
    while (!IsAnybodyHere()) co_await NextFrame();
    // IsArmed and IsFirstVisit dereference the primary player unchecked, so they are asked only
    // after the wait above.
    if (!IsArmed()) co_return;
    if (IsFirstVisit()) {
        // On this course the hole stays hidden until the trigger is entered, m_holeIsActive stays
        // false and no cryo button is added.
        specRigidbody()->OnEnterTrigger.Add<&HellDragZoneController::ProcessTriggerEntered>(this);
        co_return;
    }
    HoleObject->SetActive(true);
    SetHoleSize(kOpenSize);
    m_holeIsActive = true;
    specRigidbody()->OnTriggerCollision.Add<&HellDragZoneController::ProcessTriggerFrame>(this);
    if (HasBeenInHell()) AddCryoButton();
}

bool HellDragZoneController::IsArmed() {
    const PlayerController& player = *Game().PrimaryPlayer();
    // Two kinds of character have a condition of their own besides the pasts: Zoruvezade has to be
    // unlocked, and whoever uses random guns needs the flag BOSSKILLED_DIZE. For the others the
    // first two terms are true at once.
    return (player.characterIdentity != PlayableCharacters::Zoruvezade ||
            Stats().GetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED)) &&
           (!player.CharacterUsesRandomGuns || Stats().GetFlag(TombrelFlags::BOSSKILLED_DIZE)) &&
           Stats().AllCorePastsBeaten();
}

bool HellDragZoneController::IsFirstVisit() {
    // Somebody with three earlier arrivals still gets the first-visit course while he plays Zodov
    // and Zoruvezade is locked: HasBeenInHell is true then, but mayUnlock makes the result true as
    // well.
    bool mayUnlock = Game().PrimaryPlayer()->characterIdentity == PlayableCharacters::Zodov &&
                     Stats().AllCorePastsBeaten() && !Stats().GetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED);
    return !HasBeenInHell() || mayUnlock;
}

// --- The hole ---

void HellDragZoneController::SetHoleSize(float size) { HoleMaterial->SetFloat("_UVDistCutoff", size); }

void HellDragZoneController::ProcessTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    auto* player = body->GetComponent<PlayerController>();
    if (GameNetPortal::IsMultiplayerMode() || !FloorWarp::MayLead(player)) return;
    Log::Message("Hell Hole entered!");
    HoleObject->SetActive(true);
    // With two players on one device the partner could enter as well and start a second grab and a
    // second load, so the handler takes itself off before the first one.
    if (GameManager::IsLocalCoop())
        specRigidbody()->OnEnterTrigger.Remove<&HellDragZoneController::ProcessTriggerEntered>(this);
    GrabPlayer(player);
    StartRoutine(LerpHoleSize(0, 0.15f, 0.3f, player));
}

void HellDragZoneController::ProcessTriggerFrame(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    constexpr float kReach = 2.5f;
    // Contacts go on arriving while a body is in the trigger. The flag falls with the first grab,
    // so later contacts, the partner's too, do nothing.
    if (GameNetPortal::IsMultiplayerMode() || !m_holeIsActive) return;
    auto* player = body->GetComponent<PlayerController>();
    if (!FloorWarp::MayLead(player) ||
        Vector2::Distance(player->CenterPosition(), XY(HoleObject->transform()->Position())) >= kReach)
        return;
    GrabPlayer(player);
    m_holeIsActive = false;
}

Routine HellDragZoneController::LerpHoleSize(float startSize, float endSize, float duration,
                                             Ref<PlayerController> targetPlayer) {
    // The hole follows the player's feet while it grows. From 0 to 0.15 in 0.3 seconds, it has a
    // size of 0.05 after 0.1 seconds. The loop ends early when the player is gone.
    for (float elapsed = 0; targetPlayer && elapsed < duration; co_await NextFrame()) {
        HoleObject->transform()->SetPosition(ToVector3ZisY(targetPlayer->sprite()->WorldBottomCenter()));
        elapsed += OrvikTime::DeltaTime();
        SetHoleSize(Mathf::Lerp(startSize, endSize, elapsed / duration));
    }
}

// --- Down ---

void HellDragZoneController::GrabPlayer(PlayerController* enteredPlayer) {
    // Nothing here releases this hold, since both ways out of HandleGrabbyGrab leave the floor.
    // The effect below may fail to appear; the grab goes on without it.
    HoldUntilNextFloor(*enteredPlayer);
    if (GameObject* drag = enteredPlayer->PlayEffectOnActor(HellDragVFX, {})) {
        auto* claw = drag->GetComponent<spkBaseSprite>();
        claw->UpdateZDepth();
        // The claw gets a height and depth of its own, so it is taken from its parent first. The
        // second UpdateZDepth makes the new HeightOffGround count.
        if (claw->attachParent) claw->attachParent->DetachRenderer(claw);
        claw->SetIsPerpendicular(false);
        claw->HeightOffGround = 1;
        claw->UpdateZDepth();
        drag->transform()->SetPosition(drag->transform()->Position() + Vector3(0.25f, 0));
        claw->SetUsesOverrideMaterial(true);
        drag->GetComponent<MeshRenderer>()->OwnMaterial()->shader = ShaderCache::Acquire("Orvik/Effects/StencilMasked");
    }
    StartRoutine(HandleGrabbyGrab(enteredPlayer));
}

Routine HellDragZoneController::HandleGrabbyGrab(Ref<PlayerController> grabbedPlayer) {
    SpeculativeRigidbody* body = grabbedPlayer->specRigidbody();
    // With a MaxVelocity of zero the cap pins the body, whatever else gives it speed. The player
    // vanishes after 0.2 seconds and the cap is lifted after 2.5. He may be gone after either
    // wait, so the reference is tested each time, but the floor is left even without him.
    body->Velocity = body->MaxVelocity = {};
    body->CapVelocity = true;
    co_await Seconds(0.2f);
    if (grabbedPlayer) grabbedPlayer->SetIsVisible(false);
    co_await Seconds(2.3f);
    if (grabbedPlayer) grabbedPlayer->specRigidbody()->CapVelocity = false;
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(0.5f);
    const GlobalDungeonDataValidTilesets below = RunFloor::Current().Next().tileset;
    // The choice is read only now, so the last one made before the fade counts. Both delays, 0.6
    // and 0.5 seconds, give the fade of half a second time to finish.
    if (m_cryoOption.IsChosen()) {
        Audio::Post("Stop_MUS_All", gameObject());
        LevelExit::SaveAndLeave(below, 0.6f);
    } else {
        GameManager::DoMidgameSave(below);
        Game().DelayedLoadNextLevel(0.5f);
    }
}

// --- The cryo button ---

void HellDragZoneController::AddCryoButton() {
    if (!CryoButtonPrefab) return;
    GameObject* object = GameObject::Instantiate(CryoButtonPrefab, transform());
    object->transform()->SetLocalPosition({-0.5625f, -0.875f, 0});
    // This follows the move, so that the body is set up at the place the button has now.
    if (auto* body = object->GetComponentInChildren<SpeculativeRigidbody>()) body->Reinitialize();
    auto* button = object->GetComponentInChildren<TalkDoerLite>();
    if (!button) return;
    if (RoomHandler* room = GetAbsoluteRoom(object->transform()->Position())) room->RegisterInteractable(button);
    button->OnGenericFSMActionA.Add<&HellDragZoneController::SwitchToCryoElevator>(this);
    button->OnGenericFSMActionB.Add<&HellDragZoneController::RescindCryoElevator>(this);
    m_cryoOption.Connect(*button);
    m_cryoOption.Show(false, true);
    // If there is no such child, cryoAnimator stays null and is handed to Choose like that.
    if (const Transform* child = button->transform()->Find(cryoAnimatorName))
        cryoAnimator = child->GetComponent<spkSpriteAnimator>();
}

// The button's two events lead here. The choice is only noted in m_cryoOption; HandleGrabbyGrab
// acts on it later.
void HellDragZoneController::SwitchToCryoElevator() { m_cryoOption.Choose(true, cryoAnimator, cryoArriveAnimation); }
void HellDragZoneController::RescindCryoElevator() { m_cryoOption.Choose(false, cryoAnimator, cyroDepartAnimation); }
