/*
 * Keeps one table of all windows by their ids and another of those that are open. The windows are
 * made from a pack below the UI root, and are registered at the start, before which none can be
 * opened. Opening and closing change the second table along with the window's object, and the
 * questions about open windows are answered from that table alone. Each update also gives the
 * waiting questions their chance to come.
 */
#include "app/UIComponent.h"

#include "app/GameEntry.h"
#include "app/Questions.h"
#include "core/CoroutineComponent.h"
#include "core/WaitingSign.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/CanvasGroup.h"
#include "guikit/qvLanguageManager.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/SDKBase.h"
#include "online/SDKEntry.h"
#include "online/UILumenpane.h"
#include "ui/GameUIRoot.h"

CLASS(UIComponent, ComponentBase, m_UICamera, m_UIRoot, m_UIGreyMat, m_otherUIGreyMat, aniCanvasGroupList, battlePanel,
      uiWebView);

// Finds the windows in the scene, so MakeWindows must have run before.
void UIComponent::OnStart() { RegisterAllWindow(); }
void UIComponent::OnUpdate(float, float) { Questions::GoOn(); }

void UIComponent::RegisterAllWindow() {
    for (UIWindowBase* window : FindAll<UIWindowBase>(true)) RegisterWindow(window);
}

void UIComponent::RegisterWindow(UIWindowBase* uiWindow) {
    if (!uiWindow) return;
    // The first window with an id keeps its place; a second one is only logged.
    if (m_WindowDict.Contains(uiWindow->WindowId()))
        Log::Error("注册UI窗口失败，{0}已存在！", ToText(uiWindow->WindowId()));
    else
        m_WindowDict[uiWindow->WindowId()] = uiWindow;
}

void UIComponent::UnregisterWindow(UIWindowBase* uiWindow) {
    if (uiWindow) m_WindowDict.Remove(uiWindow->WindowId());
}

UIWindowBase* UIComponent::GetUIWindow(UIWindowId windowId) const {
    const Ref<UIWindowBase>* window = m_WindowDict.Find(windowId);
    return window ? window->Get() : nullptr;
}

// Of its group.
static void BringToFront(const UIWindowBase& window) {
    const Transform* root = window.transform()->Parent();
    int last = window.transform()->SiblingIndex();
    // Looks for the last sibling of the same group and takes its place. With A and B of one group
    // and C of the next, A moves behind B but stays before C. Siblings that aren't windows are
    // passed over.
    for (int i = last + 1; root && i < root->ChildCount(); ++i) {
        const auto* other = root->Child(i)->gameObject()->GetComponent<UIWindowBase>();
        if (other && other->GroupId() == window.GroupId()) last = i;
    }
    window.transform()->SetSiblingIndex(last);
}

void UIComponent::OpenWindow(UIWindowId uiWindowId, const UIWindowData& data) {
    if (uiWindowId == UIWindowId::Tutorial && GameEntry::IgnoreTutorial) return;
    // The data of a second call is dropped, and the open window goes on with what it has.
    if (IsUIWindowOpened(uiWindowId)) {
        Log::Message("UI：{0}已经打开，不能重复打开！", ToText(uiWindowId));
        return;
    }
    UIWindowBase* window = GetUIWindow(uiWindowId);
    if (!window) {
        Log::Warning("There is no window {0} yet.", ToText(uiWindowId));
        return;
    }
    BringToFront(*window);
    // Entered before OnOpen runs, so that a window which asks there finds itself open, and one
    // that closes itself there is taken out again.
    m_OpenedWindowDict[uiWindowId] = window;
    window->gameObject()->SetActive(true);
    window->LieOverGame();
    window->OnOpen(data);
    window->BeginWriting();
}

void UIComponent::CloseWindow(UIWindowBase* uiWindow) {
    if (!uiWindow) return;
    // Taken out first, so that OnClose already finds the window closed. Its object is switched off
    // last and is still there for OnClose to work with.
    m_OpenedWindowDict.Remove(uiWindow->WindowId());
    uiWindow->m_overlay.Close();
    uiWindow->OnClose();
    uiWindow->gameObject()->SetActive(false);
}

void UIComponent::CloseWindow(UIWindowId uiWindowId) { CloseWindow(GetUIWindow(uiWindowId)); }

bool UIComponent::IsUIWindowOpened(UIWindowId uiWindowId) const { return m_OpenedWindowDict.Contains(uiWindowId); }

bool UIComponent::GroupHaveWindowOpen(UIGroupId groupId) const {
    for (const auto& [id, window] : m_OpenedWindowDict)
        if (window->GroupId() == groupId) return true;
    return false;
}

bool UIComponent::HasPopWindowOpened() const {
    for (const auto& [id, window] : m_OpenedWindowDict) {
        UIGroupId group = window->GroupId();
        const bool isOfPauseMenu = id == UIWindowId::SetselectBtnPanel;
        // Relies on the order of the groups: those up to Default don't count as popups. Of the
        // ones above, short messages and the panel of the pause menu are left out.
        if (group > UIGroupId::Default && group != UIGroupId::FlyTips && !isOfPauseMenu) return true;
    }
    return false;
}

void UIComponent::ShowUIRoot() {
    Log::Message("[ShowUIRoot]");
    m_UIRoot->gameObject()->SetActive(true);
}

void UIComponent::HideUIRoot(bool fireEvent) {
    Log::Message("[HideUIRoot]");
    if (fireEvent) {
        // Made once and used again for later calls.
        if (!hideUiRootEvent) hideUiRootEvent = New<BeforeHideUiRootEvent>();
        // Goes out before the root is switched off, as listeners may still need what is below it.
        GameEntry::Event()->FireNow(this, hideUiRootEvent);
    }
    m_UIRoot->gameObject()->SetActive(false);
}

bool UIComponent::IsUiRootActive() const { return m_UIRoot->gameObject()->IsActiveSelf(); }

void UIComponent::SetAniGroupShow(bool isShow) {
    for (const Ref<CanvasGroup>& group : aniCanvasGroupList) {
        group->SetAlpha(isShow ? 1.0f : 0.0f);
        // Groups at zero alpha stay active, and would catch clicks unseen if they still blocked
        // pointers.
        group->SetBlocksPointers(isShow);
    }
}

qvLanguageManager* UIComponent::GetLanguageManager() {
    // Only the HUD's manager is remembered. The substitute below is looked up at each call, so
    // that the HUD's takes over as soon as there is one.
    if (!LanguageManager && GameUIRoot::Instance())
        LanguageManager = GameUIRoot::Instance()->GetComponent<qvLanguageManager>();
    // While a floor loads there is no HUD, and partners still come and go: the loading screen has the words, too.
    return LanguageManager ? LanguageManager.Get() : FindFirst<qvLanguageManager>(true);
}

void UIComponent::OpenSupport() {
    // Sets the flag and tests its old value in one step: further calls do nothing until the
    // routine has cleared it.
    if (std::exchange(m_isSupportOpening, true)) return;
    GameEntry::Coroutine()->Run(this, ShowSupportPage());
}

Routine UIComponent::ShowSupportPage() {
    {
        // The sign lasts as long as this object, so the block takes it away after 1.2 seconds, a
        // frame before support can be opened again.
        const WaitingSign waiting;
        SDKEntry::SDK()->OpenSupportPage();
        co_await UnscaledSeconds(1.2f);
    }
    co_await NextFrame();
    m_isSupportOpening = false;
}

void UIComponent::OpenH5Url(const std::string& url) {
    if (uiWebView && !UILumenpane::wikiUrl.empty()) uiWebView->ShowH5(url);
}

void UIComponent::OnAwake() {
    if (m_UIRoot) MakeWindows();
}

void UIComponent::MakeWindows() {
    Pack* pack = Pack::Open("windows_base_001");
    if (!pack) return;
    std::vector<UIWindowBase*> windows = pack->LoadEach<UIWindowBase>();
    // Later siblings are drawn over earlier ones, so higher groups must be made later. The stable
    // sort keeps the pack's order within a group, and BringToFront relies on groups standing
    // together.
    std::ranges::stable_sort(windows, {}, [](const UIWindowBase* window) { return window->GroupId(); });
    for (const UIWindowBase* window : windows) GameObject::Instantiate(window->gameObject(), m_UIRoot);
}
