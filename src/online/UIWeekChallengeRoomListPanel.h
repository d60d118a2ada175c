#pragma once
#include "app/UICellViewBase.h"
#include "app/UIElementBase.h"
#include "engine/widgets/ScrollList.h"
#include "online/UIRoomCellData.h"

class Button;
class InputField;
class Label;
class UINetStateItem;

// A row of the list: one room.
class UIWeekChallengeRoomCellView : public UICellViewBase {
public:
    static constexpr const char* JOIN_ROOM_ACTION = "JOIN_ROOM_ACTION";  // with the room's id

    Ref<Label> m_TextType;
    Ref<GameObject> m_LockGo;
    Ref<Label> m_TextDesc, m_CreaterItem, m_MemberItem, m_TextState;
    Ref<Label> m_TextKey;           // the least level
    Ref<GameObject> m_FallShortGo;  // the player's own is lower
    Ref<Label> m_TextFallShort;
    Ref<UINetStateItem> m_NetStateItem;
    Ref<Button> m_BtnJoin;

    void OnStart() override;
    void SetData(const UIWeekChallengeRoomCellData& data);

private:
    void RefreshUI();
    void OnBtnJoinClick();

    UIWeekChallengeRoomCellData m_Data;
};

class UIWeekChallengeRoomScrollerController : public UIElementBase, public IScrollListDelegate {
public:
    static constexpr const char* JOIN_ROOM_ACTION = "JOIN_ROOM_ACTION";

    Ref<ScrollList> m_Scroller;
    Ref<UIWeekChallengeRoomCellView> row;  // the template
    int m_CellSize = 100;

    void RefreshData(std::vector<UIWeekChallengeRoomCellData> datas, bool isKeepPosition);

    int GetNumberOfCells(ScrollList*) override { return static_cast<int>(m_DataList.size()); }
    float GetCellViewSize(ScrollList*, int) override { return static_cast<float>(m_CellSize); }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

private:
    std::vector<UIWeekChallengeRoomCellData> m_DataList;
};

// The rooms of the weekly challenge: players look for one, join one or open their own.
class UIWeekChallengeRoomListPanel : public UIElementBase {
public:
    std::vector<Ref<Label>> m_TextTitles;  // the headings of the columns
    Ref<InputField> m_InputSearch;
    Ref<Button> m_BtnRefresh, m_BtnRandomJoin, m_BtnCreate;
    Ref<Label> m_TextBtnRefresh, m_TextBtnRandomJoin, m_TextBtnCreate;
    Ref<UIWeekChallengeRoomScrollerController> m_ScrollerController;

    void OnOpen() override;
    void OnClose() override;
    void EachFrame() override;

    void RefreshList();
    // Those whose host or description contains the text; rooms that nobody is in are never shown.
    void FilterRooms(const std::string& filterString, bool isKeepPosition = false);
    // Of all that can be joined at once; empty without one.
    std::string GetRandomRoomId() const;

private:
    void ShowTexts();
    void LookForRooms(bool isKeepPosition, std::function<void(bool)> done = nullptr);
    void OnInputSearchChange(const std::string& searchString);
    void OnBtnRefreshClick();
    void OnBtnRandomJoinClick() { RandomJoinRoom(); }
    void OnBtnCreateClick();
    void RandomJoinRoom();
    static void SendJoinRoom(const std::string& roomId);

    std::vector<UIWeekChallengeRoomCellData> m_RoomDatas;
    double m_lastLook = 0;
};
