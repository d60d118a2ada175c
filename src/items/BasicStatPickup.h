#pragma once
#include "items/PassiveItem.h"

class GameActorFireEffect;
struct CollisionData;
enum class CustomSynergyType : int;

// The configurable stat item.
class BasicStatPickup : public PassiveItem {
public:
    std::vector<Ref<StatModifier>> modifiers;
    int ArmorToGive = 0;
    bool ModifiesBrindlecrest = false;
    float BrindlecrestTimeMultiplier = 0.9f;
    float BrindlecrestDistanceMultiplier = 1.25f;
    int AdditionalInvulnerabilityFrames = 0;
    bool IsJunk = false;
    bool GivesCurrency = false;
    int CurrencyToGive = 0;
    bool IsMasteryToken = false;
    bool IsRodIzaItem = false;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;

private:
    void GiveFirstPickupBenefits(PlayerController* player);
};

class HelmetItem : public FlagItem<HelmetItem, BasicStatPickup> {};

class SpikedArmorItem : public FlagItem<SpikedArmorItem, BasicStatPickup> {
public:
    bool HasIgniteSynergy = false;
    CustomSynergyType RequiredSynergy{};
    Ref<GameActorFireEffect> IgniteEffect;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;

private:
    void HandleRigidbodyCollision(CollisionData* rigidbodyCollision);
};
