#pragma once
#include "actors/AppliedEffectBase.h"

class ExplosionData;
enum class CustomSynergyType : int;

// Makes a shot stick to what it hits and explode when the player reloads or changes the gun that fired it.
class StickyGrenadeBuff : public AppliedEffectBase {
public:
    bool IsSynergyContingent = false;
    CustomSynergyType RequiredSynergy{};
    Ref<ExplosionData> explosionData;
    Ref<GameObject> vfx;

    void Initialize(AppliedEffectBase* source) override;
    void AddSelfToTarget(GameObject* target) override;
};
