/*
 * Changes how enemies die, appear, grow and pay while the matching word of the week holds. The
 * HEARS line under each rule ties its method to a game event, and the numbers come from the word's
 * parameters. Growth keeps its clock in a component on the enemy itself, whereas the coin rule
 * shares one remainder among all enemies.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "engine/scene/Routines.h"
#include "engine/scene/WorldStatic.h"
#include "modes/week/WeekRule.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// How long he has fought since he last grew.
class GrowingEnemy : public Component {
public:
    float seconds = 0;
};
CLASS(GrowingEnemy, Component);

namespace {
struct BurningDead : WeekRule<Word::死亡燃烧> {
    static void Burn(const AIActor& enemy) {
        constexpr float kSeconds = 0.5f;
        const std::vector<float> parameters = Parameters();
        // Without a radius no goop is laid at all.
        if (parameters.empty()) return;
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(GameManager::Instance()->goopDefinition)
            ->TimedAddGoopCircle(enemy.CenterPosition(), parameters[0], kSeconds);
    }
};
HEARS(BurningDead, Burn, Rules::EnemyDied);

// Nobody can hurt them while they make their entrance.
struct GrandEntrance : WeekRule<Word::霸气登场> {
    // From when he awakes. Whoever can't be hurt anyway stays so.
    static FreeRoutine Protect(Ref<HealthHaver> health, float seconds) {
        co_await NextFrame();
        while (health && health->aiActor() && !health->aiActor()->HasBeenEngaged()) co_await NextFrame();
        if (health->PreventAllDamage) co_return;
        health->PreventAllDamage = true;
        co_await Seconds(seconds);
        health->PreventAllDamage = false;
    }
    static void Enter(HealthHaver& health) {
        // Also while the room is switched off.
        if (!health.isPlayerCharacter) GameManager::Instance()->StartRoutine(Protect(&health, Parameter(0)));
    }
};
HEARS(GrandEntrance, Enter, Rules::HealthMade);

struct DoubleBosses : WeekRule<Word::双份boss> {
    static void Strengthen(HealthHaver& health) {
        if (!health.IsBoss()) return;
        health.maximumHealth = 1.5f * health.GetMaxHealth();
        // Read again after the maximum was raised, so that the boss starts with full health.
        health.currentHealth = health.GetMaxHealth();
    }
};
HEARS(DoubleBosses, Strengthen, Rules::HealthMade);

// The longer they live, the stronger they are.
struct GrowingEnemies : WeekRule<Word::越战越勇> {
    static void Grow(AIActor& enemy) {
        constexpr float kMaxTime = 5;
        // Time spent in other states doesn't count towards growth.
        if (enemy.State != AIActor::ActorState::Normal || !enemy.IsEnemy()) return;
        auto* growing = enemy.GetComponent<GrowingEnemy>();
        if (!growing) growing = enemy.gameObject()->AddComponent<GrowingEnemy>();
        growing->seconds += Time::DeltaTime();
        // What goes beyond five seconds is dropped, not carried over. The steps add up, with no
        // upper limit here.
        if (growing->seconds <= kMaxTime) return;
        growing->seconds = 0;
        enemy.MovementSpeed += Parameter(0);
        enemy.timeAddDamage += Parameter(1);
    }
    // Lifts the cap where by is null; otherwise what was decided before stays.
    static void LetHitHard(const PlayerController* by, bool& isCapped) { isCapped &= by != nullptr; }
};
HEARS(GrowingEnemies, Grow, Rules::EnemyActs);
HEARS(GrowingEnemies, LetHitHard, Rules::HitOnPlayer);

// What is lost of single coins counts with the next ones.
float s_coinsLeftOver = 0;
WORLD_STATIC(s_coinsLeftOver);

struct StingyEnemies : WeekRule<Word::铁公鸡> {
    static void Keep(int& coins) {
        // With a parameter of 0.75, single coins leave 0.25, 0.5 and 0.75, and the fourth one pays
        // out a whole coin.
        s_coinsLeftOver += (1 - Parameter(0)) * static_cast<float>(coins);
        // The small addition still pays a coin when rounding leaves the sum just below a whole
        // number, such as 0.9999.
        const float whole = std::floor(s_coinsLeftOver + 0.001f);
        s_coinsLeftOver -= whole;
        coins = static_cast<int>(whole);
    }
};
HEARS(StingyEnemies, Keep, Rules::CoinsOfEnemy);
}  // namespace
