/*
 * Two boss behaviors: one teleports to the middle of an area and widens the fog there, the other
 * holds the boss back while companions are alive. The portal behavior puts a second phase behind
 * the teleport of its base class, with m_isOpening telling the two apart. The wait behavior does
 * nothing but count down, and ends early once the boss is alone.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Pathfinder.h"
#include "ai/TeleportBehavior.h"
#include "bosses/enemies/DimensionFogController.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"

// What came through the gate of the laboratory, and opens the gate again.

// Goes back to the middle of a part of the room, counted from its corner, and lets the fog in.
class BossFinalMarinePortalBehavior : public TeleportBehavior {
public:
    float PortalSize = 16;
    std::string portalAnim = "weak_attack_charge";

    void Start() override {
        TeleportBehavior::Start();
        // Looked up once; without a fog controller the teleport and the animation still run.
        m_portalController = FindFirst<DimensionFogController>();
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        using enum ContinuousBehaviorResult;
        // From here on the base class is no longer updated, and the end of the animation decides
        // the end of the behavior.
        if (m_isOpening) return m_aiAnimator->IsPlaying(portalAnim) ? Continue : Finished;
        // The end of the teleport is not passed on: OpenPortal starts the second phase and the
        // behavior continues.
        if (TeleportBehavior::ContinuousUpdate() == Finished) OpenPortal();
        return Continue;
    }

    void EndContinuousUpdate() override {
        TeleportBehavior::EndContinuousUpdate();
        m_aiAnimator->EndAnimationIf(portalAnim);
        // Cleared here too when the behavior is interrupted, so that the next run starts with the
        // teleport again.
        m_isOpening = false;
    }

    bool IsOverridable() const override { return false; }

    void OpenPortal() {
        TellPeer<&BossFinalMarinePortalBehavior::OpenPortal>();
        m_isOpening = true;
        m_aiAnimator->PlayUntilFinished(portalAnim, true);
        if (m_portalController) m_portalController->targetRadius = PortalSize;
    }

protected:
    void DoTeleport() const override {
        const Vector2 corner = m_aiActor->parentRoom->area->UnitBottomLeft();
        // The added one makes roomMax count as a whole cell: from 4 to 9 the cells span 4 to 10,
        // and 4 + (9 - 4 + 1) / 2 gives their middle, 7.
        const IntVector2 cell = ToIntVector2(corner + roomMin + (roomMax - roomMin + Vector2::One()) / 2);
        // The way is measured from the centre of the body but added to the transform, so the
        // centre and not the origin lands on the spot. With the centre at (21, 22) and the spot at
        // (30, 30), the transform moves by (9, 8).
        const Vector2 way =
            Pathfinder::GetClearanceOffset(cell, m_aiActor->Clearance()) - m_aiActor->specRigidbody()->UnitCenter();
        m_aiActor->WarpTargetPos(Vector2(m_aiActor->transform()->Position()) + way);
    }

private:
    Ref<DimensionFogController> m_portalController;
    bool m_isOpening = false;
};
CLASS(BossFinalMarinePortalBehavior, TeleportBehavior, PortalSize, portalAnim);

// Leaves the fight to those who came along, as long as there are any.
class BossFinalMarineWaitBehavior : public AttackBehaviorBase {
public:
    float time = 0;

    void Upkeep() override { DecrementTimer(m_waitTimer); }
    bool IsReady() override { return true; }
    float GetMinReadyRange() override { return 0; }
    float GetMaxRange() override { return std::numeric_limits<float>::max(); }

    BehaviorResult Update() override {
        m_waitTimer = time;
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The boss is counted as one of the active enemies, so fewer than two means that nobody
        // else is left.
        const bool isAlone = m_aiActor->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size() < 2;
        // With a time of zero, or with nobody else in the room, the wait ends at its first update.
        return m_waitTimer <= 0 || isAlone ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        AttackBehaviorBase::EndContinuousUpdate();
        m_updateEveryFrame = false;
    }

private:
    float m_waitTimer = 0;
};
CLASS(BossFinalMarineWaitBehavior, AttackBehaviorBase, time);
