#pragma once
#include "core/ComponentBase.h"
#include "engine/core/Enum.h"
#include "input/GameInputOperationModeEnum.h"

// What is played online, or alone.
ENUM(NetGameModeEnum, SingleStory = 1, DoubleStory = 2, WeekChallenge = 3);

// What the online layer remembers while the application runs.
class DataCenterComponent : public ComponentBase {
public:
    // Null without a shell, as in scenes for trying things out.
    static inline constinit Question<DataCenterComponent*()> Instance{[]() -> DataCenterComponent* { return nullptr; }};

    Event<void(NetGameModeEnum mode)> OnModeChangeEvent;
    NetGameModeEnum NetGameMode() const { return m_netGameMode; }
    void SetNetGameMode(NetGameModeEnum mode);
    GameInputOperationModeEnum GameInputOperationMode{};

    bool IsOpenLoginFoyer = false;                      // the title was reached, so login may begin
    bool IsPassLevel = false;                           // the run ended in a victory
    bool IsOverLayerAndDataUpdate = false;              // the boss is dead and the next level not yet there
    bool IsPassLevelNeedMovePlayerToDoorFront = false;  // the elevator brings the players back to the hub
    bool IsContinueDouble = false;                      // a game for two goes on
    bool IsNeedApplySingleContinueGameSave = false;     // the next floor begins as it was saved
    std::string CachePlayerPrefab;                      // the character that the player was last

    // The weekly challenge is played. False without an online layer.
    static bool IsWeekChallenge();
    static inline Event<void()> OnWeekFloorBegins;  // before its words are chosen
    // Whether the statistics or the connection are those of a game for two, and what it offers.
    static bool IsMultiplayerMode();
    static constexpr bool IsOpenNetShortcutElevator = true;
    static constexpr bool IsOpenNetBossRush = true;
    static constexpr bool IsNeedShareBtn = true;  // to give items to the other player

    int CurWeekChallengeDifficultyLevel = 0;
    float PassStartTimeRecord = 0;  // when the last level was ready, since the program began

private:
    NetGameModeEnum m_netGameMode = NetGameModeEnum::SingleStory;
};
