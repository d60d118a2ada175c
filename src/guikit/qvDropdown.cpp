/*
 * Shows one item of a list and opens a listbox to choose another. The listbox belongs to the
 * manager, not to this control, so it must be placed, listened to and destroyed by hand. m_popup
 * also tells whether the list is open: OpenPopup sets it and ClosePopup clears it. Keys, wheel and
 * list change the choice through SetSelectedIndex, which keeps both sides equal. The list closes
 * on loss of focus, a press elsewhere, Return or Escape, and Escape also brings back the earlier
 * choice.
 */
#include "guikit/qvDropdown.h"

#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvListbox.h"
#include "guikit/qvScrollbar.h"

CLASS(qvDropdown, qvFieldBase, items, selectedIndex, triggerButton, textColor, disabledTextColor, textScale,
      textFieldPadding, listPosition, listWidth, listHeight, listOffset, listPadding, listBackground, listScrollbar,
      itemHeight, itemHighlight, itemHover, openOnMouseDown, clickWhenSpacePressed);
PROPERTIES(qvDropdown, SelectedIndex);
EVENTS(qvDropdown, SelectedIndexChanged, DropdownOpen, DropdownClose);

// --- Life ---

void qvDropdown::WhenEnabled() {
    qvFieldBase::WhenEnabled();
    ListenToTrigger(true);
}

void qvDropdown::WhenDisabled() {
    qvFieldBase::WhenDisabled();
    ListenToTrigger(false);
    // Does not ask the listeners, since an override would leave a list open for a disabled
    // control.
    ClosePopup(false);
}

void qvDropdown::OnLocalize() {
    qvFieldBase::OnLocalize();
    std::vector<std::string> localized;
    // Items are translated in place, so the selected index still points to the same one.
    for (const std::string& item : items) localized.push_back(getLocalizedValue(item));
    Change(items, localized);
}

// --- The choice ---

void qvDropdown::SetSelectedIndex(int value) {
    // -1 means no choice. With three items, 7 becomes 2 and -5 becomes -1; without items the
    // result is -1.
    value = std::clamp(value, -1, static_cast<int>(items.size()) - 1);
    if (value == selectedIndex) return;
    // Must be set before the list is told: the list's event comes back here through
    // HandlePopupSelection, and the test above ends the round.
    selectedIndex = value;
    if (m_popup) m_popup->SetSelectedIndex(value);
    qvFontManager::Invalidate(Font());
    OnSelectedIndexChanged();
    Invalidate();
}

void qvDropdown::OnSelectedIndexChanged() {
    SignalHierarchy("OnSelectedIndexChanged", {this, selectedIndex});
    SelectedIndexChanged(this, selectedIndex);
}

std::string qvDropdown::SelectedValue() const {
    // The items can have become fewer since the choice was made, so the upper end is checked as
    // well.
    bool isSelected = selectedIndex >= 0 && selectedIndex < static_cast<int>(items.size());
    return isSelected ? items[selectedIndex] : "";
}

void qvDropdown::SetSelectedValue(const std::string& value) {
    auto found = std::ranges::find(items, value);
    // The first of equal items wins, and a value that is not in the list clears the choice.
    Change(selectedIndex, found != items.end() ? static_cast<int>(found - items.begin()) : -1);
}

void qvDropdown::SetTextScale(float value) {
    // An open list was built with the old scale, so it closes. Values below 0.1 count as 0.1.
    if (!Mathf::Approximately(textScale, std::max(0.1f, value))) ClosePopup();
    ChangeTextScale(textScale, value);
}

void qvDropdown::SetListScrollbar(qvScrollbar* value) { Change(listScrollbar, value); }

// --- The list ---

qvListbox* qvDropdown::Popup() const { return m_popup; }

// Grows with the items up to listHeight. With 10 pixels of padding, items of 25 and a limit of
// 200, four items take 110 and ten are cut from 260 to 200. A listWidth below 1 takes the
// dropdown's own width.
Vector2 qvDropdown::calculatePopupSize() const {
    int height = listPadding.vertical() + itemHeight * static_cast<int>(items.size());
    return {listWidth >= 1 ? static_cast<float>(listWidth) : size.x, static_cast<float>(std::min(height, listHeight))};
}

void qvDropdown::OpenPopup() {
    if (m_popup || items.empty() || !GetManager()) return;
    // Kept for LeavePopup, and read before anything below can change the choice.
    m_indexBeforePopup = selectedIndex;
    Vector2 popupSize = calculatePopupSize();
    m_popup = GetManager()->AddControl<qvListbox>();
    m_popup->gameObject()->SetName(Name() + " - Dropdown List");
    m_popup->SetAtlas(Atlas());
    m_popup->SetAnchor(qvAnchorStyle::Top | qvAnchorStyle::Left);
    m_popup->SetColor(color);
    m_popup->SetFont(Font());
    m_popup->SetSize(popupSize);
    m_popup->SetItemHeight(itemHeight);
    m_popup->SetItemHighlight(itemHighlight);
    m_popup->SetItemHover(itemHover);
    m_popup->SetItemPadding(textFieldPadding);
    m_popup->SetItemTextColor(textColor);
    m_popup->SetItemTextScale(textScale);
    m_popup->SetItems(items);
    m_popup->SetListPadding(listPadding);
    m_popup->SetBackgroundSprite(listBackground);
    m_popup->SetShadow(shadow);
    m_popup->SetShadowColor(shadowColor);
    m_popup->SetShadowOffset(shadowOffset);
    m_popup->BringToFront();
    // While another control is modal, the list has to become modal itself to get input; ClosePopup
    // takes it off again.
    if (qvGUIManager::GetModalControl()) qvGUIManager::PushModal(m_popup);
    // The height was limited before, so it reaches listHeight only when the items fill or exceed
    // the space.
    if (listScrollbar && popupSize.y >= static_cast<float>(listHeight)) AddScrollbar(popupSize.x);
    PlacePopup();
    ListenToPopup(true);
    // The list starts on its first item when nothing was chosen. As listening has begun, that
    // choice can reach the dropdown too, and Escape still restores -1.
    m_popup->SetSelectedIndex(std::max(0, selectedIndex));
    m_popup->EnsureVisible(m_popup->SelectedIndex());
    m_popup->Focus();
    bool isOverridden = false;
    DropdownOpen(this, m_popup, isOverridden);
    Signal("OnDropdownOpen", {this, m_popup.Get()});
}

// At the right edge, of which the items leave it as much as it needs.
void qvDropdown::AddScrollbar(float popupWidth) {
    auto* bar = As<qvScrollbar>(m_popup->AddPrefab(listScrollbar->gameObject()));
    bar->gameObject()->SetActive(true);
    // With a width of 200 and a bar of 16, the list shrinks to 184 and the bar stands at 184, just
    // outside the list.
    m_popup->SetWidth(popupWidth - bar->Width());
    m_popup->SetScrollbar(bar);
    bar->SetHeight(m_popup->Height());
    bar->SetRelativePosition({popupWidth - bar->Width(), 0, 0});
    // Anchored once height and place are final, so that the bar follows the list from there.
    bar->SetAnchor(qvAnchorStyle::Top | qvAnchorStyle::Bottom);
}

void qvDropdown::PlacePopup() {
    // Where the list would end if it opened below. At y = 1000 with a height of 30, a list of 200
    // would reach 1230; on a screen 1080 high it opens above instead, starting 200 over the upper
    // edge.
    float below = GetAbsolutePosition().y + size.y + m_popup->Height();
    bool isAbove = listPosition == PopupListPosition::Above ||
                   (listPosition == PopupListPosition::Automatic && GetManager()->GetScreenSize().y <= below);
    Vector2 corner = listOffset + Vector2(0, isAbove ? -m_popup->Height() : size.y);
    m_popup->transform()->SetPosition(PointInWorld(corner));
    m_popup->transform()->SetRotation(transform()->Rotation());
    // The transform was set directly, without the reset that MoveTo brings. Force is needed
    // because a suspended layout would refuse it.
    m_popup->ResetLayout(false, true);
}

void qvDropdown::ClosePopup(bool allowOverride) {
    if (!m_popup) return;
    if (qvGUIManager::PeekModal(m_popup)) qvGUIManager::PopModal();
    // Stops listening first, so that destroying the list does not call back into this control.
    ListenToPopup(false);
    // Cleared before the listeners run: if one of them closes the list again, that call returns at
    // once. The local reference keeps the list alive meanwhile.
    Ref<qvListbox> popup = std::exchange(m_popup, nullptr);
    if (allowOverride) {
        bool isOverridden = false;
        DropdownClose(this, popup, isOverridden);
        // A listener that overrides takes over the list and has to destroy it itself.
        if (isOverridden) return;
        Signal("OnDropdownClose", {this, popup.Get()});
    }
    popup->gameObject()->Destroy();
}

void qvDropdown::LeavePopup() {
    if (!m_popup) return;
    // Goes first, while the list is still open, so the restored choice is reported before the
    // closing.
    SetSelectedIndex(m_indexBeforePopup);
    ClosePopup();
}

void qvDropdown::ListenToPopup(bool listen) {
    if (listen) {
        m_popup->SelectedIndexChanged.Add<&qvDropdown::HandlePopupSelection>(this);
        m_popup->LeaveFocus.Add<&qvDropdown::HandlePopupLeft>(this);
        m_popup->ItemClicked.Add<&qvDropdown::HandleItemClicked>(this);
        m_popup->KeyDown.Add<&qvDropdown::HandlePopupKey>(this);
    } else {
        m_popup->SelectedIndexChanged.Remove<&qvDropdown::HandlePopupSelection>(this);
        m_popup->LeaveFocus.Remove<&qvDropdown::HandlePopupLeft>(this);
        m_popup->ItemClicked.Remove<&qvDropdown::HandleItemClicked>(this);
        m_popup->KeyDown.Remove<&qvDropdown::HandlePopupKey>(this);
    }
}

void qvDropdown::HandlePopupSelection(qvControl* list, int index) { SetSelectedIndex(index); }

void qvDropdown::HandlePopupLeft(qvControl* list, qvFocusEventArgs* args) {
    // The focus may move to a control inside the list, such as its scrollbar, without closing it.
    if (list->ContainsFocus()) return;
    // Pressing the trigger takes the focus and closes the list before the click arrives.
    // HandleTriggerClick reads this flag so as not to open it again.
    m_hasTriggerClosed = triggerButton && args->GotFocus() == triggerButton;
    ClosePopup();
}

void qvDropdown::HandlePopupKey(qvControl* list, qvKeyEventArgs* args) {
    if (args->KeyCode != KeyCode::Escape && args->KeyCode != KeyCode::Return) return;
    args->KeyCode == KeyCode::Escape ? LeavePopup() : ClosePopup();
    // Returns the focus to the dropdown, so that the arrow keys go on working there.
    Focus();
}

// --- Input ---

void qvDropdown::TogglePopup(bool wasOpen) {
    if (wasOpen)
        ClosePopup();
    else
        OpenPopup();
}

void qvDropdown::OnMouseDown(qvMouseEventArgs* args) {
    bool isForList = openOnMouseDown && !args->Used && args->Buttons == qvMouseButtons::Left && args->Source == this;
    bool wasOpen = m_popup;  // it closes when it loses the focus
    if (isForList) args->Use();
    qvFieldBase::OnMouseDown(args);
    if (isForList) TogglePopup(wasOpen);
}

void qvDropdown::SetTriggerButton(qvControl* value) {
    if (triggerButton == value) return;
    // Works on the field, so the old button must be let go before the new one is stored.
    ListenToTrigger(false);
    triggerButton = value;
    ListenToTrigger(Component::IsEnabled());
    Invalidate();
}

void qvDropdown::ListenToTrigger(bool listen) {
    if (!triggerButton) return;
    // Removing first lets this be called twice without a handler running twice for one click.
    triggerButton->Click.Remove<&qvDropdown::HandleTriggerClick>(this);
    triggerButton->MouseUp.Remove<&qvDropdown::HandleTriggerReleased>(this);
    if (!listen) return;
    triggerButton->Click.Add<&qvDropdown::HandleTriggerClick>(this);
    triggerButton->MouseUp.Add<&qvDropdown::HandleTriggerReleased>(this);  // elsewhere, too
}

void qvDropdown::HandleTriggerClick(qvControl* button, qvMouseEventArgs* args) {
    if (args->Used || args->Source != triggerButton) return;
    args->Use();
    // The exchange stands first so that the flag is reset in either case; behind an open popup it
    // would be skipped and spoil a later click.
    TogglePopup(std::exchange(m_hasTriggerClosed, false) || m_popup);
}

void qvDropdown::OnMouseWheel(qvMouseEventArgs* args) {
    // Turning by 1 goes from index 3 to 2. The wheel stops at the first item instead of clearing
    // the choice, and SetSelectedIndex limits the other end.
    SetSelectedIndex(std::max(0, selectedIndex - Mathf::RoundToInt(args->WheelDelta)));
    args->Use();
    qvFieldBase::OnMouseWheel(args);
}

void qvDropdown::OnKeyDown(qvKeyEventArgs* args) {
    int last = static_cast<int>(items.size()) - 1;
    switch (args->KeyCode) {
        case KeyCode::Return:
        case KeyCode::Space:
            if (clickWhenSpacePressed && IsInteractive()) OpenPopup();
            break;
        case KeyCode::UpArrow: SetSelectedIndex(std::max(0, selectedIndex - 1)); break;
        // Needs no check at the end of the list, as SetSelectedIndex stops at the last item.
        case KeyCode::DownArrow: SetSelectedIndex(selectedIndex + 1); break;
        case KeyCode::Home: SetSelectedIndex(0); break;
        case KeyCode::End: SetSelectedIndex(last); break;
        default: break;
    }
    qvFieldBase::OnKeyDown(args);
}

// Of the mouse or a finger.
static std::optional<Vector2> PressedPlace() {
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began) return touch.position;
    return Input::WasMouseButtonPressed(0) ? std::optional(Input::MousePosition()) : std::nullopt;
}

// A press elsewhere closes the list.
void qvDropdown::EachFrame() {
    qvFieldBase::EachFrame();
    const std::optional<Vector2> place = m_popup ? PressedPlace() : std::nullopt;
    if (!place) return;
    Ray ray = GetCamera()->ScreenToRay(*place);
    // The scrollbar is tested by itself because it stands beside the list. Without the trigger
    // here, a press on it would close the list and its click would open it again.
    qvControl* own[] = {triggerButton, m_popup, m_popup->Scrollbar(), this};
    if (std::ranges::none_of(own, [&](qvControl* control) { return control && control->MeetHotZone(ray); }))
        ClosePopup();
}

void qvDropdown::EachFrameLate() {
    qvFieldBase::EachFrameLate();
    // Catches a list that is without the focus although no LeaveFocus has closed it.
    if (m_popup && !m_popup->ContainsFocus()) ClosePopup();
}

// --- Drawing ---

void qvDropdown::UpdateFontInfo() {
    // Asks for the letters of the shown item alone; the open list takes care of its own.
    if (qvFontManager::IsDirty(Font())) Font()->RequestCharacters(SelectedValue(), textScale);
}

void qvDropdown::RenderContent() {
    // Nothing chosen and an empty item look the same: no text is drawn.
    if (SelectedValue().empty()) return;
    Vector2 area = size - Vector2(textFieldPadding.horizontal(), textFieldPadding.vertical());
    ObtainRenderer(Vector2(textFieldPadding.left, textFieldPadding.top), area, textScale,
                   IsEnabled() ? textColor : disabledTextColor)
        ->Render(SelectedValue(), m_textRenderData);
}
