/*
 * Declares a passive item with settings for an attached prefab, goop on a roll, radial bursts and
 * a charm. FlagItem takes the class itself as an argument, so that its code is made for this class
 * alone.
 */
#pragma once
#include "combat/RadialBurstInterface.h"
#include "items/PassiveItem.h"

// Naming these types is enough for the Ref fields below.
class GameActorCharmEffect;
class GoopDefinition;

// Lets its holder fly.
class WingsItem : public FlagItem<WingsItem, PassiveItem> {
public:
    Ref<GameObject> prefabToAttachToPlayer;
    std::string animPrefix = "white_wing";
    bool usesCardinalAnimations = false;
    bool GoopsOnRoll = false;
    Ref<GoopDefinition> RollGoop;
    float RollGoopRadius = 1;
    bool DoesRadialBurstOnBrindlecrest = false;
    RadialBurstInterface RadialBurstOnBrindlecrest;
    bool IsCatThrone = false;
    std::vector<std::string> CatThroneCharmGuids;
    float RadialBurstCooldown = 2;
    Ref<GameActorCharmEffect> CatCharmEffect;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
