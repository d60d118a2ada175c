/*
 * Lets a hero and his enemies act and checks which sound events were heard, from the record that
 * the audio engine keeps of each frame. HeardDuring gathers them: it runs an action, then a number
 * of frames, and returns the events that had a clip. The hero's deeds form one long story with a
 * single player, in which later lines use what earlier ones gave him or left behind. The other
 * tests cover the tone of a charging gun and the sounds of enemies, which must differ from his.
 */
#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "../combat/Arena.h"
#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioRecord.h"
#include "engine/input/Input.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/EnemyDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "text/TextBoxManager.h"
#include "world/breakables/FlippableCover.h"

namespace {
// The events of which something was heard meanwhile.
std::set<std::string> HeardDuring(const std::function<void()>& action, int frames) {
    // The record only covers the last frame, so it's read after each one. Frames that the action
    // runs itself aren't gathered.
    std::set<std::string> heard;
    action();
    for (int i = 0; i < frames; ++i) {
        RunFrames();
        // An event that found no clip was posted but stayed silent, and doesn't count. Repeats
        // merge in the set.
        for (const PostedSound& post : AudioRecord::LastFrame())
            if (!post.clip.empty()) heard.insert(post.event);
    }
    return heard;
}
}  // namespace

// All that a hero does and suffers, and what answers. Whatever is new for him gets a line here.
TEST(HeroSoundsTest, NothingThatHeDoesOrSuffersIsSilent) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager::AttemptSoundEngineInitialization();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    HealthHaver* health = player->healthHaver();
    // The first gun is put into his hand, the second only carried, so that he has one to change
    // to.
    Gun* gun =
        player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Shardcaster")->GetComponent<Gun>(), true);
    player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Kettle")->GetComponent<Gun>());
    // The blank is for the line that clears the air.
    player->ForeceSetBlank(1);
    player->carriedConsumables.SetDuzEvudirs(0);
    // These helpers don't act but return the action, which runs when its line's turn comes.
    // Captures by value keep key, name and way alive until then.
    auto hold = [](KeyCode key, bool isHeld) { return [=] { InputFeed::Key(key, isHeld); }; };
    auto drop = [&](const char* name, Vector2 way = {}) {
        return [=] {
            return GameObject::Instantiate(OrvikResources::Load(name), player->transform()->Position() + Vector3(way));
        };
    };
    // Two calls in a row: drop(name) makes the action and the second pair of brackets runs it,
    // which gives the new object.
    auto take = [&](const char* name) { return [=] { drop(name)()->GetComponent<PickupObject>()->Pickup(player); }; };
    auto chest = [&] {
        auto* chest = Chest::Spawn(OrvikResources::Load<Chest>("Loot/Chests/Blue"), IntVector2(10, 5));
        // Without a guid the chest can't turn out to be a mimic. The 80 frames let it settle
        // before he touches it, and as they pass inside the action, the sounds of its coming
        // aren't counted.
        chest->MimicGuid.clear();
        RunFrames(80);
        return chest;
    };
    auto suffer = [&](float damage) { return [=] { health->ApplyDamage(damage, {}, "Kin"); }; };
    // Each line names the deed for the message, the events that must be among those heard, the
    // action, and the frames in which they must come. Lines run from top to bottom on the same
    // player, so a new one belongs where he's able to do it and must not spoil what the following
    // ones need.
    const struct {
        const char* deed;
        std::vector<const char*> events;
        std::function<void()> action;
        int frames;
    } cases[] = {
        {"walks", {"Play_CHR_footstep_01"}, hold(KeyCode::A, true), 20},
        {"rolls", {"Play_CHR_dodge_roll_01"}, [&] { player->StartBrindlecrest({0, 1}); }, 60},
        {"fires", {"Play_WPN_gun_shot_01"}, [&] { gun->Attack(); }, 5},
        {"reloads", {"Play_WPN_gun_reload_01"}, [&] { gun->Reload(); }, 60},
        {"changes his gun", {"Play_WPN_gun_change_01"}, [&] { player->ChangeGun(1); }, 2},
        {"takes a gun", {"Play_OBJ_weapon_pickup_01"}, take("Guns/Trefoil"), 60},
        {"takes coins", {"Play_OBJ_coin_small_01"}, take("Loot/Coin_Copper"), 10},
        {"takes a key", {"Play_OBJ_key_pickup_01"}, take("Loot/Key"), 10},
        {"takes ammunition",
         {"Play_OBJ_ammo_pickup_01"},
         [&] {
             // Takes some shots away first, so that the pickup has something to fill up.
             player->CurrentGun()->LoseAmmo(20);
             take("Ammo_Pickup")();
         },
         10},
        {"takes a blank", {"Play_OBJ_item_pickup_01"}, take("Loot/Blank"), 10},
        {"takes armour", {"Play_OBJ_heart_heal_01"}, take("Loot/Armour"), 10},
        {"takes an item", {"Play_OBJ_passive_get_01"}, take("Items/Licence"), 60},
        {"takes a thing to use", {"Play_OBJ_item_pickup_01"}, take("Items/Marbles"), 60},
        {"changes what he would use",
         {"Play_OBJ_item_change_01"},
         [&] {
             // He already has the Marbles from the line before; with a second item there's
             // something to change to.
             take("Items/Nuke")();
             player->ChangeItem(1);
         },
         3},
        {"aims with it", {"Play_OBJ_item_use_01"}, [&] { player->UseItem(); }, 10},
        {"strikes with it", {"Play_OBJ_item_use_01", "Play_WPN_grenade_blast_01"}, [&] { player->UseItem(); }, 10},
        {"uses it too early", {"Play_OBJ_item_refuse_01"}, [&] { player->UseItem(); }, 10},
        {"clears the air", {"Play_OBJ_silenceblank_use_01"}, [&] { player->DoConsumableBlank(); }, 60},
        {"loses armour", {"Play_CHR_general_hurt_01"}, suffer(0.5f), 70},
        {"is hurt", {"Play_CHR_general_hurt_01"}, suffer(0.5f), 70},
        {"is healed", {"Play_OBJ_heart_heal_01"}, take("Loot/HalfHeart"), 10},
        {"has nothing left to fire",
         {"Play_WPN_gun_empty_01"},
         [&] {
             // Takes far more than the gun holds, so that the attack finds it empty. The gun is of
             // no more use after that and is dropped in the next line.
             player->CurrentGun()->LoseAmmo(10000);
             player->CurrentGun()->Attack();
         },
         3},
        {"drops a gun", {"Play_OBJ_item_drop_01"}, [&] { player->ForceDropGun(player->CurrentGun()); }, 20},
        {"slides over a table", {"Play_CHR_slide_01"}, [&] { player->SetIsSlidingOverSurface(true); }, 3},
        {"gets up behind it", {}, [&] { player->SetIsSlidingOverSurface(false); }, 3},
        {"drops a thing", {"Play_OBJ_item_drop_01"}, [&] { player->DropActiveItem(player->CurrentItem()); }, 20},
        {"throws his gun", {"Play_OBJ_item_throw_01"}, [&] { player->CurrentGun()->ThrowGun(); }, 20},
        {"flips a table",
         {"Play_OBJ_table_flip_01"},
         [&] { drop("Props/Table", {2, 0})()->GetComponent<FlippableCover>()->Flip(player->specRigidbody()); },
         30},
        {"finds a chest locked",
         {"Play_OBJ_lock_refuse_01"},
         [&] {
             // The chest refuses at 0 and opens at 1, so both lines set the count themselves
             // instead of relying on what he has gathered.
             player->carriedConsumables.SetDuzEvudirs(0);
             chest()->Interact(player);
         },
         30},
        {"opens a chest",
         {"Play_OBJ_chest_unlock_01", "Play_OBJ_chest_open_01"},
         [&] {
             player->carriedConsumables.SetDuzEvudirs(1);
             chest()->Interact(player);
         },
         150},
        {"goes by teleporter",
         {"Play_OBJ_teleport_depart_01", "Play_OBJ_teleport_arrive_01"},
         [&] { player->AttemptTeleportToRoom(player->CurrentRoom(), true); },
         120},
        {"is poisoned", {"Play_CHR_poisoned_01"}, [&] { player->CurrentPoisonMeterValue = 0.5f; }, 3},
        {"is cursed", {"Play_CHR_cursed_01"}, [&] { player->CurrentCurseMeterValue = 0.5f; }, 3},
        {"is drained", {"Play_CHR_drained_01"}, [&] { player->CurrentDrainMeterValue = 0.5f; }, 3},
        {"turns to stone", {"Play_CHR_petrified_01"}, [&] { player->CurrentStoneGunTimer = 0.5f; }, 3},
        {"burns", {"Play_CHR_ignite_01", "Play_CHR_burn_loop_01"}, [&] { player->SetIsOnFire(true); }, 30},
        {"reads a note", {"Play_OBJ_note_read_01"}, [&] { TextBoxManager::ShowNote({}, nullptr, 0, "!"); }, 3},
        {"reads a tablet",
         {"Play_OBJ_tablet_read_01"},
         [&] { TextBoxManager::ShowStoneTablet({}, nullptr, 0, "!"); },
         3},
        {"falls from above", {"Play_Fall", "Play_CHR_landing_01"}, [&] { player->DoSpinfallSpawn(0); }, 80},
        {"falls into a pit", {"Play_CHR_pit_slip_01", "Play_CHR_pit_bottom_01"}, [&] { player->ForceFall(); }, 200},
        {"dies",
         {"Play_CHR_general_death_01", "Play_ENV_clock_flight_01", "Play_ENV_clock_spin_01", "Play_ENV_clock_shot_01",
          "Play_CHR_body_fall_01"},
         [&] { health->ApplyDamage(100, {}, "Kin", CoreDamageTypes::None, DamageCategory::Unstoppable, true); },
         460},
    };
    for (const auto& [deed, events, action, frames] : cases) {
        const std::set<std::string> heard = HeardDuring(action, frames);
        // Only asks that the expected events are among those heard; others, such as steps or
        // shells, do no harm.
        for (const char* event : events)
            EXPECT_TRUE(heard.contains(event))
                << deed << ": " << event << " instead of " << testing::PrintToString(heard);
        // Ends the walk of the first line. For the others the key is up already.
        InputFeed::Key(KeyCode::A, false);
    }
}

// A tone climbs while he charges his gun, whatever ends that.
TEST(HeroSoundsTest, AChargeIsHeardForAsLongAsItLasts) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager::AttemptSoundEngineInitialization();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // Looks among the sounds that still last and not among the posts of a frame. Their event names
    // are compared in lower case, unlike those of the posts.
    auto isHeard = [] {
        return std::ranges::any_of(AudioRecord::Loops(), [](const LastingSound& loop) {
            return loop.event.starts_with("play_wpn_gun_charging");
        });
    };
    // Each way to end a charge gets the gun and is tried in turn on the same player, so death
    // comes last.
    const std::pair<const char*, std::function<void(Gun*)>> ends[] = {
        {"lets go", [](Gun* gun) { gun->CeaseAttack(); }},
        {"changes it", [&](Gun*) { player->ChangeGun(1); }},
        {"drops it", [&](Gun* gun) { player->ForceDropGun(gun); }},
        {"dies",
         [&](Gun*) { player->healthHaver()->ApplyDamage(100, {}, "Kin", {}, DamageCategory::Unstoppable, true); }},
    };
    for (const auto& [deed, end] : ends) {
        SCOPED_TRACE(deed);
        Gun* gun =
            player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Kilnheart")->GetComponent<Gun>(), true);
        // The new gun must be silent at first, or the check after the button is pressed would
        // prove nothing.
        RunFrames(2);
        EXPECT_FALSE(isHeard());
        InputFeed::MouseButton(0, true);
        RunFrames(10);
        EXPECT_TRUE(isHeard());
        const std::set<std::string> heard = HeardDuring(
            [&] {
                // The charge is ended before the button goes up, with no frame in between, so that
                // it's this deed and not the release that comes first. The button must be up for
                // the next round.
                end(gun);
                InputFeed::MouseButton(0, false);
            },
            5);
        EXPECT_FALSE(isHeard());
        // A dropped gun has no owner any more; the others are taken away so that each round starts
        // with a new one.
        if (gun->CurrentOwner()) player->inventory->RemoveGunFromInventory(gun);
        // Comparing through a string_view looks at the letters, where two plain char pointers
        // would compare addresses. Only a charge that is let go must fizzle.
        if (deed == std::string_view("lets go")) EXPECT_TRUE(heard.contains("Play_WPN_gun_fizzle_01"));
    }
}

TEST(HeroSoundsTest, NobodyElseSoundsLikeHim) {
    GameManager::AttemptSoundEngineInitialization();
    for (const char* name : {"Enemies/Wick", "Enemies/Bucket"}) {
        auto* enemy = GameObject::Instantiate(OrvikResources::Load(name));
        RunFrames();
        auto* health = enemy->GetComponent<HealthHaver>();
        const auto hit = [&](float damage) {
            return HeardDuring([&] { health->ApplyDamage(damage, {1, 0}, "Hero"); }, 6);
        };
        // Compares the whole set, so any further event fails, one of the hero's included. The blow
        // of 1 only strikes, the blow of 1000 also kills.
        EXPECT_EQ(hit(1), std::set<std::string>{"Play_ENM_struck_01"});
        EXPECT_EQ(hit(1000), (std::set<std::string>{"Play_ENM_death", "Play_ENM_struck_01"}));
    }
}

class EnemyCryTest : public Arena {};

TEST_F(EnemyCryTest, ComesAtEveryThirdBlowAndAtHeavyOnes) {
    GameManager::AttemptSoundEngineInitialization();
    HealthHaver* health = MakeEnemy({3, 0})->healthHaver();
    // Leaves room for all five blows, which come to 34 damage.
    health->SetHealthMaximum(100);
    // The blows hit the same enemy and the order counts: a damage of 1 is silent, then brings a
    // cry, then is silent again, while 30 brings one at once.
    for (const auto& [damage, cries] : {std::pair(1.0f, false), {1, true}, {1, false}, {30, true}, {1, false}}) {
        const auto heard = HeardDuring([&] { health->ApplyDamage(damage, {1, 0}, "Hero"); }, 60);
        EXPECT_TRUE(heard.contains("Play_ENM_struck_01"));
        EXPECT_EQ(heard.contains("Play_ENM_hurt"), cries) << damage;
    }
}

TEST(HeroSoundsTest, NoEnemyFiresAGunThatSoundsLikeHis) {
    GameManager::AttemptSoundEngineInitialization();
    std::set<int> guns;
    // Gathers the guns that enemies carry. Entries without an AIActor or a shooter are passed
    // over, as are negative ids, and the set keeps a gun that several share only once.
    for (EnemyDatabaseEntry* kind : EnemyDatabase::Instance()->Entries) {
        const AIActor* enemy = kind->GetPrefab<AIActor>();
        const auto* shooter = enemy ? enemy->GetComponent<AIShooter>() : nullptr;
        if (shooter && shooter->equippedGunId >= 0) guns.insert(shooter->equippedGunId);
    }
    // Without any gun the loop below would pass without having checked a thing.
    ASSERT_FALSE(guns.empty());
    for (const int id : guns) {
        const auto* gun = As<Gun>(PickupObjectDatabase::GetById(id));
        // A new speaker for each gun, so that no switch is left from the one before. Both switches
        // must be set before the post, because they decide which clip the event plays.
        GameObject* speaker = GameObject::Create("Speaker");
        Audio::SetSwitch("WPN_Guns", gun->gunSwitchGroup, speaker);
        Audio::SetSwitch("CHR_Enemy", "Armed", speaker);
        Audio::Post("Play_WPN_gun_shot_01", speaker);
        RunFrames();
        const auto posts = AudioRecord::LastFrame();
        ASSERT_FALSE(posts.empty());
        // The event is the same as for the hero's shot; only the clip tells them apart.
        EXPECT_TRUE(posts.back().clip.starts_with("foe_")) << gun->Name() << ": " << posts.back().clip;
    }
}
