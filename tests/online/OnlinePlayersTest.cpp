/*
 * Lets players meet over a service that runs as a program of its own: friends, messages, ranking,
 * rooms on the relay, and saves that follow an account. Begin builds the game, points it at the
 * service and logs in; End puts the shared settings back. A second player is a forked process, a
 * bare client of the service or a second transport, and another device is another folder for the
 * files. Answers arrive while frames run, so waiting means running frames with short sleeps
 * between them.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "../TestMain.h"
#include "../service/ServiceProcess.h"
#include "app/GameEntry.h"
#include "app/LoginGameSaves.h"
#include "app/UICommonFlyTextWindow.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "app/UIExtension.h"
#include "core/GameWindows.h"
#include "core/SettingComponent.h"
#include "engine/content/Preferences.h"
#include "engine/content/Resources.h"
#include "engine/content/TwinFile.h"
#include "engine/net/RelayProtocol.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Routines.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/RelayTransport.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "net/BOPlayerDetailData.h"
#include "net/GameCommonService.h"
#include "net/NewLobbyPortal.h"
#include "net/PeerVersion.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "net/RoomRequests.h"
#include "net/TcbMsg.h"
#include "net/TcbUtil.h"
#include "net/TransportPicker.h"
#include "online/AccountWindow.h"
#include "online/CloudCopies.h"
#include "online/EndedRuns.h"
#include "online/FriendRequestInfo.h"
#include "online/FriendService.h"
#include "online/GameSaveService.h"
#include "online/IMService.h"
#include "online/RankService.h"
#include "online/RoomService.h"
#include "online/SDKEntry.h"
#include "online/SDKService.h"
#include "online/UIPlayerInfoShow.h"
#include "online/UIPlayerInfoShowWindowData.h"
#include "player/PlayableCharacters.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PlayerPrefs.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"

namespace {
// The handlers below are given as template arguments and can't capture anything, so what they hear
// goes here.
std::string s_heard;
void NoteDecline(const std::string& name, const std::string& version) { s_heard = name + " " + version; }
void NoteMessage(const SDKImMessage& message) { s_heard = message.Text; }

// Players in programs of their own, and a fresh service.
struct OnlinePlayersTest : testing::Test {
    ServiceProcess service;

    // Asks before it runs a frame, so a condition that is met already costs nothing. After 3000
    // rounds, 15 seconds or more, it returns false without noting a failure, so the caller has to
    // check.
    template <class Condition>
    static bool Wait(Condition isMet) {
        for (int i = 0; i < 3000; ++i) {
            if (isMet()) return true;
            RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return false;
    }
    // Holds the task until its result is read. An error the task carries is thrown from here.
    template <class T>
    static T Await(Task<T> task) {
        EXPECT_TRUE(Wait([&] { return task.IsCompleted(); }));
        return task.Result();
    }
    // For calls that report through a callback. A refusal doesn't count as done, so it ends in a
    // failure once the time is up. The assertion leaves this helper, not the test.
    static void Await(const std::function<void(const RoomService::Callback& done)>& order) {
        bool isDone = false;
        order([&](bool isSuccess) { isDone = isSuccess; });
        ASSERT_TRUE(Wait([&] { return isDone; }));
    }

    // From the login on as the game does it.
    void Begin(const std::string& name) const {
        ServerAddress::wanted = Format("127.0.0.1:{0}", service.Port());
        SystemInfo::isPaced = true;  // may reach the network
        // Drops an SDK left from before; SDKEntry then comes up with an SDKService, which LogIn
        // relies on.
        SDKEntry::SetSDK(nullptr);
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        LogIn(name);
        GameEntry::DataCenter()->PassStartTimeRecord = Time::UnscaledTime() - 300;  // nobody passes a level at once
        IMService::Instnace()->IMLogin();
        SDKEntry::FriendsOnline();
    }
    static void LogIn(const std::string& name) {
        auto* sdk = As<SDKService>(SDKEntry::SDK());
        // An empty text means success. Registering is refused when the name is taken, and then the
        // password is used, so the same call serves a player's first login and later ones.
        std::string refusal = Await(sdk->Register({name, "correct horse", ""}));
        if (!refusal.empty()) refusal = Await(sdk->LoginWithPassword({name, "correct horse", ""}));
        ASSERT_EQ(refusal, "");
        // Goes on with the login just made and brings the player's data, which the game needs
        // before anything is asked in his name.
        SDKEntry::AutoLogin(
            [](const SDKLoginSuccessResponse* player) {
                PlayerService::Instnace()->IsLogined = true;
                PlayerService::Instnace()->UpdateSelfPlayerFromSDK(player->UserData.ObjectId, player->UserData.nickname,
                                                                   "");
            },
            nullptr);
        ASSERT_TRUE(Wait([] { return PlayerService::Instnace()->IsLogined; }));
    }
    // Here it has a port of its own.
    void ReachRelay() const {
        // The transport is part of this object, so it must exist before its address can be
        // changed, and both must happen before a room is asked for.
        GameObject::Instantiate(OrvikResources::Load("Session/Session"));
        FindFirst<RelayTransport>()->Address = Format("127.0.0.1:{0}", service.RelayPort());
    }
    static void End() {
        SDKEntry::SetSDK(nullptr);
        ServerAddress::wanted.clear();
        SystemInfo::isPaced = false;
        PlayerService::Instnace()->IsLogined = false;
        PlayerService::m_SelfDetailData = nullptr;
    }

    // To another device of the same player, and back.
    static void GoTo(const std::string& folder) {
        // Preferences and files still being written belong to the old folder, so they are finished
        // before the switch. Forgetting comes after it, so that the next read finds the new
        // folder's values.
        Preferences::Save();
        TwinFile::Finish();
        Files::SetPersistentFolder(folder);
        Preferences::Forget();
    }
    // As each login does; with an answer to the question that must come.
    static void Settle(Ref<Button> UIConfirmWindow::* answer = nullptr, Task<> (*settle)() = LoginGameSaves::Settle) {
        // Without an answer, a question that comes all the same keeps the task from completing and
        // the check fails. That is how the tests show that nobody was asked.
        Task<> task = settle();
        if (answer) Answer(answer);
        EXPECT_TRUE(Wait([&] { return task.IsCompleted(); }));
    }

    // Presses a button of the question that comes.
    static void Answer(Ref<Button> UIConfirmWindow::* button) {
        UIComponent* ui = GameEntry::UI();
        ASSERT_TRUE(Wait([ui] { return ui->IsUIWindowOpened(UIWindowId::CommonConfirm); }));
        // Lets the window get ready for the click. The frames after the click let it take effect
        // before another call looks for the next question.
        RunFrames(2);
        (As<UIConfirmWindow>(ui->GetUIWindow(UIWindowId::CommonConfirm))->*button)->Click();
        RunFrames(2);
    }
};
}  // namespace

TEST_F(OnlinePlayersTest, TwoMeetAndFindThemselvesInTheRanking) {
    // Forks before Begin, so that the two players share neither a login nor a connection.
    const pid_t child = StartDevice();
    if (child == 0) {
        Begin("Bert");
        Answer(&UIConfirmWindow::m_BtnConfirm);  // Ann wants to be his friend
        Answer(&UIConfirmWindow::m_BtnCancel);   // and invites him
        PlayerService::Instnace()->SetWeekChallengePassMaxLevel(2);
        // Stays until the ranking has an entry, so that he doesn't leave before his level can
        // arrive.
        EXPECT_TRUE(Wait([] { return !Await(RankService::Instnace()->QueryRank(RankService::Single, 10)).empty(); }));
        // Leaves without destructors and without the rest of the test run, which belong to the
        // parent. The parent reads the exit code as this side's result.
        _exit(HasFailure());
    }
    Begin("Ann");
    FriendService* friends = FriendService::Instnace();
    SDKUser bert;
    // Bert starts on his own time, so this asks until he is both registered and online.
    EXPECT_TRUE(Wait([&] {
        const auto found = Await(SDKEntry::FriendsSearchUserByNickName("Bert"));
        if (found && !found->List.empty() && found->List[0].IsOnline) bert = found->List[0].User;
        return !bert.ObjectId.empty();
    }));
    Await(friends->SendAddFriendRequest(bert.ObjectId));
    // Becomes true once Bert has pressed the confirm button in his program.
    EXPECT_TRUE(Wait([&] { return Await(friends->IsMyFriend(bert.ObjectId)); }));
    const std::vector<UIMyFriendCellData> list = Await(friends->FetchMyFriendList());
    ASSERT_EQ(list.size(), 1u);
    EXPECT_EQ(list[0].Name, "Bert");
    EXPECT_TRUE(list[0].IsOnline);

    // Listens before the invitation goes out, so that the refusal can't be missed.
    IMService::Instnace()->OnReceiveDeclineInviteToTeam.Add<&NoteDecline>();
    IMService::Instnace()->SendCustomProtoMessage(bert.ObjectId, IMMessageId::InviteToTeam,
                                                  {PlayerService::SelfPlayerObjectId(), "Ann", "room", "", "2", "22"});
    // The refusal names the version of the one who declines; both run the same program, so it is
    // Ann's own.
    EXPECT_TRUE(Wait([&] { return s_heard == Format("Bert {0}", PeerVersion::Own()); }));

    // Three levels beat Bert's two, which puts her first. The wait is for both entries, as his may
    // come later.
    PlayerService::Instnace()->SetWeekChallengePassMaxLevel(3);
    std::vector<SDKRankingEntry> ranking;
    EXPECT_TRUE(Wait([&] {
        ranking = Await(RankService::Instnace()->QueryRank(RankService::Single, 10));
        return ranking.size() == 2;
    }));
    ASSERT_EQ(ranking.size(), 2u);
    EXPECT_EQ(ranking[0].User.nickname, "Ann");
    EXPECT_EQ(ranking[1].User.nickname, "Bert");
    int status = 0;
    // WNOHANG makes waitpid return at once while the child still runs, so frames go on here and
    // the wait has a limit.
    EXPECT_TRUE(Wait([&] { return waitpid(child, &status, WNOHANG) == child; }));
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0);
    End();
}

TEST_F(OnlinePlayersTest, PlayGoesOnWhenTheServiceEndsAndComesBack) {
    Begin("Ann");
    // A client that talks to the service directly, without a game around it.
    ServiceUser bert(service);
    bert.Register("Bert");
    service.Kill();
    // Friends that can't be fetched make an empty list here, while the ranking below reports the
    // failure as an exception.
    EXPECT_TRUE(Await(FriendService::Instnace()->FetchMyFriendList()).empty());
    Task<std::vector<SDKRankingEntry>> ranking = RankService::Instnace()->QueryRank(RankService::Single, 10);
    EXPECT_TRUE(Wait([&] { return ranking.IsCompleted(); }));
    EXPECT_THROW(ranking.Result(), std::runtime_error);

    // Passed while nobody can take it, so it has to be kept and sent later.
    PlayerService::Instnace()->SetWeekChallengePassMaxLevel(4);

    service.Start();
    IMService::Instnace()->OnCommonMessge.Add<&NoteMessage>();
    // Bert says it again in each round, since a message sent before the game has connected again
    // may not arrive.
    EXPECT_TRUE(Wait([&] {
        bert.CodeOf("SendMessage", MessageRequest{PlayerService::SelfPlayerObjectId(), "Bert:hello"});
        for (int i = 0; i < 60; ++i) RunFrames();
        return s_heard == "Bert:hello";
    }));
    // 1500 frames are 25 seconds of the game's time at 60 a second.
    RunFrames(25 * 60);  // until it is tried again
    EXPECT_TRUE(Wait([] { return !Await(RankService::Instnace()->QueryRank(RankService::Single, 10)).empty(); }))
        << "what he passed meanwhile counts";
    End();
}

TEST_F(OnlinePlayersTest, WhoWasHereLastPlaysWithoutTheService) {
    Begin("Ann");
    const std::string ann = PlayerService::SelfPlayerObjectId();
    service.Kill();
    // Forgets the running login as a new start would. The service is gone by now, so the player
    // can only come from what was kept on this device.
    SDKEntry::SetSDK(nullptr);  // the next start
    std::string who;
    bool isBack = false;
    SDKEntry::AddUserStatusChangeCallback(
        [&](SDKUserStatus status, const std::string&) { isBack |= status == SDKUserStatus::Returned; });
    SDKEntry::AutoLogin([&](const SDKLoginSuccessResponse* player) { who = player->UserData.ObjectId; }, nullptr);
    EXPECT_TRUE(Wait([&] { return !who.empty(); }));
    EXPECT_EQ(who, ann);
    EXPECT_TRUE(GameCommonService::IsAway);
    Task<> saves = LoginGameSaves::Settle();
    RunFrames(30);
    EXPECT_TRUE(saves.IsCompleted()) << "nothing waits for it";

    service.Start();
    // Runs a second of the game's time per round, for it is the game that has to notice the
    // service.
    EXPECT_TRUE(Wait([&] {
        RunFrames(60);
        return isBack;
    }));
    EXPECT_FALSE(GameCommonService::IsAway);
    End();
}

TEST_F(OnlinePlayersTest, NewcomersPlayAsGuestsWhileTheServiceIsSilent) {
    Begin("Ann");
    // Logs out first, so that there is no last player to go on with and the account window comes.
    SDKEntry::Logout();
    service.Kill();
    bool isIn = false;
    // A guest has no account, so the callback gets a null player when he is let in.
    SDKEntry::Login(SDKLoginType::Wirrow, [&](const SDKLoginSuccessResponse* player) { isIn = !player; }, nullptr);
    const auto* question = As<AccountWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Account));
    RunFrames(2);
    question->registerButton->OnClick();
    // The dots stand there while the request runs; another text means that it has ended, here
    // without letting him in.
    EXPECT_TRUE(Wait([&] { return question->reason->text != "..."; }));
    EXPECT_FALSE(isIn);
    question->guestButton->OnClick();
    EXPECT_TRUE(Wait([&] { return isIn; }));
    EXPECT_TRUE(GameCommonService::IsAway);
    End();
}

// With it he comes back when his program has ended.
TEST_F(OnlinePlayersTest, AHostKnowsWhichPasswordHisRoomHasNow) {
    Begin("Ann");
    ReachRelay();
    RoomService* rooms = RoomService::Instnace();
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    CreateStroyRoomReqData room{.Password = "first", .MaxPlayer = 2};
    Await([&](const RoomService::Callback& done) { rooms->CreateStoryRoom(room, done); });
    // The callback's success comes first; the room itself may become the current one some frames
    // later.
    ASSERT_TRUE(Wait([&] { return rooms->GetCurrentRoom() != nullptr; }));
    // Begins with the empty one, since taking a password away must replace the stored "first" as
    // well.
    for (const char* password : {"", "second"}) {
        room.Password = password;
        Await([&](const RoomService::Callback& done) { rooms->UpdateStoryRoom(room, done); });
        EXPECT_EQ(GameEntry::Setting()->GetString(PlayerService::KeyOf(SettingDataKey::LastLobbyPassword)), password);
    }
    End();
}

// The game was renewed since he was there, or his partner's.
TEST_F(OnlinePlayersTest, NobodyComesBackToARoomOfAnotherVersion) {
    Begin("Ann");
    ReachRelay();
    NewLobbyPortal* portal = NewLobbyPortal::Instance();
    RelayRoom room;
    // Asks for the room by its id and waits for the answer; a code other than success counts as
    // not found.
    const auto isFound = [&] {
        std::optional<int> code;
        portal->QueryRoom(room.Id, [&](const RoomAnswer& answer) { code = answer.Code; });
        EXPECT_TRUE(Wait([&] { return code.has_value(); }));
        return code == kRelaySuccess;
    };
    const auto note = [&](const RoomAnswer& answer) { room = answer.Room; };
    portal->CreateStoryRoomRequest({.RoomName = "Ann", .MaxPlayer = 2},
                                   [&](bool, const RoomAnswer* made) { note(*made); });
    ASSERT_TRUE(Wait([&] { return !room.Id.empty(); }));
    EXPECT_TRUE(isFound());

    // Cuts the last underscore and what follows, so that "x_5" would become "x".
    room.Namespace.resize(room.Namespace.rfind('_'));  // as older games have it
    // Goes straight to the transport, which takes the namespace as given. The exchange empties the
    // room, so that the wait below can't be satisfied by the id of the first one.
    As<RelayTransport>(NetworkManager::Singleton()->GetComponent<TransportPicker>()->VantorRelayTransport())
        ->CreateRoom(std::exchange(room, {}), note);
    ASSERT_TRUE(Wait([&] { return !room.Id.empty(); }));
    EXPECT_FALSE(isFound());
    End();
}

TEST_F(OnlinePlayersTest, WhoFindsNoRoomHearsOfThoseOfOtherVersions) {
    Begin("Ann");
    ReachRelay();
    // Found before the second transport is made; afterwards FindFirst could return either.
    auto* own = FindFirst<RelayTransport>();
    auto* others = GameObject::Create("Bert")->AddComponent<RelayTransport>();
    others->Address = own->Address;
    // The list is expected to be empty in each case here; what differs is whether a room of
    // another version is reported.
    const auto isTold = [] {
        std::optional<size_t> found;
        RoomService::Instnace()->RequestStoryRoomListData("", 0, 50, [&](const auto& rooms) { found = rooms.size(); });
        EXPECT_TRUE(Wait([&] { return found.has_value(); }));
        EXPECT_EQ(found, 0u);
        return RoomService::Instnace()->DoesOtherVersionWait();
    };
    EXPECT_FALSE(isTold());
    RelayRoom room;
    // Made to get a room with the namespace this version uses, which the other transport then
    // takes as its pattern.
    NewLobbyPortal::Instance()->CreateStoryRoomRequest({.RoomName = "Bert", .MaxPlayer = 2},
                                                       [&](bool, const RoomAnswer* made) { room = made->Room; });
    ASSERT_TRUE(Wait([&] { return !room.Id.empty(); }));
    // The first round keeps the namespace and must not be reported; the second appends "1" and so
    // belongs to another version.
    for (const bool isOfOther : {false, true}) {
        if (isOfOther) room.Namespace += "1";
        others->CreateRoom(room, [others](const RoomAnswer& made) {
            others->SetRoomData(made.Room, "");
            others->StartServer();
        });
        ASSERT_TRUE(Wait([&] { return others->Room() != nullptr; }));
        EXPECT_EQ(isTold(), isOfOther);
        // Leaves before the next round, so that one room at a time decides the answer.
        others->Stop();
    }
    End();
}

TEST_F(OnlinePlayersTest, WhoseRelayIsGoneReadsOfTheConnection) {
    Begin("Ann");
    ReachRelay();
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    Await([](const RoomService::Callback& done) { RoomService::Instnace()->CreateStoryRoom({.MaxPlayer = 2}, done); });
    RelayService* relay = RelayService::Instnace();
    ASSERT_TRUE(Wait([&] { return relay->GetCurrentRelayRoom() != nullptr; }));
    // Half a second without a sign of life is enough now, so the test needn't sit out the usual
    // time.
    relay->SetHeartbeatTimeout(0.5f);
    service.Kill();
    ASSERT_TRUE(Wait([&] { return relay->IsAlone(); }));

    static std::string s_question;
    // Keeps the real window's handler while the test puts its own in place, and gives it back
    // after the loop.
    const auto windows = GameWindows::AskAboutConnection;
    GameWindows::AskAboutConnection.SetAnswer([](const PlayerQuestion& question) { s_question = question.content; });
    // The same loss reads differently in the hall and during a run.
    for (const bool isInHall : {false, true}) {
        GameManager::Instance()->SetIsFoyer(isInHall);
        relay->AskWhetherToGoOn();
        EXPECT_EQ(s_question, UIExtension::TextOf(isInHall ? "#T_NEW_FLY_TIPS_30" : "#T_RELAY_GONE"));
    }
    GameWindows::AskAboutConnection = windows;

    GameEntry::DataCenter()->IsContinueDouble = true;  // and waits for the host to lead him to their floor
    // Closes an older text first, so that an open window proves this call showed it.
    GameWindows::Close(UIWindowId::CommonFlyText);
    relay->AskWhetherToGoOn();
    EXPECT_TRUE(GameWindows::IsOpen(UIWindowId::CommonFlyText));
    End();
}

TEST_F(OnlinePlayersTest, NobodyIsInvitedToARoomForOne) {
    Begin("Ann");
    ReachRelay();
    RoomService* rooms = RoomService::Instnace();
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::WeekChallenge);
    CreateWeekChallengeRoomReqData room{.MaxPlayers = 1};
    Await([&](const RoomService::Callback& done) { rooms->CreateWeekChallengeRoom(room, done); });
    ASSERT_TRUE(Wait([&] { return rooms->GetCurrentRoom() != nullptr; }));
    // Bert exists just as window data: a friend who is online, with empty details.
    auto bert = New<UIPlayerInfoShowWindowData>();
    bert->WindowType = PlayerInfoShowWindowType::Friend;
    bert->IsOnline = true;
    bert->DetailData = New<BOPlayerDetailData>();
    UIComponent* ui = GameEntry::UI();
    const auto invite = [&] {
        // Closes the text of the previous call first, so that the one read at the end belongs to
        // this invitation.
        ui->CloseWindow(UIWindowId::CommonFlyText);
        ui->OpenWindow(UIWindowId::PlayerInfoShow, {bert.Get()});
        RunFrames(2);
        As<UIPlayerInfoShow>(ui->GetUIWindow(UIWindowId::PlayerInfoShow))->inviteBtn->Click();
        ui->CloseWindow(UIWindowId::PlayerInfoShow);
        return As<UICommonFlyTextWindow>(ui->GetUIWindow(UIWindowId::CommonFlyText))->m_TextContent->text;
    };
    EXPECT_EQ(invite(), UIExtension::TextOf("#T_ROOM_FOR_ONE"));
    // With a second place the room no longer stands in the way, and the invitation gets as far as
    // the next condition.
    room.MaxPlayers = 2;
    Await([&](const RoomService::Callback& done) { rooms->UpdateWeekChallengeRoom(room, done); });
    EXPECT_EQ(invite(), UIExtension::TextOf("#T_NEW_FLY_TIPS_40")) << "he has no hero yet";
    End();
}

// Nobody tells him a minute later that his login is no longer good, and what he did isn't told of whoever comes next.
TEST_F(OnlinePlayersTest, WhoLogsOutMayStay) {
    // 3660 frames at 60 a second, one second more than the minute after which the login is looked
    // at.
    constexpr int kUntilCheck = 61 * 60;  // frames
    Begin("Ann");
    auto* reports = GameObject::Create("Reports")->AddComponent<TcbMsg>();
    const auto begin = [reports] {
        Routines::Start(reports, reports, TcbUtil::Login());
        ASSERT_TRUE(Wait([] { return TcbUtil::Wir_GetInitData_Result; }));
    };
    const auto goOn = [](int frames) {
        // These frames pass the game's time quickly. The 100 slower rounds after them take half a
        // second or more, which gives real answers time to arrive.
        RunFrames(frames);
        for (int i = 0; i < 100; ++i) {
            RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    };
    begin();
    goOn(100);
    // Reported right before the logout. If it were still waiting and sent with the next login,
    // Bert would be called Eve, which the check of his name would show.
    reports->SendNickNameChange("Eve");
    SDKEntry::Logout();
    goOn(kUntilCheck);
    EXPECT_FALSE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonConfirm));

    LogIn("Bert");
    begin();
    goOn(100);
    const std::string bert = PlayerService::SelfPlayerObjectId();
    EXPECT_EQ(Await(PlayerService::Instnace()->GetTargetPlayerData(bert))->NickName, "Bert");

    // Works on the running service's data file and changes the password behind the game's back, so
    // that Bert's present login is no longer good.
    OnlineService owner(0, service.DataFile());
    ASSERT_EQ(owner.SetPassword("Bert", "battery staple"), OnlineService::NewPassword::Set);
    reports->SendNickNameChange("Bertram");
    goOn(kUntilCheck);
    EXPECT_FALSE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonConfirm)) << "he logs in anew at the title";
    End();
}

// One device has uploaded its saves; another one, where the account is new, and then the first again.
TEST_F(OnlinePlayersTest, SavesFollowTheAccountAndThePlayerDecides) {
    Begin("Ann");
    const std::string home = Files::PersistentFolder();
    const auto upload = [](int amount) {
        GameSaveService* saves = GameSaveService::Instnace();
        GameStatsManager::Load(1, false);
        GameStatsManager::Instance()->SetDiamond(amount);
        ASSERT_TRUE(GameStatsManager::Save());
        // Files are written in the background; a copy made before this could get the old save or
        // none.
        TwinFile::Finish();
        const std::string file = SaveManager::GameSave_Single.GetDefaultfilePattern();
        Files::Copy(saves->GetLocalGameSaveFilePath(file), saves->GetLocalCloudTempFilePath(file));
        Files::Write(saves->GetLocalCloudTempFilePath("TempCloudSaveInfo"), "{}");
        Await(CloudCopies::PushLocalUserGameSaveToRemote(false));
    };
    // Loads from the file each time, so it shows what the present folder and slot hold and not
    // what is still in memory.
    const auto diamonds = [] {
        GameStatsManager::Load(1, false);
        return GameStatsManager::Instance()->diamond;
    };
    // What he has achieved here without an account comes along.
    const std::string account = PlayerService::SelfPlayerObjectId();
    GameStatsManager::Load(1, false);
    // Loading and saving go by the current player, so he is the device's own account while the 3
    // is saved, and Ann again afterwards. Settling then asks whether she takes it over.
    PlayerService::m_SelfDetailData->ObjectId = PlayerService::DeviceAccount();
    GameStatsManager::Load(1, false);
    GameStatsManager::Instance()->SetDiamond(3);
    ASSERT_TRUE(GameStatsManager::Save());
    PlayerService::m_SelfDetailData->ObjectId = account;
    Settle(&UIConfirmWindow::m_BtnConfirm);
    EXPECT_EQ(diamonds(), 3);

    upload(5);
    Settle();  // nothing is newer
    EXPECT_EQ(diamonds(), 5);

    GoTo(home + "-other");
    EXPECT_EQ(diamonds(), 0);
    // This folder has nothing and the cloud has 5, so he is asked and takes it.
    Settle(&UIConfirmWindow::m_BtnConfirm);
    EXPECT_EQ(diamonds(), 5);
    upload(7);

    GoTo(home);
    // Here are 5 and the cloud has 7 from the other device; declining keeps the 5.
    Settle(&UIConfirmWindow::m_BtnCancel);
    EXPECT_EQ(diamonds(), 5);
    Settle();  // he isn't asked again
    // Fewer than the 7 in the cloud, but uploaded later: the other device is offered the 6, so the
    // amount doesn't decide.
    upload(6);
    GoTo(home + "-other");
    Settle(&UIConfirmWindow::m_BtnConfirm);
    EXPECT_EQ(diamonds(), 6);

    // Another save slot has copies of its own.
    SaveManager::ChangeSlot(SaveManager::SaveSlot::B);
    // Slot B starts empty, and the 6 in the cloud belongs to slot A, so settling has nothing to
    // ask.
    EXPECT_EQ(diamonds(), 0);
    Settle();
    upload(9);
    GoTo(home);
    EXPECT_EQ(diamonds(), 0);
    Settle(&UIConfirmWindow::m_BtnConfirm);
    EXPECT_EQ(diamonds(), 9);
    // Slot A still has the 6 uploaded from this folder; the 9 of slot B has touched neither it nor
    // its copy.
    SaveManager::ChangeSlot(SaveManager::SaveSlot::A);
    Settle();
    EXPECT_EQ(diamonds(), 6);
    GoTo(home);  // first, for it waits until all is written there
    std::filesystem::remove_all(home + "-other");
    End();
}

// A run that ended on one device can't go on at another one; of two that live, the player chooses.
TEST_F(OnlinePlayersTest, RunsFollowTheAccountUntilTheyEnd) {
    Begin("Ann");
    const std::string home = Files::PersistentFolder(), other = home + "-other";
    // The seed tells runs apart, and the cleared rooms tell how far one has come.
    const auto play = [](int seed, int rooms) {
        auto run = New<MidGameSaveData>();
        run->randomSeed = seed;
        run->playerOneData = New<MidGamePlayerData>();
        run->playerOneData->CharacterIdentity = PlayableCharacters::Pilot;
        run->playerOneData->NumRoomsCleared = rooms;
        ASSERT_TRUE(SaveManager::Save(*run, SaveManager::MidGameSave, 0));
        TwinFile::Finish();
    };
    const auto upload = [] {
        // Pushing takes what was staged, so the saved run is put there first.
        GameSaveService::Instnace()->StageForCloud(SaveManager::MidGameSave.GetDefaultfilePattern());
        Await(CloudCopies::PushLocalBattleGameSaveToRemote());
    };
    const auto end = [] {
        // Deletes the run here and then lets the cloud know, so that other devices drop it, too.
        GameManager::Instance()->DeleteMidGameData();
        Task<> told = EndedRuns::TellCloud();
        EXPECT_TRUE(Wait([&] { return told.IsCompleted(); }));
    };
    const auto saved = [] {
        Ref<MidGameSaveData> run;
        SaveManager::Load(SaveManager::MidGameSave, run);
        return run;
    };
    // 0 stands for no saved run, which is why the runs here have seeds from 1 on.
    const auto seed = [&] { return saved() ? saved()->randomSeed : 0; };
    GameStatsManager::Load(1, false);
    play(1, 3);
    upload();
    GoTo(other);
    GameStatsManager::Load(1, false);
    // The other device has no run yet, so it takes this one without a question.
    Settle();
    EXPECT_EQ(seed(), 1);
    play(1, 4);
    upload();
    GoTo(home);
    // Home has run 1 with 3 rooms and the cloud has it with 4. It is the same run, so the one
    // further along is taken unasked.
    Settle(nullptr, LoginGameSaves::SettleRunSoon);
    EXPECT_EQ(saved()->playerOneData->NumRoomsCleared, 4) << "also for a quick start";
    GoTo(other);
    play(1, 5);  // on the way, with a small step that isn't uploaded

    GoTo(home);
    end();
    play(2, 1);
    upload();
    GoTo(other);
    // Run 1 is at 5 rooms here, further than any copy of it, yet it was ended at home. So it gives
    // way to run 2 without a question.
    Settle();
    EXPECT_EQ(seed(), 2) << "the first has ended";

    play(3, 7);  // another one, without the service
    GoTo(home);
    play(2, 4);
    upload();
    GoTo(other);
    // Run 3 here and run 2 in the cloud are both alive, so he is asked; declining keeps 3, and the
    // upload then puts it in place of 2.
    Settle(&UIConfirmWindow::m_BtnCancel);
    EXPECT_EQ(seed(), 3);
    upload();
    GoTo(home);
    // Now home has run 2 and the cloud has 3; agreeing takes the cloud's.
    Settle(&UIConfirmWindow::m_BtnConfirm);
    EXPECT_EQ(seed(), 3);
    end();
    GoTo(other);
    // Run 3 ended at home, so it disappears here as well, and nothing takes its place.
    Settle();
    EXPECT_EQ(seed(), 0);
    GoTo(home);
    std::filesystem::remove_all(other);
    End();
}
