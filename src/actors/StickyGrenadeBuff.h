#pragma once
#include "actors/StickingBuff.h"
#include "core/OrvikBehaviour.h"

class ExplosionData;
class GunTrigger;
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

// The same grenade where it missed and stuck to a wall.
class StickyGrenadePersistentDebris : public OrvikBehaviour {
public:
    Ref<ExplosionData> explosionData;

    void InitializeSelf(StickyGrenadeBuff* source);
    void DoEffect();

    void WhenDestroyed() override;

private:
    Ref<GunTrigger> m_trigger;
};
