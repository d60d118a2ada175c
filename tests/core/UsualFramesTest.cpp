/*
 * Measures how much damage, movement or firing a fixed span of game time brings, and compares the
 * results across frame rates. Each measure is a method without arguments that returns one number,
 * so a table of member pointers can run them all in the same way. The test takes the result at
 * sixty frames as the standard, then repeats the measure at other rates and with uneven frames.
 * The measures share one arena, so those that bring in enemies, guns or holes take them out again
 * before the next run.
 */
#include "core/UsualFrames.h"

#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/ExplosionData.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/Input.h"
#include "engine/scene/Cadence.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "run/PickupObjectDatabase.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ShellCasing.h"
#include "world/explosions/Exploder.h"

// What happens in some seconds of the game, which may have more or fewer frames.
class UsualFramesTest : public Arena {
public:
    float HurtBySword() {
        static constexpr int kSwordOfTheUnhurt = 1131;
        const Ref<AIActor> enemy = MakeEnemy({1.2f, 0});
        // With so much health the enemy can take the whole second of damage, and what is missing
        // from 1000 is the result.
        enemy->healthHaver()->SetHealthMaximum(1000, 1000);
        GameObject* prefab = PickupObjectDatabase::GetById(kSwordOfTheUnhurt)->gameObject();
        auto* sword = As<PlayerItem>(LootEngine::GivePrefabToPlayer(prefab, player));
        RunFrames(2);
        player->unadjustedAimPoint = center + Vector2(5, 0);
        float destroyTime = 0;
        sword->Use(player, destroyTime);
        RunSeconds(1);
        const float health = enemy->healthHaver()->GetCurrentHealth();
        // Enemy and item both go, so that the next run does not find a second sword or a hurt
        // enemy.
        enemy->EraseFromExistence();
        RunFrames(2);
        player->RemoveActiveItem(kSwordOfTheUnhurt);
        return 1000 - health;
    }

    // An offset from the arena's center, not a place in the world.
    static constexpr Vector2 kHole{14, -4};
    // Returns the hole only after it has been there for 0.6 seconds. As the wait is in seconds,
    // the hole has about the same age at each frame rate when a measure begins.
    Ref<GameObject> OpenHole() const {
        constexpr float kOpening = 0.6f;
        const Ref<GameObject> hole =
            GameObject::Instantiate(OrvikResources::Load("Items/PocketHoleThrown"), center + kHole);
        RunSeconds(kOpening);
        return hole;
    }
    // The shot starts 7 units left of the hole and flies straight up, across the direction to the
    // hole. The result is the straight line between its first and last place, so a bend in its
    // course changes the number too.
    float WayPastHole() {
        const Ref<GameObject> hole = OpenHole();
        const Vector2 start = center + kHole - Vector2(7, 0);
        auto* shot = SpawnManager::SpawnProjectile("Projectiles/Pellet", start, Quaternion::Identity())
                         ->GetComponent<Projectile>();
        shot->SetOwner(player);
        shot->SetShooter(player->specRigidbody());
        shot->UpdateSpeed();
        shot->SendInDirection({0, 1}, true);
        RunSeconds(0.2f);
        const float way = Vector2::Distance(shot->SafeCenter(), start);
        // Shot and hole are ended by hand, or they would still be there in the next measure.
        shot->DieInAir();
        hole->DestroyNow();
        return way;
    }
    float WayIntoHole() {
        const Ref<GameObject> hole = OpenHole();
        AIActor* enemy = MakeEnemy(kHole - Vector2(6, 0));
        enemy->SetHasBeenEngaged(true);
        // The lambda keeps its own reference to the hole, which WayOf releases only after the
        // enemy is gone.
        return WayOf(enemy, 0.6f, [hole] { hole->DestroyNow(); });
    }
    // Measures how far an enemy 1.5 units to the left gets in the 1.5 seconds after a reload
    // begins. The gun fires first, so that its clip is no longer full and Reload has something to
    // do.
    float WayBeforeReload() {
        Gun* gun = player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Racket")->GetComponent<Gun>(), true);
        gun->Attack();
        gun->CeaseAttack();
        // The shot gets a second to fly off before the enemy appears, so it does not add a push of
        // its own.
        RunSeconds(1);
        AIActor* enemy = MakeEnemy({-1.5f, 0});
        enemy->SetHasBeenEngaged(true);
        enemy->knockbackDoer()->weight = 60;
        EXPECT_TRUE(gun->Reload());
        return WayOf(enemy, 1.5f, [&] { player->inventory->DestroyGun(gun); });
    }
    // Gives the straight distance between the enemy's places before and after the wait, not the
    // length of his path. Then it erases him, runs two frames and calls end, which clears away
    // what the measure had set up around him.
    template <class End>
    static float WayOf(const Ref<AIActor>& enemy, float seconds, End end) {
        const Vector2 start = enemy->CenterPosition();
        RunSeconds(seconds);
        // The reference turns false if the enemy was destroyed during the wait. That counts as no
        // way at all, and his position must not be read then.
        const float way = enemy ? Vector2::Distance(enemy->CenterPosition(), start) : 0;
        if (enemy) enemy->EraseFromExistence();
        RunFrames(2);
        end();
        return way;
    }

    // Returns 1 if the bullet outlives the blast and 0 if not. It starts 1 unit below the center
    // of the blast, within the damage radius of 2.
    float BulletsLeftByBlast() {
        player->CurrentRoom()->area->PrototypeRoomCategory = PrototypeDungeonRoomRoomCategory::BOSS;
        GameManager::Instance()->Dungeon()->ExplosionBulletDeletionMultiplier = 1;
        const auto data = New<ExplosionData>();
        data->explosionDelay = 0;
        data->doStickyFriction = false;
        data->damageRadius = 2;
        const Ref<Projectile> bullet = MakeEnemyBullet({7, -5});
        Exploder::Explode(center + Vector2(7, -4), data, {});
        RunSeconds(0.5f);
        // This has to be read before the cleanup below, which ends a bullet that is still there.
        const bool isLeft = bullet;
        if (bullet) bullet->DieInAir();
        return isLeft;
    }

    // Counts shots by the ammunition that is gone. Clip and supply both hold 1000, so no reload
    // interrupts the ten seconds unless the gun fires that many.
    float ShotsInTenSeconds() {
        constexpr int kMany = 1000;
        Gun* gun =
            player->inventory->AddGunToInventory(OrvikResources::Load("Guns/CurlingIron")->GetComponent<Gun>(), true);
        gun->DefaultModule()->numberOfShotsInClip = kMany;
        gun->ammo = kMany;
        // The arena's player has to accept input for the mouse button to reach the gun. It is
        // taken away again at the end, so the other measures run without it.
        player->SetCurrentInputState(PlayerInputState::AllInput);
        RunSeconds(1);
        InputFeed::MouseButton(0, true);
        RunSeconds(10);
        InputFeed::MouseButton(0, false);
        // Read as soon as the button is up, so that the half second after it adds nothing to the
        // count.
        const int left = gun->ammo;
        RunSeconds(0.5f);
        player->SetCurrentInputState(PlayerInputState::NoInput);
        player->inventory->DestroyGun(gun);
        return static_cast<float>(kMany - left);
    }

    float WayOfDebris() {
        auto* piece = GameObject::Create("Shard")->AddComponent<DebrisObject>();
        piece->transform()->SetPosition(center + Vector2(2, -4));
        RunFrames();
        piece->Trigger({}, 0.1f);
        RunSeconds(1);
        // The start is read a second after Trigger, so only the slide from the push counts and not
        // what the piece did before.
        const float start = piece->transform()->Position().x;
        piece->ApplyVelocity({6, 0});
        RunSeconds(3);
        return piece->transform()->Position().x - start;
    }
    // Unlike the debris, the shell is pushed after its first frames without being triggered. Its
    // way is counted from where it was placed, 2 units right of the center.
    float WayOfShell() {
        auto* shell = GameObject::Create("Shell")->AddComponent<ShellCasing>();
        shell->transform()->SetPosition(center + Vector2(2, -4));
        RunFrames();
        shell->ApplyVelocity({6, 0});
        RunSeconds(3);
        return shell->transform()->Position().x - center.x - 2;
    }
};

TEST_F(UsualFramesTest, ASecondBringsAsMuchWhateverItsFrames) {
    const struct {
        const char* what;
        float (UsualFramesTest::*measure)();
        // If sixty frames bring 200 shots, 0.02 allows 4 more or fewer. With 0, as for the
        // bullets, the results must be equal.
        float tolerance;  // a part of what comes at sixty
    } cases[] = {{"the sword's damage", &UsualFramesTest::HurtBySword, 0.12f},
                 {"a shot's way past a hole", &UsualFramesTest::WayPastHole, 0.1f},
                 {"an enemy's way into it", &UsualFramesTest::WayIntoHole, 0.1f},
                 {"his way before a reload", &UsualFramesTest::WayBeforeReload, 0.1f},
                 {"bullets that a blast leaves", &UsualFramesTest::BulletsLeftByBlast, 0},
                 {"shots of a quick gun", &UsualFramesTest::ShotsInTenSeconds, 0.02f},
                 {"debris that slides", &UsualFramesTest::WayOfDebris, 0.05f},
                 {"a shell that slides", &UsualFramesTest::WayOfShell, 0.05f}};
    for (const auto& [what, measure, tolerance] : cases) {
        SetFrameRate(60);
        // The standard is measured anew for each case, in the same arena as the runs that follow.
        const float usual = (this->*measure)();
        for (const int rate : {25, 30, 50, 90}) {
            SetFrameRate(rate);
            EXPECT_NEAR((this->*measure)(), usual, usual * tolerance) << what << " at " << rate;
        }
        Cadence::Use(Cadence::Uneven(1));
        EXPECT_NEAR((this->*measure)(), usual, usual * tolerance) << what << " when they are uneven";
    }
}
