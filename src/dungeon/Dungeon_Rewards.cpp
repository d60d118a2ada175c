/*
 * Decides how much money a floor gives and who drops it, and makes two other weighted draws: an
 * enemy kind for those who add more, and an extra reward set for bosses. AssignCurrencyDrops draws
 * one sum and splits it among bosses, signature enemies and the rest. On the way it fills
 * m_generatedEnemyData, which GetWeightedProceduralEnemy reads later, so that draw gives an empty
 * entry as long as nothing is registered.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikRandom.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Mathf.h"
#include "items/loot/FloorRewardData.h"
#include "items/loot/RewardManager.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GlobalGuids.h"
#include "run/StaticReferenceManager.h"
#include "text/actions/PrepareTakeSherpaPickup.h"

static GameManager& Game() { return *GameManager::Instance(); }

// --- Money: decided once for the floor, and given to those who drop it ---

namespace {
constexpr int kGoldCoin = 50;

// Adds to the amount, so it must run after ShareOut has written the enemy's part, which would
// overwrite it.
void AddGoldCoin(AIActor& enemy, float chance) {
    if (OrvikRandom::GenerationRandomValue() < chance) enemy.AssignedCurrencyToDrop += kGoldCoin;
}

// In equal parts; the last ones get what is left.
void ShareOut(int money, const std::vector<AIActor*>& enemies, float goldCoinChance) {
    if (enemies.empty()) return;
    // Rounded up, so the parts cover the whole sum: 10 for 4 enemies makes parts of 3, handed out
    // as 3, 3, 3 and 1.
    int count = static_cast<int>(enemies.size()), part = (money + count - 1) / count;
    for (AIActor* enemy : enemies) {
        // The rest can fall below zero: 5 for 4 enemies gives 2, 2 and 1, leaves -1, and the last
        // one gets 0.
        enemy->AssignedCurrencyToDrop = std::max(std::min(part, money), 0);
        money -= part;
        AddGoldCoin(*enemy, goldCoinChance);
    }
}

int DrawMoneyOfFloor(const FloorRewardData& rewards) {
    constexpr float kLeast = 20, kMost = 250;
    constexpr int kKeysForSherpa = 2;
    float drawn = OrvikMathCollege::GetRandomByNormalDistribution(rewards.AverageCurrencyDropsThisFloor,
                                                                  rewards.CurrencyDropsStandardDeviation);
    float least = std::max(kLeast, rewards.MinimumCurrencyDropsThisFloor);
    int money = Mathf::CeilToInt(Mathf::Clamp(drawn, least, kMost));
    const PlayerController* player = Game().PrimaryPlayer();
    bool wantsSherpa = Game().CurrentLevelOverrideState() == GameManagerLevelOverrideState::NONE && player &&
                       PrepareTakeSherpaPickup::IsOnSherpaMoneyStep() &&
                       player->carriedConsumables.DuzEvudirs() >= kKeysForSherpa;
    // Raised after the clamp, so the sum may pass kMost: an average of 240 with a deviation of 30
    // gives at least 270.
    if (wantsSherpa)
        money = std::max(
            money, Mathf::CeilToInt(rewards.AverageCurrencyDropsThisFloor + rewards.CurrencyDropsStandardDeviation));
    return money;
}
}  // namespace

void Dungeon::AssignCurrencyDrops() {
    constexpr int kPerSignatureEnemy = 10, kLeastForBosses = 5;
    const RewardManager* rewards = Game().RewardManager();
    const FloorRewardData* floorRewards = rewards ? rewards->CurrentRewardData() : nullptr;
    if (!floorRewards) {
        Log::Message("分配货币掉落,当前奖励为空{0}", rewards ? 1 : 0);
        return;
    }
    const ChanceOfPlace chance("money");
    int money = DrawMoneyOfFloor(*floorRewards);
    std::vector<AIActor*> bosses, signatures, normals;
    for (AIActor* enemy : StaticReferenceManager::AllEnemies) {
        if (!enemy || !enemy->CanDropCurrency) continue;
        const HealthHaver* health = enemy->healthHaver();
        (health && health->IsBoss() ? bosses : enemy->IsSignatureEnemy ? signatures : normals).push_back(enemy);
    }
    // Mimics and the GraspMaster count in this total but aren't registered, so the parts may add
    // up to less than 1.
    int count = static_cast<int>(normals.size() + signatures.size());
    for (const auto* enemies : {&normals, &signatures})
        for (const AIActor* enemy : *enemies)
            if (enemy->EnemyGuid != GlobalEnemyGuids::GraspMaster && !enemy->IsMimicEnemy())
                RegisterGeneratedEnemyData(enemy->EnemyGuid, count, enemy->IsSignatureEnemy);

    int forBosses = bosses.empty() ? 0 : OrvikRandom::GenerationRandomRange(kLeastForBosses, money / 4);
    // Up to 10 for each signature enemy, but no more than half of what the bosses leave: with 100
    // in all, 20 for bosses and 3 signature enemies it is min(30, 40) = 30, and 50 remain for the
    // rest.
    int forSignatures = signatures.empty() ? 0
                                           : std::min(kPerSignatureEnemy * static_cast<int>(signatures.size()),
                                                      (money - forBosses) / 2);
    ShareOut(forBosses, bosses, rewards->BossGoldCoinChance);
    ShareOut(forSignatures, signatures, rewards->PowerfulGoldCoinChance);
    if (normals.empty()) return;
    // Coin by coin to a random enemy, on top of what it has, so amounts differ and some may get
    // none. The draw is an index, so its upper bound must be excluded.
    for (int rest = money - forBosses - forSignatures; rest > 0; --rest)
        ++normals[OrvikRandom::GenerationRandomRange(0, static_cast<int>(normals.size()))]->AssignedCurrencyToDrop;
    for (AIActor* enemy : normals) AddGoldCoin(*enemy, rewards->NormalGoldCoinChance);
}

// --- Which enemies the floor has, for those who add more of them ---

void Dungeon::RegisterGeneratedEnemyData(const std::string& id, int totalEnemyCount, bool isSignature) {
    // Needs a count above zero. With 4 enemies each adds 0.25, so a kind met twice ends at 0.5.
    float part = 1.0f / totalEnemyCount;
    auto known = std::ranges::find(m_generatedEnemyData, id, &GeneratedEnemyData::enemyGuid);
    if (known != m_generatedEnemyData.end())
        known->percentOfEnemies += part;
    else
        m_generatedEnemyData.push_back({id, part, isSignature});
}

GeneratedEnemyData Dungeon::GetWeightedProceduralEnemy() const {
    if (m_generatedEnemyData.empty()) return {};
    float draw = Random::Value(), reached = 0;
    for (const GeneratedEnemyData& enemy : m_generatedEnemyData)
        if (draw < (reached += enemy.percentOfEnemies)) return enemy;
    // The last kind takes what the parts don't cover: with 0.5 and 0.3, a draw of 0.6 gives the
    // second in the loop, and 0.9 gives it here.
    return m_generatedEnemyData.back();
}

// --- What bosses give besides ---

const TertiaryBossRewardSet* Dungeon::GetTertiaryRewardSet() const {
    const RewardManager* rewards = Game().RewardManager();
    const FloorRewardData* floorRewards = rewards ? rewards->CurrentRewardData() : nullptr;
    // Own sets work even without floor rewards; if they are asked for but empty, those of the
    // floor are used.
    bool isOwn = UsesOverrideTertiaryBossSets && !OverrideTertiaryRewardSets.empty();
    if (!isOwn && !floorRewards) return nullptr;
    const std::vector<TertiaryBossRewardSet>& sets =
        isOwn ? OverrideTertiaryRewardSets : floorRewards->TertiaryBossRewardSets;
    if (sets.empty()) return nullptr;
    float total = 0, reached = 0;
    for (const TertiaryBossRewardSet& set : sets) total += set.weight;
    // Weights needn't add up to 1: with 1 and 3, a draw of 0.5 makes the target 2, which the
    // second set reaches. The result points into the list itself, so it holds only while that list
    // stays unchanged.
    float target = total * Random::Value();
    for (const TertiaryBossRewardSet& set : sets)
        if ((reached += set.weight) >= target) return &set;
    return &sets.back();
}
