/*
 * Moves a creature to one or more places by setting its velocity anew on each update. Update
 * checks that the attack may start and enters PreMove, or Move directly if there is no animation
 * to wait for; ContinuousUpdate carries it on until Move reports the end, and EndContinuousUpdate
 * undoes what was changed and starts the cooldowns. PlanNextMove fixes start, target and duration
 * of one glide, and for a sequence it runs again for each further place. SetState is the one way
 * between the states, so what holds during a move is switched on and off in pairs. The public
 * steps each tell the peer before they act.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "ai/BasicAttackBehavior.h"
#include "bosses/tower/HelicopterPlace.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/AfterImageTrailController.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/GoopDoer.h"

ENUM(AttackMoveBehaviorPositionType, RelativeToRoomCenter = 20, RelativeToHelicopterCenter = 40);
ENUM(AttackMoveBehaviorSelectType, Random = 10, Closest = 20, RandomClosestN = 30, Furthest = 40, RandomFurthestN = 50,
     InSequence = 60);
ENUM(AttackMoveBehaviorMoveState, None = 0, PreMove = 1, Move = 2);

// Glides to places of its room, one or all of them, and may fire a pattern on the way.
class AttackMoveBehavior : public BasicAttackBehavior {
public:
    using PositionType = AttackMoveBehaviorPositionType;
    using SelectType = AttackMoveBehaviorSelectType;
    using MoveState = AttackMoveBehaviorMoveState;

    PositionType positionType = PositionType::RelativeToRoomCenter;  // or to that at the height of the upper player
    // Offsets from the centre that GetPosition works out, not places in the world. When empty, the
    // creature goes to that centre itself.
    std::vector<Vector2> Positions;
    SelectType selectType = SelectType::Random;
    int N = 0;                     // of RandomClosestN and RandomFurthestN: one less than there are to choose from
    bool DisallowNearest = false;  // for Random and RandomClosestN
    bool SmoothStep = true;
    // How long a glide takes, before MinSpeed shortens it or MaxSpeed lengthens it.
    float MoveTime = 1;
    // Zero or less sets no limit, and the same goes for MaxSpeed.
    float MinSpeed = 0;
    float MaxSpeed = 0;
    // Unless it is positive, later glides of a sequence are timed like the first.
    float SubsequentMoveSpeed = -1;  // for InSequence, after the first
    // Flips the offsets left to right when that brings the first place closer.
    bool MirrorIfCloser = false;
    bool DisableCollisionDuringMove = false;
    Ref<GameObject> ShootPoint;
    BulletScriptSelector bulletScript;  // at the event "fire" of an animation
    // When empty, the move begins at once.
    std::string preMoveAnimation;
    std::string moveAnimation;
    bool disableGoops = false;
    bool updateFacingDirectionDuringMove = true;
    bool biasFacingRoomCenter = false;
    bool faceBottomCenter = false;
    bool enableShadowTrail = false;
    bool HideGun = false;
    bool animateShadow = false;
    std::string shadowInAnim;
    std::string shadowOutAnim;

    void Start() override {
        BasicAttackBehavior::Start();
        m_shadowTrail = m_aiActor->GetComponent<AfterImageTrailController>();
        // Without a pattern there is nothing to fire, so the events aren't listened to.
        if (!bulletScript.IsNull())
            m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&AttackMoveBehavior::HandleAnimationEvent>(
                this);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        UseSkill9();
        // A target is needed to begin, though the places don't depend on it.
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        constexpr float kDown = -90;
        StandStill();
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(kDown);
        UseSkill10();
        // Comes after UseSkill9 and the standing still, because a direct start of Move already
        // needs the shadow's sprite and sets its own facing, which the turn downwards would
        // otherwise undo.
        SetState(preMoveAnimation.empty() ? MoveState::Move : MoveState::PreMove);
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The end of the animation starts the move, also when something else has replaced it. Move
        // divides by the time step, so an update without any time passing is skipped.
        if (m_state == MoveState::PreMove && !m_aiAnimator->IsPlaying(preMoveAnimation)) SetState(MoveState::Move);
        return m_state == MoveState::Move && m_deltaTime > 0 ? Move() : ContinuousBehaviorResult::Continue;
    }

    // Leaving the state comes first: if the creature was still moving, that gives back its
    // collisions, goop and trail. The cooldown counts from here, not from the start of the attack.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        SetState(MoveState::None);
        ToggleGun(true);
        // Both were played until cancelled, so they have to be ended by hand. Ending is tied to
        // the animation's name, as another may be playing by now.
        for (const std::string& animation : {preMoveAnimation, moveAnimation})
            if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
        m_aiAnimator->LockFacingDirection = false;
        m_aiActor->BehaviorOverridesVelocity = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill9() {
        TellPeer<&AttackMoveBehavior::UseSkill9>();
        // Looked up until found and then kept; a creature without a shadow leaves it null, which
        // the later steps check.
        if (!m_shadowSprite && m_aiActor->ShadowObject)
            m_shadowSprite = m_aiActor->ShadowObject->GetComponent<spkBaseSprite>();
    }
    void UseSkill10() {
        TellPeer<&AttackMoveBehavior::UseSkill10>();
        ToggleGun(false);
    }
    void PlanNextMove() {
        TellPeer<&AttackMoveBehavior::PlanNextMove>();
        m_startPoint = m_aiActor->specRigidbody()->UnitCenter();
        UpdateTargetPoint();
        float distance = Vector2::Distance(m_startPoint, m_targetPoint);
        // UpdateTargetPoint has already counted up, so the index is 1 on the first glide and 2 on
        // the second: only from the second on does SubsequentMoveSpeed apply.
        if (selectType == SelectType::InSequence && m_sequenceIndex > 1 && SubsequentMoveSpeed > 0) {
            m_moveTime = distance / SubsequentMoveSpeed;
        } else {
            m_moveTime = MoveTime;
            // A speed limit becomes a time limit. Over 30 units with a MoveTime of 2, a MaxSpeed
            // of 10 stretches the glide to 3; over 4 units a MinSpeed of 4 cuts it to 1. MaxSpeed
            // is applied last and so wins if the two conflict.
            if (MinSpeed > 0) m_moveTime = std::min(m_moveTime, distance / MinSpeed);
            if (MaxSpeed > 0) m_moveTime = std::max(m_moveTime, distance / MaxSpeed);
        }
        Face(m_targetPoint - m_startPoint);
        m_timer = 0;
    }
    void UseSkill11() {
        TellPeer<&AttackMoveBehavior::UseSkill11>();
        if (m_shadowSprite) m_shadowSprite->spriteAnimator()->Play(shadowOutAnim);
    }
    void UseSkill8() {
        TellPeer<&AttackMoveBehavior::UseSkill8>();
        BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), bulletScript);
    }

private:
    void SetState(MoveState state) {
        // Repeating a state does nothing, so a move isn't begun twice and ending an idle attack
        // switches nothing.
        if (m_state == state) return;
        // The new state is already set when SetMoving undoes the old one.
        if (std::exchange(m_state, state) == MoveState::Move) SetMoving(false);
        if (state == MoveState::PreMove) {
            StandStill();
            m_aiAnimator->PlayUntilCancelled(preMoveAnimation);
        } else if (state == MoveState::Move) {
            BeginMove();
        }
    }

    void StandStill() const {
        // A path left over would compete with the velocity given here; the override with zero
        // velocity holds the creature in place.
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = {};
    }

    void BeginMove() {
        // Has to be reset before PlanNextMove, which takes its first place from this index.
        m_sequenceIndex = 0;
        // Decided once, by the first place, and kept for the whole sequence. From (-3, 0) with the
        // centre at (0, 0) and a first offset of (5, 2), the mirrored place (-5, 2) is about 2.8
        // away instead of 8.2, so all offsets are flipped.
        m_mirrorPositions = MirrorIfCloser && DistanceTo(GetPosition(0, true)) < DistanceTo(GetPosition(0, false));
        PlanNextMove();
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->PlayUntilCancelled(moveAnimation);
        SetMoving(true);
        if (!animateShadow || !m_shadowSprite) return;
        spkSpriteAnimator* animator = m_shadowSprite->spriteAnimator();
        animator->Play(shadowInAnim);
        const spkSpriteAnimationClip* out = animator->GetClipByName(shadowOutAnim);
        // The length of the closing clip tells Move how early to start it.
        m_shadowOutTime = out ? out->BaseClipLength() : -1;
    }

    // Each switch is touched only if its option is set, so that other owners of these flags aren't
    // disturbed by an attack that doesn't use them.
    void SetMoving(bool isMoving) {
        if (DisableCollisionDuringMove) {
            m_aiActor->specRigidbody()->CollideWithOthers = !isMoving;
            m_aiActor->IsGone = isMoving;
        }
        if (disableGoops)
            for (GoopDoer* goopDoer : m_aiActor->gameObject()->GetComponents<GoopDoer>())
                goopDoer->SetEnabled(!isMoving);
        if (enableShadowTrail && m_shadowTrail) m_shadowTrail->spawnShadows = isMoving;
    }

    ContinuousBehaviorResult Move() {
        // A glide of no duration counts as complete, which also avoids dividing by zero.
        float share = m_moveTime > 0 ? m_timer / m_moveTime : 1;
        Vector2 point = SmoothStep ? Vector2Extensions::SmoothStep(m_startPoint, m_targetPoint, share)
                                   : Vector2::Lerp(m_startPoint, m_targetPoint, share);
        // With a glide of 1 and a clip of 0.3, the clip starts once m_timer reaches 0.7, so that
        // both end together. The value is then made negative so it isn't started again on the next
        // update.
        if (animateShadow && m_shadowOutTime >= m_moveTime - m_timer) {
            m_shadowOutTime = -1;
            UseSkill11();
        }
        // Strictly greater, so that even a glide of zero time gets one update in which the
        // creature is sent to its target.
        if (m_timer > m_moveTime) {
            if (selectType != SelectType::InSequence || m_sequenceIndex >= std::ssize(Positions)) {
                m_aiActor->BehaviorVelocity = {};
                return ContinuousBehaviorResult::Finished;
            }
            // The point was worked out above from the old glide, so this update still heads there
            // while the timer starts anew for the next.
            PlanNextMove();
        }
        Vector2 way = point - m_aiActor->specRigidbody()->UnitCenter();
        // The speed that covers the remaining way within one step. As it is measured from where
        // the body really is, a push or a blocked step is made up for in the next update.
        m_aiActor->BehaviorVelocity = way / m_deltaTime;
        if (updateFacingDirectionDuringMove) Face(way);
        m_timer += m_deltaTime;
        return ContinuousBehaviorResult::Continue;
    }

    void Face(Vector2 way) const {
        constexpr float kBias = 0.2f, kBelow = -15;
        // Without a direction the creature keeps the one it has.
        if (way == Vector2()) return;
        Vector2 toRoomCenter = m_aiActor->parentRoom->area->Center() - m_aiActor->specRigidbody()->UnitCenter();
        way = way.Normalized();
        // The way to the centre isn't normalised, so its pull grows with distance: 5 units away it
        // weighs as much as the direction of travel.
        if (biasFacingRoomCenter) way += toRoomCenter * kBias;
        // Replaces the direction altogether, the bias included. 15 units left of the centre it
        // gives (15, -15), diagonally down to the right.
        if (faceBottomCenter) way = {toRoomCenter.x, kBelow};
        m_aiAnimator->SetFacingDirection(ToAngle(way));
    }

    void ToggleGun(bool value) const {
        if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "AttackMoveBehavior");
    }
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // Animations of other attacks raise events too, so they count only while this one runs, in
        // PreMove as well as in Move.
        if (m_state != MoveState::None && clip->GetFrame(frame).eventInfo == "fire") UseSkill8();
    }

    // --- Where to ---

    float DistanceTo(Vector2 point) const {
        return Vector2::Distance(m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox), point);
    }

    Vector2 GetPosition(int index, bool isMirrored) const {
        const bool isHelicopter = positionType == PositionType::RelativeToHelicopterCenter;
        const float highest = isHelicopter ? HelicopterPlace::HeightOfUpperPlayer() : 0;
        Vector2 place = m_aiActor->parentRoom->area->Center();
        // Only the height changes; the horizontal centre stays that of the room. Without a height
        // above 0 the room's own centre serves.
        if (highest > 0) place.y = highest;
        // Also catches the -1 from ChoosePosition, so a lack of places leads to the centre and not
        // to a bad access.
        if (index < 0 || index >= std::ssize(Positions)) return place;
        const Vector2 offset = Positions[index];
        // Around a centre of (10, 10), an offset of (3, 1) gives (13, 11), or (7, 11) when
        // mirrored.
        place += Vector2(isMirrored ? -offset.x : offset.x, offset.y);
        return isHelicopter ? HelicopterPlace::Within(*m_aiActor, place) : place;
    }

    void UpdateTargetPoint() {
        // The index moves on after use: it then equals the number of places already set out for,
        // which PlanNextMove and Move rely on.
        int index = selectType == SelectType::InSequence ? m_sequenceIndex++ : ChoosePosition();
        m_targetPoint = GetPosition(index, m_mirrorPositions);
    }

    // -1 when there is none.
    int ChoosePosition() const {
        std::vector<int> indices(Positions.size());
        for (size_t i = 0; i < indices.size(); ++i) indices[i] = static_cast<int>(i);
        if (indices.empty()) return -1;
        bool isFromFar = selectType == SelectType::Furthest || selectType == SelectType::RandomFurthestN;
        // Negated distances put the farthest first, so the rest can take from the front in both
        // cases. Places equally far keep their order in Positions.
        std::ranges::stable_sort(indices, {}, [&](int i) {
            float distance = DistanceTo(GetPosition(i, m_mirrorPositions));
            return isFromFar ? -distance : distance;
        });
        if (selectType == SelectType::Closest || selectType == SelectType::Furthest) return indices[0];
        // The nearest stands first only when sorted from near, and a sole place is kept so that
        // there is something to choose.
        if (DisallowNearest && !isFromFar && indices.size() > 1) indices.erase(indices.begin());
        // With five places, DisallowNearest and N = 1, the nearest is dropped and two remain: the
        // second and third nearest. A negative N still leaves one.
        if (selectType != SelectType::Random && N + 1 < std::ssize(indices)) indices.resize(std::max(N, 0) + 1);
        return OrvikUtility::RandomElement(indices);
    }

    MoveState m_state = MoveState::None;
    Vector2 m_startPoint;
    Vector2 m_targetPoint;
    float m_moveTime = 0;
    float m_timer = 0;
    // The place after the one now headed for, while a sequence runs.
    int m_sequenceIndex = 0;
    bool m_mirrorPositions = false;
    Ref<AfterImageTrailController> m_shadowTrail;
    Ref<spkBaseSprite> m_shadowSprite;
    float m_shadowOutTime = -1;  // before the end of a move; none when negative
};
CLASS(AttackMoveBehavior, BasicAttackBehavior, positionType, Positions, selectType, N, DisallowNearest, SmoothStep,
      MoveTime, MinSpeed, MaxSpeed, SubsequentMoveSpeed, MirrorIfCloser, DisableCollisionDuringMove, ShootPoint,
      bulletScript, preMoveAnimation, moveAnimation, disableGoops, updateFacingDirectionDuringMove,
      biasFacingRoomCenter, faceBottomCenter, enableShadowTrail, HideGun, animateShadow, shadowInAnim, shadowOutAnim);
