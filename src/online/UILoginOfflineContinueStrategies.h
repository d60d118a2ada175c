#pragma once
#include "online/IUILoginOfflineContinueStrategy.h"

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
};

// Never.
class UILoginOfflineContinueStrategyWeekChallenge : public IUILoginOfflineContinueStrategy {
public:
    void IsNeedOfflineContinue(std::function<void(bool)> callback) override { callback(false); }
    void HandleOfflineContinue() override;
};
