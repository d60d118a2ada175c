#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"
#include "state/IRemembers.h"

class DebrisObject;
class GenericLootTable;
class Gun;
class PickupObject;
class PlayerController;
enum class PickupObjectItemQuality : int;
enum class TombrelFlags : int;
struct TossedPicture;

// What it gives for one gun of each list.
struct DoraraMuncherRecipe {
    std::string Annotation;
    std::vector<int> gunIDs_A;
    std::vector<int> gunIDs_B;
    int resultID = 0;
    TombrelFlags flagToSet{};
};

// Eats guns and gives something for them.
class DoraraMuncherController : public OrvikBehaviour, public IRemembers {
public:
    int RequiredNumberOfGuns = 2;  // of the evil one more, over many runs
    Ref<GenericLootTable> LootTable;
    std::vector<DoraraMuncherRecipe> DefinedRecipes;
    AnimationCurve QualityDistribution;
    bool CanBeReused = false;
    int evilMuncherReward = 0;
    float evilMuncherPostRewardChance = 0.07f;
    Ref<GameObject> steamEffect;  // where the reward lands

    void TossPlayerEquippedGun(PlayerController* player);
    // Any picture, as if it were a gun.
    void TossObjectIntoPot(PlayerController* player, spkBaseSprite* spriteSource, Vector3 startPosition);
    Routine DoReward(Ref<PlayerController> player);
    bool IsProcessing = false;
    bool ShouldGiveReward = false;

    void WhenStarted() override;
    void GoOnAsRemembered() override;

private:
    using ItemQuality = PickupObjectItemQuality;

    bool IsEvil() const { return RequiredNumberOfGuns > 2; }
    void Swallow(const Gun& gun);
    Routine HandleTossObjectIntoPot(TossedPicture tossed, Ref<PlayerController> player);
    bool HasEarnedReward() const;

    void SpawnReward(PlayerController* player);
    void HandleRewardLanded(DebrisObject* reward);
    GameObject* GetItemForPlayer(PlayerController* player) const;
    PickupObject* GetRecipeItem() const;
    ItemQuality DetermineQualityToSpawn() const;

    Ref<Gun> m_first;  // the templates of those that it has eaten
    Ref<Gun> m_second;
    int m_gunsTossed = 0;  // by the account, for the evil one
};
