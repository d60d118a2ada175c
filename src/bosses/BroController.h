#pragma once
#include "core/OrvikBehaviour.h"

// One of two brothers. It rages when the other has died.
class BroController : public OrvikBehaviour {
public:
    std::string enrageAnim;
    float enrageAnimTime = 1;
    Color enrageColor;
    Ref<GameObject> enrageVfx;
    Ref<Transform> enrageVfxTransform;
    Ref<GameObject> overheadVfx;
    float postEnrageMoveSpeed = -1;  // the same as before when negative
    float enrageHealToPercent = 0.5f;

    static BroController* GetOtherBro(GameObject* me);
    static void ClearPerLevelData();

    // As soon as its behaviours can be interrupted.
    void Enrage() { m_shouldEnrage = true; }

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    bool m_shouldEnrage = false;
};
