#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Preferences.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/RelayTransport.h"
#include "net/GameNetPortal.h"
#include "net/NewLobbyPortal.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "net/RoomRequests.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/KeysLesson.h"
#include "showroom/TestAccount.h"

// Begins a scene as one of two players who meet in a room of the relay: see the scenes host and guest.
class SessionStarter : public Component {
public:
    std::string playerName;
    bool isHost = false;
    std::string levelName;
    bool isReturning = false;     // to a run in which he was, as the title offers it
    bool hasAchievedAll = false;  // unlike his partner, as it is with most who meet
    int weekLevel = 0;            // of the weekly challenge, if it shall be one

    void WhenStarted() override {
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK(playerName, playerName, "");
        GameStatsManager::Load(1);
        for (const char* lesson : {"Wir_Tut_2", "Wir_Tut_6"})
            Preferences::SetInt(lesson, 1);  // nothing to explain here
        KeysLesson::NoteRead();
        gameObject()->KeepAcrossScenes();
        StartRoutine(isHost ? Host() : Join());
    }

private:
    Routine Host() {
        CreateStroyRoomReqData request;
        request.HostPlayerId = request.HostPlayerName = request.RoomName = playerName;
        request.MaxPlayer = 2;
        NewLobbyPortal::Instance()->CreateStoryRoomRequest(request, [](bool isCreated, const RoomAnswer* answer) {
            if (!isCreated) return Log::Error("There is no relay");
            RelayService::Instnace()->SetRoomData(*answer);
            RelayService::Instnace()->StartHost();
        });
        co_await Begin();
    }

    // The host may be too busy to answer at once.
    Routine Join() {
        while (!GameNetPortal::IsMultiplayerMode()) {
            if (!NetworkManager::Singleton()->IsListening()) co_await Enter();
            co_await UnscaledSeconds(0.5f);
        }
        co_await Begin();
    }

    Routine Enter() {
        std::string found;
        while (found.empty()) {
            NewLobbyPortal::Instance()->QueryStoryRoomList("", 0, 1, [&found](const std::vector<RelayRoom>& rooms) {
                if (!rooms.empty()) found = rooms.front().Id;
            });
            co_await UnscaledSeconds(0.5f);
        }
        bool isAnswered = false;
        NewLobbyPortal::Instance()->QueryRoom(found, [&isAnswered](const RoomAnswer& answer) {
            isAnswered = true;
            if (answer.Code != 0) return;
            RelayService::Instnace()->SetRoomData(answer, "");
            RelayService::Instnace()->StartClient();
        });
        while (!isAnswered) co_await NextFrame();
    }

    Routine Begin() {
        while (!GameNetPortal::IsMultiplayerMode()) co_await NextFrame();
        // As the menu does: both have met the same people, and so have the same floors.
        constexpr uint8_t kStatisticsOfTwo = 2;
        GameStatsManager::Load(kStatisticsOfTwo);
        if (hasAchievedAll) TestAccount::AchieveAll();
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
        if (weekLevel > 0) {
            co_await GameEntry::ServerConfig()->DownloadServerConfig();
            GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::WeekChallenge);
            GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = weekLevel;
        }
        if (isReturning)
            GameEntry::DataCenter()->IsContinueDouble = Dungeon::ShouldAttemptToLoadFromMidgameSave =
                GameManager::RemotePlayerNeedVerification = true;
        // Else the guest's game follows the host's already.
        if (isHost || !GameManager::HasInstance()) GameManager::Instance()->LoadCustomLevel(levelName);
    }
};
CLASS(SessionStarter, Component, playerName, isHost, levelName, weekLevel, isReturning, hasAchievedAll);
