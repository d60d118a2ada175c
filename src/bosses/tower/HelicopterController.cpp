#include "actors/AIActor.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/SwayBehavior.h"
#include "bosses/tower/HelicopterPlace.h"
#include "core/CollisionLayer.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// It hovers above the players.
class HelicopterController : public OrvikBehaviour {
public:
    void WhenStarted() override {
        specRigidbody()->AddCollisionLayerIgnoreOverride(
            CollisionMask::LayerToMask(CollisionLayer::PlayerHitBox, CollisionLayer::PlayerCollider));
    }
};
CLASS(HelicopterController, OrvikBehaviour);

// Rocks to and fro, and up and down, farther up than the upper player. It begins the fight out of his sight: then it
// comes at once, and fires only when it is there.
class HelicopterSeekTargetBehavior : public SwayBehavior {
public:
    BehaviorResult Update() override {
        constexpr float kAimingTime = 0.4f;
        m_hasCome = m_hasCome || GameManager::Instance()->MainCameraController()->PointIsVisible(
                                     m_aiActor->specRigidbody()->UnitBottomCenter());
        if (!m_hasCome) m_aiActor->behaviorSpeculator()->SetAttackCooldown(kAimingTime);
        return SwayBehavior::Update();
    }

private:
    Vector2 PlaceFor(Vector2 onPath) const override {
        const float lift = HelicopterPlace::HeightOfUpperPlayer() - m_aiActor->parentRoom->area->UnitBottom();
        return HelicopterPlace::Within(*m_aiActor, onPath + Vector2(0, std::max(0.0f, lift)));
    }
    float TopSpeed() const override {
        constexpr float kHurry = 4;
        return m_hasCome ? MaxSpeed : kHurry * MaxSpeed;
    }

    bool m_hasCome = false;
};
CLASS(HelicopterSeekTargetBehavior, SwayBehavior);
