#include "dungeon/SharedDungeonSettings.h"

CLASS(SharedDungeonSettings, Component, currencyDropSettings, ChestsForBosses, MimicPrerequisites, MimicChance,
      MimicChancePerCurseLevel, PedestalMimicPrerequisites, PedestalMimicChance, PedestalMimicChancePerCurseLevel,
      PotFairyPrerequisites, PotFairyGuid, PotFairyChance, DefaultProceduralIdea, DefaultExplosionData,
      DefaultSmallExplosionData, DefaultFreezeExplosionEffect, DefaultFreezeGoop, DefaultFireGoop, DefaultPoisonGoop,
      additionalCheeseDustup, additionalWebDustup, additionalTableDustup, DefaultPermanentCharmEffect);

std::vector<GameObject*> SharedDungeonSettings::GetCurrencyToDrop(int amountToDrop, bool isMetaCurrency,
                                                                  bool randomAmounts) const {
    return NotBuiltYet();
}
bool SharedDungeonSettings::RandomShouldBecomeMimic(float overrideChance) const { return NotBuiltYet(); }
bool SharedDungeonSettings::RandomShouldBecomePedestalMimic(float overrideChance) const { return NotBuiltYet(); }
bool SharedDungeonSettings::RandomShouldSpawnPotFairy() const { return NotBuiltYet(); }
