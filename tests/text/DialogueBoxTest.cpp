#include "engine/content/Yaml.h"
#include "text/actions/DialogueBox.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "engine/core/Value.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/input/Input.h"
#include "engine/scene/GameObject.h"
#include "items/passive/RationItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/EndConversation.h"
#include "text/spkTextMesh.h"
#include "ui/GameUIRoot.h"

namespace {
// Says what its machine tells it, beside the hero.
class DialogueBoxTest : public testing::Test {
protected:
    DialogueBoxTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }

    void Make(const std::string& actions, const std::string& next = "Idle") {
        GameObject* object = GameObject::Create("Talker");
        object->SetActive(false);
        object->transform()->SetPosition(player->transform()->Position() + Vector3(2, 0, 0));
        talker = object->AddComponent<TalkDoerLite>();
        talker->speakPoint = GameObject::Create("Mouth", object->transform())->transform();
        auto* fsm = object->AddComponent<ScriptrailFsm>();
        FieldReader reader("test");
        fsm->GetClass().ReadFields(fsm,
                                   ParseYaml(R"(
variables: [{type: StringVariable, name: npcReplacementString, value: Bob}, {type: StringVariable, name: line, value: "%NPCREPLACEMENT!"}]
globalTransitions: [{event: playerInteract, state: Talk}, {event: playerWalkedAway, state: Idle}]
states:
  - {name: Idle}
  - name: Talk
    transitions: [{event: FINISHED, state: )" + next +
                                                 R"(}]
    actions: [)" + actions + "]",
                                             "test"),
                                   reader);
        object->SetActive(true);
        RunFrames(2);
    }
    std::string Said() const {
        auto* box = talker->speakPoint->gameObject()->GetComponentInChildren<TextBoxManager>();
        return box ? box->textMesh->text() : "";
    }

    Ref<PlayerController> player;
    Ref<TalkDoerLite> talker;
};
}  // namespace

TEST_F(DialogueBoxTest, ClosesByItselfInPassing) {
    Make(R"({type: DialogueBox, dialogue: [{variable: line}], SuppressDefaultAnims: true, forceCloseTime: 1})");
    talker->SendScriptrailEvent("playerInteract");
    RunFrames(30);
    EXPECT_EQ(Said(), "Bob!");
    RunFrames(60);
    EXPECT_EQ(Said(), "");
    EXPECT_EQ(talker->scriptrailFsm()->ActiveState()->name, "Idle");
}

TEST_F(DialogueBoxTest, WaitsForThePlayerInAConversation) {
    Make(
        R"({type: BeginConversation}, {type: DialogueBox, dialogue: ["#RELOAD_FULL", "#THIEF_NAME"], SuppressDefaultAnims: true})");
    talker->Interact(player);
    RunFrames(120);
    const std::string first = Said();
    EXPECT_NE(first, "");
    auto press = [] {
        InputFeed::Key(KeyCode::Return, true);
        RunFrames(3);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(60);
    };
    GameManager::Instance()->Pause();
    RunFrames(30);
    press();  // on "Return to game"
    EXPECT_FALSE(GameManager::Instance()->IsPaused());
    EXPECT_EQ(Said(), first);
    press();
    EXPECT_NE(Said(), first);
    EXPECT_EQ(talker->scriptrailFsm()->ActiveState()->name, "Talk");
    press();
    EXPECT_EQ(talker->scriptrailFsm()->ActiveState()->name, "Idle");
}

TEST_F(DialogueBoxTest, TheKeyThatEndsATalkUsesNoItem) {
    Make(
        R"({type: BeginConversation}, {type: DialogueBox, dialogue: ["#RELOAD_FULL"], SuppressDefaultAnims: true}]
  - name: End
    transitions: [{event: FINISHED, state: Idle}]
    actions: [{type: EndConversation})",
        "End");
    player->SetEnabled(false);
    player->SetEnabled(true);  // he looks at his keys after the talker, as a hero does who has come later
    player->SetCurrentInputState(PlayerInputState::AllInput);
    player->healthHaver()->ForceSetCurrentHealth(1);
    Ref<RationItem> ration = GameObject::Create("Ration")->AddComponent<RationItem>();
    player->GetEquippedWith(ration, true);
    const auto press = [] {
        for (const bool isDown : {true, false}) {
            InputFeed::Key(KeyCode::Space, isDown);
            RunFrames(10);
        }
    };
    talker->Interact(player);
    RunFrames(60);
    for (int i = 0; i < 5 && player->IsTalking; ++i) press();
    EXPECT_FALSE(player->IsTalking);
    EXPECT_TRUE(ration);
    press();
    EXPECT_FALSE(ration);
}

TEST_F(DialogueBoxTest, TakesTheQuestionAlongWhenATalkIsBrokenOff) {
    Make(
        R"({type: DialogueBox, dialogue: ["#RELOAD_FULL"], responses: ["#RELOAD_FULL"], events: ["yes"], SuppressDefaultAnims: true})");
    const auto push = [this] { talker->SendScriptrailEvent("playerWalkedAway"); };
    const auto silence = [this] { EndConversation::ForceEndConversation(talker); };
    for (const std::function<void()>& breakOff : {std::function<void()>(push), std::function<void()>(silence)}) {
        talker->Interact(player);
        RunFrames(300);
        ASSERT_TRUE(GameUIRoot::Instance()->DisplayingConversationBar());
        ASSERT_FALSE(player->AcceptingAnyInput());
        breakOff();
        RunFrames(5);
        EXPECT_FALSE(GameUIRoot::Instance()->DisplayingConversationBar());
        EXPECT_TRUE(player->AcceptingAnyInput());
        EXPECT_EQ(talker->scriptrailFsm()->ActiveState()->name, "Idle");
    }
}

TEST_F(DialogueBoxTest, AsksOnceThePartnerHasAnsweredElsewhere) {
    Make(
        R"({type: DialogueBox, dialogue: ["#RELOAD_FULL"], responses: ["#RELOAD_FULL"], events: ["yes"], SuppressDefaultAnims: true})");
    GameUIRoot* hud = GameUIRoot::Instance();
    ASSERT_TRUE(hud->DisplayPlayerConversationOptions(player, {"Partner's answer"}));
    talker->Interact(player);
    RunFrames(300);
    for (const char* state : {"Talk", "Idle"}) {
        ASSERT_TRUE(hud->DisplayingConversationBar());
        hud->SelectConversationResponse();
        RunFrames(5);
        EXPECT_EQ(talker->scriptrailFsm()->ActiveState()->name, state);
    }
    EXPECT_TRUE(player->AcceptingAnyInput());
}

TEST_F(DialogueBoxTest, LetsGoWhoseTalkTurnsToThePartner) {
    Make(R"({type: BeginConversation}, {type: DialogueBox, dialogue: ["#RELOAD_FULL"], SuppressDefaultAnims: true})");
    talker->Interact(player);
    RunFrames(30);
    ASSERT_FALSE(player->AcceptingAnyInput());
    auto* partner =
        GameObject::Instantiate(OrvikResources::Load("PlayerCoopCultist"))->GetComponent<PlayerController>();
    talker->SetTalkingPlayer(partner);  // as when a game is over that he has played
    RunFrames(5);
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_EQ(talker->TalkingPlayer(), partner);
}

TEST_F(DialogueBoxTest, LetsGoWhoIsTakenFarAway) {
    Make(
        R"({type: BeginConversation}, {type: DialogueBox, dialogue: ["#RELOAD_FULL"], SuppressDefaultAnims: true, skipWalkAwayEvent: true})");
    talker->Interact(player);
    RunFrames(30);
    ASSERT_FALSE(player->AcceptingAnyInput());
    talker->gameObject()->SetActive(false);  // as its room does then
    RunFrames(5);
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_FALSE(player->IsTalking);
}
