#pragma once
#include "items/active/PlayerItem.h"

class KnifeShieldEffect;

// A ring of knives around the player, which can be thrown.
class KnifeShieldItem : public PlayerItem {
public:
    int numKnives = 5;
    float knifeHealth = 0.5f;  // the damage that the ring takes before its knives break
    float knifeDamage = 5;
    float circleRadius = 3;
    float rotationDegreesPerSecond = 360;
    float throwSpeed = 10;
    float throwRange = 25;
    float throwRadius = 3;
    float radiusChangeDistance = 3;  // in which a thrown ring changes its radius
    Ref<GameObject> knifePrefab;
    Ref<GameObject> knifeDeathVFX;

    // Its knives are there.
    bool IsEffectActive() const;

    bool AnswersPress() const override;
    bool HasYetToStrike() const override { return IsEffectActive(); }
    void EachFrame() override;

protected:
    void DoEffect(PlayerController* user) override;
    void DoOnCooldownEffect(PlayerController* user) override;

private:
    KnifeShieldEffect* CreateEffect(PlayerController* user, float radiusMultiplier, float rotationSpeedMultiplier);

    Ref<KnifeShieldEffect> m_extantEffect;
    Ref<KnifeShieldEffect> m_secondaryEffect;
};
