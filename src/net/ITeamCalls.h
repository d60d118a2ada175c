#pragma once
#include "engine/Core.h"

// What asks the players of an online run to come to each other. A window of the run shows it.
struct ITeamCalls {
    virtual ~ITeamCalls() = default;

    // Null before the window was first opened.
    static ITeamCalls* Instance() { return s_shown; }

    // While the other player is called, with the seconds that are left.
    virtual void SetShowCallTeam(const std::string& str, int time) = 0;
    virtual bool CallTeamIsShow() const = 0;
    virtual void CloseCallTeam() = 0;

    // When the other player calls this one, who comes unless refusing in time.
    virtual void SetShowBeCallTeam(const std::string& str, float time, std::function<void()> okAction,
                                   std::function<void()> noAction) = 0;
    virtual bool BeCallTeamIsShow() const = 0;
    virtual void CloseBeCallTeam() = 0;

    // For a moment.
    virtual void ShowTips(const std::string& str) = 0;

protected:
    static inline InterfaceRef<ITeamCalls> s_shown;
};
