#pragma once
#include "engine/core/Object.h"
#include "net/EventBase.h"

enum class ConnectResult : int;

// Offers a player to go back into the run that a crash or a lost connection ended, after the login.
class IUILoginOfflineContinueStrategy : public Object {
public:
    virtual void Init() {}
    virtual void Clear() {}
    // May answer later.
    virtual void IsNeedOfflineContinue(std::function<void(bool)> callback) = 0;
    virtual void HandleOfflineContinue() = 0;
};

// With the run that was saved.
class UILoginOfflineContinueStrategySingleStory : public IUILoginOfflineContinueStrategy {
public:
    void IsNeedOfflineContinue(std::function<void(bool)> callback) override;
    void HandleOfflineContinue() override;
    // Goes on where it was saved.
    static void TryContinue();

private:
    static void HandleContinue();
    static void OpenModeSelect();
    static void HandleLeave();
};

// With the room, while its fight goes on.
class UILoginOfflineContinueStrategyDoubleStory : public IUILoginOfflineContinueStrategy {
public:
    // Where a player goes who stays away for now: to the choice of modes, unless he has made it already.
    std::function<void()> StayAway = OpenModeSelect;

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
