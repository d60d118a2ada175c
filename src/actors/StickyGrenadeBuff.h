#pragma once
#include "actors/StickingBuff.h"

enum class CustomSynergyType : int;

// Makes a shot stick to what it hits and explode when the player reloads or changes the gun that fired it.
class StickyGrenadeBuff : public StickingBuff {
public:
    bool IsSynergyContingent = false;
    CustomSynergyType RequiredSynergy{};

    void Initialize(AppliedEffectBase* source) override;
    void AddSelfToTarget(GameObject* target) override;
    void DoEffect();
};
