#pragma once
#include <deque>

#include "core/IntVector2.h"
#include "engine/Core.h"

class AIAnimator;
class AIBulletBank;
class AutoAimTarget;
class BehaviorSpeculator;
class SpeculativeRigidbody;
class VivOdiController;
class spkBaseSprite;

// A small dragon of many segments, which trail along the way of its head. It turns against its player where it meets
// its mother.
class BabyVivodiController : public Component {
public:
    std::vector<Ref<Transform>> Segments;  // from the head on
    Ref<AIAnimator> HeadAnimator;
    float EnemyBaseSpeed = 4.5f;
    float EnemyFastSpeed = 6;  // once the heart is exposed

    bool IsEnemy() const { return m_isEnemy; }
    Vector2 EnemyTargetPos;  // around which it hovers then
    float EnemySpeed = 0;
    Ref<VivOdiController> Parent;
    Ref<AutoAimTarget> ParentHeart;
    void BecomeEnemy(VivOdiController* vivOdiController);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    struct BabyVivodiSegment {
        float initialStartingDistance = 0;  // to what goes before it
        float pathDist = 0;                 // along the path, from the head
    };

    void OnPostRigidbodyMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);
    void ExtendPath(Vector2 head);
    // From a node of the path on, at a distance behind it. carried is how far the segments before it reach.
    void PlaceSegment(size_t index, size_t node, float carried, float nodeOffset);
    void FaceMotion(Vector2 velocity);
    Vector2 ChooseEnemyTarget();

    std::vector<Ref<spkBaseSprite>> m_segmentSprites;
    std::vector<BabyVivodiSegment> m_segmentData;
    Ref<SpeculativeRigidbody> m_srb;
    std::deque<Vector2> m_path;  // of the head, the newest place first
    float m_pathSegmentLength = 0;
    Vector2 m_lastVelocityAvg;
    int m_lastChangedFacingFrame = -100;
    bool m_isEnemy = false;
    float m_concernTimer = 0;  // since the heart was exposed
    Ref<AIBulletBank> m_bulletBank;
    Ref<BehaviorSpeculator> m_behaviorSpeculator;
};
