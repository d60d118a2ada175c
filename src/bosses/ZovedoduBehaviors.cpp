#include "actors/AIActor.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/MovementBehaviorBase.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/CellArea.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/DeadlyDeadlyGoopManager.h"
#include "world/GoopDefinition.h"

// Floats on a smooth closed path: x and y swing between two points of the room, each in its own time.
class ZovedoduFloatBehavior : public MovementBehaviorBase {
public:
    Vector2 minPoint, maxPoint;  // from the room's lower left corner
    Vector2 period;              // seconds from one end to the other
    float MaxSpeed = 6;          // none when negative

    void Start() override {
        MovementBehaviorBase::Start();
        m_updateEveryFrame = true;
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        m_aiActor->OverridePathVelocity.reset();
    }

    BehaviorResult Update() override {
        m_timer += m_deltaTime;
        const Vector2 goal = m_aiActor->parentRoom->area->UnitBottomLeft() +
                             Vector2(Swing(minPoint.x, maxPoint.x, period.x), Swing(minPoint.y, maxPoint.y, period.y));
        m_aiActor->OverridePathVelocity = VelocityTo(goal);
        return BehaviorResult::Continue;
    }

private:
    float Swing(float from, float to, float time) const {
        return time > 0 ? Mathf::SmoothStep(from, to, Mathf::PingPong(m_timer, time) / time) : from;
    }

    // So that it would be there in one frame, if it may fly so fast.
    Vector2 VelocityTo(Vector2 goal) const {
        if (m_deltaTime <= 0 || OrvikTime::DeltaTime() <= 0) return {};
        const Vector2 velocity = (goal - m_aiActor->specRigidbody()->UnitCenter()) / OrvikTime::DeltaTime();
        return MaxSpeed >= 0 && velocity.Magnitude() > MaxSpeed ? velocity.Normalized() * MaxSpeed : velocity;
    }

    float m_timer = 0;
};
CLASS(ZovedoduFloatBehavior, MovementBehaviorBase, minPoint, maxPoint, period, MaxSpeed);

// Lays a pool at one of some places in the room.
class SpawnGoopBehavior : public BasicAttackBehavior {
public:
    std::vector<Vector2> roomOffsets;  // from the room's lower left corner
    Ref<GoopDefinition> goopToUse;
    float goopRadius = 3;
    float goopSpeed = 0.5f;  // seconds until the pool has its full size

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        UseSkill();
        UpdateCooldowns();
        return BehaviorResult::SkipAllRemainingBehaviors;
    }

    // The other peer repeats it by its name.
    void UseSkill() {
        TellPeer<&SpawnGoopBehavior::UseSkill>();
        const Vector2 place = m_aiActor->parentRoom->area->UnitBottomLeft() + OrvikUtility::RandomElement(roomOffsets);
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopToUse)->TimedAddGoopCircle(place, goopRadius, goopSpeed);
    }
};
CLASS(SpawnGoopBehavior, BasicAttackBehavior, roomOffsets, goopToUse, goopRadius, goopSpeed);
