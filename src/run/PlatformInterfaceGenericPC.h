/*
 * Fills in the hooks that PlatformInterface leaves pure; unlocking does nothing more here, but the
 * base still sets flags and raises OnReached.
 */
#pragma once
#include "run/PlatformInterface.h"

// For devices without a platform.
class PlatformInterfaceGenericPC : public PlatformInterface {
protected:
    void OnStart() override;
    void OnAchievementUnlock(Achievement achievement, int playerIndex) override {}
    void OnLateUpdate() override {}
    StringTableManagerTombrelSupportedLanguages OnGetPreferredLanguage() override;
};
