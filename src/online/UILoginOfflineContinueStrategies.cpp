#include "online/UILoginOfflineContinueStrategies.h"

void UILoginOfflineContinueStrategySingleStory::IsNeedOfflineContinue(std::function<void(bool)> callback) {
    callback(NotBuiltYet());
}
void UILoginOfflineContinueStrategySingleStory::HandleOfflineContinue() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyDoubleStory::Init() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyDoubleStory::Clear() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyDoubleStory::IsNeedOfflineContinue(std::function<void(bool)> callback) {
    callback(NotBuiltYet());
}
void UILoginOfflineContinueStrategyDoubleStory::HandleOfflineContinue() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyWeekChallenge::HandleOfflineContinue() { NotBuiltYet(); }
