/*
 * Holds conversations between the player and a talker built from a small template, and checks what
 * is said, how talks break off and that the input which advances them does nothing else. Tests
 * start with Interact, go on with keys or clicks fed to the input, and read the open box through
 * Said. The fixture sets the language to English, because the spoken lines are compared as text.
 */
#include "text/TalkDoer.h"
#include "text/TalkDoerLite.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/input/Input.h"
#include "items/passive/RationItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "text/spkTextMesh.h"
#include "ui/GameUIRoot.h"

namespace {
class TalkDoerTest : public testing::Test {
protected:
    // The level comes first, since the player exists only after it has run and the talker is
    // placed one unit to the right of him.
    TalkDoerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        StringTableManager::SetCurrentLanguage(StringTableManagerTombrelSupportedLanguages::ENGLISH);
        // "hello" has two lines and leads to "more" because nobody has to answer; "again" is for
        // later meetings. The child Mouth is the place where Said looks for the box.
        talker = GameObject::Instantiate(LoadTemplate(R"(
components:
  - spkSprite: {collection: Props/Folk, spriteName: snail_idle_001}
  - TalkDoer:
      speakPoint: ./Mouth
      FirstMeetingSessionModule: hello
      RepeatMeetingSessionModule: again
      modules:
        - {moduleID: hello, stringKeys: ["#RELOAD_FULL", "#THIEF_NAME"], noResponseFollowupModule: more}
        - {moduleID: more, stringKeys: ["#MOLE_POOR"]}
        - {moduleID: again, stringKeys: ["#MOLE_REFUSED"]}
children: [{name: Mouth, position: [0, 1]}]
)"),
                                         player->transform()->Position() + Vector3(1, 0, 0))
                     ->GetComponent<TalkDoer>();
        RunFrames(2);
    }
    // Lets 20 frames pass before it reads, so calling it moves the game on even though it is
    // const. An empty result also stands for no box at all.
    std::string Said() const {
        RunFrames(20);
        auto* box = talker->speakPoint->gameObject()->GetComponentInChildren<TextBoxManager>();
        return box ? box->textMesh->text() : "";
    }
    // The key is let go again and 20 frames pass, so the next call counts as a new press.
    static void GoOn() {
        InputFeed::Key(KeyCode::Return, true);
        RunFrames(3);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(20);
    }

    Ref<PlayerController> player;
    Ref<TalkDoer> talker;
};
}  // namespace

TEST_F(TalkDoerTest, TheKnightWithTheLessonsHearsWhoeverStandsBesideHim) {
    // The talker of the fixture stands close by and could answer the key instead of the knight.
    talker->gameObject()->Destroy();
    auto* knight = GameObject::Instantiate(OrvikResources::Load("Props/WardenHall"),
                                           player->transform()->Position() - Vector3(0, 1.8f, 0))
                       ->GetComponent<TalkDoerLite>();
    // He is created by hand, so the room has to be told of him before the player can find him.
    player->CurrentRoom()->RegisterInteractable(knight);
    RunFrames(10);
    // Uses the real key and not Interact, because the question is whether the player picks him
    // from where he stands.
    InputFeed::Key(KeyCode::E, true);
    RunFrames(3);
    InputFeed::Key(KeyCode::E, false);
    EXPECT_TRUE(knight->IsTalking());
}

// Three lines take three presses: two from "hello", one from "more", and the last press closes the
// talk. The second meeting starts with "again" and not with "hello".
TEST_F(TalkDoerTest, SaysLineAfterLineAndSomethingElseNextTime) {
    talker->Interact(player);
    EXPECT_EQ(Said(), "Full!");
    GoOn();
    EXPECT_EQ(Said(), "thief");
    GoOn();
    EXPECT_NE(Said().find("purse"), std::string::npos);
    GoOn();
    EXPECT_FALSE(talker->IsTalking());
    talker->Interact(player);
    EXPECT_NE(Said().find("wonder"), std::string::npos);
}

TEST_F(TalkDoerTest, StopsWhenThePlayerWalksAway) {
    talker->Interact(player);
    EXPECT_EQ(Said(), "Full!");
    // Six units are far enough to end the talk without any key, and the box has to go too.
    player->WarpToPoint(Vector2(player->transform()->Position()) + Vector2(0, -6));
    RunFrames(20);
    EXPECT_FALSE(talker->IsTalking());
    EXPECT_EQ(Said(), "");
}

TEST_F(TalkDoerTest, TakesItsQuestionBackWhenThePlayerIsTakenAway) {
    // The talker is switched off in the second round, as he stays off and couldn't be asked again
    // after it.
    for (const bool sleeps : {false, true}) {
        auto question = New<TalkModule>();
        question->stringKeys = {"#RELOAD_FULL"};
        // Two responses make the bar appear, which is what has to be taken back.
        question->responses = {{"#MOLE_POOR"}, {"#MOLE_REFUSED"}};
        talker->defaultModule = question;
        talker->Interact(player);
        RunFrames(60);
        ASSERT_TRUE(GameUIRoot::Instance()->DisplayingConversationBar());
        const Vector2 place = player->transform()->Position();
        if (sleeps)
            talker->gameObject()->SetActive(false);
        else
            player->WarpToPoint(place + Vector2(0, -6));
        RunFrames(20);
        EXPECT_FALSE(GameUIRoot::Instance()->DisplayingConversationBar());
        // The player must get his controls back, or he would be stuck with a question that is
        // gone.
        EXPECT_TRUE(player->AcceptingAnyInput());
        // Brings him back for the next round, which starts beside the talker again.
        player->WarpToPoint(place);
    }
}

TEST_F(TalkDoerTest, WhoGoesOnWithAClickOrAKeyDoesNothingElseByIt) {
    const Gun& gun = *player->CurrentGun();
    const auto click = [] {
        InputFeed::MouseButton(0, true);
        RunFrames(2);
        InputFeed::MouseButton(0, false);
        RunFrames(20);
    };
    InputFeed::MoveMouse({900, 400});
    const int shots = gun.ClipShotsRemaining();
    talker->Interact(player);
    RunFrames(20);
    // Stops after 20 clicks, so a talk that never ends fails the check below instead of hanging
    // the test.
    for (int clicks = 0; clicks < 20 && talker->IsTalking(); ++clicks) click();
    EXPECT_FALSE(talker->IsTalking());
    EXPECT_EQ(gun.ClipShotsRemaining(), shots);
    // The same click fires once the talk is over. Without this, a gun that can't shoot at all
    // would pass the check before it.
    click();
    EXPECT_EQ(gun.ClipShotsRemaining(), shots - 1);

    // Static because the handler is a template argument and so can't capture anything; it is set
    // to 0 by hand for when the test runs more than once in a process.
    static int s_uses;
    s_uses = 0;
    player->GetEquippedWith(GameObject::Create("Item")->AddComponent<RationItem>(), true);
    player->OnUsedPlayerItem.Add<+[](PlayerController*, PlayerItem*) { ++s_uses; }>();
    player->healthHaver()->ApplyDamage(1, {}, "a hit");  // else it is of no use
    RunFrames(60);
    const auto press = [] {
        InputFeed::Key(KeyCode::Space, true);
        RunFrames(2);
        InputFeed::Key(KeyCode::Space, false);
        RunFrames(20);
    };
    talker->Interact(player);
    RunFrames(20);
    for (int presses = 0; presses < 20 && talker->IsTalking(); ++presses) press();
    // Both sides have to be done: a player who still counted as talking would also not use his
    // item, and the next press would fail.
    EXPECT_FALSE(talker->IsTalking() || player->IsTalking);
    EXPECT_EQ(s_uses, 0);
    press();
    EXPECT_EQ(s_uses, 1);
}
