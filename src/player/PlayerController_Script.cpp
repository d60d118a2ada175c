/*
 * Moves, turns and animates the player without his own input, and limits where he may walk. There
 * are two kinds of walk: HandleForcedMove feeds forcedInput and leaves the moving to the usual
 * code, while HandleForceWalkInDirectionWhilePaused shifts the transform itself because time
 * stands still. Both run as routines over many frames and hold flags that they clear at their end.
 * The movement restrictors keep local players within the camera's view, and the vibration calls go
 * to the pad of a player who sits at this machine.
 */
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/carts/MineCartController.h"

// --- Walking by itself ---

void PlayerController::ForceMoveToPoint(Vector2 targetPosition, float initialDelay, float maximumTime) {
    // Both axis flags are false, so the whole offset to the point counts. The routine is not kept
    // in forceMove, so a later directed walk does not stop it.
    StartRoutine(m_own->scenes.HandleForcedMove(targetPosition, false, false, initialDelay, maximumTime, {}));
}

void PlayerController::ForceMoveInDirectionUntilThreshold(
    Vector2 direction, float axialThreshold, float initialDelay, float maximumTime,
    const std::vector<SpeculativeRigidbody*>& passThroughRigidbodies) {
    // Replaces only the coordinates along which the direction points. From (12, 7) with direction
    // (1, 0) and threshold 30 the target is (30, 7).
    bool isAlongX = !Mathf::Approximately(direction.x, 0), isAlongY = !Mathf::Approximately(direction.y, 0);
    Vector2 target = CenterPosition();
    if (isAlongX) target.x = axialThreshold;
    if (isAlongY) target.y = axialThreshold;
    // The earlier walk must end first, or both would write forcedInput. Its Passage gives the
    // collisions back as it goes.
    StopRoutine(m_own->scenes.forceMove);
    m_own->scenes.forceMove =
        StartRoutine(m_own->scenes.HandleForcedMove(target, isAlongX, isAlongY, initialDelay, maximumTime,
                                                    {passThroughRigidbodies.begin(), passThroughRigidbodies.end()}));
}

// Real time goes on while the game stands still.
static float StepOfMove() {
    // Capped at a tenth of a second, so that one long frame cannot use up much of the allowed
    // time.
    return Mathf::Clamp(Time::TimeScale() == 0 ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime(), 0.0f,
                        0.1f);
}

namespace {
// Also a walk that another one cuts short leaves things solid behind it.
class Passage {
public:
    // The exceptions last as long as this object. Barriers that no longer exist are skipped here
    // and again at the end, since they may vanish during the walk.
    Passage(SpeculativeRigidbody* body, const std::vector<Ref<SpeculativeRigidbody>>& barriers)
        : m_body(body), m_barriers(barriers) {
        for (SpeculativeRigidbody* barrier : m_barriers)
            if (barrier) m_body->RegisterSpecificCollisionException(barrier);
    }
    ~Passage() {
        // The body may be gone before the walk is over; then there is nothing to give back.
        if (!m_body) return;
        for (SpeculativeRigidbody* barrier : m_barriers)
            if (barrier) m_body->DeregisterSpecificCollisionException(barrier);
        // Where he was held up he can still leave them.
        if (PhysicsEngine::HasInstance())
            PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(m_body);
    }
    // A copy would take the exceptions back while the first object still relies on them.
    Passage(const Passage&) = delete;
    Passage& operator=(const Passage&) = delete;

private:
    Ref<SpeculativeRigidbody> m_body;
    std::vector<Ref<SpeculativeRigidbody>> m_barriers;
};
}  // namespace

Routine PlayerScenes::HandleForcedMove(Vector2 targetPoint, bool axialX, bool axialY, float initialDelay,
                                       float maximumTime,
                                       std::vector<Ref<SpeculativeRigidbody>> passThroughRigidbodies) {
    // Set before the delay, so the player stands still with empty input until the walk begins. A
    // walk that is stopped halfway does not reach the lines that clear this.
    m_player->usingForcedInput = true;
    m_player->forcedInput = {};
    for (; initialDelay > 0; co_await NextFrame()) initialDelay -= GameManager::INVARIANT_DELTA_TIME;
    // Created after the delay, so the barriers stay solid while he waits.
    const Passage passage(specRigidbody(), passThroughRigidbodies);

    // Only the axes count along which it walks.
    auto way = [&](Vector2 from) {
        Vector2 offset = targetPoint - from;
        // Equal flags, both true or both false, mean the full offset. Otherwise the other axis is
        // set to zero, and drifting along it changes nothing.
        return axialX == axialY ? offset : axialX ? Vector2(offset.x, 0) : Vector2(0, offset.y);
    };
    const Vector2 wholeWay = way(m_player->CenterPosition());
    // Other code can end the walk by clearing usingForcedInput; an obstacle ends it through the
    // time limit.
    for (float elapsed = 0; m_player->usingForcedInput && elapsed <= maximumTime; co_await NextFrame()) {
        Vector2 rest = way(m_player->CenterPosition());
        // A negative product means that he has passed the target. With a whole way of (10, 0) and
        // the player 0.3 too far, the rest is (-0.3, 0) and the product -3. He need not hit the
        // point exactly, which full steps would rarely do.
        if (Vector2::Dot(wholeWay, rest) < 0) break;
        m_player->forcedInput = rest.Normalized();
        elapsed += StepOfMove();
    }
    m_player->usingForcedInput = false;
    m_player->forcedInput = {};
}

void PlayerController::ForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue) {
    StartRoutine(m_own->scenes.HandleForceWalkInDirectionWhilePaused(direction, thresholdValue));
}

// Positions grow toward north and east, hence the turned comparison for south and west. Directions
// other than these four give false, so the walk ends before its first step.
static bool IsShortOf(float threshold, Vector2 position, DungeonDataDirection direction) {
    switch (direction) {
        case DungeonDataDirection::NORTH: return position.y < threshold;
        case DungeonDataDirection::EAST: return position.x < threshold;
        case DungeonDataDirection::SOUTH: return position.y > threshold;
        case DungeonDataDirection::WEST: return position.x > threshold;
        default: return false;
    }
}

Routine PlayerScenes::HandleForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue) {
    m_player->ForceStopBrindlecrest();
    m_own.items.PutFindAway();
    const Vector2 way = DungeonData::GetIntVector2FromDirection(direction).ToVector2();
    const Vector2 velocity = way.Normalized() * m_player->stats->MovementSpeed();
    const float gunAngle = direction == DungeonDataDirection::WEST ? 179.9f : ToAngle(way);
    // Held for the whole walk and released below, as with a queued animation.
    m_player->m_handlingQueuedAnimation = true;
    knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(0.25f);
    // Also ends when time starts to run again, even short of the threshold.
    while (Time::TimeScale() == 0 && IsShortOf(thresholdValue, m_player->CenterPosition(), direction)) {
        // Bounded like StepOfMove: at a speed of 7 one frame moves him 0.7 units at most, so he
        // cannot leap far beyond the threshold.
        Vector2 step = velocity * Mathf::Clamp(GameManager::INVARIANT_DELTA_TIME, 0.0f, 0.1f);
        transform()->SetPosition(transform()->Position() + Vector3(step));
        // The transform was moved directly, so the body has to be set up again at the new place on
        // each step.
        specRigidbody()->Reinitialize();
        PlayBaseAnimation(velocity, gunAngle);
        m_player->ForceStaticFaceDirection(velocity);
        co_await NextFrame();
    }
    m_player->ForceStopBrindlecrest();
    specRigidbody()->Velocity = {};
    m_player->m_handlingQueuedAnimation = false;
    PlayerController* own = OwnPlayer();
    // When a remote player has made the walk, the player at this machine is brought to where it
    // ended.
    if (GameNetPortal::IsMultiplayerMode() && m_player->IsRemotePlayer() && own)
        own->WarpToPoint(transform()->Position());
}

// Moved on by hand, since time may stand still.
void PlayerScenes::PlayBaseAnimation(Vector2 velocity, float gunAngle) {
    std::string name = m_player->GetBaseAnimationName(velocity, gunAngle);
    // Starting the clip on each frame would hold it at its beginning.
    if (!spriteAnimator()->IsPlaying(name)) spriteAnimator()->Play(name);
    spriteAnimator()->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME);
}

// --- Looking somewhere ---

void PlayerController::ForceStaticFaceDirection(Vector2 direction) {
    // Puts the aim point five units ahead, whatever the length of the direction. From (10, 4) with
    // direction (0, 2) it becomes (10, 9).
    constexpr float kDistance = 5;
    m_own->commands.lastNonzeroCommandedDirection = direction;
    unadjustedAimPoint = CenterPosition() + direction.Normalized() * kDistance;
}

void PlayerController::ForceIdleFacePoint(Vector2 direction, bool quadrantize) {
    // Quadrantized, the angle is a multiple of 90: quadrant 1 gives 90 and quadrant 2 gives 180.
    // The body's animation uses this angle, while the aim point and the gun follow the exact
    // direction.
    float angle =
        quadrantize ? 90 * static_cast<float>(OrvikMathCollege::VectorToQuadrant(direction)) : ToAngle(direction);
    m_own->scenes.PlayBaseAnimation({}, angle);
    m_currentGunAngle = angle;
    ForceStaticFaceDirection(direction);
    if (Gun* gun = CurrentGun()) gun->HandleAimRotation(CenterPosition() + direction);
}

void PlayerController::QueueSpecificAnimation(const std::string& animationName) {
    // Stays set until QueuedAnimationComplete clears it, so the clip has to be one that comes to
    // an end.
    m_handlingQueuedAnimation = true;
    spriteAnimator()->AnimationCompleted.Add<&PlayerController::QueuedAnimationComplete>(this);
    spriteAnimator()->Play(animationName);
}

void PlayerController::QueuedAnimationComplete(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    // Removes itself, so that later clips do not call it. It does not check which clip has
    // finished.
    animator->AnimationCompleted.Remove<&PlayerController::QueuedAnimationComplete>(this);
    m_handlingQueuedAnimation = false;
}

void PlayerController::SetOverridePlayerSwitchState(const std::string& value) {
    m_own->scenes.overridePlayerSwitchState = value;
    // An empty value goes back to the switch named after the character.
    Audio::SetSwitch("CHR_Player", value.empty() ? ToText(characterIdentity) : value, gameObject());
}

// --- Staying in view ---

void PlayerController::ReinitializeMovementRestrictors() {
    auto& restrictor = specRigidbody()->MovementRestrictor;
    // Emptied first, so that repeated calls do not add the same restrictor twice. Restrictors
    // added from elsewhere are dropped with it.
    restrictor = {};
    restrictor.Add<&PlayerController::RollPitMovementRestrictor>(this);
    if (GameManager::IsLocalCoop()) restrictor.Add<&PlayerController::CameraBoundsMovementRestrictor>(this);
}

void PlayerController::CameraBoundsMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                      IntVector2 pixelOffset, bool& validLocation) {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // A step that an earlier restrictor has refused stays refused.
    if (!validLocation || !camera) return;
    const IntVector2 step = pixelOffset - prevPixelOffset;
    const IntVector2 min = PhysicsEngine::UnitToPixel(camera->MinVisiblePoint());
    const IntVector2 max = PhysicsEngine::UnitToPixel(camera->MaxVisiblePoint());
    const PixelCollider* feet = body->PixelColliders[0];
    // The second collider, where there is one, reaches higher than the feet and is used for the
    // upper edge alone.
    const PixelCollider* head = body->PixelColliders[body->PixelColliders.size() > 1 ? 1 : 0];
    // Each edge counts only for steps toward it, so a player already outside can walk back in.
    // With the left edge at pixel 100 and the feet beginning at 102, an offset of -3 gives 99 and
    // is refused; from 98 a step to the right is allowed.
    validLocation = !(
        (step.x < 0 && feet->MinX() + pixelOffset.x < min.x) || (step.x > 0 && feet->MaxX() + pixelOffset.x > max.x) ||
        (step.y < 0 && feet->MinY() + pixelOffset.y < min.y) || (step.y > 0 && head->MaxY() + pixelOffset.y > max.y));
    if (validLocation) return;
    // A cart that would carry its rider out of view loses him instead.
    const Ref<MineCartController>* cart = StaticReferenceManager::ActiveMineCarts.Find(this);
    if (cart && *cart) (*cart)->EvacuateSpecificPlayer(this);
}

// --- The pad ---

OrvikInput* PlayerCommands::OwnInput() const {
    // Null for a remote player, so each vibration call below does nothing for him.
    return m_player->IsRemotePlayer() ? nullptr : OrvikInput::GetInstanceForPlayer(m_player->PlayerIDX);
}

void PlayerController::DoVibration(Vibration::Time time, Vibration::Strength strength) {
    if (OrvikInput* input = m_own->commands.OwnInput()) input->DoVibration(time, strength);
}

void PlayerController::DoVibration(float time, Vibration::Strength strength) {
    if (OrvikInput* input = m_own->commands.OwnInput()) input->DoVibration(time, strength);
}

// Drives the two motors separately, which is why the strengths are converted here and not passed
// on as they are.
void PlayerController::DoVibration(Vibration::Time time, Vibration::Strength largeMotor,
                                   Vibration::Strength smallMotor) {
    if (OrvikInput* input = m_own->commands.OwnInput())
        input->DoVibration(time, Vibration::ConvertStrength(largeMotor), Vibration::ConvertStrength(smallMotor));
}

void PlayerController::DoSustainedVibration(Vibration::Strength strength) {
    if (OrvikInput* input = m_own->commands.OwnInput()) input->DoSustainedVibration(strength);
}

void PlayerController::DoSustainedVibration(Vibration::Strength largeMotor, Vibration::Strength smallMotor) {
    if (OrvikInput* input = m_own->commands.OwnInput())
        input->DoSustainedVibration(Vibration::ConvertStrength(largeMotor), Vibration::ConvertStrength(smallMotor));
}

void PlayerController::DoScreenShakeVibration(float time, float magnitude) {
    if (OrvikInput* input = m_own->commands.OwnInput()) input->DoScreenShakeVibration(time, magnitude);
}

// --- What others ask ---

const std::string& PlayerController::OverridePlayerSwitchState() const {
    return m_own->scenes.overridePlayerSwitchState;
}
