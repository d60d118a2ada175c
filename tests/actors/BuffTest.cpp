/*
 * Puts buffs on a target with 100 health and measures what it has lost, and which buffs it still
 * carries, after a number of frames. HitWith builds a shot from a line of component text and lets
 * its effect add itself to the target; Lost and CountBuffs read the outcome. The last two tests
 * build their shots themselves, because they need the gun behind the shot or the pool it returns
 * to.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AppliedEffectBase.h"
#include "actors/HealthHaver.h"
#include "actors/StickingBuff.h"
#include "combat/guns/Gun.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Pack.h"
#include "engine/scene/Pool.h"
#include "run/GameManager.h"

// What shots leave on those they hit.
class BuffTest : public testing::Test {
protected:
    BuffTest() {
        GameManager::EnsureExistence();
        target = GameObject::Create("Kin");
        target->AddComponent<EarlyUpdater>();
        health = target->AddComponent<HealthHaver>();
        health->maximumHealth = health->currentHealth = 100;
        RunFrames(2);  // no hit counts before the first frame
    }

    // Takes one component as text, its type and its fields, and wraps it into the list that
    // LoadTemplate reads. The shot itself stays as it is; what counts is the component that the
    // target gets.
    void HitWith(const std::string& buff) {
        GameObject* shot = LoadTemplate("components: [" + buff + "]");
        shot->GetComponent<AppliedEffectBase>()->AddSelfToTarget(target);
    }
    size_t CountBuffs() const { return target->GetComponents<AppliedEffectBase>().size(); }
    float Lost() const { return 100 - health->GetCurrentHealth(); }

    GameObject* target;
    HealthHaver* health;
};

// A tick costs 1 - 0.5 * t / lifetime. With 3 s the first, which comes at once, costs 5/6 and the
// second 2/3. The second hit stretches the lifetime to 6 s, so the ticks for t = 3 to 6 cost 0.75,
// 2/3, 7/12 and 0.5.
TEST_F(BuffTest, PoisonFadesFromTickToTick) {
    const std::string poison =
        "HealthModificationBuff: {type: POISON, tickPeriod: 1, lifetime: 3, healthChangeAtStart: -1, "
        "healthChangeAtEnd: -0.5, maxLifetime: 4}";
    HitWith(poison);
    EXPECT_NEAR(Lost(), 5 / 6.0f, 1e-3f);
    RunFrames(90);
    EXPECT_NEAR(Lost(), 5 / 6.0f + 2 / 3.0f, 1e-3f);
    HitWith(poison);  // lasts longer, up to the maximum from now on
    // The second hit prolongs the buff that is there instead of adding another.
    EXPECT_EQ(CountBuffs(), 1u);
    RunFrames(400);
    EXPECT_EQ(CountBuffs(), 0u);
    EXPECT_NEAR(Lost(), 5 / 6.0f + 2 / 3.0f + 0.75f + 2 / 3.0f + 7 / 12.0f + 0.5f, 1e-3f);
}

TEST_F(BuffTest, HitsThatWaitGoOffTogether) {
    struct Case {
        std::vector<std::string> hits;
        int frames;
        float loss;
    };
    const std::string bomb = "DelayedExplosiveBuff: {explosionData: {damage: 7}}";
    auto piece = [](const char* type) { return std::string("TetrisBuff: {lifetime: 2, type: ") + type + "}"; };
    // Three bombs of 7 cost 14, not 21. Three pieces without a LINE run out after 120 frames and
    // do no harm; with it they go off within 10.
    for (const Case& c : {Case{{bomb, bomb, bomb}, 20, 14},  // the first one would explode on an enemy
                          Case{{piece("BLOCK"), piece("T"), piece("S")}, 130, 0},
                          Case{{piece("BLOCK"), piece("T"), piece("S"), piece("LINE")}, 10, 24}}) {
        // The cases share one target, so each has to begin with nothing lost.
        health->FullHeal();
        for (const std::string& hit : c.hits) HitWith(hit);
        RunFrames(c.frames);
        EXPECT_EQ(Lost(), c.loss) << c.hits[0];
    }
}

TEST_F(BuffTest, TheThirdWishIsGranted) {
    // Each wish gets 20 frames in which nothing may happen, the third one too. Its effect falls
    // into the 10 frames after the loop.
    for (int hit = 1; hit <= 3; ++hit) {
        HitWith("ThreeWishesBuff: {}");
        RunFrames(20);
        EXPECT_EQ(Lost(), 0) << hit;
    }
    RunFrames(10);
    EXPECT_EQ(Lost(), 50);
    EXPECT_EQ(CountBuffs(), 0u);
}

TEST_F(BuffTest, MarksBurstByThemselves) {
    // As doDamage is off, the burst can't be read from the health. It shows in the buff's
    // disappearance between frames 170 and 190, about 3 s after the hit.
    HitWith("StrafeBleedBuff: {explosionData: {damage: 5, doDamage: false}}");
    RunFrames(170);
    EXPECT_EQ(CountBuffs(), 1u);
    RunFrames(20);
    EXPECT_EQ(CountBuffs(), 0u);
}

// Such as enemies who end in the moment in which they are hit.
TEST_F(BuffTest, AGrenadeIsForgottenWithItsVictim) {
    Gun* gun = GameObject::Create("Gun")->AddComponent<Gun>();
    GameObject* shot = LoadTemplate("components: [Projectile: {}, StickyGrenadeBuff: {explosionData: {damage: 5}}]");
    // Has to be set before the grenade sticks, since it then subscribes to this gun's
    // OnReloadPressed, even on a target that is switched off.
    shot->GetComponent<Projectile>()->PossibleSourceGun = gun;
    target->SetActive(false);
    shot->GetComponent<AppliedEffectBase>()->AddSelfToTarget(target);
    ASSERT_FALSE(gun->OnReloadPressed.IsEmpty());
    target->Destroy();
    RunFrames(2);
    // Reloading must not reach the grenade of the destroyed target. The list is checked after the
    // call, so it doesn't matter whether the handler goes with the target or during the call.
    gun->OnReloadPressed(nullptr, gun, true);
    EXPECT_TRUE(gun->OnReloadPressed.IsEmpty());
}

// Shots serve again and again, and each burst pushes.
TEST_F(BuffTest, AShotThatComesBackBurstsLikeTheFirst) {
    GameObject* original = LoadTemplate("components: [StrafeBleedBuff: {explosionData: {damage: 5, force: 30}}]");
    std::vector<float> forces;
    // Both flights take their shot from the pool of the same template. 190 frames let the mark
    // burst before the shot is given back, so the second flight would show a force or an
    // ignoreList that the first burst had changed.
    for (int flight = 0; flight < 2; ++flight) {
        GameObject* shot = Pool::Of(original)->Take({});
        auto* mark = shot->GetComponent<StickingBuff>();
        forces.push_back(mark->explosionData->force);
        EXPECT_TRUE(mark->explosionData->ignoreList.empty());
        mark->AddSelfToTarget(target);
        RunFrames(190);
        Pool::GiveBackOrDestroy(shot);
    }
    EXPECT_EQ(forces, (std::vector<float>{30, 30}));
}
