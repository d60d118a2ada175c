#pragma once
#include "core/OrvikBehaviour.h"

class AttackBehaviorBase;
class AttackBehaviorGroup;

// What the two do together: when one begins the call, the other's next attack is the answer. Both by their nicknames.
struct BroDuet {
    std::string call, answer;
};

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
    float postEnrageRest = 1;        // of what it rested between its attacks before
    float enrageHealToPercent = 0.5f;
    std::vector<BroDuet> duets;
    std::string outburst;  // the nickname of the first attack that comes when it rages

    // Null when it is alone.
    static BroController* GetOtherBro(GameObject* me);
    static void ClearPerLevelData();

    // As soon as its behaviours can be interrupted.
    void Enrage() { m_shouldEnrage = true; }

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void CallOther();
    Routine BecomeEnraged();
    void ChangeAttacks();
    void ProcessAttackGroup(AttackBehaviorGroup& group);
    void ShowRage();
    void UpdateRage();
    void HandlePreDeath(Vector2 direction);

    const AttackBehaviorBase* m_attack = nullptr;  // the running one; only compared
    bool m_shouldEnrage = false;
    float m_cachedSpawnProbability = 0.1f;  // of calling others
    bool m_isEnraged = false;
    Ref<GameObject> m_overheadVfxInstance;
    float m_overheadVfxTimer = 0;
    float m_particleCounter = 0;
    Ref<spkBaseSprite> m_enrageVfx;
};
