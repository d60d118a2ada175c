/*
 * Keeps a stack of pages and shows the one at selectedIndex. Choosing an index sets the visibility
 * of each child, arranges them and then tells listeners, while arranging gives every panel the
 * same place inside the padding.
 */
#include "guikit/qvTabContainer.h"

#include "engine/scene/Members.h"
#include "guikit/qvPanel.h"

CLASS(qvTabContainer, qvContainer, padding, selectedIndex);
EVENTS(qvTabContainer, SelectedIndexChanged);

void qvTabContainer::WhenEnabled() {
    qvContainer::WhenEnabled();
    if (size == Vector2()) SetSize({256, 256});
}

void qvTabContainer::SetPadding(qvRectOffset value) {
    value = value.Constrained();
    if (padding == value) return;
    padding = value;
    Arrange();
}

void qvTabContainer::SetSelectedIndex(int value) {
    std::vector<Ref<qvControl>> pages = Controls();
    int count = static_cast<int>(pages.size());
    // Without pages both limits are -1, so the result is -1.
    value = std::clamp(value, -1, count - 1);
    if (value == selectedIndex) return;
    selectedIndex = value;
    for (int i = 0; i < count; ++i) pages[i]->SetIsVisible(i == value);
    Arrange();
    Invalidate();
    OnSelectedIndexChanged(value);
}

void qvTabContainer::OnSelectedIndexChanged(int Index) {
    SignalHierarchy("OnSelectedIndexChanged", {this, Index});
    SelectedIndexChanged(this, Index);
}

qvControl* qvTabContainer::AddTabPage() {
    auto isPage = [](qvControl* child) { return As<qvPanel>(child) != nullptr; };
    // The model and the name are settled before the page is added; in an empty container the new
    // page would otherwise be its own model. With two children present the name is "Tab Page 3".
    auto first = std::ranges::find_if(Controls(), isPage);
    auto* model = first != Controls().end() ? As<qvPanel>(first->Get()) : nullptr;
    std::string name = Format("Tab Page {0}", Controls().size() + 1);
    auto* page = AddControl<qvPanel>();
    page->gameObject()->SetName(name);
    page->SetAtlas(Atlas());
    page->SetAnchor(qvAnchorStyle::All);
    page->SetClipChildren(true);
    if (model) {
        page->SetAtlas(model->Atlas());
        page->SetBackgroundSprite(model->BackgroundSprite());
    }
    Arrange();
    Invalidate();
    return page;
}

void qvTabContainer::ArrangeControls() {
    std::vector<Ref<qvControl>> pages = Controls();
    for (qvControl* page : pages) {
        // Children that aren't panels keep their own place and size.
        if (!As<qvPanel>(page)) continue;
        // With a size of 256 by 256 and a padding of 10 on each side, a page is 236 by 236 at (10,
        // 10).
        page->SetSize(size - Vector2(padding.horizontal(), padding.vertical()));
        page->SetRelativePosition(Vector2(padding.left, padding.top));
    }
}
