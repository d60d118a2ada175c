#pragma once
#include "app/UIWindowBase.h"

// Lies over a run and asks the players to come to each other.
class UIBattleWindow : public UIWindowBase {
public:
    // Null before the window was made.
    static UIBattleWindow* Instance() { return s_instance; }

    // While the other player is called, with the seconds that are left.
    void SetShowCallTeam(const std::string& str, int time);
    bool CallTeamIsShow() const;
    void CloseCallTeam();

    // When the other player calls this one, who comes unless refusing in time.
    void SetShowBeCallTeam(const std::string& str, float time, std::function<void()> okAction,
                           std::function<void()> noAction);
    bool BeCallTeamIsShow() const;
    void CloseBeCallTeam();

    // For a moment.
    void ShowTips(const std::string& str);

    UIWindowId WindowId() const override { return UIWindowId::Battle; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override { s_instance = this; }

private:
    static inline Ref<UIBattleWindow> s_instance;
};
