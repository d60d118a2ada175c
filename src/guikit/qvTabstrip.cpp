/*
 * Lays out buttons in a row and keeps one of them chosen. Clicks, focus, keys and flicks all end
 * in SetSelectedIndex(), which limits the index, sets the button states, raises the event and then
 * turns the pages of the container, if there is one. Tabs and pages belong together by index
 * alone. Since a button's state can change for other reasons, EachFrame() puts the look of the
 * chosen tab back.
 */
#include "guikit/qvTabstrip.h"

#include "engine/input/KeyCode.h"
#include "engine/scene/Members.h"
#include "guikit/qvButton.h"
#include "guikit/qvFlickGesture.h"
#include "guikit/qvTabContainer.h"

CLASS(qvTabstrip, qvContainer, layoutPadding, scrollPosition, selectedIndex, pageContainer, allowKeyboardNavigation);
EVENTS(qvTabstrip, SelectedIndexChanged);
METHODS(qvTabstrip, TurnByFlick);

void qvTabstrip::WhenEnabled() {
    qvContainer::WhenEnabled();
    if (size == Vector2()) SetSize({256, 26});
    updateControlHierarchy(true);
    // A strip saved with no choice starts on its first tab. If the index is unchanged this does
    // nothing, and EachFrame() lights up the tab.
    SetSelectedIndex(std::max(selectedIndex, 0));
}

void qvTabstrip::EachFrame() {
    qvContainer::EachFrame();
    if (IsInvalid()) Arrange();
    ShowSelectedTab();
}

// --- The tabs ---

void qvTabstrip::SetLayoutPadding(qvRectOffset value) {
    value = value.Constrained();
    if (layoutPadding == value) return;
    layoutPadding = value;
    Arrange();
}

void qvTabstrip::ArrangeControls() {
    Vector2 place = Vector2(layoutPadding.left, layoutPadding.top) - scrollPosition;
    std::vector<Ref<qvControl>> tabs = Controls();
    for (qvControl* tab : tabs) {
        // The qualified call takes the answer of Component itself, not that of an override in a
        // derived class. Tabs skipped here leave no gap in the row.
        if (!tab->IsVisible() || !tab->Component::IsEnabled() || !tab->gameObject()->IsActive()) continue;
        tab->SetRelativePosition(place);
        // Left and right padding together part the tabs: with 4 and 2 and tabs 50 wide,
        // unscrolled, the first is at 4 and the second at 4 + 50 + 6 = 60.
        place.x += tab->size.x + static_cast<float>(layoutPadding.horizontal());
    }
}

qvControl* qvTabstrip::AddTab(const std::string& Text) {
    auto isButton = [](qvControl* child) { return As<qvButton>(child) != nullptr; };
    // Found before the new tab is added, which would otherwise be the model of an empty strip.
    auto first = std::ranges::find_if(Controls(), isButton);
    auto* model = first != Controls().end() ? As<qvButton>(first->Get()) : nullptr;
    std::string name = Format("Tab {0}", Controls().size() + 1);
    auto* tab = AddControl<qvButton>();
    tab->gameObject()->SetName(name);
    tab->SetAtlas(Atlas());
    tab->SetText(Text.empty() ? name : Text);
    // The strip is the group of its buttons.
    tab->SetButtonGroup(this);
    if (model) {
        tab->SetAtlas(model->Atlas());
        tab->SetFont(model->Font());
        tab->SetAutoSize(model->AutoSize());
        tab->SetSize(model->Size());
        tab->SetBackgroundSprite(model->BackgroundSprite());
        tab->SetDisabledSprite(model->DisabledSprite());
        tab->SetFocusSprite(model->FocusSprite());
        tab->SetHoverSprite(model->HoverSprite());
        tab->SetPressedSprite(model->PressedSprite());
        tab->SetShadow(model->Shadow());
        tab->SetShadowColor(model->ShadowColor());
        tab->SetShadowOffset(model->ShadowOffset());
        tab->SetTextColor(model->TextColor());
        tab->SetTextAlignment(model->TextAlignment());
        tab->SetPadding(model->Padding());
    }
    // Adds one page for the new tab; the two lists are matched by position.
    if (pageContainer) pageContainer->AddTabPage();
    Arrange();
    Invalidate();
    return tab;
}

void qvTabstrip::SwitchTab(int index, bool canBeUsed) {
    // An index without a tab is ignored.
    if (index >= 0 && index < static_cast<int>(Controls().size())) Controls()[index]->SetIsEnabled(canBeUsed);
}

// Pages are only ever added here, so a container with more pages than tabs keeps them. Null lets
// go of the container and leaves its pages as they are.
void qvTabstrip::SetTabPages(qvTabContainer* value) {
    if (pageContainer == value) return;
    pageContainer = value;
    if (value) {
        while (value->Controls().size() < Controls().size()) value->AddTabPage();
        value->SetSelectedIndex(selectedIndex);
    }
    Invalidate();
}

// --- The choice ---

void qvTabstrip::SetSelectedIndex(int value) {
    std::vector<Ref<qvControl>> tabs = Controls();
    int count = static_cast<int>(tabs.size());
    // An empty strip gives -1. Callers can therefore pass an index one past the last tab and stay
    // on the last.
    value = std::clamp(value, -1, count - 1);
    if (value == selectedIndex) return;
    selectedIndex = value;
    for (int i = 0; i < count; ++i)
        if (auto* tab = As<qvButton>(tabs[i].Get()))
            tab->SetState(i == value ? qvButton::ButtonState::Focus : qvButton::ButtonState::Default);
    Invalidate();
    OnSelectedIndexChanged();
    // Reads the field again and not value, because a listener may have chosen another tab in the
    // meantime.
    if (pageContainer) pageContainer->SetSelectedIndex(selectedIndex);
}

void qvTabstrip::OnSelectedIndexChanged() {
    SignalHierarchy("OnSelectedIndexChanged", {this, selectedIndex});
    SelectedIndexChanged(this, selectedIndex);
}

// Only direct children are tabs; a control inside a button is not one.
bool qvTabstrip::IsTab(const qvControl* control) const { return control && control->Parent() == this; }

void qvTabstrip::SelectTab(const qvControl* tab) {
    // Relies on the ZOrder of a tab being its position in Controls().
    if (IsTab(tab)) SetSelectedIndex(tab->ZOrder());
}

// Unless the mouse is over it, which shows what it does.
void qvTabstrip::ShowSelectedTab() {
    // The index may no longer fit if tabs have been removed since it was set.
    if (selectedIndex < 0 || selectedIndex >= static_cast<int>(Controls().size())) return;
    auto* tab = As<qvButton>(Controls()[selectedIndex].Get());
    if (tab && !tab->ContainsMouse()) tab->SetState(qvButton::ButtonState::Focus);
}

void qvTabstrip::TurnByFlick(qvFlickGesture* gesture) {
    const Vector2 way = gesture->CurrentPosition - gesture->StartPosition;
    // Mostly sideways movement counts, and a move to the left goes on to the next tab: (-80, 30)
    // on tab 1 chooses tab 2. The lower limit of 0 matters because -1 would choose none.
    if (std::abs(way.x) > std::abs(way.y)) SetSelectedIndex(std::max(0, selectedIndex + (way.x < 0 ? 1 : -1)));
}

void qvTabstrip::OnClick(qvMouseEventArgs* args) {
    SelectTab(args->Source);
    qvContainer::OnClick(args);
}

void qvTabstrip::OnGotFocus(qvFocusEventArgs* args) {
    SelectTab(args->GotFocus());
    qvContainer::OnGotFocus(args);
}

void qvTabstrip::OnLostFocus(qvFocusEventArgs* args) {
    qvContainer::OnLostFocus(args);
    // The tab may still be the chosen one, so its look is restored after the base class has
    // handled the loss, without waiting for the next frame.
    if (IsTab(args->LostFocus)) ShowSelectedTab();
}

void qvTabstrip::OnKeyDown(qvKeyEventArgs* args) {
    if (args->Used) return;
    bool isTabKey = args->KeyCode == KeyCode::Tab;
    bool isBack = args->KeyCode == KeyCode::LeftArrow || (isTabKey && args->Shift);
    bool isOn = args->KeyCode == KeyCode::RightArrow || (isTabKey && !args->Shift);
    if (!allowKeyboardNavigation || !(isBack || isOn)) {
        qvContainer::OnKeyDown(args);
        return;
    }
    // Going back stops at 0 and going on is limited by SetSelectedIndex(). The key counts as used
    // even when the choice stays the same at either end.
    SetSelectedIndex(isBack ? std::max(0, selectedIndex - 1) : selectedIndex + 1);
    args->Use();
}
