/*
 * Applies the measures of the current level to enemies, ammunition and shops, whichever words
 * hold. The factors come from Added, which gives 0 when the level has none, so the values then
 * stay as they are.
 */
#include "modes/week/WeekLevel.h"

#include "actors/AIActor.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekRule.h"
#include "run/DataCenterComponent.h"
#include "run/GameLevelDefinition.h"

bool WeekLevel::Holds() { return DataCenterComponent::IsWeekChallenge(); }

namespace {
struct StrongerEnemies : WeekLevel {
    static void AddHealth(GameLevelDefinition& level) {
        // Added to the multiplier, not multiplied: 1 and 0.5 make 1.5.
        level.enemyHealthMultiplier += Added(DifficultyAddType::怪物血量加成);
    }
    static void AddStrength(float& factor) { factor += Added(DifficultyAddType::怪物伤害加成); }
    // A speed of 4 with 0.25 becomes 5.
    static void AddSpeed(AIActor& enemy) { enemy.MovementSpeed *= 1 + Added(DifficultyAddType::怪物速度加成); }
    static void AddJammed(float& chance) { chance *= 1 + Added(DifficultyAddType::怪物变异概率加成); }
};
HEARS(StrongerEnemies, AddHealth, Rules::LevelDefined);
HEARS(StrongerEnemies, AddStrength, Rules::StrengthOfHits);
HEARS(StrongerEnemies, AddSpeed, Rules::EnemyMade);
HEARS(StrongerEnemies, AddJammed, Rules::ChanceOfJammed);

struct LessAmmo : WeekLevel {
    static void Lessen(int& rounds, DifficultyAddType type) {
        // Cut down to whole rounds: 5 rounds lessened by 0.3 are 3.5, which leaves 3.
        rounds = static_cast<int>((1 - Added(type)) * static_cast<float>(rounds));
    }
    static void LessenFirst(int& rounds) { Lessen(rounds, DifficultyAddType::玩家备弹数量缩减); }
    static void LessenFound(int& rounds) { Lessen(rounds, DifficultyAddType::弹药包的回复量缩减); }
};
HEARS(LessAmmo, LessenFirst, Rules::AmmoOfGun);
HEARS(LessAmmo, LessenFound, Rules::AmmoFound);

struct ChosenWares : WeekLevel {
    static void Choose(std::vector<int>& ids) {
        // An empty pool replaces the wares too; they stay only if the level has no data.
        if (Info()) ids = Info()->shopPool;
    }
};
HEARS(ChosenWares, Choose, Rules::WaresOfShop);
}  // namespace
