/*
 * Applies colors and effects to an enemy with 10 health and checks how they stack, weaken, wear
 * off and hurt. The actor is an IdleEnemy, so what happens to it comes from GameActor and from the
 * effects themselves. Durations are measured by running frames until GetEffect no longer finds the
 * effect, which also leaves the actor free of it for the next case.
 */
#include "actors/GameActor.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/HealthHaver.h"
#include "core/TimeInvariantBehaviour.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

// Does nothing but what all actors do.
class IdleEnemy : public AIActor {
public:
    // Here and in the next two methods the call names GameActor and so passes over AIActor, whose
    // own work at the start and in each frame is left out.
    void WhenCreated() override { GameActor::WhenCreated(); }
    void WhenStarted() override { GameActor::WhenStarted(); }
    void EachFrame() override { GameActor::EachFrame(); }
};
CLASS(IdleEnemy, AIActor);

class GameActorTest : public testing::Test {
protected:
    GameActorTest() {
        GameManager::EnsureExistence();
        GameObject* object = GameObject::Create("Kin");
        object->AddComponent<EarlyUpdater>();
        object->AddComponent<SpeculativeRigidbody>();
        health = object->AddComponent<HealthHaver>();
        health->flashesOnDamage = false;
        actor = object->AddComponent<IdleEnemy>();
        RunFrames(2);  // no hit counts before the first frame
    }

    // Leaves effectIdentifier at its default, "effect", which is the name the tests then ask for.
    static Ref<GameActorEffect> MakeEffect(EffectStackingMode stackMode, float duration) {
        Ref<GameActorEffect> effect = New<GameActorEffect>();
        effect->stackMode = stackMode;
        effect->duration = duration;
        return effect;
    }
    // Runs the effect to its end as it counts, so it also serves to wait for that. The limit of
    // 1000 frames stops it for an effect that doesn't end.
    int CountFramesWith(const char* effectIdentifier) {
        int frames = 0;
        for (; actor->GetEffect(effectIdentifier) && frames < 1000; ++frames) RunFrames();
        return frames;
    }

    AIActor* actor;
    HealthHaver* health;
};

TEST_F(GameActorTest, ShowsTheColorOfTheLastSource) {
    constexpr Color kFire(1, 0.5f, 0, 1), kFrost(0, 0.5f, 1, 1), kGoop(0, 1, 0, 1);
    EXPECT_FALSE(actor->HasOverrideColor());
    actor->RegisterOverrideColor(kFire, "fire");
    actor->RegisterOverrideColor(kFrost, "frost");
    // A source that registers again changes its color but not its rank: frost still lies on top,
    // and the new color shows once frost is gone.
    actor->RegisterOverrideColor(kGoop, "fire");  // keeps its place
    EXPECT_EQ(actor->CurrentOverrideColor(), kFrost);
    actor->DeregisterOverrideColor("frost");
    EXPECT_EQ(actor->CurrentOverrideColor(), kGoop);
    actor->DeregisterOverrideColor("fire");
    EXPECT_FALSE(actor->HasOverrideColor());
}

TEST_F(GameActorTest, ShowsABossThroughWhateverLiesOverHim) {
    health->bossHealthBar = HealthHaver::BossBarType::MainBar;
    actor->RegisterOverrideColor({1, 0.5f, 0, 0.9f}, "fire");
    // The color stays, but its alpha of 0.9 is held down to 0.15.
    EXPECT_EQ(actor->CurrentOverrideColor(), Color(1, 0.5f, 0, 0.15f));
}

TEST_F(GameActorTest, EffectsStackAsTheySay) {
    struct Case {
        EffectStackingMode mode;
        float maxStackedDuration, seconds;
    };
    // Three times 0.5 s, all applied before a frame runs: Refresh starts anew and Ignore drops the
    // later ones, so both last 0.5 s. Stack adds them up to 1.5 s, or to the 1.2 s of
    // maxStackedDuration; -1 sets no limit.
    for (const Case& c : {Case{EffectStackingMode::Refresh, -1, 0.5f}, Case{EffectStackingMode::Ignore, -1, 0.5f},
                          Case{EffectStackingMode::Stack, -1, 1.5f}, Case{EffectStackingMode::Stack, 1.2f, 1.2f}}) {
        Ref<GameActorEffect> effect = MakeEffect(c.mode, 0.5f);
        effect->maxStackedDuration = c.maxStackedDuration;
        for (int i = 0; i < 3; ++i) actor->ApplyEffect(effect);
        EXPECT_NEAR(static_cast<float>(CountFramesWith("effect")) / 60, c.seconds, 0.04f) << ToText(c.mode);
    }
}

TEST_F(GameActorTest, ResistanceWeakensEffectsUpToNothing) {
    Ref<GameActorFreezeEffect> frost = New<GameActorFreezeEffect>();
    frost->effectIdentifier = "freeze";  // tells the kind too
    frost->stackMode = EffectStackingMode::DarkSoulsAccumulate;
    actor->SetResistance(EffectResistanceType::Freeze, 0.5f);
    actor->ApplyEffect(frost);
    // Half the resistance halves the 10 that one application brings. Full resistance then adds
    // nothing, but it doesn't take away what is there either.
    EXPECT_EQ(actor->FreezeAmount, 5);
    actor->SetResistance(EffectResistanceType::Freeze, 1);
    actor->ApplyEffect(frost);
    EXPECT_EQ(actor->FreezeAmount, 5);
}

TEST_F(GameActorTest, FreezesSolidAndBurnsOnThawing) {
    Ref<GameActorFreezeEffect> frost = New<GameActorFreezeEffect>();
    frost->effectIdentifier = "freeze";
    frost->stackMode = EffectStackingMode::DarkSoulsAccumulate;
    // Ten applications bring about 100, which isn't enough to freeze; the two after them are.
    for (int i = 0; i < 10; ++i) actor->ApplyEffect(frost);
    RunFrames();
    EXPECT_FALSE(actor->IsFrozen);
    for (int i = 0; i < 2; ++i) actor->ApplyEffect(frost);
    RunFrames();
    EXPECT_TRUE(actor->IsFrozen);
    // The first vector is his own movement, the second the push from outside. While he is frozen
    // just the push counts; after thawing both are added to (10, 3).
    EXPECT_EQ(actor->ApplyMovementModifiers({10, 0}, {0, 3}), Vector2(0, 3));
    EXPECT_NEAR(static_cast<float>(CountFramesWith("freeze")) / 60, 5, 0.1f);
    EXPECT_FALSE(actor->IsFrozen);
    // Thawing costs a third of the maximum, so 6.67 of 10 are left. The freezing itself did no
    // damage.
    EXPECT_NEAR(health->GetCurrentHealth(), 10 * (1 - 0.333f), 0.01f);
    EXPECT_EQ(actor->ApplyMovementModifiers({10, 0}, {0, 3}), Vector2(10, 3));
}

TEST_F(GameActorTest, CarriesEffectsWithoutAPictureToMark) {
    // The fixture gives the actor no sprite above which the flame could be placed. The effect has
    // to take hold all the same and last beyond the first frames.
    Ref<GameActorEffect> effect = MakeEffect(EffectStackingMode::Refresh, 1);
    effect->effectIdentifier = "marked";
    effect->OverheadVFX = GameObject::Create("Flame");
    actor->ApplyEffect(effect);
    EXPECT_TRUE(actor->GetEffect("marked"));
    EXPECT_GT(CountFramesWith("marked"), 10);
}

TEST_F(GameActorTest, PoisonHurtsOverTime) {
    Ref<GameActorHealthEffect> poison = New<GameActorHealthEffect>();
    poison->DamagePerSecondToEnemies = 4;
    poison->duration = 1;
    actor->ApplyEffect(poison);
    CountFramesWith("effect");
    // 4 damage per second for 1 s leave 6 of 10. The tolerance allows for about two frames of
    // 0.067 each.
    EXPECT_NEAR(health->GetCurrentHealth(), 6, 0.15f);
}
