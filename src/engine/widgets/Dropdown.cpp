/*
 * Lets one of several texts be chosen from a popup list that is filled by the dropdown itself, as
 * the delegate of its ScrollList. Open shows the popup, loads the rows and then places it by their
 * total height; a click on a row closes it and hands the row's index to SetValue. Whether the
 * popup is active is the only record of being open.
 */
#include "engine/widgets/Dropdown.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

CLASS(Dropdown, Control, options, value, label, popup, list, row);
CLASS(DropdownRow, ScrollCell, label, mark);

void Dropdown::WhenCreated() {
    ShowValue();
    if (!popup || !list || !row) return;
    m_popupHeight = popup->Height();
    // What the popup needs around its list. Both heights are taken as authored, before PlacePopup
    // changes them.
    m_popupFrame = popup->Height() - list->GetComponent<LayoutRect>()->Height();
    m_popupGap = std::abs(popup->AnchoredPosition().y);
    constexpr int kAboveAll = 1000;
    auto* canvas = popup->GetComponent<Canvas>();
    if (!canvas) canvas = popup->gameObject()->AddComponent<Canvas>();
    canvas->SetSortingOrder(kAboveAll);
    // What is pressed beside the list reaches the dropdown, which closes it, and nothing else.
    auto* blocker = GameObject::Create("Blocker", popup->transform())->AddComponent<Widget>();
    constexpr float kEverything = 100000;
    blocker->SetSize({kEverything, kEverything});
    // Behind the rows, so that they get the pointer before it does.
    blocker->transform()->SetAsFirstSibling();
    row->gameObject()->SetActive(false);
    popup->gameObject()->SetActive(false);
}

void Dropdown::SetOptions(std::vector<std::string> newOptions, int newValue) {
    options = std::move(newOptions);
    if (IsOpen()) list->ReloadData();
    // SetValue returns early for an unchanged number, though the text behind it may be another one
    // now.
    if (value == newValue) ShowValue();
    SetValue(newValue);
}

void Dropdown::SetValue(int newValue) {
    // Without options both bounds are -1, which leaves none chosen.
    newValue = std::clamp(newValue, -1, static_cast<int>(options.size()) - 1);
    if (value == newValue) return;
    value = newValue;
    ShowValue();
    OnValueChanged(value);
}

void Dropdown::ShowValue() const {
    bool isOption = value >= 0 && value < static_cast<int>(options.size());
    if (label) label->SetText(isOption ? options[value] : "");
}

bool Dropdown::IsOpen() const { return popup && popup->gameObject()->IsActive(); }

void Dropdown::Submit() {
    if (IsOpen())
        Close();
    else if (IsInteractable())
        Open();
}

void Dropdown::Open() {
    if (!popup || !list || !row) return;
    popup->gameObject()->SetActive(true);
    list->SetDelegate(this);
    list->ReloadData();
    PlacePopup();
    // The present choice in the middle.
    float rowLength = GetCellViewSize(list, 0), chosenAt = static_cast<float>(value) * (rowLength + list->spacing);
    // Read after PlacePopup, which sets the popup's height. With rows of 40, no spacing, value 5
    // and a list 200 high, this is 200 + (40 - 200) / 2 = 120: the row from 200 to 240 is in the
    // middle of 120 to 320.
    list->SetOffset({0, chosenAt + (rowLength - list->GetComponent<LayoutRect>()->Height()) / 2});
    const ScrollCell* chosen = list->FindCell(std::max(value, 0));
    if (Selection::Current() && chosen) Selection::Select(chosen->GetComponent<Control>());
}

void Dropdown::PlacePopup() {
    // With a frame of 20 and an authored height of 300, rows of 120 give 140, and rows of 900 give
    // 300.
    float height = std::min(list->ContentSize().y + m_popupFrame, m_popupHeight);
    auto place = [&](float edge) {  // of the dropdown: 0 below, 1 above
        popup->SetAnchors({popup->anchorMin.x, edge}, {popup->anchorMax.x, edge});
        // The pivot is the opposite edge, so the popup grows away from the dropdown.
        popup->SetPivot({popup->pivot.x, 1 - edge});
        popup->SetHeight(height);
        popup->SetAnchoredPosition({popup->AnchoredPosition().x, edge > 0 ? m_popupGap : -m_popupGap});
    };
    const Canvas* canvas = popup->RootCanvas();
    if (!canvas) return;
    Rect screen = canvas->GetComponent<LayoutRect>()->LocalRect();
    place(0);
    // Below is kept if it fits, then above is tried; where neither fits, it is below again.
    if (canvas->AreaOf(*popup).y >= screen.y) return;
    place(1);
    if (canvas->AreaOf(*popup).YMax() > screen.YMax()) place(0);
}

void Dropdown::Close() {
    if (!IsOpen()) return;
    // The selection returns from the rows, which are turned off with the popup.
    if (Selection::Current()) Selection::Select(this);
    popup->gameObject()->SetActive(false);
}

void Dropdown::WhenDisabled() {
    Control::WhenDisabled();
    // Not by Close, which would select a control that is being disabled.
    if (popup) popup->gameObject()->SetActive(false);
}

int Dropdown::GetNumberOfCells(ScrollList*) { return static_cast<int>(options.size()); }
float Dropdown::GetCellViewSize(ScrollList*, int) { return row->GetComponent<LayoutRect>()->Height(); }

ScrollCell* Dropdown::GetCellView(ScrollList*, int dataIndex, int) {
    DropdownRow* cell = list->TakeCell(row.Get());
    if (cell->label) cell->label->SetText(options[dataIndex]);
    if (cell->mark) cell->mark->SetActive(dataIndex == value);
    return cell;
}

void DropdownRow::WhenCreated() {
    if (auto* button = GetComponent<Button>()) button->OnClick.Add<&DropdownRow::HandleClick>(this);
}

void DropdownRow::HandleClick() {
    auto* dropdown = gameObject()->GetComponentInParent<Dropdown>();
    if (!dropdown) return;
    // Closed first, so that listeners of OnValueChanged find it closed. Choosing the present
    // option again just closes it.
    dropdown->Close();
    dropdown->SetValue(DataIndex());
}
