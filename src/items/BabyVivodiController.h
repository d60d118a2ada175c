#pragma once
#include "engine/Core.h"

class AIAnimator;
class VivOdiController;

// A small dragon of many segments, which turns against its player where it meets its mother.
class BabyVivodiController : public Component {
public:
    std::vector<Ref<Transform>> Segments;  // from the head on
    Ref<AIAnimator> HeadAnimator;
    float EnemyBaseSpeed = 4.5f;
    float EnemyFastSpeed = 6;  // once the heart is exposed

    bool IsEnemy() const { return m_isEnemy; }
    void BecomeEnemy(VivOdiController* vivOdiController);

private:
    bool m_isEnemy = false;
};
