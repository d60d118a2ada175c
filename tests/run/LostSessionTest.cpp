/*
 * Lets two players begin a run over a relay on this machine, silences the relay and checks what
 * remains for each. Connect brings them into one room, HostsRelay serves it, and LoseLineAndPlayOn
 * cuts it and chooses to play on alone. The host has an older saved run, which must not be
 * overwritten; the guest has none, so the shared run becomes his. Both roles go through the same
 * test body and part ways by isHost.
 */
#include "run/LostSession.h"

#include "../net/SharedRunFixture.h"
#include "app/UIComponent.h"
#include "core/GameWindows.h"
#include "core/UIWindowId.h"
#include "engine/net/RelayServer.h"
#include "engine/session/RelayTransport.h"
#include "engine/widgets/Button.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "run/FloorArrival.h"
#include "run/HostsChoices.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/RunFloor.h"
#include "run/SaveManager.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

namespace {

// In the host's program, until it falls silent.
class HostsRelay : public Component {
public:
    // When false, the relay keeps its port but no longer does its work, so the players notice
    // silence and not an orderly goodbye.
    static inline bool s_answers = true;
    void EachFrame() override {
        // Unscaled time, so that a paused game doesn't stop the relay's clock.
        if (s_answers) m_relay.Update(Time::UnscaledDeltaTime());
    }

private:
    RelayServer m_relay{SessionFixture::kPort};
};

}  // namespace

CLASS(HostsRelay, Component);

namespace {

// Two who have met in its room.
struct LostSessionTest : SharedRunFixture {
    static RelayTransport& Line() {
        const auto* picker = NetworkManager::Singleton()->GetComponent<TransportPicker>();
        return *As<RelayTransport>(picker->VantorRelayTransport());
    }
    // The host opens the room and starts hosting only when the relay has answered. The guest has
    // to find that room first, and may well look before it exists.
    void Connect(bool isHost) const override {
        RelayService* service = RelayService::Instnace();
        service->Init();
        const std::string name = isHost ? "Anna" : "Bert";
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK(name, name, "");
        Line().Address = Format("127.0.0.1:{0}", kPort);
        if (isHost) {
            // The relay must outlast the changes of floor; ending with the first scene, it would
            // cut the line too early.
            GameObject::Create("Relay")->AddComponent<HostsRelay>()->gameObject()->KeepAcrossScenes();
            Line().CreateRoom({.Namespace = "test", .MaxPlayers = 2}, [service](const RoomAnswer& answer) {
                service->SetRoomData(answer);
                GameNetPortal::Instance()->StartVantorRelayHost();
            });
            return;
        }
        NetworkManager::Singleton()->Transport = &Line();
        static std::vector<RelayRoom> s_rooms;  // also for an answer that comes late
        // Each round asks again and then looks at what has come in so far. An empty list, as when
        // the room isn't open yet, only means another round, and a success guarantees that
        // s_rooms[0] exists.
        ASSERT_TRUE(Wait([] {
            Line().QueryRooms({.Namespace = "test", .Count = 1}, [](const auto& found) { s_rooms = found; });
            return !s_rooms.empty();
        }));
        service->SetRoomData({.Room = s_rooms[0]}, "");
        service->StartClient();
    }
    static void LoseLineAndPlayOn() {
        HostsRelay::s_answers = false;
        // Waits for both signs of the loss, the question on the screen and the partner's going, as
        // they needn't come in the same frame.
        ASSERT_TRUE(Wait([] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::ConnectConfirm) && !Partner(); }));
        EXPECT_FALSE(LostSession::LeavesRunToPlayer()) << "he may want to leave";
        const Transform* question = GameEntry::UI()->GetUIWindow(UIWindowId::ConnectConfirm)->transform();
        // Only this click makes it his decision to play on; until then the run isn't left to him.
        question->Find("Panel/Buttons/Confirm")->gameObject()->GetComponent<Button>()->Click();
    }
    // Goes as far as the question behind the quit button, takes its text and answers no, so the
    // run is unchanged and unpaused afterwards. The text is copied before the answer, since the
    // label may change with it.
    static std::string WhatQuittingMeans() {
        Game().Pause();
        RunFrames(2);
        MenuPages::PauseMenu()->QuitGameButton->DoClick();
        RunFrames(2);
        qvPanel* question = GameUIRoot::Instance()->AreYouSurePanel;
        const std::string text = question->Find<qvLabel>("SecondaryLabel")->Text();
        question->Find<qvButton>("NoButton")->DoClick();
        RunFrames(2);
        Game().Unpause();
        return text;
    }
    // Empty when nothing is saved, which the checks use as a plain yes or no.
    static Ref<MidGameSaveData> Kept() {
        Ref<MidGameSaveData> run;
        SaveManager::Load(SaveManager::MidGameSave, run);
        return run;
    }
};

}  // namespace

TEST_F(LostSessionTest, TheRunIsHisWhoPlaysOnUnlessAnotherOneIsKept) {
    PlayTogether([](bool isHost) {
        constexpr int kOlder = 7, kCoins = 30;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        ASSERT_TRUE(Wait(Partner));
        Meet();
        // The host alone turns the mode on and tells the rules before they go down. That
        // HasTurboMode holds below for the guest too shows that he was told.
        if (isHost) {
            GameStatsManager::Instance()->isTurboMode = true;
            SetExoticPlayerFlag::TellRules();
        }
        GoDown(isHost, "tt_castle");
        if (isHost) {
            const auto older = New<MidGameSaveData>();
            // The seed 7 marks this save, so that it can be recognized later among others.
            older->randomSeed = kOlder;
            older->playerOneData = New<MidGamePlayerData>(Own());
            ASSERT_TRUE(SaveManager::Save(*older, SaveManager::MidGameSave, 0));
        }
        ASSERT_TRUE(HostsChoices::HasTurboMode());
        Own()->carriedConsumables.SetCurrency(kCoins);
        LoseLineAndPlayOn();
        // The same question promises different things: the host is told that his run ends, the
        // guest that it is kept.
        EXPECT_EQ(WhatQuittingMeans(), GameWindows::TextOf(isHost ? "#AYS_RUNENDS" : "#AYS_RUNISKEPTBELOW"));
        if (isHost) {
            EXPECT_FALSE(LostSession::GoOnAlone());
            // Ending the present run must not take the older save with it, so seed 7 is still
            // found. Only when that save is deleted outright is the place free, and the run is
            // left to the host after all.
            Game().DeleteMidGameData();  // as when he falls
            ASSERT_TRUE(Kept());
            EXPECT_EQ(Kept()->randomSeed, kOlder);
            SaveManager::DeleteCurrentSlotMidGameSave();
            EXPECT_TRUE(LostSession::LeavesRunToPlayer());
            Game().LoadCustomLevel("tt_forge");
            ASSERT_TRUE(Wait([] { return RunFloor::Current().Has(FloorTrait::Won) && !Game().IsLoadingLevel(); }));
            EXPECT_FALSE(LostSession::LeavesRunToPlayer()) << "no floor follows on which it could be kept";
            return;
        }
        // Going down is what ends the session for the guest. The floor is there only later, and
        // his hero with it, hence the two waits in this order before anything is read.
        Game().DelayedLoadNextLevel(0);
        ASSERT_TRUE(Wait([] { return !GameNetPortal::IsMultiplayerMode(); }));
        ASSERT_TRUE(Wait([] { return Game().Dungeon() && !Game().IsFoyer() && !Game().IsLoadingLevel() && Own(); }));
        RunFrames(2);
        // Hero, coins and depth must all come through: he chose PlayerMarine, whose identity is
        // Soldier, and had 30 coins.
        EXPECT_EQ(RunFloor::Current().Depth(), 2);
        EXPECT_EQ(Own()->characterIdentity, PlayableCharacters::Soldier);
        EXPECT_EQ(Own()->carriedConsumables.Currency(), kCoins);
        EXPECT_FALSE(Partner() || FloorArrival::IsOfSession());
        EXPECT_TRUE(HostsChoices::HasTurboMode()) << "as it was begun, though his own account doesn't offer it";
        ASSERT_TRUE(Kept());
        // The save now holds a floor and no second player, though the run was begun by two.
        EXPECT_TRUE(Kept()->floor && !Kept()->playerTwoData) << "from now on it is saved like any other";
        Game().DeleteMidGameData();
        EXPECT_FALSE(Kept());
    });
}
