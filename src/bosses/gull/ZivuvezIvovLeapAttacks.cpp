/*
 * Three attacks of the bird that open with one shared leap: a last stand at low health, a change
 * of place after losing sight of the target, and a volley of rockets. Each picks its place and
 * hands it to LeapTo, which starts the leap and sets m_passthrough. While that flag is set,
 * updates, time steps and readiness go through to the leap. When the leap finishes, the last stand
 * and the rockets go on with their own part, while the change of place is over. As the leap is
 * shared, its place and speed must be put back after use.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/gull/ZivuvezIvovGun.h"
#include "bosses/gull/ZivuvezIvovLeapBehavior.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/SkyRocket.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/OrvikUtility_View.h"
#include "world/SpawnManager.h"

// Where the bird leaps to.
class ZivuvezIvovLeapPoint : public DungeonPlaceableBehaviour {
public:
    // A point may serve both purposes, since FindSpots tests just the one flag it is given.
    bool ForRockets = false;
    bool ForReposition = false;
};
CLASS(ZivuvezIvovLeapPoint, DungeonPlaceableBehaviour, ForRockets, ForReposition);

// An attack that begins with a leap to a place of its choice. The leap is the one that the bird's group of attacks has.
class ZivuvezIvovLeapDrivenBehavior : public BasicAttackBehavior {
public:
    // Must run before the bird updates, because the other methods use the leap and the room
    // without a check. The room is where the bird stands at this moment and is not looked up
    // again.
    void Start() override {
        BasicAttackBehavior::Start();
        m_leapBehavior = FindLeap();
        m_room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(Center()));
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        if (m_passthrough) m_leapBehavior->Upkeep();
    }

    void SetDeltaTime(float deltaTime) override {
        BasicAttackBehavior::SetDeltaTime(deltaTime);
        // The leap counts its airtime down with its own m_deltaTime, so it needs the time step as
        // well.
        if (m_passthrough) m_leapBehavior->SetDeltaTime(deltaTime);
    }

    // Whatever ends the attack brings the bird down.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // Has to come before EndPassthrough, which clears the flag tested here. A leap cut short
        // in the air gets its body and animator back through this call.
        if (m_passthrough) m_leapBehavior->EndContinuousUpdate();
        EndPassthrough();
    }

    bool IsReady() override { return m_passthrough ? m_leapBehavior->IsReady() : BasicAttackBehavior::IsReady(); }

    bool UpdateEveryFrame() const override {
        return m_passthrough ? m_leapBehavior->UpdateEveryFrame() : BasicAttackBehavior::UpdateEveryFrame();
    }

    bool IsOverridable() const override { return !m_passthrough; }

protected:
    Vector2 Center() const { return m_aiActor->specRigidbody()->UnitCenter(); }

    // The place must be set before Leap(), which works out its first goal at once. Without a
    // target the leap refuses with Continue; the place is then cleared again, and no later call is
    // passed through.
    BehaviorResult LeapTo(Vector2 place) {
        m_leapBehavior->OverridePosition = place;
        const BehaviorResult result = m_leapBehavior->Leap();
        m_passthrough = result == BehaviorResult::RunContinuous;
        if (!m_passthrough) m_leapBehavior->OverridePosition.reset();
        return result;
    }

    void EndPassthrough() {
        m_passthrough = false;
        // The leap is an attack in its own right too. With a place left over, its next use would
        // go there instead of to the target.
        m_leapBehavior->OverridePosition.reset();
    }

    Vector2 PlaceInRoom(Vector2 spot) const { return m_room->area->basePosition.ToVector2() + spot; }
    // The middle of an area two cells wide and one high, whose lower left cell is the spot: (4, 3)
    // gives (5, 3.5).
    static Vector2 MiddleOf(IntVector2 spot) { return spot.ToVector2() + Vector2(1, 0.5f); }

    // Those that somebody has marked in the room, from its lower left corner.
    std::vector<IntVector2> FindSpots(bool ZivuvezIvovLeapPoint::* purpose) const {
        std::vector<IntVector2> spots;
        // The room's base is taken off here and added again by PlaceInRoom. With a base of (30,
        // 40), a point at (34, 43) becomes the spot (4, 3).
        for (const ZivuvezIvovLeapPoint* point : m_room->GetComponentsAbsoluteInRoom<ZivuvezIvovLeapPoint>())
            if (point->*purpose) spots.push_back(point->PlacedPosition() - m_room->area->basePosition);
        return spots;
    }

    Ref<ZivuvezIvovLeapBehavior> m_leapBehavior;
    Ref<RoomHandler> m_room;
    bool m_passthrough = false;  // the leap runs on this attack's behalf

private:
    // Searches the first group of attacks and no further, so the leap has to be in that one.
    ZivuvezIvovLeapBehavior* FindLeap() const {
        for (AttackBehaviorBase* attack : m_behaviorSpeculator->AttackBehaviors) {
            const auto* group = As<AttackBehaviorGroup>(attack);
            if (!group) continue;
            for (int i = 0; i < group->Count(); ++i)
                if (auto* leap = As<ZivuvezIvovLeapBehavior>(group->GetAttackBehavior(i))) return leap;
            return nullptr;
        }
        return nullptr;
    }
};
CLASS(ZivuvezIvovLeapDrivenBehavior, BasicAttackBehavior);

// When little health is left, the bird leaps to its place in the room and shoots from there until it dies. Until then
// it keeps what is left.
class ZivuvezIvovLastStandBehavior : public ZivuvezIvovLeapDrivenBehavior {
public:
    float HealthThreshold = 5;
    float AngleVariance = 20;
    std::string OverrideBulletName;

    void Start() override {
        ZivuvezIvovLeapDrivenBehavior::Start();
        // A heavy blow must not kill the bird before it has taken its stand. At 8 health a hit of
        // 20 leaves 1, which is under the threshold of 5 and so calls for the leap.
        m_aiActor->healthHaver()->minimumHealth = 1;
    }

    bool OverrideOtherBehaviors() override { return IsNearDeath(); }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        constexpr Vector2 kPlace(19, 13);
        // If there is no target LeapTo gives Continue, so the leap is tried again at the next
        // Update.
        return IsNearDeath() ? LeapTo(PlaceInRoom(kPlace)) : BehaviorResult::Continue;
    }

    // Does not report Finished, even when the leap does: the landing turns into the stand, and
    // from then on each update shoots.
    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_passthrough) {
            if (m_leapBehavior->ContinuousUpdate() == ContinuousBehaviorResult::Finished) UseSkill2();
        } else if (m_isInDeathPosition) {
            UseSkill3();
        }
        return ContinuousBehaviorResult::Continue;
    }

    bool IsOverridable() const override { return false; }

    // The steps that the other peer repeats, beside those of the leap.

    void UseSkill2() {
        TellPeer<&ZivuvezIvovLastStandBehavior::UseSkill2>();
        TakeStand();
    }

    void UseSkill3() {
        // FireAt's result is the index, so the order matters: eight directions clockwise from up,
        // with 2 for right and 4 for down.
        static constexpr const char* kAnimations[] = {"fire_up",   "fire_north_east", "fire_right", "fire_south_east",
                                                      "fire_down", "fire_south_west", "fire_left",  "fire_north_west"};
        TellPeer<&ZivuvezIvovLastStandBehavior::UseSkill3>();
        if (!m_isInDeathPosition) TakeStand();  // the partner may not have seen the leap
        if (const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody())
            m_aiAnimator->PlayUntilCancelled(
                kAnimations[ZivuvezIvovGun::FireAt(*m_aiShooter, *target, AngleVariance, OverrideBulletName)], true);
        else
            m_aiShooter->ManualGunAngle = false;
    }

private:
    bool IsNearDeath() const { return m_aiActor->healthHaver()->GetCurrentHealth() <= HealthThreshold; }

    // From now on it can die.
    void TakeStand() {
        EndPassthrough();
        UpdateCooldowns();
        m_aiActor->healthHaver()->minimumHealth = 0;
        // Switches ContinuousUpdate from waiting to shooting, and keeps UseSkill3 from taking the
        // stand a second time.
        m_isInDeathPosition = true;
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player) player->BossKillingMode.Hold(m_aiActor);
    }

    bool m_isInDeathPosition = false;
};
CLASS(ZivuvezIvovLastStandBehavior, ZivuvezIvovLeapDrivenBehavior, HealthThreshold, AngleVariance, OverrideBulletName);

// Leaps back to where it sees its target.
class ZivuvezIvovRepositionBehavior : public ZivuvezIvovLeapDrivenBehavior {
public:
    float LostSightTime = 5;
    float MinDistanceToPlayer = 4;
    float LeapSpeedMultiplier = 1;

    void Start() override {
        ZivuvezIvovLeapDrivenBehavior::Start();
        m_leapPositions = FindSpots(&ZivuvezIvovLeapPoint::ForReposition);
    }

    void Upkeep() override {
        ZivuvezIvovLeapDrivenBehavior::Upkeep();
        // One glimpse of the target sets the time back to 0. During the leap the count rests, so a
        // landing without sight of the target leaves it at the limit, and IsReady alone holds back
        // the next leap.
        if (!m_passthrough) m_lostSightTimer = SeesTarget() ? 0 : m_lostSightTimer + m_deltaTime;
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (m_leapPositions.empty() || !IsReady() || !m_aiActor->TargetRigidbody() || m_lostSightTimer < LostSightTime)
            return BehaviorResult::Continue;
        const std::optional<Vector2> place = FindBestPlace();
        if (!place) {
            Log::Message("no jumps found!?");
            return BehaviorResult::Continue;
        }
        // The speed has to be set before the leap starts, as the jump animation takes its frame
        // rate from it at once.
        UseSkill5();
        const BehaviorResult result = LeapTo(*place);
        if (!m_passthrough) m_leapBehavior->SpeedMultiplier = 1;
        return result;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        return m_passthrough ? m_leapBehavior->ContinuousUpdate() : ContinuousBehaviorResult::Continue;
    }

    // Reached with the leap finished or broken off. The speed goes back to 1 in both cases, or the
    // bird's other leaps would keep this one's.
    void EndContinuousUpdate() override {
        ZivuvezIvovLeapDrivenBehavior::EndContinuousUpdate();
        m_leapBehavior->SpeedMultiplier = 1;
        UpdateCooldowns();
    }

    // The step that the other peer repeats, beside those of the leap.
    void UseSkill5() {
        TellPeer<&ZivuvezIvovRepositionBehavior::UseSkill5>();
        m_leapBehavior->SpeedMultiplier = LeapSpeedMultiplier;
    }

private:
    // The bird's centre may lie a little below the screen and still count: a viewport height of
    // -0.1 passes and -0.2 does not. The other three edges are strict.
    bool SeesTarget() const {
        constexpr float kBelow = -0.15f;
        const Vector2 place = OrvikUtility::WorldPointToViewport(Center(), OrvikUtility::ViewportType::Gameplay);
        const bool isOnScreen = place.x >= 0 && place.x <= 1 && place.y >= kBelow && place.y <= 1;
        return isOnScreen && m_aiActor->HasLineOfSightToTarget();
    }

    // The nearest to the target that isn't too near.
    std::optional<Vector2> FindBestPlace() const {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return std::nullopt;
        std::optional<Vector2> best;
        float nearest = std::numeric_limits<float>::max();
        for (IntVector2 spot : m_leapPositions) {
            const Vector2 place = PlaceInRoom(MiddleOf(spot));
            const float distance = Vector2::Distance(place, target->UnitCenter());
            // With a minimum of 4 and spots at 3, 9 and 6 from the target, 3 is refused, 9 is
            // taken and 6 then replaces it, if both have a clear line. The line of sight is tested
            // last, just for spots that would win.
            if (distance >= nearest || distance <= MinDistanceToPlayer) continue;
            if (!m_aiActor->HasLineOfSightToTargetFromPosition(place)) continue;
            best = place;
            nearest = distance;
        }
        return best;
    }

    std::vector<IntVector2> m_leapPositions;
    float m_lostSightTimer = 0;
};
CLASS(ZivuvezIvovRepositionBehavior, ZivuvezIvovLeapDrivenBehavior, LostSightTime, MinDistanceToPlayer,
      LeapSpeedMultiplier);

// Leaps out of the way and launches rockets, until it has been hurt enough.
class ZivuvezIvovRocketBehavior : public ZivuvezIvovLeapDrivenBehavior {
public:
    Ref<Transform> RocketOrigin;
    Ref<GameObject> Rocket;
    int MaxRockets = 5;
    float DamageToHalt = 20;
    float PerRocketCooldown = 1;

    void Start() override {
        ZivuvezIvovLeapDrivenBehavior::Start();
        m_leapPositions = FindSpots(&ZivuvezIvovLeapPoint::ForRockets);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        // A random element needs a list that isn't empty, so a room without marked points gets no
        // rockets.
        if (m_leapPositions.empty()) return BehaviorResult::Continue;
        return LeapTo(PlaceInRoom(MiddleOf(OrvikUtility::RandomElement(m_leapPositions))));
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_passthrough) {
            if (m_leapBehavior->ContinuousUpdate() == ContinuousBehaviorResult::Finished) {
                // The leap is ended here by hand because UseSkill2 clears m_passthrough, after
                // which EndContinuousUpdate no longer passes the end on.
                m_leapBehavior->EndContinuousUpdate();
                UseSkill2();
            }
            return ContinuousBehaviorResult::Continue;
        }
        m_fireTimer -= m_deltaTime;
        if (m_fireTimer <= 0) {
            // The animation's event normally launches the rocket. If none came during this cycle,
            // the timer launches it, so the volley can't stall.
            if (!m_firedThisCycle) FireRocket();
            m_firedThisCycle = false;
            // Adding instead of setting keeps the beat: a timer at -0.02 with a cooldown of 1
            // starts again at 0.98.
            m_fireTimer += PerRocketCooldown;
            m_aiAnimator->PlayUntilFinished("rocket");
        }
        const bool isHurt = m_aiActor->healthHaver()->GetCurrentHealth() <= m_healthToHalt;
        return isHurt || m_rocketCount >= MaxRockets ? ContinuousBehaviorResult::Finished
                                                     : ContinuousBehaviorResult::Continue;
    }

    // May also come in the middle of the leap, before UseSkill2 has set up what is undone here.
    void EndContinuousUpdate() override {
        ZivuvezIvovLeapDrivenBehavior::EndContinuousUpdate();
        m_aiAnimator->SuppressHitStates = false;
        m_aiAnimator->EndAnimationIf("rocket");
        FrameEvents().Remove<&ZivuvezIvovRocketBehavior::HandleAnimationEvent>(this);
        UpdateCooldowns();
    }

    // The steps that the other peer repeats.

    void UseSkill2() {
        TellPeer<&ZivuvezIvovRocketBehavior::UseSkill2>();
        m_aiAnimator->SuppressHitStates = true;
        m_aiAnimator->PlayUntilFinished("rocket");
        FrameEvents().Add<&ZivuvezIvovRocketBehavior::HandleAnimationEvent>(this);
        m_rocketCount = 0;
        m_firedThisCycle = false;
        m_fireTimer = PerRocketCooldown;
        // Measured after the landing, so damage taken during the leap doesn't count. Landing with
        // 90 health and a DamageToHalt of 20, the bird stops at 70.
        m_healthToHalt = m_aiActor->healthHaver()->GetCurrentHealth() - DamageToHalt;
        m_aiActor->ClearPath();
        EndPassthrough();
    }

    void FireRocket() {
        TellPeer<&ZivuvezIvovRocketBehavior::FireRocket>();
        m_firedThisCycle = true;
        ++m_rocketCount;
        GameObject* object = SpawnManager::SpawnProjectile(Rocket, RocketOrigin->Position(), {}, true);
        auto* rocket = object->GetComponent<SkyRocket>();
        rocket->Target = m_aiActor->TargetRigidbody();
        auto* picture = object->GetComponentInChildren<spkBaseSprite>();
        Transform* place = object->transform();
        // Lowers the whole object by the picture's local height, so that the picture starts at
        // RocketOrigin: with an origin at height 10 and a local height of 2, the object goes to 8.
        place->SetPosition(place->Position() - Vector3(0, picture->transform()->LocalPosition().y, 0));
        // Keeps the bird itself out of the rocket's explosion.
        rocket->ExplosionData->ignoreList.emplace_back(m_aiActor->specRigidbody());
        m_aiActor->sprite()->AttachRenderer(picture);
    }

private:
    Event<void(spkSpriteAnimator*, spkSpriteAnimationClip*, int)>& FrameEvents() const {
        return m_aiActor->spriteAnimator()->AnimationEventTriggered;
    }

    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // UseSkill2 adds this handler on the other peer too, but there the host's FireRocket is
        // repeated. Without the check each rocket would be launched twice.
        if (clip->GetFrame(frame).eventInfo == "fire_rocket" && !RepeatsHost()) FireRocket();
    }

    std::vector<IntVector2> m_leapPositions;
    float m_fireTimer = 0;
    float m_healthToHalt = 0;
    bool m_firedThisCycle = false;
    int m_rocketCount = 0;
};
CLASS(ZivuvezIvovRocketBehavior, ZivuvezIvovLeapDrivenBehavior, RocketOrigin, Rocket, MaxRockets, DamageToHalt,
      PerRocketCooldown);
