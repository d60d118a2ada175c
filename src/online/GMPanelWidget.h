/*
 * Declares a panel of cheat buttons and the scrolling lists that feed it. A PickupList answers its
 * scroll list's questions about count, height and cells, with the count taken from its own ids. A
 * row that is clicked reports its place in the data through OnChosen. The panel holds one list for
 * guns or weapons and one for other things, and shares the frame rate switch with the rest of the
 * program through a static flag.
 */
#pragma once
#include "engine/widgets/ScrollList.h"

class Button;
class Image;
class Label;
class PickupObject;
class PlayerController;
class Toggle;

// A gun or an item in one of the panel's lists.
class ItemSetLayer : public ScrollCell {
public:
    Ref<Image> image;
    Ref<Label> text;
    Ref<Button> button;
    // Carries the row's place in the list's data, which is not a pickup's id.
    Event<void(int index)> OnChosen;

    void Refresh(const PickupObject& target, bool isOn);
    void WhenCreated() override;

private:
    // The index is read at the click and not when the handler is bound, so a cell that has
    // meanwhile been given another place reports the present one.
    void HandleClick() { OnChosen(DataIndex()); }
};

// A list of pickups of which one is chosen.
class PickupList : public Component, public IScrollListDelegate {
public:
    Ref<ItemSetLayer> row;
    bool showsGuns = false;

    int CurrentId() const;

    // One cell for each id, so valid data indices run from 0 to one less than this.
    int GetNumberOfCells(ScrollList* list) override { return static_cast<int>(m_ids.size()); }
    float GetCellViewSize(ScrollList* list, int dataIndex) override { return 64; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;
    void WhenStarted() override;

private:
    void Choose(int index);

    std::vector<int> m_ids;
    int m_chosen = 0;
};

// The panel of the game masters: gives things, kills, reveals and leads anywhere.
class GMPanelWidget : public Component {
public:
    // Static, so it can be read without any panel and keeps its value when one is destroyed.
    static inline bool isShowFPS = false;

    Ref<Button> closeBtn, godModeBtn, killMonsterBtn, addCoin1Btn, addCoin2Btn, goBossDoorBtn, goLevelBtn, addBtn1,
        addBtn2, JumpBtn, FPSBtn, MapShowBtn, curseUp, curseDown, blessingUp, blessingDown, testAchievementBtn;
    Ref<Label> godModeLabel, curseText, blessingText;
    Ref<PickupList> weaponList, propList;
    std::vector<Ref<Toggle>> selectItemList;  // the floors
    Ref<Toggle> addAtkToggle;
    Ref<Toggle> trialToggle;  // gives what testers need

    void OpenThisPanel();
    void CloseBtn_OnClick();
    void KillMonsterBtn_Click();
    // Into the player's hands.
    static void Give(PlayerController& player, const PickupObject& pickup);

    void WhenCreated() override;
    void WhenEnabled() override { ShowGodMode(); }
    void EachFrame() override;

private:
    void ShowGodMode();
    void GodModeBtn_Click();
    void GodModeAddAtk(bool value);
    void TrialToggle_Change(bool value);
    void AddCoin1Btn_Click();
    void AddCoin2Btn_Click();
    void GoBossDoorBtn_Click();
    void GoLevel();
    void AddGun();
    void AddProp();
    void JumpBtn_Click();
    void FPSBtn_Click() { isShowFPS = !isShowFPS; }
    void MapShowBtn_Click();
    void CurseUp_OnClick();
    void CurseDown_OnClick();
    void BlessingUp_OnClick();
    void BlessingDown_OnClick();
    void TestAchievementBtn_OnClick();

    int currentSetect = 1;  // the floor
};
