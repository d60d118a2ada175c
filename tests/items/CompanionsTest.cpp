/*
 * Plays short scenes in an Arena and checks how companions come, change, fight and leave. A test
 * usually gives the hero an item, lets frames run so that the item can act, and then reads
 * player->companions or the health of an enemy. Synergies are put straight into the hero's
 * CustomEventSynergies, and new floors and cleared rooms are reported by calling his events, so no
 * dungeon has to be played through.
 */
#include <gtest/gtest.h>

#include "../combat/Arena.h"
#include "actors/AIAnimator.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/AuraOnReloadModifier.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/Input.h"
#include "items/allies/CompanionController.h"
#include "items/allies/CompanionItem.h"
#include "items/allies/SackKnightController.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/HealthPickup.h"
#include "items/synergies/CompanionSynergyProcessor.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerStats.h"
#include "run/MidGamePlayerData.h"
#include "text/TalkDoerLite.h"

// Those who go with the hero.
namespace {
class CompanionsTest : public Arena {
protected:
    // The hero must take input from the start, because the reload test presses the mouse button
    // through InputFeed.
    CompanionsTest() { player->SetCurrentInputState(PlayerInputState::AllInput); }

    // As players find it.
    template <class Item = PassiveItem>
    Item* Take(const std::string& name) {
        auto* item = GameObject::Instantiate(OrvikResources::Load("Items/" + name))->GetComponent<Item>();
        item->Pickup(player);
        // Two frames let the item act on its new owner, so callers can read the companions as soon
        // as Take returns.
        RunFrames(2);
        return item;
    }
    AIActor* Companion(int index = 0) const { return player->companions.at(index); }
    // Keeps the order of player->companions and any doubles, so the tests can compare both the
    // number and the sequence.
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const AIActor* companion : player->companions) names.push_back(companion->ActorName);
        return names;
    }
    // The maximum is raised before the healing, so the enemy starts with exactly the health given
    // and any loss can be measured against that number.
    AIActor* Meet(Vector2 offset, float health = 100) {
        AIActor* enemy = MakeEnemy(offset);
        enemy->healthHaver()->SetHealthMaximum(health);
        enemy->healthHaver()->FullHeal();
        enemy->SetHasBeenEngaged(true);
        return enemy;
    }
    void Grant(CustomSynergyType synergy) {
        player->CustomEventSynergies.push_back(synergy);
        RunFrames(2);
    }
    // Clears the whole list, not just the synergy granted last.
    void Revoke() {
        player->CustomEventSynergies.clear();
        RunFrames(2);
    }
    static void Hit(const AIActor* actor, float damage) { actor->healthHaver()->ApplyDamage(damage, {1, 0}, "test"); }
};
using Strings = std::vector<std::string>;
}  // namespace

TEST_F(CompanionsTest, StayWithTheirItemThroughSynergiesAndFloors) {
    auto* collar = Take<CompanionItem>("Collar");
    EXPECT_EQ(Names(), Strings{"Ash Pup"});
    // A Ref turns false once its actor is destroyed. The new pup bears the same name, so only this
    // tells a replaced pup from one that stayed.
    const Ref<AIActor> first = Companion();
    player->OnNewFloorLoaded(player);
    RunFrames(2);
    EXPECT_FALSE(first);
    EXPECT_EQ(Names(), Strings{"Ash Pup"});

    // Of two synergies the later one counts.
    Grant(CustomSynergyType::HOT_DOG);
    EXPECT_EQ(Names(), Strings{"Ember Pup"});
    // Granted last, yet the Ember Pup stays, so being added later to the hero's list does not make
    // a synergy win.
    Grant(CustomSynergyType::COLD_NOSE);
    EXPECT_EQ(Names(), Strings{"Ember Pup"});
    // Takes away just one of the two; COLD_NOSE is still in the list and can now show.
    std::erase(player->CustomEventSynergies, CustomSynergyType::HOT_DOG);
    RunFrames(2);
    EXPECT_EQ(Names(), Strings{"Frost Pup"});
    Revoke();
    EXPECT_EQ(Names(), Strings{"Ash Pup"});

    collar->ForceCompanionRegeneration(player, center + Vector2(3, 1));
    // The new pup is at index 1, behind the one already there, and is looked at before a frame can
    // move it from its spot.
    EXPECT_NEAR(Companion(1)->transform()->Position().x, center.x + 3, 0.1f);
    player->DropPassiveItem(collar);
    RunFrames(2);
    // The floor event comes after the drop to show that a collar the hero no longer has brings no
    // pup back.
    player->OnNewFloorLoaded(player);
    RunFrames(2);
    EXPECT_TRUE(player->companions.empty());
}

TEST_F(CompanionsTest, ComeInGrowingNumbers) {
    Take("TealightJar");
    // Six cleared rooms are more than the jar can answer: the number stops at four.
    for (int i = 0; i < 6; ++i) player->OnRoomClearEvent(player);
    EXPECT_EQ(player->companions.size(), 4u);
    Companion()->healthHaver()->ApplyDamage(1000, {}, "test", CoreDamageTypes::None, DamageCategory::Unstoppable);
    RunFrames(2);
    EXPECT_EQ(player->companions.size(), 3u);
    // With one lost, a single cleared room fills the gap again, from three to four.
    player->OnRoomClearEvent(player);
    EXPECT_EQ(player->companions.size(), 4u);
    player->OnNewFloorLoaded(player);
    RunFrames(2);
    // A new floor does not keep the grown number; it starts over with one.
    EXPECT_EQ(player->companions.size(), 1u);
}

TEST_F(CompanionsTest, ComeForGunsAlsoWhileTheseArePutAway) {
    Gun* lamp = player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Beaconet")->GetComponent<Gun>(), true);
    RunFrames(2);
    // The gun alone brings nobody. The companion needs both the gun and the synergy.
    EXPECT_TRUE(player->companions.empty());
    Grant(CustomSynergyType::NIGHT_SHIFT);
    EXPECT_EQ(Names(), Strings{"Tealight"});
    player->inventory->ChangeGun(1);
    RunFrames(5);
    // If the lamp were still in hand, the next expectation would prove nothing about guns put
    // away, so the test stops here.
    ASSERT_NE(player->CurrentGun(), lamp);
    EXPECT_EQ(Names(), Strings{"Tealight"});
    Revoke();
    EXPECT_TRUE(player->companions.empty());
}

TEST_F(CompanionsTest, PupBitesAndOwlClearsBullets) {
    Take("Collar");
    const AIActor* enemy = Meet({-4, 0});
    // The hero does not shoot in this scene, so the enemy can lose health only through the pup,
    // which needs time to walk up and bite.
    RunFrames(300);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), 100);

    Take("Perch");
    Ref<Projectile> bullet = MakeEnemyBullet({2, 1});
    bullet->collidesWithPlayer = true;
    RunFrames(90);
    EXPECT_FALSE(bullet);
}

TEST_F(CompanionsTest, PupSparesFriendsAndWhomNothingCanHurtYet) {
    Take("Collar");
    // The guarded enemy is 3 units from the hero and the foe about 5.8, the root of 9 + 25. A pup
    // that simply went for the nearest would waste its time on the guarded one and leave the foe
    // at 1000.
    AIActor* guarded = Meet({-3, 0}, 1000);
    const AIActor* foe = Meet({-3, 5}, 1000);
    guarded->healthHaver()->PreventAllDamage = true;
    RunFrames(300);
    EXPECT_LT(foe->healthHaver()->GetCurrentHealth(), 1000);

    // He can be hurt again, so full health at the end means the pup left him alone and not that
    // its bites had no effect.
    guarded->healthHaver()->PreventAllDamage = false;
    guarded->IgnoreForRoomClear = true;
    guarded->SetCanTargetPlayers(false);
    RunFrames(300);
    EXPECT_EQ(guarded->healthHaver()->GetCurrentHealth(), 1000);
    EXPECT_FALSE(guarded->IsValid()) << "nor does helped aim choose him";
}

TEST_F(CompanionsTest, PupRollsOverThePitBetweenItAndItsHero) {
    DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    Take("Collar");
    RunFrames(60);
    // The cast cuts off the fraction: with center.x at 20.5 the pit takes columns 24 and 25, and
    // the ground goes on at 26, which is pit + 2.
    const int pit = static_cast<int>(center.x) + 4;
    // The pit runs through the full height of the floor so that there is no way round it. Only
    // FLOOR cells are changed; walls stay walls.
    for (int x = pit; x < pit + 2; ++x)
        for (int y = 0; y < floor.Height(); ++y)
            if (CellData* cell = floor.GetCellSafe(x, y); cell && cell->type == CellType::FLOOR)
                cell->type = CellType::PIT;
    // Has to follow the change of cells, or the paths would still be reckoned over the old ground.
    Pathfinder::Instance()->Initialize(&floor);
    // The hero lands 13 units to the right, well past the pit, while the pup has to cross from the
    // near side.
    player->WarpToPoint(center + Vector2(13, -2));
    RunFrames(300);
    EXPECT_GT(Companion()->CenterPosition().x, static_cast<float>(pit + 2));
    EXPECT_FALSE(Companion()->IsFalling());
}

TEST_F(CompanionsTest, HenCallsHerFamilyAfterTheThirdHit) {
    Take("Egg");
    // Held by Ref because the enemy is expected to be gone at the end.
    const Ref<AIActor> enemy = Meet({-4, 0}, 30);
    // Each hit is far larger than the hen's part in the scene calls for; what matters is how many
    // there are, and two must not yet harm the enemy.
    for (int i = 0; i < 2; ++i) Hit(Companion(), 1000);
    RunFrames(120);
    EXPECT_FLOAT_EQ(enemy->healthHaver()->GetCurrentHealth(), 30);
    Hit(Companion(), 1000);
    RunFrames(400);
    // Whoever came to help is not listed among the companions; the hen is still the only one.
    EXPECT_EQ(Names(), Strings{"Proud Hen"});
    EXPECT_FALSE(enemy);
}

TEST_F(CompanionsTest, SquireRisesWithTheJunkOfHisHero) {
    using enum SackKnightControllerSackKnightPhase;
    Take("Bucket");
    // The same controller is read after every scrap, so the squire changes form in place and is
    // not replaced by another actor.
    auto* squire = Companion()->GetComponent<SackKnightController>();
    EXPECT_EQ(squire->CurrentForm, PEASANT);
    EXPECT_TRUE(SackKnightController::HasDeziza());
    PassiveItem* last = nullptr;
    // One scrap is worth one step: the first makes a SQUIRE, the sixth a HOLY_KNIGHT and the
    // seventh an ANGELIC_KNIGHT, the only form here that flies.
    for (auto form : {SQUIRE, HEDGE_KNIGHT, KNIGHT, KNIGHT_LIEUTENANT, KNIGHT_COMMANDER, HOLY_KNIGHT, ANGELIC_KNIGHT}) {
        last = Take("Scrap");
        EXPECT_EQ(squire->CurrentForm, form);
        EXPECT_EQ(Companion()->IsFlying(), form == ANGELIC_KNIGHT);
    }
    const AIActor* enemy = Meet({-3, 0}, 1000);
    RunFrames(300);
    // Kept as the mark for the second fight, in which the form one step lower must do harm of its
    // own.
    const float left = enemy->healthHaver()->GetCurrentHealth();
    EXPECT_LT(left, 1000);  // shoots
    player->DropPassiveItem(last);
    RunFrames(2);
    EXPECT_EQ(squire->CurrentForm, HOLY_KNIGHT);
    EXPECT_FALSE(Companion()->IsFlying());
    RunFrames(300);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), left);  // strikes
    // Six scraps are left at this point, and the golden one leads on from HOLY_KNIGHT without
    // passing through ANGELIC_KNIGHT.
    Take("GoldScrap");
    EXPECT_EQ(squire->CurrentForm, MECHADEZIZA);
}

TEST_F(CompanionsTest, TameChestBecomesWhatElseThereIs) {
    auto* chest = Take<CompanionItem>("TameChest");
    RunFrames(120);
    EXPECT_EQ(Names(), Strings{"Chestling"});
    Take("Collar");
    RunFrames(150);
    // The extra parentheses keep the comma between the names from splitting the arguments of the
    // macro. One pup belongs to the collar, the other was the chest.
    EXPECT_EQ(Names(), (Strings{"Ash Pup", "Ash Pup"}));
    player->OnNewFloorLoaded(player);
    RunFrames(2);
    EXPECT_EQ(Names(), (Strings{"Ash Pup", "Ash Pup"}));

    player->DropPassiveItem(chest);
    while (!player->passiveItems.empty()) player->RemovePassiveItemAt(0);
    RunFrames(2);
    // A new chest starts without the earlier choice. The pebble brings an orbital, so the chest
    // becomes one too: two orbitals and no companion.
    Take("TameChest");
    Take("GuardPebble");
    RunFrames(150);
    EXPECT_TRUE(player->companions.empty());
    EXPECT_EQ(player->orbitals.size(), 2u);
}

TEST_F(CompanionsTest, ConstableLeavesHisCauseToWhomHeTellsIt) {
    Take("Badge");
    Ref<AIActor> constable = Companion();
    AIActor* enemy = Meet({-3, 0});
    RunFrames(60);
    EXPECT_TRUE(enemy->IsFrozen);

    // Taken before anything happens to the constable, as the base for the later factor of 1.25.
    const float damage = player->stats->GetStatValue(PlayerStatsStatType::Damage);
    constable->healthHaver()->ApplyDamage(1000, {}, "test", CoreDamageTypes::None, DamageCategory::Unstoppable);
    RunFrames(120);
    // He has left the list of companions, but his actor is still there to be spoken to.
    EXPECT_TRUE(player->companions.empty());
    EXPECT_TRUE(constable->talkDoer()->PreventInteraction);  // not while there is a fight
    enemy->healthHaver()->ApplyDamage(1000, {}, "test", CoreDamageTypes::None, DamageCategory::Unstoppable);
    // The state has to be copied before the badge is removed, since a new badge is to receive it.
    const MidGamePassiveItemData saved(player->passiveItems.at(0));
    player->RemovePassiveItemAt(0);
    RunFrames(2);
    Take("Badge");
    // Fetched before the saved state is applied, because after that he is no longer in the list.
    constable = Companion();
    saved.ApplyTo(player->passiveItems.at(0));  // the run goes on
    EXPECT_TRUE(player->companions.empty());
    RunFrames(120);
    TalkDoerLite* talker = constable->talkDoer();
    ASSERT_TRUE(constable);
    EXPECT_FALSE(talker->PreventInteraction);
    // His death alone changes nothing; the bonus comes only after the talk.
    EXPECT_FLOAT_EQ(player->stats->GetStatValue(PlayerStatsStatType::Damage), damage);

    // The talk needs a beginning and an end with frames between them, so that the change can be
    // noticed.
    talker->SetIsTalking(true);
    RunFrames(10);
    talker->SetIsTalking(false);
    RunFrames(60);
    EXPECT_FLOAT_EQ(player->stats->GetStatValue(PlayerStatsStatType::Damage), damage * 1.25f);
    EXPECT_FLOAT_EQ(player->stats->GetStatValue(PlayerStatsStatType::Curse), 2);
    EXPECT_FALSE(constable);
    EXPECT_TRUE(player->passiveItems.empty());
}

TEST_F(CompanionsTest, HeistCrewGrowsWithItsThings) {
    PassiveItem* mask = Take("BankMask");
    EXPECT_EQ(player->companions.size(), 1u);
    Take("BankBag");
    EXPECT_EQ(player->companions.size(), 2u);
    player->DropPassiveItem(mask);
    RunFrames(2);
    // The bag is still carried, but without the mask its helper goes as well.
    EXPECT_TRUE(player->companions.empty());
}

TEST_F(CompanionsTest, FightEachInTheirWay) {
    Take("Collar");
    // Barks ice in all directions.
    Grant(CustomSynergyType::COLD_NOSE);
    const AIActor* near = Meet({-3, 0}, 1000);
    const AIActor* far = Meet({-3, 5}, 1000);
    RunFrames(120);
    // The sum is compared with 2000, so harm to either of the two is enough.
    EXPECT_LT(near->healthHaver()->GetCurrentHealth() + far->healthHaver()->GetCurrentHealth(), 2000);

    // Sets all around on fire, and ends their bullets.
    player->CustomEventSynergies = {CustomSynergyType::HOT_DOG};
    Ref<Projectile> bullet = MakeEnemyBullet({6, 4});
    bullet->collidesWithPlayer = true;
    RunFrames(120);
    EXPECT_TRUE(near->GetEffect("fire"));
    EXPECT_FALSE(bullet);

    // Dazes.
    player->RemovePassiveItemAt(0);
    // Made from the enemy's guid without any item, as the collar has just been taken away.
    CompanionController::Create(EnemyDatabase::GetOrLoadByName("Safecracker")->EnemyGuid, player);
    RunFrames(200);
    EXPECT_TRUE(near->behaviorSpeculator()->IsStunned() || far->behaviorSpeculator()->IsStunned());
}

TEST_F(CompanionsTest, SpreadTheHeatOfTheGunThatIsReloaded) {
    Take("Collar");
    Gun* gun = player->CurrentGun();
    auto* aura = gun->gameObject()->AddComponent<AuraOnReloadModifier>();
    // The enemy stands 5 units from the hero, so an aura of 2 around the hero cannot reach it;
    // only one around the pup can.
    aura->AuraRadius = 2;
    aura->IgnitesEnemies = true;
    aura->IgniteEffect = New<GameActorFireEffect>();
    aura->IgniteEffect->effectIdentifier = "fire";
    aura->IgniteEffect->duration = 10;
    const AIActor* enemy = Meet({-5, 0}, 1000);
    RunFrames(120);  // the pup is with it
    auto reload = [&] {
        // A shot is fired first so that the gun has something to reload.
        InputFeed::MouseButton(0, true);
        RunFrames(5);
        InputFeed::MouseButton(0, false);
        RunFrames(5);
        // ASSERT_TRUE leaves only the lambda, so the test goes on after a failure here.
        ASSERT_TRUE(gun->Reload());
        RunFrames(60);
    };
    reload();
    EXPECT_FALSE(enemy->GetEffect("fire"));
    Grant(CustomSynergyType::TEA_FOR_TWO);
    reload();
    EXPECT_TRUE(enemy->GetEffect("fire"));
}

TEST_F(CompanionsTest, CaterpillarTurnsThreeHeartsIntoWings) {
    constexpr int kLeaf = 2200, kWings = 1326;
    Take<CompanionItem>("BittenLeaf");
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(player->HasPassiveItem(kLeaf));
        LootEngine::SpawnItem(OrvikResources::Load("Loot/Heart"), center + Vector2(3, 0), {}, 0);
        // Runs at least 60 frames, then stops as soon as the heart is gone, and after 1200 at the
        // latest so that a heart nobody eats cannot hang the test.
        for (int frame = 0; frame < 1200 && (frame < 60 || FindFirst<HealthPickup>()); ++frame) RunFrames(1);
        EXPECT_FALSE(FindFirst<HealthPickup>());
    }
    RunFrames(240);
    // The leaf is used up in the change, while up to the third heart it had to stay with the hero.
    EXPECT_FALSE(player->HasPassiveItem(kLeaf));
    EXPECT_TRUE(player->HasPassiveItem(kWings));
}
