/*
 * Holds the settings that are the same on every floor: coin templates, chests, default effects and
 * the chances of surprises. The query methods are const and read the fields next to them, so
 * tuning a drop or a mimic chance means changing values here.
 */
#pragma once
#include "dungeon/GenericCurrencyDropSettings.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"
#include "dungeon/prototypes/RobotVekkIdea.h"
#include "items/loot/WeightedGameObjectCollection.h"

class ExplosionData;
class GameActorCharmEffect;
class GameActorFreezeEffect;
class GoopDefinition;

// What all floors have in common.
class SharedDungeonSettings : public Component {
public:
    // Supplies the gold, silver, bronze and meta coin templates for GetCurrencyToDrop.
    GenericCurrencyDropSettings currencyDropSettings;
    WeightedGameObjectCollection ChestsForBosses;

    // Chances go from 0 to 1, and hold only when all prerequisites do.
    std::vector<DungeonPrerequisite> MimicPrerequisites;
    // The chance at no curse. With these defaults a total curse of 5 makes it 0.05 + 5 * 0.01 =
    // 0.10.
    float MimicChance = 0.05f;
    // Added once per point of total curse, unless the caller overrides the chance.
    float MimicChancePerCurseLevel = 0.01f;
    std::vector<DungeonPrerequisite> PedestalMimicPrerequisites;
    float PedestalMimicChance = 0.05f;
    float PedestalMimicChancePerCurseLevel = 0.01f;
    std::vector<DungeonPrerequisite> PotFairyPrerequisites;
    std::string PotFairyGuid;
    // One in 200 by default, and independent of curse.
    float PotFairyChance = 0.005f;

    RobotVekkIdea DefaultProceduralIdea;
    Ref<ExplosionData> DefaultExplosionData;
    Ref<ExplosionData> DefaultSmallExplosionData;
    Ref<GameActorFreezeEffect> DefaultFreezeExplosionEffect;
    Ref<GoopDefinition> DefaultFreezeGoop;
    Ref<GoopDefinition> DefaultFireGoop;
    Ref<GoopDefinition> DefaultPoisonGoop;
    Ref<GameObject> additionalCheeseDustup;
    Ref<GameObject> additionalWebDustup;
    Ref<GameObject> additionalTableDustup;
    Ref<GameActorCharmEffect> DefaultPermanentCharmEffect;

    // The coins, as templates, that make up an amount.
    std::vector<GameObject*> GetCurrencyToDrop(int amountToDrop, bool isMetaCurrency, bool randomAmounts) const;
    // A negative chance leaves the usual one.
    bool RandomShouldBecomeMimic(float overrideChance) const;
    // Follows the same rules as RandomShouldBecomeMimic, with the pedestal's own prerequisites and
    // chances.
    bool RandomShouldBecomePedestalMimic(float overrideChance) const;
    bool RandomShouldSpawnPotFairy() const;
};
