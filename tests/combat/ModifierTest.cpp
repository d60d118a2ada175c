/*
 * Runs gun and shot components in a live arena and checks what they do to bullets, enemies, the
 * player and the gun itself. The tests write components as YAML text, which becomes a prefab
 * through LoadTemplate; Give hands the result to the player as a gun, Fire lets it fly as a shot,
 * and RunFrames then moves time on before anything is checked. Times and distances are tied by
 * sixty frames to the second: a shot of speed 10 covers a sixth of a unit in a frame. A Ref turns
 * false once its object is gone, so a shot has ended if its Ref is empty or its object is
 * inactive.
 */
#include "Arena.h"
#include "actors/HealthHaver.h"
#include "actors/MindControlEffect.h"
#include "combat/guns/FleePlayerData.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/modifiers/AuraOnReloadModifier.h"
#include "combat/modifiers/OnGunDamagedModifier.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/core/Value.h"
#include "engine/input/Input.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "world/debris/DebrisObject.h"

// Guns and shots with rules of their own.
class ModifierTest : public Arena {
protected:
    // The text goes through Format, so braces that belong to the YAML are doubled, while {0}, {1}
    // and {2} take the id, the components and the clip settings. Components must come as list
    // items indented by two spaces, or they don't line up with the ones above them. Ammo begins at
    // 50 of 100, which leaves room for tests in which it falls and in which it rises.
    Gun* Give(int id, const std::string& components, const std::string& module = "numberOfShotsInClip: 6") const {
        const GameObject* prefab = LoadTemplate(Format(R"(
name: Gun{0}
active: false
components:
  - spkSprite: {{collection: Guns/Shardcaster, spriteName: idle}}
  - spkSpriteAnimator: {{library: Guns/Shardcaster}}
  - Gun:
      PickupObjectId: {0}
      ammo: 50
      maxAmmo: 100
      reloadTime: 0.5
      idleAnimation: idle
      barrelOffset: ./Barrel
      singleModule: {{projectiles: [Projectiles/Shard], cooldownTime: 0.05, {2}}}
{1}
children: [{{name: PrimaryHand}}, {{name: Barrel}}]
)",
                                                       id, components, module));
        // The tests go on with the gun that the inventory returns, not with the one on the prefab.
        Gun* gun = player->inventory->AddGunToInventory(prefab->GetComponent<Gun>(), true);
        RunFrames(2);
        return gun;
    }
    // Flies to the right, unless it is of the enemy.
    Ref<Projectile> Fire(const std::string& components, Vector2 offset, GameActor* owner = nullptr) const {
        // The text is joined without Format, so callers write single braces here, unless they
        // format their own part first. It builds on the Shard projectile, and a component named
        // again, such as Projectile with another damage, changes what Shard brings along.
        const GameObject* prefab =
            LoadTemplate("from: \"orvik_resources_001:Projectiles/Shard\"\nname: Shot\ncomponents:\n" + components);
        Projectile* shot = GameObject::Instantiate(prefab, center + offset)->GetComponent<Projectile>();
        shot->SetOwner(owner ? owner : player);
        return shot;
    }
    // Measured at the middle of the body and relative to the arena's center, the same origin that
    // Fire adds its offset to.
    Vector2 PlaceOf(const Projectile* shot) const { return shot->specRigidbody()->UnitCenter() - center; }
};

TEST_F(ModifierTest, PathsHaveTheirShape) {
    struct Case {
        const char* kind;
        int frames;
        float side;
    };
    // At speed 10, 15 frames are a quarter of a second and so a quarter of a wave of frequency 1:
    // the shot is at its full amplitude of 2, back on its line at 30 and on the other side at 45.
    // The converging shot has flown 5 of its 10 units after 30 frames and is farthest out there,
    // and it is back on the line after 60.
    const Case cases[] = {
        {"WaveProjectile: {frequency: 1, amplitude: 2, ", 15, 2},
        {"WaveProjectile: {frequency: 1, amplitude: 2, ", 30, 0},
        {"WaveProjectile: {frequency: 1, amplitude: 2, ", 45, -2},
        {"ConvergeProjectile: {convergeDistance: 10, amplitude: 1.5, ", 30, 1.5f},
        {"ConvergeProjectile: {convergeDistance: 10, amplitude: 1.5, ", 60, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(Format("{0} {1}", c.kind, c.frames));
        // Each kind ends inside an open brace, and the last pair of doubled braces in this text
        // closes it. Format doesn't look into its arguments, so the braces in kind stay single.
        const GameObject* prefab = LoadTemplate(Format(R"(
components:
  - SpeculativeRigidbody: {{PixelColliders: [{{CollisionLayer: Projectile, ColliderGenerationMode: Manual, ManualOffsetX: -2, ManualOffsetY: -2, ManualWidth: 4, ManualHeight: 4}}]}}
  - {0} shouldRotate: true, collidesWithPlayer: false, baseData: {{speed: 10, range: 100}}}}
)",
                                                       c.kind));
        Ref<Projectile> shot = GameObject::Instantiate(prefab, center + Vector2(0, 3))->GetComponent<Projectile>();
        shot->SetOwner(player);
        // One frame more than the case counts, since the shot doesn't cover its full path in the
        // first one. The tolerance of 0.4 is a little over two frames of flight.
        RunFrames(c.frames + 1);
        EXPECT_NEAR(PlaceOf(shot).y - 3, c.side, 0.5f);
        EXPECT_NEAR(PlaceOf(shot).x, static_cast<float>(c.frames) / 6, 0.4f);
        // Ends the shot so that it isn't still flying when the next case starts from the same
        // place.
        shot->DieInAir();
    }
}

TEST_F(ModifierTest, TachyonsComeBackFromTheWall) {
    const GameObject* prefab = LoadTemplate(R"(
components:
  - SpeculativeRigidbody: {PixelColliders: [{CollisionLayer: Projectile, ColliderGenerationMode: Manual, ManualOffsetX: -2, ManualOffsetY: -2, ManualWidth: 4, ManualHeight: 4}]}
  - TachyonProjectile: {shouldRotate: true, collidesWithPlayer: false, baseData: {speed: 10, range: 100}}
)");
    Vector2 muzzle = center + Vector2(1, -1);
    Ref<Projectile> shot = GameObject::Instantiate(prefab, muzzle)->GetComponent<Projectile>();
    shot->SetOwner(player);
    RunFrames(2);
    // Two frames of ordinary flight at speed 10 would be a third of a unit. The shot is already at
    // the far side and heads back from there.
    float distance = shot->specRigidbody()->UnitCenter().x - muzzle.x;
    EXPECT_GT(distance, 25);  // as far as the room goes
    EXPECT_LT(shot->Direction.x, -0.99f);
    // Flying back takes six frames for each unit. From a distance of 27 that is 162 frames, so the
    // shot is looked at after 152, when it must still fly, and after 172, when it must have ended
    // at the muzzle.
    RunFrames(static_cast<int>(distance * 6) - 10);
    EXPECT_TRUE(shot && shot->gameObject()->IsActive());
    RunFrames(20);
    EXPECT_FALSE(shot && shot->gameObject()->IsActive());
}

TEST_F(ModifierTest, WakesTakeBulletsAlong) {
    AIActor* enemy = MakeEnemy({0, -5});
    // The shot passes along y = 3, so the first bullet is 2.5 to the side of its path and the
    // second 4. The wake has to reach the one and leave the other alone.
    Ref<Projectile> near = MakeEnemyBullet({1, 5.5f}), far = MakeEnemyBullet({1, -1});
    for (Projectile* bullet : {near.Get(), far.Get()}) bullet->SetOwner(enemy);
    Fire("  - BlackRevolverModifier: {}", {0, 3});
    RunFrames(3);
    EXPECT_EQ(near->Owner(), player);
    // A bullet that is taken along gets at least this speed and damage besides its new owner, and
    // it now hits enemies instead of the player.
    EXPECT_GE(near->Speed, 10);
    EXPECT_GE(near->baseData.damage, 10);
    EXPECT_TRUE(near->collidesWithEnemies && !near->collidesWithPlayer);
    EXPECT_EQ(far->Owner(), enemy);
}

TEST_F(ModifierTest, MatterAndAntimatterAnnihilate) {
    // The first kind is antimatter and the second matter. Their explosions do no damage, so the
    // shots can't end for that reason.
    const char* const kinds[] = {
        "  - MatterAntimatterProjectileModifier: {isAntimatter: true, antimatterExplosion: {damage: 0}}",
        "  - MatterAntimatterProjectileModifier: {antimatterExplosion: {damage: 0}}"};
    // In the first round both are antimatter and must pass through each other; in the second they
    // are opposites and both must be gone.
    for (int second : {0, 1}) {
        Ref<Projectile> a = Fire(kinds[0], {0, 4}), b = Fire(kinds[second], {20, 4});
        // Turns the second shot around, so that it flies toward the first along the same line from
        // 20 units away.
        b->transform()->SetEulerAngles({0, 0, 180});
        RunFrames(40);
        EXPECT_EQ(a && a->gameObject()->IsActive(), second == 0);
        EXPECT_EQ(b && b->gameObject()->IsActive(), second == 0);
        // Both shots survive the first round and would otherwise fly on into the second.
        StaticReferenceManager::DestroyAllProjectiles();
    }
}

TEST_F(ModifierTest, HitsDoMore) {
    AIActor *steered = MakeEnemy({4, 3}), *hurt = MakeEnemy({4, -3});
    Fire("  - MindControlProjectileModifier: {}\n  - Projectile: {baseData: {damage: 1}}", {1, 3});
    RunFrames(10);
    ASSERT_TRUE(steered->GetComponent<MindControlEffect>());
    EXPECT_EQ(steered->GetComponent<MindControlEffect>()->owner, player);
    float before = hurt->healthHaver()->GetCurrentHealth();
    // The shot's damage is 2 and the enemy loses 3, so being on the list costs it one more. The
    // guid is read from the enemy itself, and this text goes through Format for its sake.
    Fire(Format("  - BonusDamageToSpecificEnemies: {{enemyGuids: [{0}]}}\n  - Projectile: {{baseData: {{damage: 2}}}}",
                hurt->EnemyGuid),
         {1, -3});
    RunFrames(10);
    EXPECT_NEAR(before - hurt->healthHaver()->GetCurrentHealth(), 3, 0.01f);
    before = hurt->healthHaver()->GetCurrentHealth();
    // The shot starts 2 units below the hurt enemy and flies past it, so the damage comes from the
    // radius of 4 and not from a hit. It acts at once and is gone within three frames.
    Ref<Projectile> blast = Fire(
        "  - InstantProjectileEffectModifier: {RoomDamageRadius: 4}\n  - Projectile: {baseData: {damage: 2}}", {4, -5});
    RunFrames(3);
    EXPECT_NEAR(before - hurt->healthHaver()->GetCurrentHealth(), 2, 0.01f);
    EXPECT_FALSE(blast && blast->gameObject()->IsActive());
}

TEST_F(ModifierTest, WhoeverDiesOfItTurnsToGoldSlowly) {
    Ref<AIActor> enemy = MakeEnemy({4, 3});
    // Fires from two units to the left of the enemy and waits long enough for the shot to arrive.
    // With OnDeath set, the hit of 1 must leave no color behind, and the hit of 1000 must.
    auto hit = [&](float damage) {
        Fire(Format(
                 "  - ShaderProjModifier: {{ShaderProperty: gilt, OnDeath: true, ColorAttribute: true, EndColor: [1, "
                 "0.8, "
                 "0.3, 1], LerpTime: 0.4, AppliesLocalSlowdown: true}}\n  - Projectile: {{baseData: {{damage: {0}}}}}",
                 damage),
             {2, 3});
        RunFrames(10);
    };
    hit(1);
    EXPECT_FALSE(enemy->HasSourcedOverrideColor("gilt"));
    hit(1000);
    // The dead enemy has to exist still, because the color and the slowdown are shown on its body.
    // The room no longer counts it among its active enemies, though.
    ASSERT_TRUE(enemy);
    EXPECT_TRUE(enemy->HasSourcedOverrideColor("gilt"));
    EXPECT_EQ(enemy->LocalTimeScale, 0.5f);
    EXPECT_TRUE(player->CurrentRoom()->ActiveEnemies().empty());
    RunFrames(60);
    // A second is well past the LerpTime of 0.4. By then the body may be gone, but if it is still
    // there its time must run at full speed again.
    if (enemy) EXPECT_EQ(enemy->LocalTimeScale, 1);
}

TEST_F(ModifierTest, WhoeverIsBowledOverHasFallenAndFliesOnFromWhereHeStood) {
    const GameStatsManager& stats = *GameStatsManager::Instance();
    // The count belongs to the running game and needn't begin at zero, so the test compares it
    // with its value from before.
    const float killed = stats.GetPlayerStatValue(TrackedStats::ENEMIES_KILLED);
    Ref<AIActor> enemy = MakeEnemy({3, 3});
    // Taken before the shot, since the enemy is gone when the place is needed.
    const Vector2 place = enemy->sprite()->WorldCenter();
    Fire(
        "  - KilledEnemiesBecomeProjectileModifier: {CompletelyBecomeProjectile: true, BaseProjectile: "
        "\"orvik_resources_001:Projectiles/SkittledFoe\"}\n  - Projectile: {baseData: {damage: 1000}}",
        {6, 3})
        ->SendInDirection({-1, 0}, true);
    // Goes frame by frame and stops as soon as the enemy is gone. Waiting for a fixed time would
    // let the new projectile fly away from the place it is compared with.
    for (int i = 0; i < 60 && enemy; ++i) RunFrames();
    EXPECT_EQ(stats.GetPlayerStatValue(TrackedStats::ENEMIES_KILLED), killed + 1);
    const auto& shots = StaticReferenceManager::AllProjectiles();
    const auto foe = std::ranges::find_if(shots, [](const auto& shot) { return shot->Name() == "SkittledFoe(Clone)"; });
    ASSERT_NE(foe, shots.end());
    EXPECT_LT(Vector2::Distance((*foe)->sprite()->WorldCenter(), place), 1);
}

TEST_F(ModifierTest, TheOldestShotsMakeRoom) {
    Gun* gun = Give(5001, "  - MaxNumberAliveModifier: {MaxNumberAlive: 2}");
    std::vector<Ref<Projectile>> shots;
    for (int i = 0; i < 3; ++i) {
        gun->Attack();
        shots.push_back(gun->LastProjectile);
        // The gun's cooldown of 0.05 seconds is three frames, so after five the next attack is
        // free to fire. With two allowed, the third shot ends the first and leaves the others
        // flying.
        RunFrames(5);
    }
    EXPECT_FALSE(shots[0] && shots[0]->gameObject()->IsActive());
    EXPECT_TRUE(shots[1]->gameObject()->IsActive() && shots[2]->gameObject()->IsActive());
}

TEST_F(ModifierTest, EnemiesFearWhatPointsAtThem) {
    Give(5001, "  - ScareEnemiesModifier: {}");
    // The player aims to the left, and both enemies are 4 units away, one 35 degrees off that line
    // and the other 55. The angle that frightens lies between them.
    AIActor *near = MakeEnemy(Rotate({-4, 0}, 35)), *beside = MakeEnemy(Rotate({-4, 0}, 55));
    player->SetCurrentInputState(PlayerInputState::AllInput);
    player->forceAimPoint = player->CenterPosition() - Vector2(8, 0);
    RunFrames(3);
    EXPECT_TRUE(near->behaviorSpeculator()->FleePlayerData);
    EXPECT_FALSE(beside->behaviorSpeculator()->FleePlayerData);
    player->inventory->DestroyCurrentGun();
    RunFrames(2);
    // The flee data itself stays on the enemy, so it can be read here; what is cleared is the
    // player in it.
    EXPECT_FALSE(near->behaviorSpeculator()->FleePlayerData->Player) << "nobody fears what is put away";
}

TEST_F(ModifierTest, GunsBreakWithTheirHolder) {
    Gun* gun = Give(5001,
                    "  - OnGunDamagedModifier: {BrokenAnimation: reload, DepleteAmmoOnDamage: true, "
                    "NondepletedGunGrantsFlight: true, PreventDepleteWithSynergy: true, PreventDepleteSynergy: QUACK}");
    auto* modifier = gun->GetComponent<OnGunDamagedModifier>();
    // With the synergy the damage must leave the gun whole. It is then taken away, and the frame
    // that follows lets the unbroken gun grant its flight.
    player->CustomEventSynergies = {CustomSynergyType::QUACK};
    player->OnReceivedDamage(player);
    EXPECT_FALSE(modifier->Broken());
    player->CustomEventSynergies.clear();
    RunFrames();
    EXPECT_TRUE(player->IsFlying());

    // Everything changes within the damage event itself: no frame runs before the checks.
    player->OnReceivedDamage(player);
    EXPECT_TRUE(modifier->Broken());
    EXPECT_EQ(gun->ammo, 0);
    EXPECT_EQ(gun->idleAnimation, "reload");
    EXPECT_FALSE(player->IsFlying());
    // Saved while the gun is broken. Ammunition then repairs it, so loading has to bring the
    // broken state back against what the gun is at that moment.
    std::vector<Value> saved;
    gun->MidGameSerialize(saved);

    gun->GainAmmo(5);
    EXPECT_FALSE(modifier->Broken());
    EXPECT_EQ(gun->idleAnimation, "idle");
    EXPECT_TRUE(player->IsFlying());
    gun->MidGameDeserialize(saved);
    EXPECT_TRUE(modifier->Broken());

    // Repairs the gun once more, so that it is lost while it grants flight. The flight has to be
    // taken back with it.
    gun->GainAmmo(5);
    player->inventory->DestroyAllGuns();
    RunFrames();
    EXPECT_FALSE(player->IsFlying()) << "for the rest of the run";
}

TEST_F(ModifierTest, ReloadsHurtAllAround) {
    Gun* gun = Give(5001, "  - AuraOnReloadModifier: {DamagePerSecond: 6}");
    AIActor *near = MakeEnemy({-3, 0}), *far = MakeEnemy({0, 6});
    float health = near->healthHaver()->GetCurrentHealth();
    // A full clip would give the reload nothing to do.
    gun->SetClipShotsRemaining(3);
    gun->Reload();
    // The reload lasts 0.5 seconds, so 6 damage per second make 3. Running a whole second also
    // shows that the aura ends with the reload, as it would otherwise do about 6.
    RunFrames(60);
    EXPECT_NEAR(health - near->healthHaver()->GetCurrentHealth(), 3, 0.3f);
    // Both enemies start with the same health, so the value of the near one serves for the far one
    // too.
    EXPECT_EQ(far->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(ModifierTest, ReloadsHideTheHolder) {
    // With a clip of one, a single attack empties it and the reload can begin.
    Gun* gun = Give(5001, "  - StealthOnReloadPressed: {}", "numberOfShotsInClip: 1");
    gun->Attack();
    gun->Reload();
    EXPECT_TRUE(player->IsStealthed());
    player->DidUnstealthyAction();
    EXPECT_FALSE(player->IsStealthed());
}

// Once in a reload, and never with a full clip.
TEST_F(ModifierTest, ReloadsPlaceThings) {
    Gun* gun =
        Give(5001, "  - SpawnObjectOnReloadPressed: {SpawnObject: Projectiles/Coal, RequiresActualReload: true}");
    // The spawned object is a projectile and the gun never fires here, so the number of all
    // projectiles tells how often something was placed.
    auto press = [&] {
        gun->Reload();
        gun->OnReloadPressed(player, gun, true);
        RunFrames(2);
        return StaticReferenceManager::AllProjectiles().size();
    };
    EXPECT_EQ(press(), 0u);
    gun->SetClipShotsRemaining(3);
    EXPECT_EQ(press(), 1u);
    // Two frames have passed of a reload that takes thirty, so this press falls into the same
    // reload and adds nothing.
    EXPECT_EQ(press(), 1u);
}

TEST_F(ModifierTest, ClipsGrowWithWounds) {
    player->healthHaver()->SetHealthMaximum(6);
    player->healthHaver()->FullHeal();
    Gun* gun = Give(5001, "  - OnDamagedGunImprovementModifier: {}");
    EXPECT_EQ(gun->ClipCapacity(), 6);
    player->healthHaver()->ForceSetCurrentHealth(3);
    // Two more shots for each point of health that is missing: with a maximum of 6 and 3 left, the
    // clip grows from 6 to 12.
    EXPECT_EQ(gun->ClipCapacity(), 6 + static_cast<int>((player->healthHaver()->GetMaxHealth() - 3) * 2));
}

TEST_F(ModifierTest, SequencesOfInputsMakeTheNextShotSpecial) {
    Gun* gun = Give(5001, "  - TrackInputDirectionalPad: {HadoukenProjectile: Projectiles/Blaze}");
    // Down and up are each held for two frames, so that the game sees both states of the key.
    auto tap = [](KeyCode key) {
        for (bool isDown : {true, false}) {
            InputFeed::Key(key, isDown);
            RunFrames(2);
        }
    };
    auto shoot = [&] {
        InputFeed::MouseButton(0, true);
        RunFrames(2);
        InputFeed::MouseButton(0, false);
        RunFrames(2);
    };
    tap(KeyCode::S);
    tap(KeyCode::D);
    shoot();
    // The sequence is down, right and fire. It is good for one Blaze, and the attack after that
    // gives the ordinary Shard again. The beginning of the name is enough, since instances carry a
    // suffix.
    for (const char* name : {"Blaze", "Shard"}) {
        RunFrames(10);
        gun->Attack();
        EXPECT_TRUE(gun->LastProjectile->Name().starts_with(name)) << gun->LastProjectile->Name();
    }
}

TEST_F(ModifierTest, ArmourChangesTheForm) {
    Gun* gun = Give(5001, "  - ArmoredGunModifier: {ArmoredId: 1002, UnarmoredId: 1003}");
    player->healthHaver()->SetArmor(0);
    RunFrames(2);
    // The gun's own maximum is 100, so 80 and 360 show which of the two forms it has taken.
    EXPECT_EQ(gun->maxAmmo, 80);
    player->healthHaver()->SetArmor(1);
    RunFrames(2);
    EXPECT_EQ(gun->maxAmmo, 360);
    // The armor goes while the gun lies on the floor, so picking it up has to choose the form
    // anew. The gun is then read from the player again, as the old pointer needn't be the one in
    // hand.
    const DebrisObject* dropped = player->ForceDropGun(gun);
    player->healthHaver()->SetArmor(0);
    dropped->gameObject()->GetComponentInChildren<Gun>()->Pickup(player);
    RunFrames(2);
    gun = player->CurrentGun();
    EXPECT_EQ(gun->maxAmmo, 80) << "whoever takes it up";
    player->healthHaver()->SetArmor(1);
    RunFrames(2);
    // With this synergy the gun keeps its armored form even when the armor is gone.
    player->CustomEventSynergies = {CustomSynergyType::NANOARMOR};
    player->healthHaver()->SetArmor(0);
    RunFrames(2);
    EXPECT_EQ(gun->maxAmmo, 360);
}

TEST_F(ModifierTest, HitsInARowGiveAmmunitionBack) {
    Gun* gun = Give(5001, "");
    AIActor* companion = MakeEnemy({0, -5});
    // The owner is set before the effect is added, and two frames then let the effect start before
    // the first shot is reported.
    companion->CompanionOwner = player;
    companion->gameObject()->AddComponent(*Classes::Find("TripleTapEffect"));
    RunFrames(2);
    float slice = 0;
    auto shoot = [&](bool hits, int pellets = 1) {
        std::vector<Ref<Projectile>> shots;
        // All pellets of one call share a slice, and the next call gets a new one. This is how the
        // effect can tell a volley from separate shots.
        ++slice;
        for (int i = 0; i < pellets; ++i) {
            Ref<Projectile> shot = MakeEnemyBullet({-5, 0});
            shot->PossibleSourceGun = gun;
            shot->PlayerProjectileSourceGameTimeslice = slice;
            player->PostProcessProjectile(shot, 1);
            shot->HasImpactedEnemy = hits;
            shots.push_back(shot);
        }
        // They end after all of them are registered, with the hit or miss already noted on each.
        for (Projectile* shot : shots) shot->DieInAir();
    };
    // Two hits, a miss and two hits: the miss starts the row again, so no three are together and
    // the ammo stays at 50. The volley that follows is the third hit and gives one back. Were its
    // pellets counted singly, the row would reach seven and give back two.
    for (bool hits : {true, true, false, true, true}) shoot(hits);
    EXPECT_EQ(gun->ammo, 50);
    shoot(true, 5);  // counts once
    EXPECT_EQ(gun->ammo, 51);
}

TEST_F(ModifierTest, AnEmptyGunBecomesSomethingElse) {
    Gun* gun = Give(5001, "  - SpawnItemOnGunDepletion: {UsesSpecificItem: true, SpecificItemId: 1102}");
    // With ammunition left the gun must stay, however many frames pass.
    RunFrames(5);
    EXPECT_TRUE(player->HasGun(5001));
    gun->ammo = 0;
    RunFrames(2);
    // Asks the player by id, because the gun itself may be gone by now.
    EXPECT_FALSE(player->HasGun(5001));
    EXPECT_TRUE(player->HasPassiveItem(1102));
}

TEST_F(ModifierTest, ReloadsBlowShotsAhead) {
    Gun* gun = Give(5001, "  - PushNearbyProjectilesOnReloadModifier: {}");
    std::vector<Ref<Projectile>> shots;
    // Seen from a gun that points left, the first shot is ahead and near, the second ahead but too
    // far off, and the third near but off to the side.
    for (Vector2 offset : {Vector2(-3, 0), Vector2(-7, 0), Vector2(0, 3)}) {
        shots.push_back(MakeEnemyBullet(offset));
        shots.back()->SetOwner(player);
        shots.back()->PossibleSourceGun = gun;
        shots.back()->baseData.speed = 1;
    }
    RunFrames(2);
    gun->SetClipShotsRemaining(3);
    gun->Reload();
    // Set after the last frame and right before the press, so that nothing turns the gun away from
    // the shots in between.
    gun->gunAngle = 180;
    gun->OnReloadPressed(player, gun, true);
    EXPECT_EQ(shots[0]->baseData.speed, 10);
    EXPECT_EQ(shots[1]->baseData.speed, 1);
    EXPECT_EQ(shots[2]->baseData.speed, 1);
}
