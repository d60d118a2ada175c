#pragma once
#include "items/passive/RollChangingItem.h"

class GameActorFireEffect;
enum class CustomSynergyType : int;
struct CollisionData;

// The item for everything that a list of stats, some armour, money or a better roll can do.
class BasicStatPickup : public RollChangingItem {
public:
    std::vector<Ref<StatModifier>> modifiers;
    int ArmorToGive = 0;
    bool IsJunk = false;  // but for the robot
    bool GivesCurrency = false;
    int CurrencyToGive = 0;
    bool IsMasteryToken = false;
    bool IsRodIzaItem = false;  // turns its holder into the sheep

    void Pickup(PlayerController* player) override;

private:
    void GiveBenefits(PlayerController* player);
};

// Explosions and touches don't hurt its holder.
class HelmetItem : public FlagItem<HelmetItem, BasicStatPickup> {
public:
    static constexpr float EXPLOSION_RADIUS_MULTIPLIER = 0.1f;
};

// Touches don't hurt its holder, and may set fire to who touches.
class SpikedArmorItem : public FlagItem<SpikedArmorItem, BasicStatPickup> {
public:
    bool HasIgniteSynergy = false;
    CustomSynergyType RequiredSynergy{};
    Ref<GameActorFireEffect> IgniteEffect;

    void Pickup(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;

private:
    void HandleRigidbodyCollision(CollisionData* rigidbodyCollision);
};
