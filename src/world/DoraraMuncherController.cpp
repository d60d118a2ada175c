#include "world/DoraraMuncherController.h"

#include "run/TombrelFlags.h"

RECORD(DoraraMuncherRecipe, Annotation, gunIDs_A, gunIDs_B, resultID, flagToSet);
CLASS(DoraraMuncherController, OrvikBehaviour, RequiredNumberOfGuns, LootTable, DefinedRecipes, QualityDistribution,
      CanBeReused, evilMuncherReward, evilMuncherPostRewardChance);

void DoraraMuncherController::TossPlayerEquippedGun(PlayerController* player) { NotBuiltYet(); }
