#include "actors/AIActor.h"
#include "ai/BasicAttackBehavior.h"
#include "bosses/common/SwayBehavior.h"
#include "core/OrvikUtility.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

// The bomb floats about.
class ZovedoduFloatBehavior : public SwayBehavior {};
CLASS(ZovedoduFloatBehavior, SwayBehavior);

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
