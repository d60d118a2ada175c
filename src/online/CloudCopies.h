#pragma once
#include "engine/scene/Task.h"

// Copies of the account's save files in the cloud.
struct CloudCopies {
    static Task<> PushLocalGameSaveToRemote(std::string saveName, std::string localVersionKey, std::string locaSaveName,
                                            bool isGameSave);
    static Task<> PushLocalUserGameSaveToRemote(bool bNetMode);
    static Task<> PushLocalBattleGameSaveToRemote();
    static Task<> PushCMOSaveToRemote();
};
