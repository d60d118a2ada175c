/*
 * Aims, fires, reloads, throws and exchanges guns in the player's hand and checks the shots, the
 * ammunition and the harm done. Most tests call the gun itself, where aiming comes before the
 * attack because the shot leaves along the last aim. Others hold the player's input and let frames
 * pass, so that his own handling of the gun is tested too. When a test fires repeatedly, it
 * refills the clip and clears the cooldown in between, or waits long enough. Walls, pits and
 * tables are reached by moving the player to fixed places.
 */
#include "Arena.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LineOfFire.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/modifiers/GunParticleSystemController.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/input/Input.h"
#include "input/OrvikInput.h"
#include "render/spkTiledSprite.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/debris/DebrisObject.h"

// His first gun.
class GunInHandTest : public Arena {
protected:
    // Takes a place in the world, not an offset from the middle as MakeEnemy does. The body must
    // be initialized again after the transform is set, so that the physics does not go on from the
    // old place.
    void MoveTo(Vector2 position) {
        player->transform()->SetPosition(position);
        player->specRigidbody()->Reinitialize();
        RunFrames(2);
    }
    Gun* Take(const char* path) {
        // The gun comes into his hand at once, and the one returned is his own, not the one in the
        // content.
        return player->inventory->AddGunToInventory(OrvikResources::Load(path)->GetComponent<Gun>(), true);
    }

    // Read once when the fixture is made. After Take it still means the first gun, and it must not
    // be used once that gun is picked up from the floor, which destroys it.
    Gun* gun = player->CurrentGun();
};

TEST_F(GunInHandTest, PointsItsBarrelAtWhatIsInTheCrosshair) {
    for (float distance : {2.0f, 4.0f, 20.0f}) {
        for (float side = 0; side < 360; side += 45) {
            const Vector2 target = center + OrvikMathCollege::DegreesToVector(side, distance);
            const Vector2 shot = OrvikMathCollege::DegreesToVector(gun->HandleAimRotation(target));
            const Vector2 way = target - gun->barrelOffset->Position();
            // The shot has length 1, so this cross product is the distance by which its line
            // misses the target.
            EXPECT_NEAR(shot.x * way.y - shot.y * way.x, 0, 0.1f) << distance << " at " << side;
        }
    }
    // So close to the hand, no turn could bring the barrel's line onto the target in a steady way.
    // Here the angle is expected to be that from the middle of the player.
    const Vector2 besideHand = Vector2(gun->transform()->Parent()->Position()) + Vector2(0.3f, 0.2f);
    EXPECT_NEAR(gun->HandleAimRotation(besideHand), ToAngle(besideHand - center), 1);
}

TEST_F(GunInHandTest, HitsWhoeverStandsBetweenItsBarrelAndItsHolder) {
    // A barrel this long puts the enemies at 0 to 1.2 units behind the muzzle, where a shot
    // starting at the muzzle would miss them.
    gun->barrelOffset->SetLocalPosition({1.6f, gun->barrelOffset->LocalPosition().y, 0});
    for (const float distance : {0.0f, 0.4f, 0.8f, 1.2f, 1.6f, 2.0f})
        for (float side = 0; side < 360; side += 45) {
            const Ref<AIActor> enemy = MakeEnemy(OrvikMathCollege::DegreesToVector(side, distance));
            const Vector2 aim = enemy->specRigidbody()->HitboxPixelCollider()->UnitCenter();
            const float health = enemy->healthHaver()->GetCurrentHealth();
            gun->HandleAimRotation(aim);
            // Without these two calls the second round would meet a used clip or a running
            // cooldown.
            gun->ForceImmediateReload();
            gun->ClearCooldowns();
            gun->Attack();
            gun->CeaseAttack();
            RunFrames(10);
            // An enemy that died of the shot is gone, and counts as hit.
            EXPECT_TRUE(!enemy || enemy->healthHaver()->GetCurrentHealth() < health) << distance << " at " << side;
            // Must not stand in the way of the next round's shot.
            if (enemy) enemy->gameObject()->DestroyNow();
            player->healthHaver()->FullHeal();
        }
}

TEST_F(GunInHandTest, FiresFromItsBarrelPastAlliesBesideItsHolder) {
    // It stands right on the player. Since it is not a normal enemy, it must not draw the start of
    // the shot back from the barrel.
    MakeEnemy({})->IsNormalEnemy = false;
    for (float side = 0; side < 360; side += 45) {
        player->HandleGunRotation(center + OrvikMathCollege::DegreesToVector(side, 10));
        const Vector2 barrel = gun->barrelOffset->Position();
        EXPECT_NEAR(Vector2::Distance(LineOfFire::Of(*gun).muzzle, barrel), 0, 0.01f) << side;
    }
}

TEST_F(GunInHandTest, ShotsFlyAsFarInEveryDirection) {
    constexpr float kRange = 4;
    for (const float side : {0.0f, 45.0f, 90.0f, 180.0f, 270.0f}) {
        gun->HandleAimRotation(center + OrvikMathCollege::DegreesToVector(side, 3));
        gun->ForceImmediateReload();
        gun->ClearCooldowns();
        gun->Attack();
        gun->CeaseAttack();
        const Ref<Projectile> shot = gun->LastProjectile;
        ASSERT_TRUE(shot) << side;
        // Set after the shot is made but before a frame has moved it, so the whole flight is
        // measured against this range.
        shot->baseData.range = kRange;
        const Vector2 start = shot->transform()->Position();
        Vector2 end = start;
        // The place is taken before each frame, so the last one in flight remains. A shot may end
        // by being switched off as well as by being destroyed, hence both conditions.
        for (int i = 0; i < 60 && shot && shot->IsActive(); ++i, RunFrames()) end = shot->transform()->Position();
        EXPECT_NEAR(Vector2::Distance(start, end), kRange, 0.5f) << side;
    }
}

// Beside a block its barrel is in the wall, which nobody sees who aims along it.
TEST_F(GunInHandTest, FiresPastWallsButNotIntoThem) {
    struct {
        Vector2 place;
        float angle;
        bool flies;
    } cases[] = {{{7.6f, 5.3f}, 180, false}, {{7.6f, 5.3f}, 270, true}, {{7.6f, 5.3f}, 285, true},
                 {{20, 15.4f}, 0, true},     {{20, 15.54f}, 180, true}, {{20, 15.54f}, 270, true},
                 {{20, 15.54f}, 90, false},  {{8.5f, 3.55f}, 180, true}};
    player->SetCurrentInputState(PlayerInputState::AllInput);
    for (const auto& [place, angle, flies] : cases) {
        // The offset leads from his position to about his middle. The aim is set before MoveTo,
        // whose two frames already turn the gun there.
        player->forceAimPoint = place + Vector2(0.75f, 0.5f) + OrvikMathCollege::DegreesToVector(angle, 10);
        MoveTo(place);
        gun->ForceImmediateReload();
        gun->ClearCooldowns();
        // If the attack is refused this stays null, and the shot of the case before is not taken
        // for a new one.
        gun->LastProjectile = nullptr;
        gun->Attack();
        gun->CeaseAttack();
        const Ref<Projectile> shot = gun->LastProjectile;
        // A shot that ends in a wall during these frames makes the Ref false, so it counts as not
        // flying, just as one never fired.
        RunFrames(7);
        if (shot)
            EXPECT_NEAR(Mathf::DeltaAngle(ToAngle(shot->transform()->Position() - player->CenterPosition()), angle), 0,
                        12)
                << "where he aims";
        EXPECT_EQ(static_cast<bool>(shot), flies) << place.x << ", " << place.y << " at " << angle;
    }
}

// One's own cover is no wall. And what a partner aims at is only told.
TEST_F(GunInHandTest, FiresFromTheMuzzleWhereTheWayIsFree) {
    auto* table = GameObject::Instantiate(OrvikResources::Load("Props/Table"), center + Vector2(0.7f, -0.5f))
                      ->GetComponent<FlippableCover>();
    RunFrames();
    // He turns it over himself, so it falls away from him and becomes his cover. The frames after
    // it let the board come to rest.
    table->Flip(player->specRigidbody());
    RunFrames(30);
    for (float angle = -90; angle <= 90; angle += 10) {
        player->HandleGunRotation(center + OrvikMathCollege::DegreesToVector(angle, 10));
        const Vector2 muzzle = gun->barrelOffset->Position();
        EXPECT_NEAR(Vector2::Distance(LineOfFire::Of(*gun).muzzle, muzzle), 0, 0.01f) << angle;
    }

    MoveTo({20, 15.54f});
    player->HandleGunRotation(player->CenterPosition() + OrvikMathCollege::DegreesToVector(200, 10));
    // At this place close to the upper wall the line of fire may differ a little from the aim, but
    // not by more than 8 degrees.
    EXPECT_NEAR(Mathf::DeltaAngle(LineOfFire::Of(*gun).angle, 200), 0, 8);
}

TEST_F(GunInHandTest, ShowsStepsOfTenDegreesAndTurnsOver) {
    gun->IgnoresAngleQuantization = false;
    float angle = gun->HandleAimRotation(center + Vector2(20, 8.6f));
    // The slope of 8.6 to 20 is about 23.3 degrees. The angle returned for firing keeps it, while
    // the hand is shown at the nearest step, 20.
    EXPECT_NEAR(angle, 23, 2);
    EXPECT_NEAR(gun->transform()->Parent()->EulerAngles().z, 20, 0.01f);
    Vector3 barrel = gun->barrelOffset->LocalPosition();
    gun->HandleSpriteFlip(true);
    // Asking for the same side twice must turn it over once: a second turn would bring the barrel
    // back to the wrong side.
    gun->HandleSpriteFlip(true);
    EXPECT_TRUE(gun->GetSprite()->FlipY());
    EXPECT_EQ(gun->barrelOffset->LocalPosition().y, -barrel.y);
    gun->HandleSpriteFlip(false);
    EXPECT_EQ(gun->barrelOffset->LocalPosition().y, barrel.y);
}

TEST_F(GunInHandTest, ReloadsFromWhatIsLeft) {
    gun->LocalInfiniteAmmo = false;
    EXPECT_FALSE(gun->Reload());  // full
    // The ammunition includes what is in the clip. With 5 left and an empty clip, the reload puts
    // all 5 into it and nothing stays behind.
    gun->ammo = 5;
    gun->SetClipShotsRemaining(0);
    EXPECT_TRUE(gun->Reload());
    // One reload is already running, and a second is not begun. An attack in this time only
    // answers that the gun reloads.
    EXPECT_FALSE(gun->Reload());
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::Reload);
    // Looks 5 frames before the end of the reload time and then 5 frames after it.
    RunFrames(static_cast<int>(gun->reloadTime * 60) - 5);
    EXPECT_TRUE(gun->IsReloading());
    RunFrames(10);
    EXPECT_FALSE(gun->IsReloading());
    EXPECT_EQ(gun->ClipShotsRemaining(), 5);
    EXPECT_FALSE(gun->Reload());  // the reserve is empty
}

TEST_F(GunInHandTest, IsNotReloadedByPuttingItAway) {
    gun->SetClipShotsRemaining(2);
    gun->Reload();
    // Switching the object off breaks the reload off. The clip keeps its 2 shots and the gun can
    // fire at once, without waiting for the rest of the reload.
    gun->gameObject()->SetActive(false);
    gun->gameObject()->SetActive(true);
    EXPECT_FALSE(gun->IsReloading());
    EXPECT_EQ(gun->ClipShotsRemaining(), 2);
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::Success);
}

TEST_F(GunInHandTest, ChangesItsFormOnlyOnceItIsReloaded) {
    gun = Take("Guns/Umbrella");
    // The group differs between the two forms, so it tells which one the gun has.
    const std::string sound = gun->gunSwitchGroup;
    gun->Attack();
    gun->Reload();
    RunFrames(5);
    // Away and back again in the middle of the reload, which therefore does not come to its end
    // and must not change the form.
    player->ChangeGun(1);
    player->ChangeGun(-1);
    EXPECT_EQ(gun->gunSwitchGroup, sound);
    gun->Reload();
    // Brings the second reload to its end at once, and with it the other form.
    gun->ForceImmediateReload();
    EXPECT_NE(gun->gunSwitchGroup, sound);
}

TEST_F(GunInHandTest, ReloadsItsSingleShotWhenItIsDrawnAgain) {
    Gun* cannon = Take("Guns/OldCannon");
    cannon->Attack();
    cannon->CeaseAttack();
    player->ChangeGun(1);
    RunFrames(10);
    // Time in the bag does not fill the clip. The reload begins by itself once the gun is drawn.
    EXPECT_EQ(cannon->ClipShotsRemaining(), 0);
    player->ChangeGun(-1);
    RunFrames(5);
    EXPECT_TRUE(cannon->IsReloading());
}

TEST_F(GunInHandTest, DoesNotFireThroughWalls) {
    gun->HandleAimRotation(center + Vector2(-20, 0));
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::Success);
    // Leaves time for the cooldown of the first shot, since the answer expected below is the same
    // as during a cooldown.
    RunFrames(30);
    // So close to the left wall the barrel is in it. The attack is refused, and no projectile may
    // appear.
    MoveTo({0.6f, 8});
    gun->HandleAimRotation(player->CenterPosition() + Vector2(-20, 0));
    size_t before = StaticReferenceManager::AllProjectiles().size();
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::OnCooldown);
    EXPECT_EQ(StaticReferenceManager::AllProjectiles().size(), before);
}

TEST_F(GunInHandTest, FiresOverTheTableBehindWhichOneStands) {
    auto* table = GameObject::Instantiate(OrvikResources::Load("Props/Table"), center + Vector2(0.7f, -0.5f))
                      ->GetComponent<FlippableCover>();
    RunFrames(2);
    table->Flip(DungeonDataDirection::EAST, false);
    RunFrames(40);
    // Measured after the table has come to rest, since turning it over moves its edges.
    const float board = table->specRigidbody()->UnitRight();
    auto passes = [&] {
        gun->HandleAimRotation(player->CenterPosition() + Vector2(20, 0));
        EXPECT_EQ(gun->Attack(), Gun::AttackResult::Success);
        const Ref<Projectile> shot = gun->LastProjectile;
        RunFrames(20);
        // The shot is still flying and the whole of it is beyond the board.
        return shot && shot->gameObject()->IsActive() && shot->specRigidbody()->UnitLeft() > board;
    };
    EXPECT_TRUE(passes());
    // Three units further back the same table is in the way like any other.
    MoveTo(Vector2(player->transform()->Position()) - Vector2(3, 0));
    EXPECT_FALSE(passes());
}

TEST_F(GunInHandTest, IsThrownWhenEmptyAndPickedUpAgain) {
    gun->LocalInfiniteAmmo = false;
    gun->ammo = 0;
    player->SetCurrentInputState(PlayerInputState::AllInput);
    for (const bool isLongEnough : {false, true}) {
        EXPECT_EQ(player->CurrentGun(), gun);
        InputFeed::MouseButton(0, true);
        // One second on an empty gun is too short for a throw, and 95 frames are enough. It flies
        // when the button is let go.
        RunFrames(isLongEnough ? 95 : 60);
        InputFeed::MouseButton(0, false);
        RunFrames(2);
    }
    EXPECT_EQ(player->CurrentGun(), nullptr);
    // So great a distance keeps anyone from picking it up before it has landed.
    EXPECT_GE(gun->GetDistanceToPoint(gun->transform()->Position()), 1000);  // in flight
    RunFrames(300);
    // On the floor the gun hangs below a debris object, and its distance is the true one again.
    auto* debris = gun->transform()->Parent()->GetComponent<DebrisObject>();
    ASSERT_TRUE(debris);
    EXPECT_LT(gun->GetDistanceToPoint(gun->transform()->Position()), 1);
    // Picking it up gives the player a new gun and destroys this one, which the Ref shows.
    Ref<Gun> thrown = gun;
    gun->Interact(player);
    RunFrames(1);
    EXPECT_FALSE(thrown);
    ASSERT_TRUE(player->CurrentGun());
    EXPECT_EQ(player->CurrentGun()->PickupObjectId, 80);
}

// From a strip of one cell between a wall and a pit, whichever way.
TEST_F(GunInHandTest, IsNotLostInAPitBesideWhichItIsDroppedOrThrown) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // The place is where he stands, followed by the lower left cell of the pit and its width and
    // height in cells.
    struct {
        Vector2 place;
        IntVector2 pit, size;
    } const strips[] = {{{0.8f, 8}, {2, 4}, {3, 8}}, {{8, 15.1f}, {5, 12}, {6, 3}}, {{8, 1.6f}, {5, 3}, {6, 3}}};
    // He stands at the very edge and is moved about between pits. Without this he could fall in
    // himself and spoil the rounds that follow.
    player->ImmuneToPits.Hold(player);
    for (const auto& [place, pit, size] : strips) {
        // The cells stay pits for the strips after this one.
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y) floor.GetCellSafe(pit + IntVector2(x, y))->type = CellType::PIT;
        for (const bool isThrown : {false, true})
            for (float angle = 0; angle < 360; angle += 45) {
                MoveTo(place);
                Ref<Gun> bellows = Take("Guns/Bellows");
                bellows->HandleAimRotation(player->CenterPosition() + OrvikMathCollege::DegreesToVector(angle, 10));
                // Both arms must have the same type, so the debris object that a drop returns is
                // cast away.
                isThrown ? bellows->ThrowGunForNet() : void(player->ForceDropGun(bellows));
                // Five seconds, in which the gun flies, bounces and would fall if it were over the
                // pit.
                RunFrames(300);
                EXPECT_TRUE(bellows) << place.x << "," << place.y << (isThrown ? " thrown to " : " dropped to ")
                                     << angle;
                // The gun lies below its debris object, so destroying the parent removes both.
                if (bellows) bellows->transform()->Parent()->gameObject()->DestroyNow();
            }
    }
}

TEST_F(GunInHandTest, KeepsItsSparksOnTheFloor) {
    Gun* bellows = Take("Guns/Bellows");
    const DebrisObject* dropped = player->ForceDropGun(bellows);
    RunFrames(120);
    ASSERT_TRUE(dropped && dropped->IsStatic());
    // The gun is looked up below the debris object, and afterwards in the player's hand, because
    // picking it up may have made another one.
    dropped->gameObject()->GetComponentInChildren<Gun>()->Interact(player);
    RunFrames(2);
    ASSERT_TRUE(player->CurrentGun());
    EXPECT_TRUE(player->CurrentGun()->GetComponent<GunParticleSystemController>()->TargetSystem);
}

TEST_F(GunInHandTest, KeepsItsShareOfAmmunitionInAnotherForm) {
    gun->LocalInfiniteAmmo = false;
    // The share of the ammunition is kept, not the number: 50 is half of what the first form
    // holds, and half of 200 is 100.
    gun->ammo = 50;
    Gun* form = GameObject::Instantiate(OrvikResources::Load("Guns/Shardcaster"))->GetComponent<Gun>();
    form->maxAmmo = 200;
    gun->TransformToTargetGun(form);
    EXPECT_EQ(gun->ammo, 100);
    RunFrames(30);
    EXPECT_EQ(gun->Attack(), Gun::AttackResult::Success);
}

TEST_F(GunInHandTest, FiresAgainWhileTheButtonIsHeld) {
    player->SetCurrentInputState(PlayerInputState::AllInput);
    player->forceFireDown = true;
    // Pressed for a single frame, which fires one shot.
    RunFrames();
    player->forceFireDown = false;
    EXPECT_EQ(gun->ClipShotsRemaining(), gun->ClipCapacity() - 1);
    player->forceFire = true;
    // While the button is held, a gun that fires once a press does so again after this cooldown.
    // The 2 frames more make sure that it is over.
    RunFrames(static_cast<int>(OrvikInput::ControllerFakeSemiAutoCooldown() * 60) + 2);
    EXPECT_EQ(gun->ClipShotsRemaining(), gun->ClipCapacity() - 2);
    const Gun* beam = Take("Guns/GardenHose");  // in the midst of it
    // The button was never let go, and the new gun takes the press over and starts its beam.
    RunFrames(20);
    EXPECT_TRUE(beam->IsFiring());
    player->forceFire = false;
    player->forceFireUp = true;
    RunFrames(60);
    EXPECT_FALSE(gun->IsFiring() || beam->IsFiring());
    // The first gun fired nothing more after it was exchanged.
    EXPECT_EQ(gun->ClipShotsRemaining(), gun->ClipCapacity() - 2);
}

TEST_F(GunInHandTest, SwordsHitEachEnemyOnceAndEndBullets) {
    Gun* sword = Take("Guns/Longquill");
    AIActor *before = MakeEnemy({1.5f, 0}), *far = MakeEnemy({-4, 0});
    player->healthHaver()->ForceSetCurrentHealth(1);  // so that the slash is all there is
    RunFrames();
    Ref<Projectile> bullet = MakeEnemyBullet({1.5f, 0});
    float health = before->healthHaver()->GetCurrentHealth(), distance = before->CenterPosition().x;
    sword->HandleAimRotation(center + Vector2(10, 0));
    EXPECT_EQ(sword->Attack(), Gun::AttackResult::Success);
    RunFrames(15);
    float damage = sword->DefaultModule()->GetCurrentProjectile()->baseData.damage;
    // Equal, not just less: the slash lasts for several frames but may hurt the same enemy only
    // once.
    EXPECT_EQ(before->healthHaver()->GetCurrentHealth(), health - damage);
    // It was also pushed away from the player.
    EXPECT_GT(before->CenterPosition().x, distance);
    EXPECT_EQ(far->healthHaver()->GetCurrentHealth(), far->healthHaver()->GetMaxHealth());
    EXPECT_FALSE(bullet);
}

TEST_F(GunInHandTest, SwordsLeadWhoeverStandsIntoNoPit) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // The pit spans x from 5 to 11 and y from 10 to 13, right above the places from which he
    // strikes.
    for (int x = 5; x < 12; ++x)
        for (int y = 10; y < 14; ++y) floor.GetCellSafe(x, y)->type = CellType::PIT;
    Gun* sword = Take("Guns/Longquill");
    int steps = 0;
    // The starts are a tenth of a unit apart, from well away to close at the edge, so that steps
    // ending just before and just over it are both tried.
    for (float y = 6; y < 9.6f; y += 0.1f) {
        MoveTo({8, y});
        sword->HandleAimRotation(player->CenterPosition() + Vector2(0, 10));
        ASSERT_EQ(sword->Attack(), Gun::AttackResult::Success);
        // Time for the step, for a fall that may follow, and for the sword to be ready again.
        RunFrames(40);
        ASSERT_FALSE(player->IsFalling()) << y;
        steps += player->transform()->Position().y > y + 0.5f;
    }
    // He has to be led forward from some of the places. A sword that never moved him would pass
    // the check above as well.
    EXPECT_GT(steps, 5);
}

// All but his feet is before the wall there.
TEST_F(GunInHandTest, SwordsAlsoHitCloseBelowAWall) {
    MoveTo({20, 15.54f});
    Gun* sword = Take("Guns/Longquill");
    player->healthHaver()->ForceSetCurrentHealth(1);
    // MakeEnemy adds the middle of the arena to its offset, so it is taken off here.
    const AIActor* enemy = MakeEnemy(player->CenterPosition() + Vector2(1.5f, -0.5f) - center);
    const float health = enemy->healthHaver()->GetCurrentHealth();
    sword->HandleAimRotation(player->CenterPosition() + Vector2(10, 0));
    EXPECT_EQ(sword->Attack(), Gun::AttackResult::Success);
    RunFrames(15);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(GunInHandTest, ReloadsMayClearBulletsAround) {
    Gun* kiln = Take("Guns/Kilnheart");
    Ref<Projectile> near = MakeEnemyBullet({-1, 0}), far = MakeEnemyBullet({-4, 0});
    // A full clip would refuse the reload, and it is the reload that clears the bullets.
    kiln->SetClipShotsRemaining(1);
    EXPECT_TRUE(kiln->Reload());
    RunFrames(10);
    // One bullet is 1 unit away and the other 4, so the clearing has a limited reach.
    EXPECT_FALSE(near);
    EXPECT_TRUE(far);
}

TEST_F(GunInHandTest, LaserSightsEndAtWhatTheyMeet) {
    gun->ForceLaserSight = true;
    MakeEnemy({3, 0});
    auto lengthTowards = [this](Vector2 direction) {
        gun->HandleAimRotation(center + direction * 20);
        // The sight is measured in pixels, 16 to a unit. Aiming brings its length up to date.
        return gun->LaserSight()->dimensions().x / 16;
    };
    float barrel = gun->barrelOffset->Position().x - center.x;
    // The sight starts at the barrel, so the barrel's distance from the middle is taken off the
    // enemy's. Its body makes up the rest of the tolerance.
    EXPECT_NEAR(lengthTowards({1, 0}), 3 - barrel, 0.7f);
    EXPECT_GT(lengthTowards({-1, 0}), 5);
    gun->ForceLaserSight = false;
    // The sight goes away with the next aim, not when the flag is cleared.
    gun->HandleAimRotation(center + Vector2(20, 0));
    EXPECT_FALSE(gun->LaserSight());
}

// Damage by player, with PlayerIDX as the index, so it must be 0 or 1. It is static because the
// handler is a plain function and can carry no state of its own.
static float s_dealt[2];
static void CountDamage(PlayerController* by, float damage) { s_dealt[by->PlayerIDX] += damage; }

TEST_F(GunInHandTest, BladesAndRibbonsCountForTheSecondPlayer) {
    auto* partner =
        GameObject::Instantiate(OrvikResources::Load("PlayerRogue"), center)->GetComponent<PlayerController>();
    // Set before the game manager is told of him, so that he is never listed with the index of the
    // first player.
    partner->PlayerIDX = 1;
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    GameManager::Instance()->SetSecondaryPlayer(partner);
    GameManager::Instance()->RefreshAllPlayers();
    RunFrames(2);
    partner->SetCurrentInputState(PlayerInputState::NoInput);
    AIActor* enemy = MakeEnemy({1.5f, 0});
    // Enough to outlive both weapons.
    enemy->healthHaver()->SetHealthMaximum(1000, 1000);
    for (PlayerController* each : {player, partner}) each->OnDealtDamage.Add<&CountDamage>();
    for (const char* path : {"Guns/Longquill", "Guns/RedThread"}) {
        std::ranges::fill(s_dealt, 0);
        Gun* weapon = partner->inventory->AddGunToInventory(OrvikResources::Load(path)->GetComponent<Gun>(), true);
        RunFrames(2);
        weapon->HandleAimRotation(enemy->CenterPosition());
        weapon->Attack();
        for (int i = 0; i < 30; ++i) {
            // A weapon that fires for as long as it is held needs this call in each frame.
            weapon->ContinueAttack();
            RunFrames();
        }
        weapon->CeaseAttack();
        // Both players stand in the same place, so harm credited to the wrong one would show here.
        EXPECT_EQ(s_dealt[0], 0) << path;
        EXPECT_GT(s_dealt[1], 0) << path;
    }
}
