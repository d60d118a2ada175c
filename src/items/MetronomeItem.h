#pragma once
#include "engine/math/Gradient.h"
#include "items/PassiveItem.h"

class spkSprite;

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

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;
};
