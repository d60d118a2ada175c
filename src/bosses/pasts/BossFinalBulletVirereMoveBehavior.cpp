/*
 * Moves the boss in three steps, of which the first and last are skipped when they have no
 * animation. Update checks readiness and a target and starts; ContinuousUpdate advances the state;
 * SetState does what leaving one state and entering the next needs. Entering Move picks a random
 * cell that suits players and walls, and from then on the boss is steered by velocity until its
 * time is up. EndContinuousUpdate undoes the locks and overrides, also when the move is cut short.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"
#include "combat/shots/AfterImageTrailController.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Glides to a place some rows above or below the players.
class BossFinalBulletVirereMoveBehavior : public BasicAttackBehavior {
public:
    float MoveTime = 1;
    // Limits on the average speed, kept by changing the glide's time.
    float MinSpeed = 0, MaxSpeed = 0;  // when above 0
    // Covers the pre-move as well as the glide.
    bool DisableCollisionDuringMove = false;
    // In cells.
    int MinDistFromHorizontalWall = 4;
    int MinDistFromNorthWall = 2;
    // Counted from the lower edge of the highest player's hitbox to the cell, so that the boss is
    // above both players.
    int MinTilesAbovePlayer = 4, MaxTilesAbovePlayer = 8;
    int MinDistanceFromPlayer = 4;
    bool UseSouthWall = false;
    // Counted downward from the lowest player, and used only with UseSouthWall.
    int MinTilesBelowPlayer = 4, MaxTilesBelowPlayer = 4;
    int MinDistFromSouthWall = 2;
    std::string preMoveAnimation, moveAnimation, postMoveAnimation;
    bool enableShadowTrail = false;

    void Start() override {
        BasicAttackBehavior::Start();
        m_shadowTrail = m_aiActor->GetComponent<AfterImageTrailController>();
    }

    BehaviorResult Update() override {
        constexpr float kDown = -90;
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        // Without a target there is nobody to keep a distance from, so the attack waits.
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        StandStill();
        // Holds the facing until EndContinuousUpdate; the explicit SetFacingDirection calls here
        // and in BeginGlide choose it meanwhile.
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(kDown);
        SetState(preMoveAnimation.empty() ? MoveState::Move : MoveState::PreMove);
        // Glide sets a velocity meant for a single frame, so it has to run in each one.
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        switch (m_state) {
            case MoveState::PreMove:
                if (!m_aiAnimator->IsPlaying(preMoveAnimation)) SetState(MoveState::Move);
                break;
            case MoveState::Move: return Glide();
            case MoveState::PostMove:
                if (!m_aiAnimator->IsPlaying(postMoveAnimation)) return ContinuousBehaviorResult::Finished;
                break;
            case MoveState::None: break;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // SetState returns early for None and doesn't restore collisions, so that happens here.
        SetTouchable(true);
        // When the move is cut off in mid-glide, this also runs UseSkill2, which ends the trail
        // here and on the other peer.
        SetState(MoveState::None);
        for (const std::string& animation : {preMoveAnimation, moveAnimation, postMoveAnimation})
            if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
        m_aiAnimator->LockFacingDirection = false;
        m_aiActor->BehaviorOverridesVelocity = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The other peer repeats them by their names: the glide begins, and ends.
    void UseSkill() {
        TellPeer<&BossFinalBulletVirereMoveBehavior::UseSkill>();
        SetTrail(true);
    }
    void UseSkill2() {
        TellPeer<&BossFinalBulletVirereMoveBehavior::UseSkill2>();
        SetTrail(false);
    }

private:
    enum class MoveState { None, PreMove, Move, PostMove };

    void SetTrail(bool isOn) const {
        // The component is optional, even where the trail is enabled.
        if (enableShadowTrail && m_shadowTrail) m_shadowTrail->spawnShadows = isOn;
    }
    void SetTouchable(bool isTouchable) const {
        // Without the option collisions are left alone, so that no other user's setting is
        // overwritten.
        if (!DisableCollisionDuringMove) return;
        m_aiActor->specRigidbody()->CollideWithOthers = isTouchable;
        m_aiActor->IsGone = !isTouchable;
    }
    void StandStill() const {
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = {};
    }

    void SetState(MoveState state) {
        // Entering the same state twice does nothing, so the peer isn't told twice and no
        // animation starts over.
        if (m_state == state) return;
        // Has to look at the old state, so it comes before the assignment.
        if (m_state == MoveState::Move) UseSkill2();
        m_state = state;
        if (state == MoveState::None) return;
        if (state != MoveState::Move) StandStill();
        // Already untouchable in the pre-move, and touchable again as soon as the post-move
        // begins.
        SetTouchable(state == MoveState::PostMove);
        if (state == MoveState::Move) return BeginGlide();
        m_aiAnimator->PlayUntilCancelled(state == MoveState::PreMove ? preMoveAnimation : postMoveAnimation);
    }

    void BeginGlide() {
        m_startPoint = m_aiActor->specRigidbody()->UnitCenter();
        // The target is chosen when the glide begins, not when the attack does, so it fits where
        // the players are after the pre-move.
        UpdateTargetPoint();
        const float way = Vector2::Distance(m_startPoint, m_targetPoint);
        m_moveTime = MoveTime;
        // A least speed shortens the time and a greatest speed lengthens it. Over 2 cells with
        // MoveTime 1, MinSpeed 4 gives 0.5 s; over 12 cells MaxSpeed 10 gives 1.2 s. MaxSpeed
        // comes last, so it wins if the two disagree.
        if (MinSpeed > 0) m_moveTime = std::min(m_moveTime, way / MinSpeed);
        if (MaxSpeed > 0) m_moveTime = std::max(m_moveTime, way / MaxSpeed);
        m_aiAnimator->SetFacingDirection(ToAngle(m_targetPoint - m_startPoint));
        m_aiAnimator->PlayUntilCancelled(moveAnimation);
        m_setupTimer = 0;
        UseSkill();
    }

    ContinuousBehaviorResult Glide() {
        // The time can be 0, with MoveTime 0 or with a MinSpeed and no way to go. Ending at once
        // then avoids a division by zero below.
        if (m_setupTimer > m_moveTime || m_moveTime <= 0) {
            m_aiActor->BehaviorVelocity = {};
            if (postMoveAnimation.empty()) return ContinuousBehaviorResult::Finished;
            SetState(MoveState::PostMove);
        } else if (m_deltaTime > 0) {
            const Vector2 place = SmoothStep(m_startPoint, m_targetPoint, m_setupTimer / m_moveTime);
            // Asks for the speed that covers, in one frame, the gap between where the boss is and
            // where it should be: 0.3 cells in 0.02 s gives 15. Being pushed off the path is thus
            // made up for in the next frame.
            m_aiActor->BehaviorVelocity = (place - m_aiActor->specRigidbody()->UnitCenter()) / m_deltaTime;
            m_setupTimer += m_deltaTime;
        }
        return ContinuousBehaviorResult::Continue;
    }

    // --- Where to ---

    struct Box {
        Vector2 min, max;
    };

    static Box HitBoxOf(const SpeculativeRigidbody& body) {
        return {body.HitboxPixelCollider()->UnitBottomLeft(), body.HitboxPixelCollider()->UnitTopRight()};
    }

    std::vector<Box> PlayerBoxes() const {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        std::vector<Box> boxes;
        // An empty list lifts the rules about players; those about walls still hold.
        if (!target) return boxes;
        boxes.push_back(HitBoxOf(*target));
        auto* player = target->GetComponent<PlayerController>();
        const PlayerController* other = player && GameManager::Instance()->Is2PlayerMode()
                                            ? GameManager::Instance()->GetOtherPlayer(player)
                                            : nullptr;
        // The second player counts only in a two-player game, while alive, and when the target is
        // a player at all.
        if (other && other->healthHaver()->IsAlive()) boxes.push_back(HitBoxOf(*other->specRigidbody()));
        return boxes;
    }

    void UpdateTargetPoint() {
        const std::vector<Box> players = PlayerBoxes();
        std::optional<IntVector2> cell = FindCell(players, MinTilesAbovePlayer, MinTilesBelowPlayer);
        // The second search lets the boss come level with the players. The upper limits, the
        // distance and the walls still apply.
        if (!cell) cell = FindCell(players, 0, 0);
        if (!cell) Log::Warning("VIRERE MOVE FAILED!");
        // Without a cell the target is the boss's own place, so it goes through the states without
        // travelling.
        m_targetPoint = cell ? cell->ToCenterVector2() : m_aiActor->specRigidbody()->UnitCenter();
    }

    std::optional<IntVector2> FindCell(const std::vector<Box>& players, int minAbove, int minBelow) const {
        return m_aiActor->parentRoom->GetRandomAvailableCell(
            m_aiActor->Clearance(), m_aiActor->PathableTiles, false,
            [&](IntVector2 cell) { return IsGood(cell, players, minAbove, minBelow); });
    }

    bool IsGood(IntVector2 cell, const std::vector<Box>& players, int minAbove, int minBelow) const {
        return IsAtRightHeight(static_cast<float>(cell.y), players, minAbove, minBelow) && IsFarFrom(cell, players) &&
               IsOffWalls(cell);
    }

    bool IsAtRightHeight(float y, const std::vector<Box>& players, int minAbove, int minBelow) const {
        if (players.empty()) return true;
        // Compares the lower edges. With players at 10 and 13 and the default limits, rows 17 to
        // 21 are good, and with UseSouthWall row 6 too.
        const auto [low, high] = std::ranges::minmax(players, {}, [](const Box& player) { return player.min.y; });
        auto isBetween = [](float rows, int least, int most) {
            return rows >= static_cast<float>(least) && rows <= static_cast<float>(most);
        };
        return isBetween(y - high.min.y, minAbove, MaxTilesAbovePlayer) ||
               (UseSouthWall && isBetween(low.min.y - y, minBelow, MaxTilesBelowPlayer));
    }

    bool IsFarFrom(IntVector2 cell, const std::vector<Box>& players) const {
        const Vector2 size = m_aiActor->specRigidbody()->HitboxPixelCollider()->UnitDimensions();
        // Puts the hitbox where it would be in that cell, in the middle of the clearance: 3 cells
        // of clearance and a width of 2 shift it by 0.5.
        const Vector2 min = cell.ToVector2() + Vector2((static_cast<float>(m_aiActor->Clearance().x) - size.x) / 2, 0);
        const float least = static_cast<float>(MinDistanceFromPlayer);
        return MinDistanceFromPlayer <= 0 || std::ranges::none_of(players, [&](const Box& player) {
                   // Squares are compared, which saves a root: a least distance of 4 is tested as
                   // 16. Zero or less turns the test off.
                   return OrvikMathCollege::AABBDistanceSquared(min, min + size, player.min, player.max) <
                          least * least;
               });
    }

    bool IsOffWalls(IntVector2 cell) const {
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        const CellArea& area = *m_aiActor->parentRoom->area;
        const IntVector2 clearance = m_aiActor->Clearance();
        for (int x = 0; x < clearance.x; ++x)
            for (int y = 0; y < clearance.y; ++y)
                if (floor.isTopWall(cell.x + x, cell.y + y)) return false;
        // Looks along the cell's own row: with a margin of 4 and a clearance of 2, at offsets -4
        // to 4.
        for (int x = -MinDistFromHorizontalWall; x <= MinDistFromHorizontalWall + clearance.x - 2; ++x)
            if (floor.isWall(cell.x + x, cell.y)) return false;
        const float y = static_cast<float>(cell.y);
        // The extra 1 means that a distance of 2 keeps the cell at least 3 below the room's top.
        // The southern rule matters only when places below the players are allowed.
        return area.UnitTop() - y >= static_cast<float>(MinDistFromNorthWall + 1) &&
               (!UseSouthWall || y - area.UnitBottom() >= static_cast<float>(MinDistFromSouthWall));
    }

    MoveState m_state = MoveState::None;
    Vector2 m_startPoint, m_targetPoint;
    // How long this glide takes, and how much of it has passed; both are set anew by BeginGlide.
    float m_moveTime = 0, m_setupTimer = 0;
    Ref<AfterImageTrailController> m_shadowTrail;
};
CLASS(BossFinalBulletVirereMoveBehavior, BasicAttackBehavior, MoveTime, MinSpeed, MaxSpeed, DisableCollisionDuringMove,
      MinDistFromHorizontalWall, MinDistFromNorthWall, MinTilesAbovePlayer, MaxTilesAbovePlayer, MinDistanceFromPlayer,
      UseSouthWall, MinTilesBelowPlayer, MaxTilesBelowPlayer, MinDistFromSouthWall, preMoveAnimation, moveAnimation,
      postMoveAnimation, enableShadowTrail);
