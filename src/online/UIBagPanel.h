#pragma once
#include "app/UIElementBase.h"
#include "engine/widgets/ScrollList.h"
#include "online/UIBagCellData.h"

class Button;
class Image;
class Label;
class PlayerController;
class UIBagRowCellView;

// A page of the bag: what the player carries of one kind, and the button that drops the selected one.
class UIBagPanel : public UIElementBase, public IScrollListDelegate {
public:
    Ref<Button> m_BtnDrop;
    Ref<Label> m_TextBtnDrop;
    Ref<Image> m_ImageBtnDrop;
    Ref<ScrollList> m_Scroller;
    Ref<UIBagRowCellView> m_CellViewPrefab;
    int m_CellSize = 200;  // the height of a row
    int m_NumberOfCellsPerRow = 4;

    void OnAwake() override;
    void OnOpen() override;

    int GetNumberOfCells(ScrollList* list) override;
    float GetCellViewSize(ScrollList*, int) override { return static_cast<float>(m_CellSize); }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

protected:
    virtual std::vector<PickupObject*> Carried(PlayerController& player) const = 0;
    // The id of what is selected at first.
    virtual int FirstSelected(PlayerController& player) const = 0;
    virtual void Drop(PlayerController& player, PickupObject& pickup) = 0;
    virtual void UpdateBtnUI();

    static PlayerController* Player();
    // Dim buttons take no presses.
    static void ShowButton(Button& button, Image& image, Label& label, const char* key, bool isBright);
    int SelectedId() const { return m_SelectId; }

private:
    void InitPanel();
    void OnSelectedItemAction(int dataIndex, int itemId);
    bool IsCanBeDrop(const PickupObject* pickup) const;
    void OnBtnDropClick();

    int m_SelectId = -1;
    Ref<PickupObject> m_SelectedItem;
    std::vector<Ref<UIBagCellData>> m_DataList;
};

// The guns, of which the selected one can be taken in hand.
class UIBagWeaponPanel : public UIBagPanel {
public:
    Ref<Button> m_BtnUse;
    Ref<Label> m_TextBtnUse;
    Ref<Image> m_ImageBtnUse;

    void OnAwake() override;

protected:
    std::vector<PickupObject*> Carried(PlayerController& player) const override;
    int FirstSelected(PlayerController& player) const override;
    void Drop(PlayerController& player, PickupObject& pickup) override;
    void UpdateBtnUI() override;

private:
    void OnBtnUseClick();
};

// The items that work by themselves.
class UIBagItemPanel : public UIBagPanel {
protected:
    std::vector<PickupObject*> Carried(PlayerController& player) const override;
    int FirstSelected(PlayerController& player) const override;
    void Drop(PlayerController& player, PickupObject& pickup) override;
};
