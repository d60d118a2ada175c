/*
 * Fills the two rankings of the weekly challenge, one of single players and one of pairs.
 * RefreshData asks RankService for the entries through Query, turns each into a row's data with
 * CellOf and hands the finished list to ShowPlaces, after which the scroller calls back for its
 * rows. The ranking of pairs also looks up each teammate's name and picture before it shows
 * anything. Both refreshes are coroutines that can outlive their list, so they hold a Ref to it
 * and test that before they touch it again.
 */
#include "online/UIWeekChallengeRankList.h"

#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "engine/widgets/Label.h"
#include "net/GameCommonService.h"
#include "online/RankService.h"

CLASS(UIWeekChallengeRankListCellView, ScrollCell, m_TextRankIndex, m_TextMemberName, m_TextTeammateName, m_TextLv,
      m_TextTime, m_IconMember, m_IconTeammate);
CLASS(UIWeekChallengeRankList, UIElementBase, m_TextTitles, m_Scroller, row, m_CellSize);
CLASS(UIWeekChallengeRankListSingle, UIWeekChallengeRankList);
CLASS(UIWeekChallengeRankListDouble, UIWeekChallengeRankList);

static constexpr int kMost = 100;
static constexpr const char* kNobody = "***";

void UIWeekChallengeRankListCellView::SetData(const UIWeekChallengeRankListCellData& data) {
    m_TextRankIndex->SetText(std::to_string(data.RankIndex));
    m_TextMemberName->SetText(data.PlayerName);
    m_TextLv->SetText(Format("{0}", data.Value));
    m_TextTime->SetText(data.Time);
    m_IconMember->LoadImageByWeb(data.IconNetWorkStr);
    // The row for single players has no label for a teammate; without it the teammate's icon is
    // not touched either, so a template needs both or neither.
    if (!m_TextTeammateName) return;
    m_TextTeammateName->SetText(data.TeammateName);
    m_IconTeammate->LoadImageByWeb(data.TeammateIconNetWorkStr);
}

void UIWeekChallengeRankList::OnStart() {
    const std::vector<const char*> titles = Titles();
    // Stops at the shorter of the two, so a layout with fewer headings than titles, or with more,
    // does no harm.
    for (size_t i = 0; i < std::min(titles.size(), m_TextTitles.size()); ++i)
        m_TextTitles[i]->SetText(UIExtension::TextOf(titles[i]));
}

void UIWeekChallengeRankList::ShowPlaces(std::vector<UIWeekChallengeRankListCellData> places) {
    // The data must be in place before ReloadData, since the scroller then asks this delegate for
    // the number of rows and for their contents.
    m_DataList = std::move(places);
    m_Scroller->SetDelegate(this);
    m_Scroller->ReloadData();
}

ScrollCell* UIWeekChallengeRankList::GetCellView(ScrollList* list, int dataIndex, int) {
    // Rows are taken from the scroller for reuse, so SetData has to write each field that the row
    // shows, or an earlier place would shine through.
    UIWeekChallengeRankListCellView* view = list->TakeCell(row.Get());
    view->gameObject()->SetActive(true);
    view->SetData(m_DataList[static_cast<size_t>(dataIndex)]);
    return view;
}

UIWeekChallengeRankListCellData UIWeekChallengeRankList::CellOf(const SDKRankingEntry& entry) {
    static constexpr int kLevel = 1000000;
    // Level and time share one number: the level counts millions, and the six digits below are
    // hours, minutes and seconds. 12013045 gives level 12 and 13045, which is shown as 01:30:45.
    const auto score = static_cast<int>(entry.Value);
    const int time = score % kLevel;
    UIWeekChallengeRankListCellData place;
    place.PlayerName = UIExtension::GetNikeName(entry.User);
    place.IconNetWorkStr = UIExtension::GetAvaterStr(entry.User);
    // The service counts from 0, the list from 1.
    place.RankIndex = entry.Rank + 1;
    place.Value = score / kLevel;
    place.Time = Format("{0:02}:{1:02}:{2:02}", time / 10000, time / 100 % 100, time % 100);
    return place;
}

Task<std::optional<std::vector<SDKRankingEntry>>> UIWeekChallengeRankList::Query(std::string key,
                                                                                 std::vector<std::string> statistics) {
    std::vector<SDKRankingEntry> entries;
    try {
        entries = co_await RankService::Instnace()->QueryRank(key, kMost, statistics);
    } catch (const std::exception& error) {
        Log::Warning("{0}: {1}", key, error.what());
        // No value means that the query failed; an empty vector means that it worked and nobody
        // has a score. Callers treat the two differently.
        co_return std::nullopt;
    }
    // Entries without a score go only after the query, so fewer than kMost may remain even when
    // more players have one. The others keep the rank that the service gave them.
    std::erase_if(entries, [](const SDKRankingEntry& entry) { return entry.Value == 0; });
    co_return entries;
}

// --- One player ---

std::vector<const char*> UIWeekChallengeRankListSingle::Titles() const {
    return {"#T_RANK_PLACE", "#T_RANK_NAME", "#T_RANK_LEVEL", "#T_RANK_TIME"};
}

Task<> UIWeekChallengeRankListSingle::RefreshData() {
    const Ref<UIWeekChallengeRankListSingle> self = this;
    const std::optional<std::vector<SDKRankingEntry>> entries = co_await Query(RankService::Single);
    if (!entries) co_return;  // the places of before are better than none
    std::vector<UIWeekChallengeRankListCellData> places;
    for (const SDKRankingEntry& entry : *entries) places.push_back(CellOf(entry));
    // The player may have left while the query ran. Query is static and needs no list, but
    // ShowPlaces does.
    if (self) ShowPlaces(std::move(places));
}

// --- Two players ---

std::vector<const char*> UIWeekChallengeRankListDouble::Titles() const {
    return {"#T_RANK_PLACE", "#T_RANK_NAME_1", "#T_RANK_NAME_2", "#T_RANK_LEVEL", "#T_RANK_TIME"};
}

// By the two numbers that are his id.
static std::string TeammateOf(const SDKRankingEntry& entry) {
    // Both halves of the id are needed; with fewer than two statistics the entry counts as having
    // no teammate.
    if (entry.IncludedStatistics.Count() < 2) return "";
    const double* front = entry.IncludedStatistics.Find(RankService::TeammateIdFront);
    const double* back = entry.IncludedStatistics.Find(RankService::TeammateIdBack);
    // The halves arrive as doubles; ".0f" writes them without point or exponent, so 1234 and 5678
    // become "12345678".
    return Format("{0:.0f}{1:.0f}", front ? *front : 0, back ? *back : 0);
}

Task<> UIWeekChallengeRankListDouble::RefreshData() {
    const Ref<UIWeekChallengeRankListDouble> self = this;
    // Unlike the single ranking, this one is emptied first, so it stays empty when the query
    // fails.
    ShowPlaces({});
    const std::optional<std::vector<SDKRankingEntry>> entries =
        co_await Query(RankService::Double, {RankService::TeammateIdFront, RankService::TeammateIdBack});
    if (!entries) co_return;
    std::vector<UIWeekChallengeRankListCellData> places;
    for (const SDKRankingEntry& entry : *entries) {
        UIWeekChallengeRankListCellData& place = places.emplace_back(CellOf(entry));
        const std::string teammate = TeammateOf(entry);
        place.TeammateName = kNobody;
        // Each lookup is awaited before the next entry is added. That keeps the reference to place
        // valid, as a later emplace_back may move the whole vector. It also means that the list
        // appears only after the last answer.
        if (!teammate.empty()) co_await FindTeammate(teammate, place);
    }
    if (self) ShowPlaces(std::move(places));
}

Routine UIWeekChallengeRankListDouble::FindTeammate(std::string objectId, UIWeekChallengeRankListCellData& place) {
    static constexpr int kSuccess = 100;
    place.TeammateName = "";
    co_await GameCommonService::CallFun<PlayerDataResponse>(
        "GetOneUser2", PlayerDataRequestInfo{objectId},
        [&place](const PlayerDataResponse& answer) {
            place.TeammateName = answer.code == kSuccess ? answer.GetEncodeNickName() : kNobody;
            if (answer.code == kSuccess) place.TeammateIconNetWorkStr = answer.GetEncodeAvatar();
        },
        [](const FailedResponse& failure) { Log::Error("拉取玩家信息失败:{0}", failure.msg); });
}
