#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"

// Turns with the engine that drives over it. Without one it turns back, until its rails meet those of the hall.
class TurntableDisc : public DungeonPlaceableBehaviour {
public:
    void EachFrame() override {
        constexpr float kTurn = 70;  // degrees a second
        const AIActor* engine = FindEngine();
        const float wanted = engine ? engine->aiAnimator()->FacingDirection() : 0;
        // It has rails on both sides.
        const float way = std::remainder(wanted - m_angle, 180.0f), most = kTurn * OrvikTime::DeltaTime();
        if (way == 0) return;
        m_angle += Mathf::Clamp(way, -most, most);
        transform()->SetLocalEulerAngles({0, 0, m_angle});
        sprite()->ForceBuild();  // so that it lies flat as before
    }

private:
    const AIActor* FindEngine() const {
        constexpr float kRadius = 5;
        const RoomHandler* room = GetAbsoluteParentRoom();
        if (!room) return nullptr;
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy && enemy->healthHaver()->IsBoss() && enemy->healthHaver()->IsAlive() &&
                Vector2::Distance(enemy->CenterPosition(), transform()->Position()) < kRadius)
                return enemy;
        return nullptr;
    }

    float m_angle = 0;
};
CLASS(TurntableDisc, DungeonPlaceableBehaviour);
