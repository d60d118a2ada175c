/*
 * Runs the page with both rankings and the line with the player's own place. Opening it starts
 * three queries side by side: one for each list and one for the own place among single players.
 * Switching a toggle only recolours its label and asks for the own place again, as both lists are
 * already loading or loaded.
 */
#include "online/UIWeekChallengeRankPanel.h"

#include "app/TextUtility.h"
#include "app/UIExtension.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "online/RankService.h"
#include "online/UIWeekChallengeRankList.h"

CLASS(UIWeekChallengeRankPanel, UIElementBase, m_ToggleSingle, m_ToggleDouble, m_TextToggleSingle, m_TextToggleDouble,
      m_TextMyRankTitle, m_TextMyRankIndex, singleRank, doubleRank);

using UIExtension::TextOf;
static void Highlight(Label& label, bool isOn) {
    label.SetColor(TextUtility::GetColorByHex(isOn ? "#FBF0D2" : "#613C38"));
}

void UIWeekChallengeRankPanel::OnAwake() {
    m_ToggleSingle->OnValueChanged.Add<&UIWeekChallengeRankPanel::OnToggleSingleChanged>(this);
    m_ToggleDouble->OnValueChanged.Add<&UIWeekChallengeRankPanel::OnToggleDoubleChanged>(this);
}

void UIWeekChallengeRankPanel::OnOpen() {
    m_TextToggleSingle->SetText(TextOf("#T_SINGLE"));
    m_TextToggleDouble->SetText(TextOf("#T_DOUBLE"));
    m_TextMyRankTitle->SetText(TextOf("#T_MY_RANK"));
    m_ToggleSingle->SetIsOn(true);
    Highlight(*m_TextToggleSingle, true);
    Highlight(*m_TextToggleDouble, false);
    RefreshData(RankService::Single);
    singleRank->RefreshData();
    doubleRank->RefreshData();
}

void UIWeekChallengeRankPanel::OnToggleSingleChanged(bool isOn) {
    Highlight(*m_TextToggleSingle, isOn);
    if (isOn) RefreshData(RankService::Single);
}

void UIWeekChallengeRankPanel::OnToggleDoubleChanged(bool isOn) {
    Highlight(*m_TextToggleDouble, isOn);
    if (isOn) RefreshData(RankService::Double);
}

// The key is taken by value, so the coroutine has its own copy after the caller has returned.
Task<> UIWeekChallengeRankPanel::RefreshData(std::string rankKey) {
    const Ref<UIWeekChallengeRankPanel> self = this;
    m_rankKey = rankKey;
    std::optional<SDKRankingEntry> own;
    try {
        own = co_await RankService::Instnace()->QuerySelfRank(rankKey);
    } catch (const std::exception& error) {
        // The place shown before stays as it is.
        co_return UIExtension::ShowNotice(error.what());
    }
    // If the player switches to pairs while the answer for singles is on its way, m_rankKey has
    // changed and that late answer is dropped.
    if (!self || m_rankKey != rankKey) co_return;  // meanwhile the other list shows
    // Ranks count from 0, so rank 0 shows as 1; no entry or a negative rank shows the text for
    // none.
    m_TextMyRankIndex->SetText(own && own->Rank >= 0 ? std::to_string(own->Rank + 1) : TextOf("#T_NONE"));
}
