/*
 * Drives an enemy through a one-way sequence: it waits until seen or hurt, runs to a hiding cell,
 * pauses, then fades out and is erased. Update dispatches on m_state, while Upkeep advances the
 * timers that the steps read. Flee is the single way out of Idle and is reached from WatchScreen
 * or from the damage event. Run walks and notices the arrival, BeginToDisappear prepares clip,
 * colliders and shader, and FadeAway lowers the alpha until the clip is over. The handlers are
 * called by events rather than by Update, so they can't assume a particular state.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ChangingLooks.h"
#include "ai/Footprint.h"
#include "ai/MovementBehaviorBase.h"
#include "ai/Pathfinder.h"
#include "core/CollisionLayer.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/OrvikUtility_View.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/games/TurboModeController.h"
#include "world/goop/FloodFillUtility.h"

// A creature passes these in order and no step leads back to an earlier one, so a flight once
// begun is not called off.
ENUM(DuzevudirFleeBehaviorState, Idle = 0, Fleeing = 1, WaitingToDisappear = 2, Disappearing = 3);

// A thief of keys: stands until it has been seen for a while or is hurt, then runs to a wall and vanishes for good.
class DuzevudirFleeBehavior : public MovementBehaviorBase {
public:
    using State = DuzevudirFleeBehaviorState;

    float PathInterval = 0.25f;
    // Seconds in view add up over separate sightings, and the total must exceed this value.
    float TimeOnScreenToFlee = 1.25f;
    // Goes through the turbo mode's adjustment before use; zero or less leaves the actor's speed
    // as it is.
    float FleeMoveSpeed = 9.5f;
    float PreDisappearTime = 1;
    std::string DisappearAnimation;
    bool ChangeColliderOnDisappear = true;
    float BlackPhantomMultiplier = 1;  // of the animation's speed
    // Measured from the centre of the footprint to each living player, and dropped when no cell
    // satisfies it.
    float MinGoalDistFromPlayer = 10;

    void Start() override {
        MovementBehaviorBase::Start();
        m_aiActor->healthHaver()->OnDamaged.Add<&DuzevudirFleeBehavior::HandleDamaged>(this);
        m_aiActor->healthHaver()->OnPreDeath.Add<&DuzevudirFleeBehavior::HandlePreDeath>(this);
        m_aiActor->spriteAnimator()->AnimationCompleted.Add<&DuzevudirFleeBehavior::HandleAnimationCompleted>(this);
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&DuzevudirFleeBehavior::HandleAnimationEvent>(this);
        // Dust stays off while it stands; Flee turns it on.
        m_aiActor->DoDustUps = false;
        m_aiActor->SetIsWorthShootingAt(true);
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
        DecrementTimer(m_timer);
        // Runs on in every state and is never reset, so it holds the time since the first Upkeep.
        m_awakeTime += m_deltaTime;
    }

    BehaviorResult Update() override {
        switch (m_state) {
            case State::Idle: WatchScreen(); break;
            case State::Fleeing: Run(); break;
            case State::WaitingToDisappear:
                if (m_timer <= 0) BeginToDisappear();
                break;
            case State::Disappearing: FadeAway(); break;
        }
        // Once it has been glimpsed, even an idle one holds back the remaining behaviors of its
        // class, so they don't move it while its time in view adds up.
        return m_state != State::Idle || m_onScreenTime > 0 ? BehaviorResult::SkipRemainingClassBehaviors
                                                            : BehaviorResult::Continue;
    }

private:
    void WatchScreen() {
        constexpr float kSurprised = 1.5f;  // who is seen so early runs at once
        const PixelCollider* hitbox = m_aiActor->specRigidbody()->HitboxPixelCollider();
        if (hitbox && GameManager::Instance()->MainCameraController() && IsOnScreen(*hitbox)) {
            m_onScreenTime += m_deltaTime;
            m_aiActor->ClearPath();
        }
        // With the defaults, one seen 1 second after waking flees at once, since 1 is below 1.5.
        // One first seen after 4 seconds needs more than 1.25 seconds in view, and leaving the
        // screen doesn't lower that count.
        if (m_onScreenTime > TimeOnScreenToFlee || (m_onScreenTime > 0 && m_awakeTime < kSurprised)) Flee();
    }

    bool IsOnScreen(const PixelCollider& hitbox) const {
        constexpr float kBufferX = 1 / 30.0f, kBufferY = 2 / 27.0f;
        // Points are moved from the screen of the player it fights to the local one before the
        // test, so the host can judge for a remote partner. One visible edge midpoint out of the
        // four is enough.
        auto isVisible = [way = Footprint::WayToScreen(*m_aiActor)](Vector2 point, float buffer) {
            return OrvikUtility::PointIsVisible(point - way, -buffer, OrvikUtility::ViewportType::Gameplay);
        };
        return isVisible(hitbox.UnitTopCenter(), kBufferY) || isVisible(hitbox.UnitBottomCenter(), kBufferY) ||
               isVisible(hitbox.UnitCenterLeft(), kBufferX) || isVisible(hitbox.UnitCenterRight(), kBufferX);
    }

    // Reached only from Idle, so the hiding place is chosen once. The state changes even when no
    // cell is found; then there is no new path, and the speed stays as it was.
    void Flee() {
        m_aiActor->ClearPath();
        m_aiActor->DoDustUps = true;
        m_state = State::Fleeing;
        std::optional<IntVector2> cell = FindHidingPlace();
        if (!cell) return;
        m_targetPos = *cell;
        if (FleeMoveSpeed > 0)
            m_aiActor->MovementSpeed = TurboModeController::MaybeModifyEnemyMovementSpeed(FleeMoveSpeed);
        WalkToTarget();
    }

    // The target stays the same, only the way to it is worked out anew, at most once per
    // PathInterval while running.
    void WalkToTarget() {
        m_aiActor->PathfindToPosition(m_targetPos.ToCenterVector2());
        m_repathTimer = PathInterval;
    }

    // At a wall, away from the players; else anywhere.
    std::optional<IntVector2> FindHidingPlace() const {
        GameManager* game = GameManager::Instance();
        std::vector<Vector2> players;
        for (const PlayerController* player : game->AllPlayers())
            if (player && player->healthHaver()->IsAlive()) players.push_back(player->specRigidbody()->UnitCenter());

        RoomHandler* room = m_aiActor->parentRoom;
        // Must run before the search, because isGood asks WasFilled about the cells that this fill
        // has marked, starting from where the creature stands.
        FloodFillUtility::PreprocessContiguousCells(room, m_aiActor->GridPosition());
        const DungeonData& floor = *game->Dungeon()->data;
        auto isAtWall = [&](int x, int y) {
            // Walls to the left, to the right and above count, one below does not. Since each cell
            // of the footprint is asked, a creature of 2 by 1 cells at (4, 7) finds a wall at (6,
            // 7) through its cell (5, 7).
            return floor.isWall(x - 1, y) || floor.isWall(x + 1, y) || floor.isWall(x, y + 1);
        };
        IntVector2 size = m_aiActor->Clearance();
        auto isGood = [&](IntVector2 cell) {
            if (!FloodFillUtility::WasFilled(cell) || !Footprint::IsAny(cell, size, isAtWall)) return false;
            Vector2 center = Pathfinder::GetClearanceOffset(cell, size);
            // With no living player the list is empty, and the distance test passes for each cell.
            return std::ranges::all_of(
                players, [&](Vector2 player) { return Vector2::Distance(center, player) >= MinGoalDistFromPlayer; });
        };
        std::optional<IntVector2> cell = room->GetRandomAvailableCell(size, m_aiActor->PathableTiles, false, isGood);
        // The second search drops the fill, the wall and the distance together, and may still come
        // back empty.
        return cell ? cell : room->GetRandomAvailableCell(size, m_aiActor->PathableTiles);
    }

    void Run() {
        if (!m_aiActor->PathComplete()) {
            if (m_repathTimer <= 0) WalkToTarget();
            return;
        }
        m_state = State::WaitingToDisappear;
        m_timer = PreDisappearTime;
        // Freeze, stun and knockback are ruled out before the wait begins, so that they don't hold
        // up or shift a creature that is about to go.
        m_aiActor->SetResistance(EffectResistanceType::Freeze, 1);
        m_behaviorSpeculator->ImmuneToStun = true;
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(true, "My people need me");
    }

    void BeginToDisappear() {
        if (!DisappearAnimation.empty()) {
            if (m_aiActor->IsBlackPhantom())
                m_aiAnimator->SetFpsScale(m_aiAnimator->FpsScale() * BlackPhantomMultiplier);
            m_aiAnimator->PlayUntilFinished(DisappearAnimation, true);
        }
        if (ChangeColliderOnDisappear) SwapHitboxes();
        // Black phantoms keep their own shader and don't fade; FadeAway makes the same
        // distinction, so the two tests must stay alike.
        if (!m_aiActor->IsBlackPhantom()) {
            m_blendShader.Apply(*m_aiActor);
            m_aiActor->sprite()->renderer()->OwnMaterial()->SetFloat("_VertexColor", 1);
        }
        Raise();
        m_state = State::Disappearing;
    }

    void SwapHitboxes() const {
        auto& colliders = m_aiActor->specRigidbody()->PixelColliders;
        auto isHitbox = [](const PixelCollider* collider, bool isEnabled) {
            return collider->CollisionLayer == CollisionLayer::EnemyHitBox && collider->Enabled == isEnabled;
        };
        // Turns off the first enabled hitbox, then turns on the last disabled one: [on, off]
        // becomes [off, on]. The replacement has to come later in the list than the active one.
        // With a single hitbox the second loop finds the one just turned off and enables it again.
        for (PixelCollider* collider : colliders) {
            if (!isHitbox(collider, true)) continue;
            collider->Enabled = false;
            break;
        }
        for (size_t i = colliders.size(); i-- > 0;) {
            if (!isHitbox(colliders[i], false)) continue;
            colliders[i]->Enabled = true;
            break;
        }
    }

    void FadeAway() {
        if (!m_aiActor->IsBlackPhantom()) {
            // Fully opaque for the first third of the clip, then falling evenly to zero: progress
            // 0.5 gives 0.75, progress 0.8 gives 0.3. The clamp cuts off the values above 1 at the
            // start.
            float alpha = Mathf::Clamp01(1.5f * (1 - m_aiAnimator->CurrentClipProgress()));
            auto fade = [=](spkBaseSprite* sprite) {
                Color color = sprite->color();
                color.a = alpha;
                sprite->SetColor(color);
            };
            fade(m_aiActor->sprite());
            if (auto* shadow =
                    m_aiActor->ShadowObject ? m_aiActor->ShadowObject->GetComponent<spkBaseSprite>() : nullptr)
                fade(shadow);
        }
        // Covers a clip that was replaced or stopped, besides the completion that
        // HandleAnimationCompleted reacts to.
        if (!m_aiAnimator->IsPlaying(DisappearAnimation)) m_aiActor->EraseFromExistence(true, true);
    }

    void Raise() const {
        m_aiActor->sprite()->HeightOffGround = 1;
        m_aiActor->sprite()->UpdateZDepth();
    }

    void HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
        // Later hits change nothing, as the flight is already under way.
        if (m_state == State::Idle) Flee();
    }

    // Death can come in any state, so Restore is also called when the blend shader was never
    // applied.
    void HandlePreDeath(Vector2) {
        Raise();
        m_blendShader.Restore(*m_aiActor);
    }

    void HandleAnimationCompleted(spkSpriteAnimator*, spkSpriteAnimationClip*) {
        // Looks at the state and not at the clip, so whichever clip completes while disappearing
        // ends the creature.
        if (m_state == State::Disappearing) m_aiActor->EraseFromExistence(true, true);
    }

    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (clip->GetFrame(frame).eventInfo == "blackPhantomPoof" && m_aiActor->IsBlackPhantom()) DoBlackPhantomPoof();
    }

    void DoBlackPhantomPoof() const {
        using Sparks = GlobalSparksDoer;
        using Quality = GameOptions::GenericHighMedLowOption;
        constexpr float kPerUnit = 50, kDepth = 6, kSpeed = 0.5f, kSpeedVariance = 0.2f;
        constexpr Sparks::SparksType kSmoke = Sparks::SparksType::BLACK_PHANTOM_SMOKE;
        Quality quality = GameManager::Options()->m_shaderQuality;
        if (quality == Quality::LOW || quality == Quality::VERY_LOW) return;
        const PixelCollider& hitbox = *m_aiActor->specRigidbody()->HitboxPixelCollider();
        // Depth follows each corner's own y, so a hitbox from y = 2 to y = 4 gives z from -4 to
        // -2.
        auto inFront = [](Vector2 point) { return Vector3(point.x, point.y, point.y - kDepth); };
        Vector3 min = inFront(hitbox.UnitBottomLeft()), max = inFront(hitbox.UnitTopRight());
        // The amount grows with the hitbox area: 1 by 2 units give 100 particles for each of the
        // two kinds. The fraction is cut off.
        int count = static_cast<int>((max.x - min.x) * (max.y - min.y) * kPerUnit);
        auto lifetime = [] { return Random::Range(1.0f, 1.65f); };
        for (auto kind : {kSmoke, Sparks::SparksType::DARK_MAGICKS})
            Sparks::DoRandomParticleBurst(count, min, max, {0, kSpeed, 0}, 120, kSpeedVariance, {}, lifetime(), {},
                                          kind);
        // One more puff of smoke slides along the lowest 0.1 units of the hitbox, to the left or
        // right by chance, while the bursts above rise.
        Vector3 side(OrvikUtility::RandomBool() ? kSpeed : -kSpeed, 0, 0);
        Sparks::DoRandomParticleBurst(1, min, {max.x, min.y + 0.1f, min.z}, side, 25, kSpeedVariance, {}, lifetime(),
                                      {}, kSmoke);
    }

    State m_state = State::Idle;
    float m_repathTimer = 0;
    float m_timer = 0;
    float m_onScreenTime = 0;
    float m_awakeTime = 0;
    IntVector2 m_targetPos;
    BlendShader m_blendShader;
};
CLASS(DuzevudirFleeBehavior, MovementBehaviorBase, PathInterval, TimeOnScreenToFlee, FleeMoveSpeed, PreDisappearTime,
      DisappearAnimation, ChangeColliderOnDisappear, BlackPhantomMultiplier, MinGoalDistFromPlayer);
