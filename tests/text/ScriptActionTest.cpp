#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "core/Vector3Extensions.h"
#include "engine/content/Pack.h"
#include "engine/content/Yaml.h"
#include "engine/core/Value.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "items/PassiveItem.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/TalkDoerLite.h"

namespace {
// A character beside the hero, who does what its machine says when he is told to.
class ScriptActionTest : public testing::Test {
protected:
    ScriptActionTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }

    // The states may lead on to those named Yes, No, Less, Same and More.
    void Make(const std::string& states, const std::string& variables = "") {
        GameObject* object = GameObject::Create("Somebody");
        object->SetActive(false);
        object->transform()->SetPosition(player->transform()->Position() + Vector3(2, 0, 0));
        npc = object->AddComponent<TalkDoerLite>();
        npc->speakPoint = GameObject::Create("Mouth", object->transform())->transform();
        fsm = object->AddComponent<ScriptrailFsm>();
        FieldReader reader("test");
        fsm->GetClass().ReadFields(fsm,
                                   ParseYaml("variables: [" + variables + R"(]
globalTransitions:
  - {event: go, state: Go}
  - {event: yes, state: Yes}
  - {event: modeDone, state: Yes}
  - {event: no, state: No}
  - {event: less, state: Less}
  - {event: same, state: Same}
  - {event: more, state: More}
states:
  - {name: Idle}
  - {name: Yes}
  - {name: No}
  - {name: Less}
  - {name: Same}
  - {name: More}
)" + states,
                                             "test"),
                                   reader);
        object->SetActive(true);
        RunFrames(2);
        npc->SetTalkingPlayer(player);
    }
    // Where it ends up.
    std::string Go() {
        fsm->SendEvent("go");
        return StateNow();
    }
    std::string StateNow() const { return fsm->ActiveState()->name; }
    std::string Do(const std::string& actions, const std::string& variables = "") {
        Make("  - {name: Go, actions: [" + actions + "]}", variables);
        return Go();
    }

    Ref<PlayerController> player;
    Ref<TalkDoerLite> npc;
    Ref<ScriptrailFsm> fsm;
};
}  // namespace

TEST_F(ScriptActionTest, TradesWithTheTalkingPlayer) {
    player->carriedConsumables.SetCurrency(50);
    Make(R"(  - {name: Go, actions: [{type: TakeConsumable, amount: 30, success: yes, failure: no}]})");
    EXPECT_EQ(Go(), "Yes");
    EXPECT_EQ(player->carriedConsumables.Currency(), 20);
    EXPECT_EQ(Go(), "No");
    EXPECT_EQ(player->carriedConsumables.Currency(), 20);

    // Of several fitting events the first one counts.
    EXPECT_EQ(Do("{type: TestConsumable, value: 20, greaterThan: more, equal: same, lessThanOrEqual: less}"), "Same");
    EXPECT_EQ(Do("{type: TestConsumable, value: 21, greaterThanOrEqual: more, lessThan: less}"), "Less");

    player->healthHaver()->SetArmor(3);
    player->healthHaver()->SetHealthMaximum(0);
    EXPECT_EQ(Do("{type: TestPlayerHealth, UsePercentage: true, value: 1, lessThan: less, greaterThanOrEqual: more}"),
              "More")
        << "of those who have no hearts";
}

TEST_F(ScriptActionTest, FollowsTheFirstFlagTestThatHolds) {
    GameStatsManager::Instance()->SetFlag(TombrelFlags::SHERPA_READY_FOR_UNLOCKS, true);
    const std::string mode = "{type: StringVariable, name: currentMode, value: modeDone}";
    EXPECT_EQ(Do("{type: TestSaveFlag, successType: SendEvent, flagValues: [SHERPA_UNLOCK1_COMPLETE], values: [true], "
                 "Event: no},"
                 "{type: TestSaveFlag, flagValues: [SHERPA_READY_FOR_UNLOCKS], values: [true], mode: modeDone},"
                 "{type: TestSaveFlag, successType: SendEvent, flagValues: [SHERPA_READY_FOR_UNLOCKS], values: [true], "
                 "Event: more},"
                 "{type: ModeSwitchboard}",
                 mode),
              "Yes");
}

TEST_F(ScriptActionTest, WaitsAndRestsAfterTheFrameOfEntry) {
    Make(R"(  - {name: Go, transitions: [{event: FINISHED, state: Yes}], actions: [{type: Delay, time: 0.5}]})");
    Go();
    RunFrames(20);
    EXPECT_EQ(StateNow(), "Go");
    RunFrames(15);
    EXPECT_EQ(StateNow(), "Yes");
}

TEST_F(ScriptActionTest, AsksForEachThingThatThePlayerHas) {
    const int wanted = 1162;
    PickupObject* ring = PickupObjectDatabase::GetById(wanted);
    for (int i = 0; i < 2; ++i) LootEngine::GivePrefabToPlayer(ring->gameObject(), player);
    Make(R"(  - name: Go
    transitions: [{event: FINISHED, state: Take}]
    actions:
      - type: BlacksmithDetectItem
        desires:
          - {type: CURRENCY, amount: 1000, flagToSet: SHERPA_UNLOCK1_ELEMENT1}
          - {type: SPECIFIC_ITEM, specificItemId: 1162, flagToSet: SHERPA_UNLOCK1_ELEMENT2}
        NextDesireEvent: no
        OutOfDesiresEvent: less
  - {name: Take, actions: [{type: TakeBlacksmithPickup}]})");
    EXPECT_EQ(Go(), "No");  // can't pay
    EXPECT_EQ(Go(), "Take");
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::SHERPA_UNLOCK1_ELEMENT2));
    EXPECT_TRUE(player->HasPassiveItem(wanted));
    EXPECT_EQ(Go(), "No");  // has got one
    EXPECT_EQ(Go(), "Less");

    EXPECT_EQ(Do("{type: TakePickup, pickupId: 1162, failure: no}"), "Go");
    EXPECT_EQ(Do("{type: TakePickup, pickupId: 1162, failure: no}"), "No");
}

TEST_F(ScriptActionTest, SingsUntilTheTimeIsOver) {
    const float before = player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed);
    Do("{type: StartBardSong, HasDuration: true, Duration: 1, songsToChooseFrom: [SPEED_BOOST], songDialogues: [la], "
       "targetDialogueVariable: {variable: song}}",
       "{type: StringVariable, name: song}");
    EXPECT_FLOAT_EQ(player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed), before + 1);
    EXPECT_EQ(*fsm->FindVariable<std::string>("song"), "la");
    RunFrames(70);
    EXPECT_FLOAT_EQ(player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed), before);
}

TEST_F(ScriptActionTest, VanishesAndComesBackElsewhere) {
    Ref<GameObject> mole = GameObject::Instantiate(LoadTemplate(R"(
from: Props/Mole
components:
  - TalkDoerLite: {teleportOutSettings: {anim: dig}, teleportInSettings: {anim: dig, timing: Delays, animDelay: 0.2}}
  - ScriptrailFsm:
      startState: Go
      states:
        - name: Go
          transitions: [{event: FINISHED, state: Idle}]
          actions: [{type: Teleport, mode: Both, goneTime: 0.5, positionDelta: [3, 1]}]
        - {name: Idle}
)"),
                                                   player->transform()->Position() + Vector3(2, 0, 0));
    const Vector3 start = mole->transform()->Position();
    auto* body = mole->GetComponent<SpeculativeRigidbody>();
    RunFrames(45);
    EXPECT_FALSE(body->IsEnabled());
    EXPECT_EQ(XY(mole->transform()->Position()), XY(start));
    RunFrames(90);
    EXPECT_TRUE(body->IsEnabled());
    EXPECT_EQ(XY(mole->transform()->Position()), XY(start) + Vector2(3, 1));
    EXPECT_EQ(mole->GetComponent<ScriptrailFsm>()->ActiveState()->name, "Idle");
}
