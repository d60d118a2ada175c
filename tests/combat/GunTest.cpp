/*
 * Fires a gun that nobody owns, with volleys put together in code, to check trigger styles,
 * cooldowns, clips, tiers and charges. AddModule extends the volley and has the gun rebuild its
 * runtime data, then Attack, ContinueAttack and CeaseAttack play the trigger. Each processed shot
 * leaves its damage in a shared list, which gives both the number of shots and which one was
 * fired. Cooldowns run with the frames, so tests wait between two pulls.
 */
#include "combat/guns/Gun.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/TimeInvariantBehaviour.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

// A gun without an owner, that counts what it fires.
class GunTest : public testing::Test {
protected:
    using ShootStyle = ProjectileModuleShootStyle;

    // The bullet is a template for shots and is switched off before it gets its components, so
    // that it takes no part itself. The list of shots is static and outlives the fixture, so it is
    // emptied for each test.
    GunTest() {
        GameManager::EnsureExistence();
        GameObject* object = GameObject::Create("Clock");
        object->AddComponent<EarlyUpdater>();
        object->AddComponent<SpawnManager>();
        bullet = GameObject::Create("Bullet");
        bullet->SetActive(false);
        bullet->AddComponent<SpeculativeRigidbody>();
        bullet->AddComponent<Projectile>();
        gun = GameObject::Create("Gun")->AddComponent<Gun>();
        gun->barrelOffset = gun->transform();
        gun->doesScreenShake = false;
        gun->PostProcessProjectile.Add<&GunTest::Count>();
        s_shots.clear();
    }
    static void Count(Projectile* shot) { s_shots.push_back(shot->baseData.damage); }

    // Adds to the volley that is there, or starts one, so several calls make a gun of several
    // modules. The volley's reference keeps the module alive after the return. The gun must
    // rebuild its data afterwards to know the new module.
    ProjectileModule* AddModule(ShootStyle style) {
        Ref<ProjectileModule> module = New<ProjectileModule>();
        module->shootStyle = style;
        module->projectiles = {bullet->GetComponent<Projectile>()};
        module->cooldownTime = 0.5f;
        if (!gun->rawVolley) gun->rawVolley = New<ProjectileVolleyData>();
        gun->rawVolley->projectiles.push_back(module);
        gun->ReinitializeModuleData(nullptr);
        return module;
    }
    // Plays one whole pull: press, hold for the given frames, release. The count is read after the
    // release, so a charged shot that leaves only then is included. The list stays filled for
    // checks of the damage.
    size_t ShotsWhileHeldFor(int frames) {
        s_shots.clear();
        gun->Attack();
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            gun->ContinueAttack();
        }
        gun->CeaseAttack();
        return s_shots.size();
    }

    static inline std::vector<float> s_shots;
    GameObject* bullet;
    Gun* gun;
};

TEST_F(GunTest, StylesDifferInWhatAHeldTriggerDoes) {
    struct Case {
        ShootStyle style;
        size_t shots;
    };
    // Seventy frames are about 1.17 seconds. With a cooldown of 0.5, an automatic gun fires at
    // about 0, 0.5 and 1.0, a semi-automatic one only at the press.
    for (const Case& c : {Case{ShootStyle::SemiAutomatic, 1}, Case{ShootStyle::Automatic, 3}}) {
        // Dropping the volley removes the module of the case before, which would otherwise fire
        // along.
        gun->rawVolley = nullptr;
        AddModule(c.style);
        EXPECT_EQ(ShotsWhileHeldFor(70), c.shots) << ToText(c.style);
        // Forty frames outlast the cooldown of thirty, so the next case starts with a gun that is
        // ready.
        RunFrames(40);
    }
}

// As a player does, in each picture.
struct HeldTrigger : Component {
    Ref<Gun> gun;
    void EachFrame() override { gun->ContinueAttack(); }
};
CLASS(HeldTrigger, Component);

TEST_F(GunTest, AsManyShotsFallAtThirtyPicturesASecond) {
    // These cooldowns don't fit whole frames of a thirtieth of a second. At 0.05, waiting for the
    // next full frame would give a shot every two frames, 60 in four seconds instead of 80, so the
    // remainder has to be made good.
    for (float cooldown : {0.05f, 0.07f, 0.11f}) {
        gun->rawVolley = nullptr;
        AddModule(ShootStyle::Automatic)->cooldownTime = cooldown;
        gun->Attack();
        auto* trigger = gun->gameObject()->AddComponent<HeldTrigger>();
        trigger->gun = gun;
        size_t shots[2];
        for (int scale : {1, 2}) {  // each picture shows twice the time
            Time::SetTimeScale(static_cast<float>(scale));
            s_shots.clear();
            // Both runs cover four seconds of game time, 240 frames at normal speed or 120 at
            // double.
            RunFrames(240 / scale);
            shots[scale - 1] = s_shots.size();
        }
        // The time scale is global, so it goes back before anything else runs.
        Time::SetTimeScale(1);
        // One shot may fall just before or just after the end of a run.
        EXPECT_NEAR(static_cast<double>(shots[0]), static_cast<double>(shots[1]), 1) << cooldown;
        // The component stays on the gun, and each pass adds another. Switched off, it can't go on
        // holding the trigger after the release or in the next pass.
        trigger->SetEnabled(false);
        gun->CeaseAttack();
        RunFrames(20);
    }
}

TEST_F(GunTest, TiersSpendTheirClipsTogether) {
    gun->rawVolley = nullptr;
    for (ShootStyle style : {ShootStyle::SemiAutomatic, ShootStyle::Automatic})
        AddModule(style)->numberOfShotsInClip = 10;
    gun->rawVolley->ModulesAreTiers = true;
    for (int tier : {0, 1}) {
        SCOPED_TRACE(tier);
        gun->SetCurrentStrengthTier(tier);
        // The tier picks the one module that fires: the semi-automatic one gives 1 shot, the
        // automatic one 3.
        size_t shots = ShotsWhileHeldFor(70);  // most frames of which fall into cooldowns
        EXPECT_EQ(shots, tier == 0 ? 1u : 3u);
        RunFrames(40);
    }
    // Both modules count the shots of either tier, 1 + 3 = 4, so changing tier brings no fresh
    // clip.
    for (auto [module, state] : gun->RuntimeModuleData()) EXPECT_EQ(state->numberShotsFired, 4);
}

TEST_F(GunTest, ClipsAndAmmunitionRunOut) {
    ProjectileModule* module = AddModule(ShootStyle::SemiAutomatic);
    module->numberOfShotsInClip = 10;
    gun->ammo = 3;
    // A clip can't show more than the ammunition left: 3, though it has room for 10.
    EXPECT_EQ(gun->ClipShotsRemaining(), 3);
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::Success);
    // The refused second shot costs nothing, so one round is gone, not two.
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::OnCooldown);
    EXPECT_EQ(gun->ammo, 2);
    EXPECT_EQ(gun->ClipShotsRemaining(), 2);
    gun->maxAmmo = 100;
    // The gain stops at the maximum, 100. Losing 98 leaves 2, and again the clip shows no more
    // than that.
    gun->GainAmmo(200);
    EXPECT_EQ(gun->ammo, 100);
    gun->LoseAmmo(98);
    EXPECT_EQ(gun->ClipShotsRemaining(), 2);
}

TEST_F(GunTest, ChargesFireTheLevelThatTheyReached) {
    ProjectileModule* module = AddModule(ShootStyle::Charged);
    for (float time : {0.5f, 1.5f}) {
        Ref<ProjectileModuleChargeProjectile> level = New<ProjectileModuleChargeProjectile>();
        level->ChargeTime = time;
        // Each level needs a bullet of its own, because its damage is set to its charge time. The
        // recorded damage then names the level that was fired.
        GameObject* shot = GameObject::Instantiate(bullet);
        level->Projectile = shot->GetComponent<Projectile>();
        level->Projectile->baseData.damage = time;
        module->chargeProjectiles.push_back(level);
    }
    // Fifteen frames are 0.25 seconds and reach no level, so nothing leaves. Sixty reach the level
    // of 0.5, and a hundred, about 1.67 seconds, that of 1.5.
    EXPECT_EQ(ShotsWhileHeldFor(15), 0u);
    EXPECT_EQ(ShotsWhileHeldFor(60), 1u);
    EXPECT_EQ(s_shots[0], 0.5f);
    RunFrames(40);
    ShotsWhileHeldFor(100);
    EXPECT_EQ(s_shots, std::vector{1.5f});
}

TEST_F(GunTest, ModulesKeepTheirStateWhenTheVolleyIsMadeAnew) {
    AddModule(ShootStyle::Automatic)->ResetRuntimeData();
    gun->Attack();
    gun->modifiedVolley = New<ProjectileVolleyData>();
    gun->modifiedVolley->InitializeFrom(gun->rawVolley);
    // The new volley has to take over from the old one given here. If its modules started with
    // blank state, a gun could fire at once and with a full clip whenever its volley was rebuilt.
    gun->ReinitializeModuleData(gun->rawVolley);
    const auto* state = gun->RuntimeModuleData().Find(gun->DefaultModule());
    ASSERT_NE(state, nullptr);
    EXPECT_TRUE((*state)->onCooldown);
    EXPECT_EQ((*state)->numberShotsFired, 1);
}
