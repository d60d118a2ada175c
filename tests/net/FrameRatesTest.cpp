#include "SharedRunFixture.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "player/Helplessness.h"
#include "run/StaticReferenceManager.h"

namespace {
// Two whose programs draw more or fewer frames a second.
struct FrameRatesTest : SharedRunFixture {
    struct Rates {
        int host, guest;
        bool isHeldThere = false;  // by something that only the host's side has, as an elevator that comes late
    };

    // Stands still, and has health enough.
    static AIActor* MeetBoss(bool isHost) {
        constexpr float kHealth = 20000;
        if (isHost)
            AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Grub"), Own()->CenterPosition() - Vector2(5, 0),
                           Own()->CurrentRoom());
        EXPECT_TRUE(Wait([] { return !StaticReferenceManager::AllEnemies.empty(); }));
        AIActor* boss = StaticReferenceManager::AllEnemies.back();
        RunFrames(60);
        boss->behaviorSpeculator()->InterruptAndDisable();
        boss->ClearPath();
        boss->knockbackDoer()->SetImmobile(true, "test");
        boss->healthHaver()->bossHealthBar = HealthHaver::BossBarType::MainBar;
        boss->healthHaver()->SetHealthMaximum(kHealth);
        boss->healthHaver()->ForceSetCurrentHealth(kHealth);
        return boss;
    }
    // As somebody does who lets go as soon as the gun is charged.
    static void Fire(float seconds, float pull) {
        for (float passed = 0; passed < seconds; passed += pull) {
            Own()->forceFire = Own()->forceFireDown = true;
            RunFrames();
            Own()->forceFireDown = false;
            RunSeconds(pull - 0.3f);
            Own()->forceFire = false;
            Own()->forceFireUp = true;
            RunFrames();
            Own()->forceFireUp = false;
            RunSeconds(0.3f);
        }
    }
};
}  // namespace

// The host counts the health of bosses by what the guest's copy does.
TEST_F(FrameRatesTest, AGuestsGunsHurtABossAsMuchAtAnyRate) {
    PlayTogether([](bool isHost) {
        constexpr float kSeconds = 30, kTolerance = 0.02f;
        const struct {
            const char* gun;
            float pull;
        } cases[] = {{"Guns/Slingshot", 1.6f}, {"Guns/Beaconet", kSeconds}, {"Guns/CoffeeMill", kSeconds}};
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        Meet();
        AIActor* boss = MeetBoss(isHost);
        for (const auto& [name, pull] : cases) {
            std::optional<float> usual;
            if (!isHost) {
                Own()->WarpToPoint(boss->CenterPosition() + Vector2(4, 0));
                Own()->inventory->AddGunToInventory(OrvikResources::Load<Gun>(name), true);
            }
            RunFrames(60);
            Meet();
            const PlayerController* guest = isHost ? Partner() : Own();
            ASSERT_TRUE(guest->CurrentGun() && guest->CurrentGun()->Name().starts_with(std::string(name).substr(5)));
            guest->CurrentGun()->CanCriticalFire = false;
            for (const auto [host, its, isHeldThere] :
                 {Rates{60, 60}, Rates{60, 30}, Rates{30, 60}, Rates{60, 60, true}}) {
                SetFrameRate(isHost ? host : its);
                if (isHost && isHeldThere) IsHelpless(*Partner()).Hold(boss);
                const float before = boss->healthHaver()->GetCurrentHealth();
                if (!isHost) {
                    guest->CurrentGun()->GainAmmo(1000);
                    guest->CurrentGun()->ForceImmediateReload();
                    Own()->forceAimPoint = boss->CenterPosition();
                    Fire(kSeconds, pull);
                    RunSeconds(1);
                }
                Meet();
                if (!isHost) continue;
                IsHelpless(*Partner()).LetGo(boss);
                const float damage = before - boss->healthHaver()->GetCurrentHealth();
                if (!usual) usual = damage;
                EXPECT_GT(damage, 0) << name;
                EXPECT_NEAR(damage, *usual, kTolerance * *usual)
                    << name << ", host " << host << ", guest " << its << (isHeldThere ? ", held" : "");
            }
        }
    });
}
