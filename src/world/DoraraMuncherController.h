#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"

class GenericLootTable;
class PlayerController;
enum class TombrelFlags : int;

// What it gives for one gun of each list.
struct DoraraMuncherRecipe {
    std::string Annotation;
    std::vector<int> gunIDs_A;
    std::vector<int> gunIDs_B;
    int resultID = 0;
    TombrelFlags flagToSet{};
};

// Eats guns and gives something for them.
class DoraraMuncherController : public OrvikBehaviour {
public:
    int RequiredNumberOfGuns = 2;  // of the evil one more, over many runs
    Ref<GenericLootTable> LootTable;
    std::vector<DoraraMuncherRecipe> DefinedRecipes;
    AnimationCurve QualityDistribution;
    bool CanBeReused = false;
    int evilMuncherReward = 0;
    float evilMuncherPostRewardChance = 0.07f;

    void TossPlayerEquippedGun(PlayerController* player);
    bool IsProcessing = false;
    bool ShouldGiveReward = false;
};
