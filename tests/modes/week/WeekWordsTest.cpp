/*
 * Plays short scenes on a small floor and measures what the words of the weekly challenge change
 * there. A Rule joins a word with a function that returns a number and with the numbers expected
 * without and with the word; the parameterized test enters a new floor, calls the function and
 * compares. The fixture builds the floor, puts the chosen words into the server config and offers
 * the actions that the scenes share. Enter has to come first, because it sets the hero and the
 * center that nearly everything else uses. The tests at the end try words together and longer
 * courses of events.
 */
#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "BeginWeek.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "app/GameEntry.h"
#include "cloud/WordChallengeWordType.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ToldGun.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/modifiers/OnGunDamagedModifier.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/content/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/shops/ShopItemController.h"
#include "modes/week/WeekChallengeService.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "net/PlayerService.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/EnemyDatabase.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MinorBreakable.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/traps/BasicTrapController.h"

namespace {
using Word = WordChallengeWordType;
// Declared ahead, because a rule's function takes a reference to the fixture, which is defined
// after it.
class WeekFloorTest;

// What can be measured on a floor where the word holds, and what it is elsewhere.
struct Rule {
    Word word;
    const char* text;
    // Plays its scene on a floor that has been entered, and answers yes or no as 1 or 0. It is a
    // plain function pointer, so the lambdas in the table can't capture anything and reach
    // everything through the floor.
    float (*measure)(WeekFloorTest& floor);
    // The expected results. For the time of a reload they are 1 and 1.4, so the word makes it
    // forty percent longer.
    float without, with;
};
// GoogleTest finds this through the namespace of the type and shows the text when a rule fails,
// instead of the bytes of the struct.
void PrintTo(const Rule& rule, std::ostream* out) { *out << rule.text; }

// A weekly challenge whose words can be chosen.
class WeekFloorTest : public testing::Test {
public:
    WeekFloorTest() {
        // The floor is made of two packs: a scene whose only object loads the dungeon, and the
        // template that dungeonPrefabPath names below. Both have to exist before Enter loads the
        // level.
        Pack::Make("dungeon_scene_001", {{"Floor.scene.yaml", "- {name: Loader, components: [DungeonAutoLoader]}"}});
        // The pot is needed by the rule about broken pots, which finds it by its name.
        Pack::Make("dungeons/base_one", {{"Base_One.template.yaml", R"(
            from: TestLevel/Level
            components: [HandMadeFloor: {tileIndices: {tilesetId: CASTLEVREL}}]
            children:
              - {from: Props/Pot, position: [16, 13, 13]}
            )"}});
        GameObject::Instantiate(OrvikResources::Load("_GameManager"));
        BeginWeek();
        GameStatsManager::Load(1);
        for (const char* lesson : {"Wir_Tut_WP", "Wir_Tut_2", "Wir_Tut_3"}) Preferences::SetInt(lesson, 1);
        const auto level = New<GameLevelDefinition>();
        // Enter loads the level by this name, so the two have to stay the same.
        level->dungeonSceneName = "one";
        level->dungeonPrefabPath = "Base_One";
        GameManager::Instance()->customFloors = {level};
    }
    ~WeekFloorTest() override {
        // Enter clears this static flag, and it would stay so for the tests that follow.
        WeekChallengeService::IsFirstIntoBattleScene = true;
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
        PlayerService::m_SelfDetailData = nullptr;
    }

    // Arrives on a new floor.
    void Enter(const std::vector<Word>& words) {
        std::vector<int>& chosen = GameEntry::ServerConfig()->WordChallengeServerConfig()->UseWordGroup;
        // The slots are emptied first, or words of the downloaded week or of an earlier Enter
        // would hold as well. The words are then written over existing slots and the list doesn't
        // grow, so it needs at least as many slots as there are words.
        std::ranges::fill(chosen, 0);
        std::ranges::transform(words, chosen.begin(), [](Word word) { return static_cast<int>(word); });
        // One word needs only level 1, which opens the first slot. Two or more need level 10,
        // which opens all of them. Without words the level is 1 and its slot holds 0.
        constexpr int kLast = 10, kFirst = 1;
        GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = words.size() > 1 ? kLast : kFirst;
        GameManager* game = GameManager::Instance();
        WeekChallengeService::IsFirstIntoBattleScene = false;  // he gets nothing for the levels before
        game->LoadCustomLevel("one");
        // The load takes a number of frames that isn't known here, so it is awaited, but for 100
        // at most, lest a load that hangs keeps the test forever.
        for (int i = 0; i < 100 && game->IsLoadingLevel(); ++i) RunFrames();
        ASSERT_FALSE(game->IsLoadingLevel());
        RunFrames(90);
        hero = game->PrimaryPlayer();
        // Measured once, after he has settled. It stays where he arrived and doesn't follow him,
        // so the offsets in the scenes count from there even when he has moved.
        center = hero->specRigidbody()->HitboxPixelCollider()->UnitCenter();
    }
    HealthHaver& Health() const { return *hero->healthHaver(); }
    // The gun becomes the current one, which Shoot relies on.
    Gun* Arm() const {  // with a rifle
        return hero->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1002)), true);
    }
    // Somebody who does nothing.
    AIActor* Meet(Vector2 offset) const {
        AIActor* enemy = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), center + offset, hero->CurrentRoom());
        // Without its behaviors the foe doesn't act by itself, so what the scene measures comes
        // from the word.
        enemy->behaviorSpeculator()->SetEnabled(false);
        return enemy;
    }
    static void Kill(AIActor* enemy) { enemy->healthHaver()->ApplyDamage(1000, {1, 0}, "test"); }
    // The way is an offset from the center, not from where he stands now. The attack ends at once,
    // so that one call is one pull of the trigger.
    void Shoot(Vector2 way) const {
        Gun* gun = hero->CurrentGun();
        gun->HandleAimRotation(center + way);
        gun->Attack();
        gun->CeaseAttack();
    }
    GameObject* Place(const char* name, Vector2 offset) const {
        const Vector2 place = center + offset;
        // The depth is the height again, as in the position of the pot in the template.
        GameObject* object = GameObject::Instantiate(OrvikResources::Load(name), Vector3(place.x, place.y, place.y));
        RunFrames(2);
        return object;
    }
    // What he has lost after so many frames.
    float LossIn(int frames) const {
        // A loss is positive; the result would be negative if he were healed meanwhile.
        const float before = Health().GetCurrentHealth();
        RunFrames(frames);
        return before - Health().GetCurrentHealth();
    }
    // Counts the gun's whole ammo, not its clip. Two rules share it and expect opposite changes
    // from the usual 1: a shot costs 2 with one word and 0 with the other.
    float RoundsForAShot() {
        const Gun* gun = Arm();
        RunFrames(30);
        const int before = gun->ammo;
        Shoot({0, 5});
        return static_cast<float>(before - gun->ammo);
    }
    // How many foes can't be hurt.
    float UnhurtOfTwo() {
        const AIActor *one = Meet({9, 3}), *other = Meet({9, -3});
        RunFrames(30);
        // The two answers are added as numbers, so 1 means exactly one of them. If both were
        // protected, the 2 would fail the rule.
        return one->healthHaver()->PreventAllDamage + other->healthHaver()->PreventAllDamage;
    }

    Ref<PlayerController> hero;
    Vector2 center;
};
using Floor = WeekFloorTest;
class WeekWordsTest : public WeekFloorTest, public testing::WithParamInterface<std::tuple<Rule, bool>> {};

// Each entry ends with its result without and with the word. Every case gets a new fixture and a
// new floor, so a scene may leave behind whatever it likes: goop, dead foes or held fire.
constexpr Rule kRules[] = {
    {Word::禁止掀桌, "tables turn over",
     [](Floor& floor) -> float {
         auto* table = floor.Place("Props/Table", {3, -0.5f})->GetComponent<FlippableCover>();
         table->Interact(floor.hero);
         return table->IsFlipped();
     },
     1, 0},
    {Word::死亡燃烧, "the dead burn",
     [](Floor& floor) -> float {
         AIActor* enemy = floor.Meet({-4, 0});
         RunFrames(5);
         floor.Kill(enemy);
         RunFrames(45);
         // He is put where the foe died, after 45 frames in which the fire can spread, and then
         // has half a second to catch it.
         floor.hero->WarpToPoint(floor.center - Vector2(4, 0));
         RunFrames(30);
         return floor.hero->IsOnFire();
     },
     0, 1},
    {Word::弹匣锁扣, "a clip with shots can be changed",
     [](Floor& floor) -> float {
         Gun* gun = floor.Arm();
         // The clip still has shots, so this is a reload that he asks for and not one that an
         // empty gun needs.
         gun->SetClipShotsRemaining(3);
         floor.hero->DoReloadAction();
         return gun->IsReloading();
     },
     1, 0},
    {Word::长时换弹, "the time of a reload",
     [](Floor& floor) {
         const Gun* gun = floor.Arm();
         // A ratio to the gun's own time, so the rule holds whatever the rifle needs for a reload.
         return gun->AdjustedReloadTime() / gun->reloadTime;
     },
     1, 1.4f},
    {Word::霸气登场, "foes are hurt while they make their entrance",
     [](Floor& floor) -> float {
         AIActor* enemy = floor.Meet({4, 0});
         if (!enemy->HasBeenEngaged()) enemy->OnEngaged();
         RunFrames(45);
         // The hit falls into the entrance, 45 frames after the engagement. With the word the
         // health stays at its maximum, and the answer is 0.
         enemy->healthHaver()->ApplyDamage(1, {}, "test");
         return enemy->healthHaver()->GetCurrentHealth() < enemy->healthHaver()->GetMaxHealth();
     },
     1, 0},
    {Word::献血空响, "the price of a blank",
     [](Floor& floor) {
         floor.hero->SetBlanks(1);
         floor.hero->DoConsumableBlank();
         // The price is what is missing from the full health, so he must have come to this point
         // unhurt.
         return floor.Health().GetMaxHealth() - floor.Health().GetCurrentHealth();
     },
     0, 0.5f},
    {Word::鲜血道具, "the price of an item's use",
     [](Floor& floor) {
         LootEngine::GivePrefabToPlayer(OrvikResources::Load("Items/Hourglass"), floor.hero);
         RunFrames(2);
         floor.hero->UseItem();
         return floor.Health().GetMaxHealth() - floor.Health().GetCurrentHealth();
     },
     0, 0.5f},
    {Word::越战越勇, "how much faster a foe is after eleven seconds",
     [](Floor& floor) {
         const AIActor* enemy = floor.Meet({9, 3});
         RunFrames(5);
         // The speed is compared with the foe's own at the start, and the result is a difference,
         // not a ratio: the word adds 0.6 in this time.
         const float before = enemy->MovementSpeed;
         RunFrames(660);
         return enemy->MovementSpeed - before;
     },
     0, 0.6f},
    {Word::双份boss, "a boss's health",
     [](Floor& floor) {
         AIActor* kind = EnemyDatabase::GetOrLoadByName("BossFinalRobot");
         const AIActor* boss = AIActor::Spawn(kind, floor.center + Vector2(8, 3), floor.hero->CurrentRoom());
         RunFrames(5);
         // Compared with the prefab's health, so that the rule doesn't depend on the figure of
         // this boss.
         return boss->healthHaver()->GetMaxHealth() / kind->healthHaver()->maximumHealth;
     },
     1, 1.5f},
    {Word::脆弱复活, "a hit on whoever was brought back",
     [](Floor& floor) {
         floor.hero->AcquirePassiveItemPrefabDirectly(OrvikResources::Load("Items/Rope")->GetComponent<PassiveItem>());
         RunFrames(2);
         // The first hit takes his last 0.5, so the rope has to bring him back. After 300 frames
         // the same hit is dealt again: it costs 0.5 as usual, but 1 with the word.
         floor.Health().ForceSetCurrentHealth(0.5f);
         floor.Health().ApplyDamage(0.5f, {}, "test");
         RunFrames(300);
         const float before = floor.Health().GetCurrentHealth();
         floor.Health().ApplyDamage(0.5f, {}, "test");
         return before - floor.Health().GetCurrentHealth();
     },
     0.5f, 1},
    {Word::双倍消耗, "rounds for a shot", [](Floor& floor) { return floor.RoundsForAShot(); }, 1, 2},
    {Word::铁公鸡, "coins of a foe who has ten",
     [](Floor& floor) -> float {
         AIActor* enemy = floor.Meet({-4, 0});
         enemy->AssignedCurrencyToDrop = 10;
         // Chance is taken out, so that the foe drops exactly its ten coins. The 240 frames give
         // them time to reach the hero; with the word 7 of them arrive.
         enemy->AdditionalSingleCoinDropChance = 0;
         RunFrames(5);
         const int before = floor.hero->carriedConsumables.Currency();
         floor.Kill(enemy);
         RunFrames(240);
         return static_cast<float>(floor.hero->carriedConsumables.Currency() - before);
     },
     10, 7},
    {Word::黑公鸡, "the price of what costs 100",
     [](Floor& floor) -> float {
         auto* ware = GameObject::Create("Ware")->AddComponent<ShopItemController>();
         ware->CurrentPrice = 100;
         return static_cast<float>(ware->ModifiedPrice());
     },
     100, 130},
    {Word::枪王祝福, "guns come by chance", [](Floor& floor) -> float { return floor.hero->CharacterUsesRandomGuns; },
     0, 1},
    {Word::玻璃大炮, "he holds the cannon, and nothing else",
     [](Floor& floor) -> float {
         // He tries to change to another gun. If the cannon is all he has, it is still in his hand
         // afterwards.
         floor.hero->ChangeGun(1);
         return floor.hero->CurrentGun()->PickupObjectId == 540;
     },
     0, 1},
    {Word::打气球, "he flies", [](Floor& floor) -> float { return floor.hero->IsFlying(); }, 0, 1},
    {Word::毛装备, "held keys drop his gun and his item",
     [](Floor& floor) -> float {
         floor.Arm();
         LootEngine::GivePrefabToPlayer(OrvikResources::Load("Items/Hourglass"), floor.hero);
         RunFrames(30);
         // Each key is held for a second. The answer adds the lost gun and the lost item: 2 when
         // both were dropped, 0 when both stayed, and 1 fits neither expectation.
         for (const KeyCode key : {KeyCode::F, KeyCode::G}) {
             InputFeed::Key(key, true);
             RunFrames(60);
             InputFeed::Key(key, false);
             RunFrames(2);
         }
         return !floor.hero->inventory->ContainsGun(1002) + floor.hero->activeItems.empty();
     },
     2, 0},
    {Word::残血翻盘, "his damage at half a heart",
     [](Floor& floor) {
         // The health gets to 0.5 by a hit and isn't set there, so the word sees a real wound.
         floor.Health().ForceSetCurrentHealth(1);
         floor.Health().ApplyDamage(0.5f, {}, "test");
         return floor.hero->stats->GetStatValue(PlayerStatsStatType::Damage);
     },
     1, 1.5f},
    {Word::无限子弹, "rounds for a shot", [](Floor& floor) { return floor.RoundsForAShot(); }, 1, 0},
    {Word::无限空响弹, "blanks for two presses",
     [](Floor& floor) -> float {
         floor.hero->SetBlanks(2);
         floor.hero->DoConsumableBlank();
         // A second lies between the presses, so that the first blank is over when the second one
         // is wanted.
         RunFrames(60);
         floor.hero->DoConsumableBlank();
         return static_cast<float>(2 - floor.hero->Blanks());
     },
     2, 0},
    {Word::无需换弹, "he reloads while he fires",
     [](Floor& floor) -> float {
         const Gun* gun = floor.Arm();
         // The press lasts for one frame and the hold goes on. The loop looks at every frame,
         // because a reload may begin and end between two looks that are further apart.
         floor.hero->forceFire = floor.hero->forceFireDown = true;
         RunFrames();
         floor.hero->forceFireDown = false;
         bool hasReloaded = false;
         for (int i = 0; i < 600; ++i, RunFrames()) hasReloaded |= gun->IsReloading();
         floor.hero->forceFire = floor.hero->forceFireDown = false;
         return hasReloaded;
     },
     1, 0},
    {Word::双份礼物, "keys for one",
     [](Floor& floor) -> float {
         // The key lies away from the hero, so he doesn't pick it up before it is counted.
         LootEngine::SpawnItem(PickupObjectDatabase::GetById(GlobalItemIds::Key)->gameObject(),
                               floor.center + Vector2(9, 3), {}, 0);
         RunFrames(2);
         return static_cast<float>(FindAll<DuzEvudirPickup>().size());
     },
     1, 2},
    {Word::加速翻滚, "the fight's speed after ten rolls",
     [](Floor& floor) {
         floor.Meet({9, 3});
         RunFrames(5);
         // The event of a roll is raised ten times without any rolling. The foe is there first,
         // because the word speeds up a fight.
         for (int i = 0; i < 10; ++i) floor.hero->OnPreBrindlecrest(floor.hero);
         RunFrames();
         return Time::TimeScale();
     },
     1, 1.25f},
    {Word::子弹史莱姆, "shots that miss become foes",
     [](Floor& floor) -> float {
         floor.Meet({9, 3});
         RunFrames(30);
         // The shot goes past the foe, which stands to the side. The foe counts as one enemy, so
         // more than one means that something came from the shot.
         floor.Shoot({0, 9});
         RunFrames(180);
         return floor.hero->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size() > 1;
     },
     0, 1},
    {Word::诅咒花盆, "there are cursed pots", [](Floor&) -> float { return FindObject("CursePot(Clone)") != nullptr; },
     0, 1},
    {Word::天黑闭眼, "it is dark",
     [](Floor&) -> float { return static_cast<bool>(Pixelator::Instance()->AdditionalCoreStackRenderPass); }, 0, 1},
    {Word::哭泣天使, "whoever is behind him gathers strength",
     [](Floor& floor) -> float {
         const AIActor *ahead = floor.Meet({6, 0}), *behind = floor.Meet({-6, 0});
         // He aims to the right, so one foe stands before him and the other behind. The answer is
         // 1 only if the one behind changed and the one ahead did not.
         floor.hero->forceAimPoint = floor.center + Vector2(9, 0);
         RunFrames(30);
         return behind->IsBlackPhantom() && !ahead->IsBlackPhantom();
     },
     0, 1},
    {Word::敌人爆炸, "the dying hurt who stands by",
     [](Floor& floor) {
         AIActor* enemy = floor.Meet({1, 0.5f});
         RunFrames(5);
         // Neither protection left from before nor missing health may blur the result, so both are
         // put right just before the foe dies beside him.
         floor.Health().EndAllInvulnerability();
         floor.Health().FullHeal();
         floor.Kill(enemy);
         return floor.LossIn(30);
     },
     0, 0.5f},
    {Word::最终子弹, "the dying fire",
     [](Floor& floor) -> float {
         // This one stays alive far away, so the room still has a foe when the other dies. Many
         // scenes below meet somebody at the same place.
         floor.Meet({20, 5});
         AIActor* enemy = floor.Meet({-4, 0});
         RunFrames(5);
         floor.Kill(enemy);
         RunFrames(5);
         return static_cast<float>(StaticReferenceManager::AllProjectiles().size());
     },
     0, 12},
    {Word::幽灵子弹, "somebody comes back as a ghost",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         const auto count = [&] {
             return floor.hero->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size();
         };
         // A ghost may fail to come at a death, so up to twenty foes are killed one after the
         // other. The one far away counts as 1, so 2 means that somebody has come back.
         for (int i = 0; i < 20 && count() < 2; ++i) {
             AIActor* enemy = floor.Meet({9, 3});
             RunFrames(5);
             floor.Kill(enemy);
             RunFrames(60);
         }
         return count() > 1;
     },
     0, 1},
    {Word::蛇女注视, "whoever looks into the eyes becomes stone",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         // The eyes appear at some time within these thirty seconds. His aim follows them in each
         // frame in which they exist, until he turns to stone.
         for (int i = 0; i < 1800 && floor.hero->CurrentStoneGunTimer <= 0; ++i, RunFrames())
             if (const GameObject* eyes = FindObject("Gaze(Clone)"))
                 floor.hero->unadjustedAimPoint = eyes->transform()->Position();
         return floor.hero->CurrentStoneGunTimer > 0;
     },
     0, 1},
    {Word::锁定导弹, "whoever stands still is hit from above",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         // Only whether he was hurt is asked, because in twelve seconds he may be hit more than
         // once.
         return floor.LossIn(720) > 0;
     },
     0, 1},
    {Word::孤注一掷, "a reload brings another gun",
     [](Floor& floor) -> float {
         const Gun* gun = floor.Arm();  // found on the floor
         floor.Meet({20, 5});
         RunFrames(90);
         floor.hero->DoReloadAction();
         return floor.hero->CurrentGun() != gun;
     },
     0, 1},
    {Word::锤子时间, "a hammer strikes whoever stands still",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         return floor.LossIn(900) > 0;
     },
     0, 1},
    {Word::坚持5秒, "a second hit kills",
     [](Floor& floor) -> float {
         floor.Health().ApplyDamage(0.5f, {}, "test");
         RunFrames(120);
         // Two seconds after the hit the mark is still on him. That the next hit does kill is
         // tested further below.
         return floor.Health().NextShotKills;
     },
     0, 1},
    {Word::红叉标记, "one of two can't be hurt yet", [](Floor& floor) { return floor.UnhurtOfTwo(); }, 0, 1},
    {Word::皇冠标记, "one of two can't be hurt yet", [](Floor& floor) { return floor.UnhurtOfTwo(); }, 0, 1},
    {Word::死亡毒液, "he leaves poison where he walked",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         InputFeed::Key(KeyCode::A, true);
         RunFrames(60);
         InputFeed::Key(KeyCode::A, false);
         // The key moves him to the left, so the poison is looked for around a point two units to
         // that side of where he began.
         return DeadlyDeadlyGoopManager::CountGoopsInRadius(floor.center - Vector2(2, 0), 2) > 0;
     },
     0, 1},
    {Word::栽种花盆, "broken pots fire",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         RunFrames(200);
         // The pot from the template. It has to give exactly one shot, as nobody else fires here.
         FindObject("Pot")->GetComponent<MinorBreakable>()->Break();
         return static_cast<float>(StaticReferenceManager::AllProjectiles().size());
     },
     0, 1},
    {Word::喷火陷阱, "there are grates",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         RunFrames(30);
         return !FindAll<BasicTrapController>().empty();
     },
     0, 1},
    {Word::电链子弹, "lightning joins the sparks",
     [](Floor& floor) -> float {
         floor.hero->CurrentRoom()->area->IsProceduralRoom = false;
         floor.Meet({20, 5});
         bool hasLightning = false;
         // Shots are short-lived, so every frame is searched and one find is enough.
         for (int i = 0; i < 600; ++i, RunFrames())
             for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
                 hasLightning |= shot->GetComponent<ChainLightningModifier>() != nullptr;
         return hasLightning;
     },
     0, 1},
    {Word::无中生火, "the floor burns under an empty gun",
     [](Floor& floor) -> float {
         Gun* gun = floor.Arm();
         gun->SetClipShotsRemaining(0);
         floor.hero->DoReloadAction();
         RunFrames(40);
         // He hasn't moved, so the center is still the floor under him.
         return DeadlyDeadlyGoopManager::CountGoopsInRadius(floor.center, 2) > 0;
     },
     0, 1},
    {Word::子弹叛变, "a shot comes back from the wall",
     [](Floor& floor) {
         floor.Meet({20, 5});
         floor.hero->WarpToPoint(floor.center + Vector2(0, 5));
         RunFrames(30);
         // He was put elsewhere, and Shoot aims from the center, so here it has to be measured
         // again. The shot then goes straight up, and what comes back costs him 0.5 within two
         // seconds.
         floor.center = floor.hero->CenterPosition();
         floor.Shoot({0, 9});
         return floor.LossIn(120);
     },
     0, 0.5f},
    {Word::补给圈, "there are places where he can't fire",
     [](Floor& floor) -> float {
         floor.Meet({20, 5});
         bool isLocked = false;
         // Four places across the room are tried, each counted from where he arrived. One of them
         // in which his gun is locked is enough.
         for (float x : {-8.0f, 0.0f, 15.0f, 30.0f}) {
             floor.hero->WarpToPoint(floor.center + Vector2(x, 5));
             RunFrames(10);
             isLocked |= floor.hero->IsGunLocked.Value();
         }
         return isLocked;
     },
     0, 1}};

// GoogleTest wants names of plain letters, digits and underscores that differ from each other. The
// words aren't written in such letters, so their numbers are used: a word with the value 7 gives
// With7 and Without7. A word listed twice would give the same name twice.
std::string NameOf(const testing::TestParamInfo<std::tuple<Rule, bool>>& info) {
    return (std::get<1>(info.param) ? "With" : "Without") +
           std::to_string(static_cast<int>(std::get<0>(info.param).word));
}
// Combines every rule with false and true, so each one is also measured without its word. That
// shows that the scene itself doesn't cause the effect.
INSTANTIATE_TEST_SUITE_P(Of, WeekWordsTest, testing::Combine(testing::ValuesIn(kRules), testing::Bool()), NameOf);
}  // namespace

TEST_P(WeekWordsTest, DoWhatTheySay) {
    const auto& [rule, isHeld] = GetParam();
    Enter(isHeld ? std::vector{rule.word} : std::vector<Word>());
    // The tolerance is for values such as 1.4 that a float can't hold exactly; the yes and no
    // answers are far enough apart for it.
    EXPECT_NEAR(rule.measure(*this), isHeld ? rule.with : rule.without, 0.01f);
}

// With the second word a hit marks him, and the next one kills. The price of a blank is 0.5 of
// health, but must not count as a hit: after two blanks he has lost 1 and lives. The wait of 120
// frames is short enough for such a mark to last.
TEST_F(WeekFloorTest, APriceIsNoHit) {
    Enter({Word::献血空响, Word::坚持5秒});
    for (int blanks = 1; blanks <= 2; ++blanks) {
        hero->SetBlanks(1);
        hero->DoConsumableBlank();
        EXPECT_EQ(Health().GetCurrentHealth(), Health().GetMaxHealth() - 0.5f * static_cast<float>(blanks));
        RunFrames(120);
    }
}

// Both words have a say in what a hit does. The first hit only marks him, and the second, two
// seconds later, has to kill although it takes just 0.5.
TEST_F(WeekFloorTest, TheSecondHitKillsHoweverBrittleOneIs) {
    Enter({Word::脆弱复活, Word::坚持5秒});
    Health().ApplyDamage(0.5f, {}, "test");
    RunFrames(120);
    Health().ApplyDamage(0.5f, {}, "test");
    EXPECT_TRUE(Health().IsDead());
}

TEST_F(WeekFloorTest, TheCannonBreaksForTenSeconds) {
    for (const char* floor : {"first", "next"}) {
        SCOPED_TRACE(floor);
        Enter({Word::玻璃大炮});
        // Enter replaces the hero, so the lambda reads the member at each call instead of keeping
        // a pointer from before.
        const auto fires = [this] {
            const GunAttackResult result = hero->CurrentGun()->Attack();
            hero->CurrentGun()->CeaseAttack();
            return result == GunAttackResult::Success;
        };
        EXPECT_TRUE(fires());
        Health().ApplyDamage(0.5f, {}, "test");
        // Five seconds after the hit the cannon is still broken. The 360 frames that follow make
        // eleven seconds in all, so it must fire again.
        RunFrames(300);
        EXPECT_FALSE(fires());
        RunFrames(360);
        EXPECT_TRUE(fires());
    }

    // The cannon breaks once more and then goes into the bag, as the rifle takes its place. It has
    // to mend there as well, and the rifle in his hand must neither lose nor gain rounds by it.
    Health().ApplyDamage(0.5f, {}, "test");
    const Gun *cannon = hero->CurrentGun(), *rifle = Arm();
    const int rounds = rifle->ammo;
    RunFrames(660);
    EXPECT_GT(cannon->ammo, 0) << "in the bag, too";
    EXPECT_FALSE(cannon->GetComponent<OnGunDamagedModifier>()->Broken());
    EXPECT_EQ(rifle->ammo, rounds);
}

TEST_F(WeekFloorTest, APartnersCopyHasRoundsForAnEndlessClip) {
    Enter({Word::无需换弹});
    Gun* gun = Arm();
    RunFrames(30);
    // The gun is described while it is full; its ammo is changed afterwards. With 0 rounds as well
    // as with 5, a burst of remote fire has to leave some in the gun.
    const ToldGun told = ToldGun::Of(*gun);
    for (const int rounds : {0, 5}) {
        gun->ammo = rounds;
        told.CopyOf(*hero);
        hero->RemotePlayerStartFire();
        hero->RemotePlayerStopFire(true);
        EXPECT_GT(gun->ammo, 0) << rounds;
    }
}

TEST_F(WeekFloorTest, AnEndlessClipTakesWhatIsFound) {
    Enter({Word::无需换弹});
    Gun* gun = Arm();
    gun->ammo = 3;
    // With this word the clip is all the ammo there is, so 3 rounds are 3 in the clip. The 100
    // that he finds must go straight into it, which makes 103 without a reload.
    ASSERT_EQ(gun->ClipShotsRemaining(), 3);
    gun->GainAmmo(100);
    EXPECT_EQ(gun->ClipShotsRemaining(), 103);
}
