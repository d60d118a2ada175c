/*
 * Declares the two rankings, their rows and the data of a row. The base class is the scroller's
 * delegate and keeps the places, while a derived class supplies the headings and its own way of
 * fetching. A refresh ends in ShowPlaces, which replaces the places and makes the scroller read
 * them again.
 */
#pragma once
#include "app/UIElementBase.h"
#include "engine/scene/Task.h"
#include "engine/widgets/ScrollList.h"
#include "online/SDKRecords.h"

class Label;
class UINetworkIcon;

// A place in the rankings of the weekly challenge; alone, without a teammate.
struct UIWeekChallengeRankListCellData {
    std::string PlayerName, TeammateName;
    std::string IconNetWorkStr, TeammateIconNetWorkStr;
    int RankIndex = 0;  // from 1
    double Value = 0;   // the level
    std::string Time;
};

class UIWeekChallengeRankListCellView : public ScrollCell {
public:
    // m_TextTeammateName may be null, in a row for one player; SetData then leaves out the
    // teammate.
    Ref<Label> m_TextRankIndex, m_TextMemberName, m_TextTeammateName, m_TextLv, m_TextTime;
    Ref<UINetworkIcon> m_IconMember, m_IconTeammate;

    void SetData(const UIWeekChallengeRankListCellData& data);
};

// What both rankings have in common.
class UIWeekChallengeRankList : public UIElementBase, public IScrollListDelegate {
public:
    std::vector<Ref<Label>> m_TextTitles;  // the headings of the columns
    Ref<ScrollList> m_Scroller;
    Ref<UIWeekChallengeRankListCellView> row;  // the template
    int m_CellSize = 80;

    void OnStart() override;
    // Returns at its first wait; the new places show later, and only if the list still exists.
    virtual Task<> RefreshData() = 0;

    int GetNumberOfCells(ScrollList*) override { return static_cast<int>(m_DataList.size()); }
    // All rows have the same size, whatever their index.
    float GetCellViewSize(ScrollList*, int) override { return static_cast<float>(m_CellSize); }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

protected:
    virtual std::vector<const char*> Titles() const = 0;
    // The best with a score; nothing when the service refuses.
    static Task<std::optional<std::vector<SDKRankingEntry>>> Query(std::string key,
                                                                   std::vector<std::string> statistics = {});
    // Fills in all but the teammate, which the ranking of pairs adds afterwards.
    static UIWeekChallengeRankListCellData CellOf(const SDKRankingEntry& entry);
    void ShowPlaces(std::vector<UIWeekChallengeRankListCellData> places);

private:
    // Replaced as a whole by ShowPlaces, never changed in between, so the scroller's indices fit
    // it.
    std::vector<UIWeekChallengeRankListCellData> m_DataList;
};

class UIWeekChallengeRankListSingle : public UIWeekChallengeRankList {
public:
    Task<> RefreshData() override;

private:
    std::vector<const char*> Titles() const override;
};

class UIWeekChallengeRankListDouble : public UIWeekChallengeRankList {
public:
    Task<> RefreshData() override;

private:
    std::vector<const char*> Titles() const override;
    static Routine FindTeammate(std::string objectId, UIWeekChallengeRankListCellData& place);
};
