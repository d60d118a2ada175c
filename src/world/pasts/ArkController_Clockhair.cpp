/*
 * Brings the clock in, lets whoever opened the chest steer it, and finds out whom or what he
 * shoots. HandleClockhair runs the phases in order: FlyIn, then Aim, then Fire if a shot was
 * fired. Each frame of Aim moves the clock, looks for a target under it and charges the shot, with
 * Aiming carrying the result from step to step. In a session the peer without the controls runs
 * the same loop with a null input and takes the clock's position from the other's messages. Both
 * phases end early once somebody is left alone, and Aim also when the other peer has decided.
 */
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/SettingData.h"
#include "input/SettingService.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/pasts/ArkController.h"
#include "world/pasts/ClockhairController.h"
#include "world/pasts/ClockhairShot.h"
#include "world/pasts/PastStage.h"

// The clock flies in, and whoever opened the chest steers it onto somebody and holds fire.

static constexpr const char* kReason = "ark";
// The charge has to rise above this before the shot goes off.
static constexpr float kHoldDuration = 4;

static GameManager& Game() { return *GameManager::Instance(); }

// Sent by Aim but not by FlyIn. A position that arrives where there is no clock is dropped.
static const WorldEvent<Vector3> s_clockhair("SyncClockHairPosition", EventPath::ToOthers, [](Vector3 position) {
    if (auto* clockhair = FindFirst<ClockhairController>(true)) clockhair->transform()->SetPosition(position);
});

// Lives in HandleClockhair for one round of aiming. shotPlayer holds the player looked at last,
// even after a miss or over the crack, so it means something only with isHit set and isOnHell
// clear.
struct ArkController::Aiming {
    Ref<PlayerController> shotPlayer;
    bool isOnHell = false;
    bool isHit = false;
    float charge = 0;
    bool isSounding = false;
    bool hasFired = false;
    float waited = 0;  // seconds without holding fire

    void HelpWhoWaits(const PlayerController& player);
};

namespace {
// Whose controls can't aim gets the fire stick for the time being.
class BorrowedFireStick {
public:
    BorrowedFireStick() {
        SettingData* settings = SettingService::Instnace()->SettingData();
        // Borrows nothing if either mode is already on. The setting was therefore false whenever
        // it is borrowed, and giving it back can simply write false.
        if (!settings || settings->IsManualFire || settings->IsPushAutoAim) return;
        settings->IsPushAutoAim = true;
        m_isBorrowed = true;
        Apply();
    }
    // A copy would give the stick back a second time, or while the first is still in use.
    BorrowedFireStick(const BorrowedFireStick&) = delete;
    // However the scene ends.
    ~BorrowedFireStick() {
        if (!m_isBorrowed) return;
        SettingService::Instnace()->SettingData()->IsPushAutoAim = false;
        Apply();
    }
    // The orderly way back, which takes two frames and so can't be done in the destructor. The
    // flag is cleared before the first wait, so the destructor does nothing afterwards, even if
    // the routine is dropped halfway.
    Routine GiveBack() {
        if (!std::exchange(m_isBorrowed, false)) co_return;
        SettingService::Instnace()->SettingData()->IsPushAutoAim = false;
        Apply();
        co_await NextFrame();
        if (InputManagerEx* controls = InputManagerEx::Instance()) controls->ForceOpenFireStick();
        co_await NextFrame();
        Apply();
    }

private:
    static void Apply() {
        if (InputManagerEx* controls = InputManagerEx::Instance()) controls->ApplyFireSetting(true);
    }
    bool m_isBorrowed = false;
};
}  // namespace

Routine ArkController::HandleClockhair(Ref<PlayerController> interactor) {
    cachedInteractor = interactor;
    InputManagerEx::AniHideTouchControl({InputManagerEx::ButtonTarget::RightBumper},
                                        {InputManagerEx::AnalogTarget::RightStick4});
    Ref<ClockhairController> clockhair = ClockhairShot::MakeClock(interactor->CenterPosition() + Vector2(-20, 5));

    OrvikInput* input = OrvikInput::GetInstanceForPlayer(interactor->PlayerIDX);
    // The peer whose partner opened the chest only watches. A null input means just that in all
    // that follows: no steering, no charging and no hints.
    if (GameNetPortal::IsMultiplayerMode() && interactor != OwnPlayer()) {
        Log::Message("不是我开的Ark箱子  停止交互");
        input = nullptr;
    }
    Log::Message("Ark=> 进入阶段1");
    co_await FlyIn(interactor, clockhair, input);
    // FlyIn may have returned because the interactor is gone, and Aim would use him at once.
    if (stopCoopPast) co_return;

    BorrowedFireStick stick;
    Log::Message("Ark=> 进入阶段2");
    Aiming aiming;
    co_await Aim(interactor, clockhair, input, aiming);
    // Given back before the shot, so that Fire runs with the player's own setting.
    co_await stick.GiveBack();
    // Aim came back without a shot: somebody was left alone or the other peer has decided. The
    // clock may be gone by then, hence the check.
    if (!aiming.hasFired) {
        if (clockhair) ClockhairShot::ShowCharge(*clockhair, 0);
        co_return;
    }
    co_await Fire(interactor, clockhair, aiming.shotPlayer, aiming.isOnHell);
}

// The other one has gone, and with him the reason for all this.
bool ArkController::IsLeftAlone(const PlayerController* interactor) {
    // Sets stopCoopPast as well as reading it, and doesn't clear it: once left alone, each later
    // call says so too. Outside a session only a missing interactor counts.
    const bool isDeserted =
        GameNetPortal::IsMultiplayerMode() && RelayService::Instnace()->GetCurrentRoomPlayerCount() <= 1;
    if (!interactor || isDeserted) stopCoopPast = true;
    return stopCoopPast;
}

// Around the world's origin, so that it comes in a faint bow.
static Vector2 Swing(Vector2 from, Vector2 to, float part) {
    // Angle and length are blended separately. Halfway from (10, 0) to (0, 20) lies at 45 degrees
    // and length 15, about (10.6, 10.6), where a straight line would pass through (5, 10).
    const float angle = Mathf::LerpAngle(ToAngle(from), ToAngle(to), part);
    return OrvikMathCollege::DegreesToVector(angle, Mathf::Lerp(from.Magnitude(), to.Magnitude(), part));
}

Routine ArkController::FlyIn(Ref<PlayerController> interactor, Ref<ClockhairController> clockhair, OrvikInput* input) {
    constexpr float kStandingFrame = 0.05f;
    const Vector2 center = interactor->CenterPosition();
    // Without input this stays where the interactor stood at the beginning.
    Vector3 target(center.x, center.y);
    const Vector3 start = clockhair->transform()->Position();
    const float duration = clockhair->ClockhairInDuration;
    for (float elapsed = 0; elapsed < duration;) {
        UpdateCameraPositionDuringClockhair(interactor->CenterPosition());
        // While the game's clock stands still, each frame counts as 0.05 seconds, or the flight
        // would never end. One second of flight then takes 20 frames.
        if (GameManager::INVARIANT_DELTA_TIME == 0) elapsed += kStandingFrame;
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        const float part = elapsed / duration;
        // The stick moves the goal and not the clock, which keeps swinging towards wherever the
        // goal is now.
        if (input) target = ClockhairShot::Steer(*input, XY(target));
        const Vector2 place = Swing(XY(start), XY(target), Mathf::SmoothStep(0, 1, part));
        clockhair->transform()->SetPosition({place.x, place.y});
        // The clock stays unseen for the first half of the flight; its hands follow after three
        // quarters.
        if (part > 0.5f) clockhair->GetComponent<Renderer>()->SetEnabled(true);
        if (part > 0.75f) {
            ClockhairShot::ShowHands(*clockhair, true);
            Hud::CursorOverride.SetOverride(kReason, true);
        }
        clockhair->sprite()->UpdateZDepth();
        PointGunAtClockhair(interactor, place);
        co_await NextFrame();
        // Asked right after the wait, because the interactor may vanish during it and the next
        // round uses him without a check.
        if (IsLeftAlone(interactor)) co_return;
    }
}

Routine ArkController::Aim(Ref<PlayerController> interactor, Ref<ClockhairController> clockhair, OrvikInput* input,
                           Aiming& aiming) {
    clockhair->SetMotionType(1);
    while (true) {
        UpdateCameraPositionDuringClockhair(interactor->CenterPosition());
        if (input) {
            const Vector3 place = ClockhairShot::Steer(*input, XY(clockhair->transform()->Position()));
            clockhair->transform()->SetPosition({place.x, place.y});
            // Told each frame, so that the watching peer looks for targets under the same place.
            s_clockhair.Tell(clockhair->transform()->Position());
        }
        clockhair->sprite()->UpdateZDepth();
        // The order counts: Charge needs this frame's target, and it replaces the motion type set
        // here as long as there is any charge.
        FindTarget(*clockhair, aiming);
        // Minus 10 is also where the ramp in Charge begins, so the motion doesn't jump when fire
        // is pressed.
        clockhair->SetMotionType(aiming.isHit ? -10.0f : 1);
        Charge(input, *clockhair, aiming);
        // Leaves before the next wait, so the target is the one under the clock at the moment of
        // the shot.
        if (aiming.hasFired) co_return;
        if (input) aiming.HelpWhoWaits(*interactor);
        PointGunAtClockhair(interactor, XY(clockhair->transform()->Position()));
        co_await NextFrame();
        if (IsLeftAlone(interactor) || (GameNetPortal::IsMultiplayerMode() && stopHandleClockhair)) co_return;
    }
}

// --- What is under the clock ---

void ArkController::FindTarget(const ClockhairController& clockhair, Aiming& aiming) const {
    const Vector2 place = XY(clockhair.transform()->Position());
    // The primary player goes first, so he is the one hit when both are within reach. The crack
    // comes last and counts only if no player is hit.
    aiming.shotPlayer = Game().PrimaryPlayer();
    aiming.isHit = CheckPlayerTarget(aiming.shotPlayer, place);
    if (!aiming.isHit && Game().Is2PlayerMode()) {
        aiming.shotPlayer = Game().SecondaryPlayer();
        aiming.isHit = CheckPlayerTarget(aiming.shotPlayer, place);
    }
    // The same condition makes the crack visible in SetUp, so a hidden crack can't be hit.
    aiming.isOnHell = !aiming.isHit && GameStatsManager::Instance()->AllCorePastsBeaten() && CheckHellTarget(place);
    aiming.isHit |= aiming.isOnHell;
}

static bool IsClose(Vector2 target, Vector2 aim) {
    // Other peers get a slightly wider reach than players at one machine.
    return Vector2::Distance(target, aim) < (GameNetPortal::IsMultiplayerMode() ? 2.5f : 2.125f);
}

bool ArkController::CheckPlayerTarget(const PlayerController* player, Vector2 clockhair) const {
    if (!player) return false;
    const Vector2 center = player->CenterPosition();
    // In a session, somebody left of the chest is aimed at from his right, so the offset is
    // mirrored. A clock at (10, 5) then tests the point (10.375, 5.25), and otherwise (9.625,
    // 5.25).
    const bool isFromRight = GameNetPortal::IsMultiplayerMode() && center.x < ChestCenter().x;
    return IsClose(center, clockhair + Vector2(isFromRight ? 0.375f : -0.375f, 0.25f));
}

bool ArkController::CheckHellTarget(Vector2 clockhair) const {
    return HellCrackSprite && IsClose(HellCrackSprite->WorldCenter(), clockhair + Vector2(-0.375f, 0.25f));
}

// --- Holding fire charges it ---

void ArkController::Charge(OrvikInput* input, ClockhairController& clockhair, Aiming& aiming) {
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    const bool isHolding =
        aiming.isHit && actions && (actions->ShootAction.IsPressed() || actions->InteractAction.IsPressed());
    // The sound is posted only when holding begins or ends, not on each frame in between.
    if (aiming.isSounding != isHolding) {
        aiming.isSounding = isHolding;
        Audio::Post(isHolding ? "Play_OBJ_pastkiller_charge_01" : "Stop_OBJ_pastkiller_charge_01", gameObject());
    }
    const float frame = OrvikTime::DeltaTime();
    aiming.charge = isHolding ? aiming.charge + frame : std::max(0.0f, aiming.charge - 3 * frame);
    // A full charge waits while the game is paused, and the target must still be under the clock.
    if (aiming.isHit && input && aiming.charge > kHoldDuration && !Game().IsPaused()) {
        OrvikInput::DoSustainedScreenShakeVibration(0);
        OrvikInput::DoVibrationForAllPlayers(Vibration::Time::Normal, Vibration::Strength::Hard);
        aiming.hasFired = true;
        return;
    }

    ClockhairShot::ShowCharge(clockhair, aiming.charge / kHoldDuration);
    if (aiming.charge <= 0) {
        OrvikInput::DoSustainedScreenShakeVibration(0);
        return;
    }
    // The cap of 4.25 lies above the 4 that must be exceeded, so capping can't keep the shot from
    // going off.
    aiming.charge = std::min(kHoldDuration + 0.25f, aiming.charge + frame);
    const float part = aiming.charge / kHoldDuration;
    // Shaking begins at a charge of 1. At 2.5 this is 0.25, which moves the clock by up to 0.075
    // units; at 4 it is 0.5, for up to 0.15.
    const float shake = Mathf::Lerp(0, 0.5f, (aiming.charge - 1) / (kHoldDuration - 1));
    OrvikInput::DoSustainedScreenShakeVibration(part * 0.8f);
    const Vector2 place = XY(clockhair.transform()->Position()) + Random::InsideUnitCircle() * (0.3f * shake);
    // The next frame steers on from this shaken place.
    clockhair.transform()->SetPosition({place.x, place.y});
    // Half charged, the motion type is -10 - 2390 / 2 = -1205.
    clockhair.SetMotionType(Mathf::Lerp(-10, -2400, part));
}

// Nothing else says what the clock is for.
void ArkController::Aiming::HelpWhoWaits(const PlayerController& player) {
    constexpr float kPatience = 8, kReading = 6;
    waited = charge > 0 ? 0 : waited + OrvikTime::DeltaTime();
    if (waited <= kPatience) return;
    // Below zero, so the six seconds for reading don't count as waiting: the next hint needs
    // another 14 seconds without any charge.
    waited = -kReading;
    PastStage::Say(player.transform(), {0.75f, 1.5f}, "#ARK_HOLD_FIRE", kReading, player.characterAudioSpeechTag, true);
}

// --- The camera ---

void ArkController::UpdateCameraPositionDuringClockhair(Vector2 target) const {
    constexpr float kFar = 8, kTooFar = 10;
    // If the target strays more than 8 units from the chest, the camera turns to the chest
    // instead.
    if (Vector2::Distance(target, ChestCenter()) > kFar) target = ChestCenter();
    CameraController* camera = Game().MainCameraController();
    Vector2 current = XY(camera->OverridePosition);
    // An override more than 10 units off is no use as a starting point, so the movement begins
    // where the camera really is.
    if (Vector2::Distance(current, target) > kTooFar) current = XY(camera->transform()->Position());
    // One unit per second at most, so the view drifts and doesn't jump.
    const Vector2 next = Vector2::MoveTowards(current, target, OrvikTime::DeltaTime());
    camera->OverridePosition = {next.x, next.y};
}

// --- The gun in his hands ---

void ArkController::PointGunAtClockhair(PlayerController* interactor, Vector2 clockhair) {
    constexpr float kNear = 4, kFar = 9, kStep = 3;
    if (!interactor || !m_heldPastGun) return;
    Vector2 way = clockhair - interactor->CenterPosition();
    // This is the squared distance, and so are the limits: 4 stands for 2 units and 9 for 3.
    const float distance = way.SqrMagnitude();
    // Pointing at close range starts below 2 units and ends only beyond 3, so a clock hovering at
    // the border doesn't switch it back and forth.
    m_isLocalPointing = m_isLocalPointing ? distance <= kFar : distance < kNear;
    if (m_isLocalPointing) {
        const Vector2 right(1, 0);
        // Close to the body the direction would spin wildly, so it is blended towards the right.
        // At a squared distance of 1 only 0.2 of the real direction counts, at 0.2 or less none,
        // and from 4.2 on all of it.
        way = right + (way - right) * Mathf::Clamp01(distance * 0.25f - 0.05f);
    }
    // Turns in steps of 3 degrees, rounded down: 47 becomes 45.
    const float angle = std::floor(ToAngle(way) / kStep) * kStep;
    interactor->GunPivot()->SetRotation(Quaternion::AroundZ(angle));
    interactor->ForceIdleFacePoint(way, false);
    HandleHeldGunSpriteFlip(interactor->SpriteFlipped());
}

void ArkController::HandleHeldGunSpriteFlip(bool isFlipped) const {
    auto* sprite = m_heldPastGun->GetComponent<spkSprite>();
    if (sprite->FlipY() != isFlipped) sprite->SetFlipY(isFlipped);
    // Shifts the gun so that its hand lies on the parent's origin. A hand at (0.5, 0.25) puts the
    // gun at (-0.5, -0.25), and at (-0.5, 0.25) when flipped, since the picture is then mirrored
    // but the child isn't.
    Vector3 place = -m_heldPastGun->Find("PrimaryHand")->LocalPosition();
    if (isFlipped) place.y = -place.y;
    m_heldPastGun->SetLocalPosition(OrvikUtility::QuantizeVector(place));
    sprite->ForceRotationRebuild();
    sprite->UpdateZDepth();
}
