/*
 * Moves the focus through the rows of an options page and works the focused row, for callers that
 * have buttons instead of keys. Up and down search the list for the next usable row and wrap
 * around at its ends; left, right and click are passed to the focused row according to its type.
 * The rows come from the scene or, if none are listed, from the children when the object is
 * created, and their order in the list is the order of the moves.
 */
#include "ui/menus/OrvikOpentionMenuList.h"

#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "ui/menus/OrvikOptionsMenuItem.h"

CLASS(OrvikOpentionMenuList, Component, Title, OrvikOptionsMenuItems);

using ItemType = OrvikOptionsMenuItem::OrvikOptionsMenuItemType;

static bool IsUsable(const OrvikOptionsMenuItem* row) { return row && row->Self() && row->Self()->IsCanFocus(); }

void OrvikOpentionMenuList::WhenCreated() {
    if (!OrvikOptionsMenuItems.empty()) return;
    // The argument true presumably matters for rows that are inactive at this moment; they are
    // skipped later by the checks for being shown or usable.
    for (OrvikOptionsMenuItem* row : gameObject()->GetComponentsInChildren<OrvikOptionsMenuItem>(true))
        OrvikOptionsMenuItems.emplace_back(row);
}

OrvikOptionsMenuItem* OrvikOpentionMenuList::GetCurrentFocus() const {
    auto isShown = [](const OrvikOptionsMenuItem* row) { return row && row->gameObject()->IsActive(); };
    // IsFouce is kept by the row itself in DoFocus and LostFocus. Without a focused row the first
    // one shown stands in, so left, right and click can act on a row that hasn't the focus.
    for (OrvikOptionsMenuItem* row : OrvikOptionsMenuItems)
        if (isShown(row) && row->IsFouce) return row;
    const auto first = std::ranges::find_if(OrvikOptionsMenuItems, isShown);
    return first == OrvikOptionsMenuItems.end() ? nullptr : first->Get();
}

void OrvikOpentionMenuList::SetDefaultFocus() {
    const auto row = std::ranges::find_if(OrvikOptionsMenuItems, IsUsable);
    if (row != OrvikOptionsMenuItems.end()) qvGUIManager::SetFocus((*row)->Self());
}

// With no row shown it tries to set a default focus and answers 0.
int OrvikOpentionMenuList::FocusedIndex() {
    const OrvikOptionsMenuItem* current = GetCurrentFocus();
    if (!current) SetDefaultFocus();
    const auto found = std::ranges::find(OrvikOptionsMenuItems, current);
    return !current ? 0 : static_cast<int>(found - OrvikOptionsMenuItems.begin());
}

bool OrvikOpentionMenuList::FocusWithin(int from, int to) {
    const int step = from <= to ? 1 : -1;
    // Both ends are included: from 3 to 0 it tries 3, 2, 1 and 0 and stops at -1. Both must be
    // valid places, as nothing checks them.
    for (int i = from; i != to + step; i += step) {
        const OrvikOptionsMenuItem* row = OrvikOptionsMenuItems[i];
        if (!IsUsable(row) || row->Self()->HasFocus()) continue;
        qvGUIManager::SetFocus(row->Self());
        return true;
    }
    return false;
}

void OrvikOpentionMenuList::FocusUp() {
    const int last = static_cast<int>(OrvikOptionsMenuItems.size()) - 1;
    // The second search wraps round from the bottom and ends at 1, as the first has already tried
    // row 0. With a single row it would run from 0 to 1, past the end, hence the check for last >
    // 0.
    if (last >= 0 && !FocusWithin(FocusedIndex(), 0) && last > 0) FocusWithin(last, 1);
}

void OrvikOpentionMenuList::FocusDown() {
    const int last = static_cast<int>(OrvikOptionsMenuItems.size()) - 1;
    // The focused row is skipped by FocusWithin, so a page with one usable row keeps its focus.
    if (last >= 0 && !FocusWithin(FocusedIndex(), last)) FocusWithin(0, last);
}

void OrvikOpentionMenuList::FocusLeft() {
    OrvikOptionsMenuItem* row = GetCurrentFocus();
    if (row && row->itemType == ItemType::LeftRightArrow) row->LeftArrow();
    if (row && row->itemType == ItemType::Fillbar) row->FillBarContorlSub();
}

void OrvikOpentionMenuList::FocusRight() {
    OrvikOptionsMenuItem* row = GetCurrentFocus();
    if (row && row->itemType == ItemType::LeftRightArrow) row->RightArrow();
    if (row && row->itemType == ItemType::Fillbar) row->FillBarControlAdd();
}

void OrvikOpentionMenuList::OnClick() {
    OrvikOptionsMenuItem* row = GetCurrentFocus();
    if (row && row->itemType == ItemType::Button) row->buttonControl->SimulateClick();
    if (row && row->itemType == ItemType::Checkbox) row->ToggleCheckBox();
}
