#pragma once
#include "engine/math/Gradient.h"
#include "items/PassiveItem.h"

class Gun;
class spkSprite;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// Every kill with the same gun makes its holder hit harder, until a hit or another gun breaks the streak.
class MetronomeItem : public PassiveItem {
public:
    float damageBoostPerKill = 0.05f;
    float damageBoostPerKillSynergy = 0.04f;
    float damageMultiplierCap = 3;
    float synergyMultiplierCap = 5;
    Ref<spkSprite> eighthNoteSprite;
    Ref<spkSprite> doubleEighthNoteSprite;
    Gradient colorGradient;
    Gradient synergyColorGradient;

    float GetCurrentMultiplier() const;

    void EnableEffect(PlayerController* player) override;
    // The gun and the kills of the streak.
    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;

private:
    bool HasSynergy() const;
    float ModifiedBoost() const { return HasSynergy() ? damageBoostPerKillSynergy : damageBoostPerKill; }
    float ModifiedCap() const { return HasSynergy() ? synergyMultiplierCap : damageMultiplierCap; }
    const Gradient& ModifiedGradient() const { return HasSynergy() ? synergyColorGradient : colorGradient; }
    spkSprite* CurrentNote() const;
    Color NoteColor() const;

    void OnKilledEnemy(PlayerController* player);
    void OnGunChanged(Gun* previous, Gun* current, bool newGun);
    void OnReceivedDamage(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                          Vector2 damageDirection);
    void DoMetronomeUp();
    // The next streak is that of the current gun.
    void DoMetronomeBroken(Gun* current);

    Ref<Gun> m_cachedGunReference;
    int m_sequentialKills = 0;
};
