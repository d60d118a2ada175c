#pragma once
#include "app/EventBase.h"
#include "online/IUILoginOfflineContinueStrategy.h"

enum class ConnectResult : int;

// With the run that was saved.
class UILoginOfflineContinueStrategySingleStory : public IUILoginOfflineContinueStrategy {
public:
    void IsNeedOfflineContinue(std::function<void(bool)> callback) override;
    void HandleOfflineContinue() override;

private:
    static void TryContinue();
    static void HandleContinue();
    static void OpenModeSelect();
    static void HandleLeave();
};

// With the room, while its fight goes on.
class UILoginOfflineContinueStrategyDoubleStory : public IUILoginOfflineContinueStrategy {
public:
    void Init() override;
    void Clear() override;
    void IsNeedOfflineContinue(std::function<void(bool)> callback) override;
    void HandleOfflineContinue() override;

private:
    static void TryContinue();
    static void TryJoinLastRoom();
    static void OpenModeSelect();
    void OnClientConnectedFinished(Object* sender, EventBase* event);
    void OnClientDisconnected(Object* sender, EventBase* event);
    static void JoinRoomFailure(ConnectResult status);
    static void JoinRoomSuccess();
    static void ShowLoading();
};

// Never.
class UILoginOfflineContinueStrategyWeekChallenge : public IUILoginOfflineContinueStrategy {
public:
    void IsNeedOfflineContinue(std::function<void(bool)> callback) override { callback(false); }
    void HandleOfflineContinue() override {}
};
