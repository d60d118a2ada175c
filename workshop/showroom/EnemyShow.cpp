/*
 * Plays a written list of steps on the enemy that sits on the same object. WhenStarted gives the
 * enemy the entrance as its room and switches its own behaviour off, so that only the steps steer
 * it. Show then goes through the list once: it sets the velocity, has Do carry out the deed, adds
 * effects and waits.
 */
#include "actors/AIActor.h"
#include "actors/AppliedEffectBase.h"
#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "actors/MindControlEffect.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Wait does nothing by itself, which leaves a step that just moves the enemy or brings an effect
// or a shot.
ENUM(EnemyShowDeed, Wait = 0, Engage = 1, Hurt = 2, Jam = 3, Kill = 4, KillHero = 5, Steer = 6);

struct EnemyShowStep {
    EnemyShowDeed deed = EnemyShowDeed::Wait;
    float seconds = 1;            // until the next one
    Vector2 velocity;             // meanwhile
    Ref<GameActorEffect> effect;  // comes over it
    Ref<GameObject> shot;         // leaves on it what such a one leaves
};
RECORD(EnemyShowStep, deed, seconds, velocity, effect, shot);

// Lets an enemy of a test scene go through what happens to enemies.
class EnemyShow : public Component {
public:
    std::vector<EnemyShowStep> steps;

    void WhenStarted() override {
        AIActor* enemy = GetComponent<AIActor>();
        enemy->ConfigureOnPlacement(GameManager::Instance()->Dungeon()->data->Entrance);
        if (enemy->behaviorSpeculator()) enemy->behaviorSpeculator()->SetEnabled(false);
        StartRoutine(Show());
    }

private:
    Routine Show() {
        AIActor* enemy = GetComponent<AIActor>();
        // Without this the velocities of the steps wouldn't take the place of the enemy's own.
        enemy->BehaviorOverridesVelocity = true;
        // Steps are held by reference across the waits, so the list mustn't change while it is
        // played. With steps of 1 and 2 seconds the second begins after 1 second and the routine
        // ends after 3.
        for (const EnemyShowStep& step : steps) {
            // Set anew by every step: one that names no velocity stops the enemy, and the last
            // one's stays after the end.
            enemy->BehaviorVelocity = step.velocity;
            Do(step.deed, enemy);
            if (step.effect) enemy->ApplyEffect(step.effect);
            // The shot itself is never fired. Only the effects on its template are asked to add
            // themselves to this enemy.
            if (step.shot)
                for (auto* buff : step.shot->GetComponents<AppliedEffectBase>()) buff->AddSelfToTarget(gameObject());
            co_await Seconds(step.seconds);
        }
    }

    static void Do(EnemyShowDeed deed, AIActor* enemy) {
        switch (deed) {
            case EnemyShowDeed::Wait: break;
            case EnemyShowDeed::Engage: enemy->OnEngaged(); break;
            case EnemyShowDeed::Hurt: enemy->healthHaver()->ApplyDamage(1, {1, 0}, "show"); break;
            case EnemyShowDeed::Jam: enemy->BecomeBlackPhantom(); break;
            case EnemyShowDeed::Kill: enemy->healthHaver()->ApplyDamage(1000, {1, 0}, "show"); break;
            // Hits the hero, not the enemy, whose name is given as the source of the damage.
            case EnemyShowDeed::KillHero:
                GameManager::Instance()->PrimaryPlayer()->healthHaver()->ApplyDamage(
                    100, {1, 0}, enemy->GetActorName(), CoreDamageTypes::None, DamageCategory::Unstoppable, true);
                break;
            case EnemyShowDeed::Steer:
                enemy->gameObject()->AddComponent<MindControlEffect>()->owner =
                    GameManager::Instance()->PrimaryPlayer();
                break;
        }
    }
};
CLASS(EnemyShow, Component, steps);
