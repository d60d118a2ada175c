#pragma once
#include "engine/widgets/Control.h"
#include "engine/widgets/ScrollList.h"

class DropdownRow;
class Label;
class LayoutRect;

// Shows one of several texts, and when it is pressed all of them, to choose from:
//     - name: Language
//       components: [Image, Dropdown: {options: [English, 中文], label: ./Text, popup: ./Popup, list: ./Popup/List,
//       row: ./Row}]
// The popup opens below, or above where there is no room. It is as high as its rows, but no higher than it was
// authored.
class Dropdown : public Control, public IPointerClick, public IScrollListDelegate {
public:
    std::vector<std::string> options;
    int value = 0;  // the option that is shown; -1 for none
    Ref<Label> label;
    Ref<LayoutRect> popup;
    Ref<ScrollList> list;  // in the popup
    Ref<DropdownRow> row;  // the template of its rows
    Event<void(int value)> OnValueChanged;

    void SetOptions(std::vector<std::string> newOptions, int newValue = 0);
    void SetValue(int newValue);
    bool IsOpen() const;
    void Open();
    void Close();

    int GetNumberOfCells(ScrollList* list) override;
    float GetCellViewSize(ScrollList* list, int dataIndex) override;
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

    void Submit() override;
    void OnPointerClick(const PointerEvent& event) override { Submit(); }
    void WhenCreated() override;
    void WhenDisabled() override;

private:
    void ShowValue() const;
    void PlacePopup();

    float m_popupHeight = 0, m_popupFrame = 0, m_popupGap = 0;
};

// An option in the list of a dropdown, beside a Button.
class DropdownRow : public ScrollCell {
public:
    Ref<Label> label;
    Ref<GameObject> mark;  // shown on the present choice

    void WhenCreated() override;

private:
    void HandleClick();
};
