#pragma once
#include "app/UIElementBase.h"
#include "engine/scene/Task.h"

class Label;
class Toggle;
class UIWeekChallengeRankList;

// The rankings of the weekly challenge, that of single players and that of pairs, and the player's own place in them.
class UIWeekChallengeRankPanel : public UIElementBase {
public:
    Ref<Toggle> m_ToggleSingle, m_ToggleDouble;
    Ref<Label> m_TextToggleSingle, m_TextToggleDouble, m_TextMyRankTitle, m_TextMyRankIndex;
    Ref<UIWeekChallengeRankList> singleRank, doubleRank;

    void OnAwake() override;
    void OnOpen() override;

private:
    void OnToggleSingleChanged(bool isOn);
    void OnToggleDoubleChanged(bool isOn);
    Task<> RefreshData(std::string rankKey);

    std::string m_rankKey;  // of the list that is shown
};
