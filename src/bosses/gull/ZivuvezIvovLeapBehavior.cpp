/*
 * Carries the bird through a leap: it jumps, moves unseen towards its target, lets its shadow
 * announce the fall, lands, and gloats if it has hit. ContinuousUpdate decides when one state
 * gives way to the next, and the UseSkill steps do the work and are told to the other peer. Events
 * in the jump and landing animations bring in the shadow and set off the impact. The goal follows
 * the target or OverridePosition, and FindPlaceForBox moves it off walls so that the bird's body
 * fits. Leap() must come before ContinuousUpdate, as it fetches the animators.
 */
#include "bosses/gull/ZivuvezIvovLeapBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"

CLASS(ZivuvezIvovLeapBehavior, BasicAttackBehavior, AirSpeed, MinAirtime, DamageRadius, Damage, Force, HitScreenShake,
      MissScreenShake, ImpactDustUp, ImpactWaves, ImpactWavesHealth, SmugTime, ShouldSmug, SpeedMultiplier);

void ZivuvezIvovLeapBehavior::Start() {
    BasicAttackBehavior::Start();
    m_aiActor->specRigidbody()->OnRigidbodyCollision.Add<&ZivuvezIvovLeapBehavior::HandleMajorBreakableDestruction>(
        this);
}

// What it lands on gives way.
void ZivuvezIvovLeapBehavior::HandleMajorBreakableDestruction(CollisionData* collision) {
    // Only a body that the bird already overlaps counts, so bumping into a prop leaves it whole.
    if (!collision->Overlap || !collision->OtherRigidbody) return;
    if (auto* prop = collision->OtherRigidbody->gameObject()->GetComponentInParent<MajorBreakable>()) prop->Break({});
}

BehaviorResult ZivuvezIvovLeapBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    return Leap();
}

// Also called directly by the attacks that choose their own place, which skips the checks in
// Update. Even with OverridePosition set it needs a target, and gives Continue without one.
BehaviorResult ZivuvezIvovLeapBehavior::Leap() {
    UseSkill9();
    if (!m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
    UseSkill();
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult ZivuvezIvovLeapBehavior::ContinuousUpdate() {
    // Serves both the airtime and the gloating, each of which sets it anew at its start.
    m_timer -= m_deltaTime * SpeedMultiplier;
    switch (m_state) {
        case LeapState::Jump:
            if (!m_animator->IsPlaying("jump")) UseSkill2();
            break;
        case LeapState::TrackFromAbove: {
            UpdateTargetPosition();
            // Falls from 1 at the start to 0 at the goal: with 0.5 left of 2 seconds it is 0.25,
            // so three quarters of the way are done. The goal is found anew at each update, so the
            // path bends after a moving target. An airtime of zero puts the bird at the goal
            // without a division.
            const float part = m_totalAirTime > 0 ? Mathf::Clamp01(m_timer / m_totalAirTime) : 0;
            m_aiActor->transform()->SetPosition(m_targetLandPosition + (m_startPosition - m_targetLandPosition) * part);
            if (m_timer > 0) break;
            // From here on the goal stays fixed. The target has the time of the shadow's animation
            // to get away.
            m_state = LeapState::ShadowFall;
            UseSkill3();
            break;
        }
        case LeapState::ShadowFall:
            // Without a shadow animator there is nothing to wait for, and the fall begins at the
            // next update.
            if (m_shadowAnimator && m_shadowAnimator->IsPlaying("shadow_out")) break;
            m_state = LeapState::Fall;
            UseSkill4();
            break;
        case LeapState::Fall:
            if (m_animator->IsPlaying("land")) break;
            m_state = LeapState::Smug;
            UseSkill5();
            break;
        case LeapState::Smug:
            // A miss leaves ShouldSmug unset, so the leap ends without a pause. The flag is
            // cleared afterwards, and the next leap has to earn it with a hit of its own.
            if (m_timer > 0 && ShouldSmug) break;
            ShouldSmug = false;
            return ContinuousBehaviorResult::Finished;
    }
    return ContinuousBehaviorResult::Continue;
}

void ZivuvezIvovLeapBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    if (!m_aiActor->specRigidbody()->IsEnabled()) ToggleBody(true);  // it was brought down
    // UseSkill switched it off, and a leap broken off before UseSkill5 has not switched it on
    // again. A dead bird is left as it is.
    if (m_aiActor->healthHaver()->IsAlive()) m_aiAnimator->SetEnabled(true);
    m_updateEveryFrame = false;
    m_aiActor->spriteAnimator()->AnimationEventTriggered.Remove<&ZivuvezIvovLeapBehavior::HandleAnimationEvent>(this);
    UpdateCooldowns();
}

void ZivuvezIvovLeapBehavior::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    if (RepeatsHost()) return;  // who tells it of both
    const std::string& event = clip->GetFrame(frame).eventInfo;
    if (event == "start_shadow_animation") UseSkill11();
    if (event != "land_impact") return;
    UseSkill12();
    // The waves come with the impact, hit or miss, once the bird's share of health has dropped to
    // ImpactWavesHealth or below.
    if (!ImpactWaves.IsNull() && m_aiActor->healthHaver()->GetCurrentHealthPercentage() <= ImpactWavesHealth)
        RaiseWaves();
}

// A clip of 12 frames per second plays at 18 with a multiplier of 1.5. If the animator or the clip
// is missing nothing is played, and the states that wait for the clip simply move on.
void ZivuvezIvovLeapBehavior::PlayAtLeapSpeed(spkSpriteAnimator* animator, const std::string& name) const {
    spkSpriteAnimationClip* clip = animator ? animator->GetClipByName(name) : nullptr;
    if (clip) animator->Play(clip, 0, clip->fps * SpeedMultiplier);
}

// In the air only its shadow is there.
void ZivuvezIvovLeapBehavior::ToggleBody(bool isOnGround) const {
    m_aiActor->specRigidbody()->SetEnabled(isOnGround);
    m_aiActor->renderer()->SetEnabled(isOnGround);
    SpriteOutlineManager::ToggleOutlineRenderers(m_aiActor->sprite(), isOnGround);
}

// --- The steps ---

void ZivuvezIvovLeapBehavior::UseSkill9() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill9>();
    if (!m_animator) m_animator = m_aiActor->spriteAnimator();
    if (!m_shadowAnimator && m_aiActor->ShadowObject)
        m_shadowAnimator = m_aiActor->ShadowObject->GetComponent<spkSpriteAnimator>();
}

void ZivuvezIvovLeapBehavior::UseSkill() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill>();
    const Vector3 place = m_aiActor->transform()->Position();
    m_startPosition = place;
    m_aiActor->ClearPath();
    m_state = LeapState::Jump;
    // The jump and land clips are played directly on the sprite animator, so the AIAnimator stays
    // off until UseSkill5 needs it for the gloating.
    m_aiAnimator->SetEnabled(false);
    auto& events = m_animator->AnimationEventTriggered;
    // Removing first keeps the handler from being added twice when an earlier leap has left it in
    // place. Twice would mean double damage.
    events.Remove<&ZivuvezIvovLeapBehavior::HandleAnimationEvent>(this);
    events.Add<&ZivuvezIvovLeapBehavior::HandleAnimationEvent>(this);
    PlayAtLeapSpeed(m_animator, "jump");
    m_updateEveryFrame = true;
    // The way from the transform to the middle of the body. UpdateTargetPosition subtracts it, so
    // it has to be known before that call.
    m_offset = Vector3(m_aiActor->specRigidbody()->UnitCenter() - Vector2(place));
    UpdateTargetPosition();
}

void ZivuvezIvovLeapBehavior::UseSkill2() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill2>();
    UpdateTargetPosition();
    const float distance = (m_targetLandPosition - m_startPosition).Magnitude();
    // With a MinAirtime of 1, an AirSpeed of 10 and a multiplier of 1, a leap of 15 units takes
    // 1.5 seconds, and one of 5 units still takes the full second.
    m_timer = m_totalAirTime = std::max(MinAirtime / SpeedMultiplier, distance / AirSpeed);
    m_state = LeapState::TrackFromAbove;
    ToggleBody(false);
}

void ZivuvezIvovLeapBehavior::UseSkill3() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill3>();
    Audio::Post("Play_ANM_gull_descend_01", m_gameObject);
    PlayAtLeapSpeed(m_shadowAnimator, "shadow_out");
}

void ZivuvezIvovLeapBehavior::UseSkill4() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill4>();
    if (RepeatsHost()) m_targetLandPosition = m_aiActor->transform()->Position();  // the host has led it there
    m_aiActor->transform()->SetPosition(m_targetLandPosition);
    ToggleBody(true);
    // Comes after the move and after ToggleBody, so that the body takes up the landing place and
    // not the one it left.
    m_aiActor->specRigidbody()->Reinitialize();
    PlayAtLeapSpeed(m_animator, "land");
}

void ZivuvezIvovLeapBehavior::UseSkill5() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill5>();
    m_aiAnimator->SetEnabled(true);
    // ShouldSmug was settled by the impact during the landing clip. Without it the timer isn't
    // needed, as the last state doesn't wait.
    if (!ShouldSmug) return;
    m_aiAnimator->PlayForDuration("smug", SmugTime, true);
    m_timer = SmugTime;
}

void ZivuvezIvovLeapBehavior::UseSkill11() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill11>();
    if (m_shadowAnimator) m_shadowAnimator->Play("shadow_in");
}

void ZivuvezIvovLeapBehavior::UseSkill12() {
    TellPeer<&ZivuvezIvovLeapBehavior::UseSkill12>();
    ShowDust();
    // Settled before the shake, which differs between a hit and a miss.
    const bool hasHit = HitTarget();
    GameManager::Instance()->MainCameraController()->DoScreenShake(hasHit ? HitScreenShake : MissScreenShake,
                                                                   m_aiActor->specRigidbody()->UnitCenter());
}

void ZivuvezIvovLeapBehavior::RaiseWaves() {
    TellPeer<&ZivuvezIvovLeapBehavior::RaiseWaves>();
    SpawnManager::SpawnBulletScript(m_aiActor, ImpactWaves, m_aiActor->specRigidbody()->UnitCenter());
}

void ZivuvezIvovLeapBehavior::ShowDust() const {
    if (!ImpactDustUp) return;
    const GameObject* dust = SpawnManager::SpawnVFX(ImpactDustUp, m_targetLandPosition + m_offset);
    auto* dustSprite = dust ? dust->GetComponent<spkBaseSprite>() : nullptr;
    auto* shadow = m_aiActor->ShadowObject ? m_aiActor->ShadowObject->GetComponent<spkBaseSprite>() : nullptr;
    // Dust that can't be tied to the shadow is still shown, just without being sorted with it.
    if (!dustSprite || !shadow) return;
    shadow->AttachRenderer(dustSprite);
    dustSprite->HeightOffGround = 0.01f;
}

bool ZivuvezIvovLeapBehavior::HitTarget() {
    SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    if (!target) return false;
    Vector2 way = target->UnitCenter() - m_aiActor->specRigidbody()->UnitCenter();
    // Measured from middle to middle, and a distance of exactly DamageRadius is a miss.
    if (way.Magnitude() >= DamageRadius) return false;
    // Straight on top of the target there is no direction to push in, so a random one is taken.
    if (Mathf::Approximately(way.Magnitude(), 0)) way = Random::InsideUnitCircle();
    if (HealthHaver* health = target->healthHaver()) health->ApplyDamage(Damage, way.Normalized(), m_aiActor.Get());
    if (KnockbackDoer* knockback = target->knockbackDoer()) knockback->ApplyKnockback(way, Force);
    // After a hit the two bodies may overlap, so the target's body is told to make an exception
    // for the bird's.
    target->RegisterGhostCollisionException(m_aiActor->specRigidbody());
    return ShouldSmug = true;
}

// --- The landing place ---

void ZivuvezIvovLeapBehavior::UpdateTargetPosition() {
    const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    // If the target is lost in flight, the last goal stands and the leap goes on to it.
    if (!target) return;
    const Vector2 extents = m_aiActor->specRigidbody()->UnitDimensions() / 2;
    const Vector2 point = FindPlaceForBox(OverridePosition.value_or(target->UnitCenter()), extents);
    // The point is for the middle of the body, while the goal is for the transform. A point of
    // (20, 10) with an offset of (1, 0.5) gives (19, 9.5), and the depth repeats the height.
    m_targetLandPosition = Vector3(point.x - m_offset.x, point.y - m_offset.y, point.y - m_offset.y);
}

// Into the next cell in each direction, one after the other.
static Vector2 Push(Vector2 point, Vector2 extents, std::initializer_list<Vector2> directions) {
    const float pixel = PhysicsEngine::Instance()->PixelUnitWidth();
    for (Vector2 direction : directions) {
        // The trailing edge moves just past the next cell border. At height 5.25 with a half
        // height of 0.5 the lower edge is at 4.75, so the border is 5 and the middle goes to 5.5
        // plus a pixel. That pixel keeps the edge off the border, so that a second push in the
        // same direction gains another whole cell. Truncating finds the right border for
        // coordinates from zero up.
        if (direction.y > 0) point.y = std::trunc(point.y - extents.y) + 1 + extents.y + pixel;
        if (direction.y < 0) point.y = std::trunc(point.y + extents.y) - extents.y - pixel;
        if (direction.x < 0) point.x = std::trunc(point.x + extents.x) - extents.x - pixel;
        if (direction.x > 0) point.x = std::trunc(point.x - extents.x) + 1 + extents.x + pixel;
    }
    return point;
}

// Keeps the whole box inside the room's rectangle, half a pixel off its edges. A point that lies
// in no room is left alone.
static Vector2 ClampIntoRoom(const RoomHandler* room, Vector2 point, Vector2 extents) {
    if (!room) return point;
    const float edge = PhysicsEngine::Instance()->HalfPixelUnitWidth();
    const Vector2 margin = extents + Vector2(edge, edge);
    const CellArea& area = *room->area;
    return Clamp(point, area.UnitBottomLeft() + margin, area.UnitTopRight() - margin);
}

// Looks at the cells under the four corners of the box and pushes it away from the blocked ones.
// How many are blocked decides the way.
Vector2 ZivuvezIvovLeapBehavior::FindPlaceForBox(Vector2 point, Vector2 extents) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    point = ClampIntoRoom(floor.GetAbsoluteRoomFromPosition(ToIntVector2(point)), point, extents);
    const Vector2 up = Vector2::Up(), down = -up, right = Vector2::Right(), left = -right;
    auto cellAt = [&](float x, float y) { return ToIntVector2(point + Vector2(x * extents.x, y * extents.y)); };
    auto isFloor = [&](IntVector2 cell) {
        const CellData* data = floor.GetCellSafe(cell);
        return data && data->type == CellType::FLOOR;
    };
    const IntVector2 topLeftCell = cellAt(-1, 1), topRightCell = cellAt(1, 1);
    const IntVector2 bottomLeftCell = cellAt(-1, -1), bottomRightCell = cellAt(1, -1);
    // The lower corners are stricter: a floor cell that counts as a top wall blocks them, but not
    // the upper corners.
    auto isBottomBlocked = [&](IntVector2 cell) { return !isFloor(cell) || floor.isTopWall(cell.x, cell.y); };
    const bool topLeft = !isFloor(topLeftCell), topRight = !isFloor(topRightCell);
    const bool bottomLeft = isBottomBlocked(bottomLeftCell), bottomRight = isBottomBlocked(bottomRightCell);

    switch (topLeft + topRight + bottomLeft + bottomRight) {
        // Away from the one blocked corner on both axes: with the top left blocked, down and then
        // right.
        case 1: return Push(point, extents, {topLeft || topRight ? down : up, topLeft || bottomLeft ? right : left});
        case 2:
            // Two corners on one side push the box straight away from that side. Two that lie
            // diagonally match none of these, and the point stays.
            if (bottomLeft && bottomRight) point = Push(point, extents, {up});
            if (topLeft && topRight) point = Push(point, extents, {down});
            if (topRight && bottomRight) point = Push(point, extents, {left});
            if (topLeft && bottomLeft) point = Push(point, extents, {right});
            return point;
        case 3:
            // Towards the one free corner: if that is the top left, up and then left.
            return Push(point, extents,
                        {bottomLeft && bottomRight ? up : down, topRight && bottomRight ? left : right});
        case 4:
            // With no corner free, floor is sought two cells away, in the order up, right, down,
            // left. The first found is reached with two pushes, and if there is none the point
            // stays where it is.
            if (isFloor(bottomLeftCell + IntVector2(0, 2))) return Push(point, extents, {up, up});
            if (isFloor(topLeftCell + IntVector2(2, 0))) return Push(point, extents, {right, right});
            if (isFloor(topRightCell - IntVector2(0, 2))) return Push(point, extents, {down, down});
            if (isFloor(bottomRightCell - IntVector2(2, 0))) return Push(point, extents, {left, left});
            return point;
        default: return point;
    }
}
