/*
 * Declares a window of rooms, the panel that holds its list, and the row that shows one room. The
 * panel is the delegate of the scroll list: it keeps the rooms in a vector and answers the list's
 * questions about count, height and cells from it. Row and panel each hold a reference to the
 * window, set with SetWindow, and the window's TryJoinRoom is public so that they can reach it.
 * Clicks are held apart by a time stamp that the window keeps for itself.
 */
#pragma once
#include "app/UICellViewBase.h"
#include "app/UIElementBase.h"
#include "app/UIWindowBase.h"
#include "engine/widgets/ScrollList.h"
#include "online/UIRoomCellData.h"

class Button;
class EventBase;
class InputField;
class Label;
class Sprite;
class UINetStateItem;
class UINetworkIcon;
class UIStoryRoomListWindow;

// A row of the list: one room.
class UIStoryRoomListCellView : public UICellViewBase {
public:
    Ref<Label> m_TextType;
    Ref<GameObject> m_LockGo;
    Ref<UINetworkIcon> hostIcon;
    Ref<Label> m_TextHostName;
    Ref<UINetworkIcon> memberIcon;
    Ref<GameObject> m_MemberItemGo;
    Ref<Label> m_TextMemberName, m_TextDesc, m_TextState;
    Ref<Button> m_BtnJoin;
    Ref<UINetStateItem> m_NetStateItem;

    void OnStart() override;
    void SetWindow(UIStoryRoomListWindow* window) { m_Window = window; }
    void SetData(const UIStoryRoomListCellData& cellData);
    void RefreshUI();

private:
    void OnBtnJoinClick();
    // Icon and id are taken by value because a coroutine can outlast its caller; a reference to a
    // string would dangle after the first suspension.
    static Routine SetIcon(Ref<UINetworkIcon> icon, std::string id);

    UIStoryRoomListCellData m_CellData;
    Ref<UIStoryRoomListWindow> m_Window;
};

class UIStoryRoomListPanel : public UIElementBase, public IScrollListDelegate {
public:
    Ref<UIStoryRoomListCellView> row;  // the template
    Ref<ScrollList> m_Scroller;

    void OnAwake() override;
    void SetWindow(UIStoryRoomListWindow* window) { m_Window = window; }
    void SetRoomListData(const std::vector<UIStoryRoomListCellData>& list, bool isKeepPosition = false);

    // The indices that the scroll list passes to GetCellView are positions in this vector.
    int GetNumberOfCells(ScrollList*) override { return static_cast<int>(m_CellDataList.size()); }
    // The same for each row, whatever its index: 12 rooms take 1200 units, spacing aside.
    float GetCellViewSize(ScrollList*, int) override { return 100; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

private:
    std::vector<UIStoryRoomListCellData> m_CellDataList;
    Ref<UIStoryRoomListWindow> m_Window;
};

// The rooms in which others wait for a second player for the story.
class UIStoryRoomListWindow : public UIWindowBase {
public:
    // These three aren't constant and exist once for the whole program, so an assignment changes
    // them for whoever reads them afterwards.
    static inline std::string RoomStringPublic = "Public";
    static inline std::string RoomStringInGame = "In-game";
    static inline std::string RoomStringReady = "Ready";

    std::vector<Ref<Label>> m_TextTitles;  // the headings of the columns
    Ref<Button> m_BtnRefresh, m_BtnRandomJoin, m_BtnCreate, m_BtnOnThisDevice, m_BtnClose;
    Ref<Label> m_TextBtnRefresh, m_TextBtnRandomJoin, m_TextBtnCreate, m_TextBtnOnThisDevice;
    Ref<InputField> m_InputSearch;
    Ref<UIStoryRoomListPanel> m_ListPanel;
    Ref<GameObject> emptyText;
    Ref<Label> m_TextEmpty;

    void TryJoinRoom(const std::string& roomId);

    UIWindowId WindowId() const override { return UIWindowId::StoryRoomList; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override;
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override;
    void OnUpdate() override;

private:
    void ShowTexts();
    void OfferWays();
    void RefreshRoomList(bool isKeepPosition);
    // Without a second argument done is empty, and calling an empty std::function throws, so it
    // has to be tested before it is called.
    void LookForRooms(bool isKeepPosition, std::function<void()> done = {});
    void ShowRooms(const std::vector<UIStoryRoomListCellData>& rooms, const std::string& whyNone,
                   bool isKeepPosition = false);
    void OnInputSearchChange(const std::string& searchString);
    void OnBtnRefreshClick();
    void OnBtnRandomJoinClick();
    void OnBtnCreateClick();
    void OnBtnOnThisDeviceClick();
    void SendJoinRoomWithPassword(const std::string& roomId);
    void SendJoinRoom(const std::string& roomId, const std::string& password);
    void OnClientConnectedFinished(Object* sender, EventBase* event);
    // Not twice within two seconds, unless the first one has been answered.
    bool AcceptClick();
    // Puts the starting value back, so that the wait ends early. After a click at 10.0 the next
    // would have to wait until 12.0; after this, the last click seems to lie at -2.
    void ForgetClick() { lastClickTime = -kBetweenClicks; }
    void Refuse(const char* why);

    std::string m_QueryName;
    static constexpr double kBetweenClicks = 2;
    // Starts a whole interval below zero, so that even a click at time 0 has two seconds behind
    // it.
    double lastClickTime = -kBetweenClicks;
    double m_lastLook = 0;
    Ref<Sprite> m_gold, m_plain;  // of the buttons
};
