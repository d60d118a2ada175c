/*
 * Drives one bookmark of a book, both its look and the turning of pages. A click makes the tab the
 * current one: it puts the others out, stores its index in the shared instance manager and turns
 * the book forwards or backwards, depending on where the former tab lay. Clips and still sprites
 * change the same background of the button, so the handlers heed whether a clip is playing.
 * WhenStarted has to run before a tab is enabled or animated, as it finds the button and makes the
 * animator.
 */
#include "ui/DezavazovivBookmarkController.h"

#include "guikit/qvAnimationClip.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSpriteAnimation.h"
#include "input/CtrlwiseInputAdapter.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/UIKeyControls.h"

CLASS(DezavazovivBookmarkController, Component, AppearClip, SelectSpriteName, SelectClip, DeselectSelectedSpriteName,
      TargetNewPageLeft, LeftPageType, TargetNewPageRight, RightPageType);

static constexpr float kAppearTime = 0.35f, kSelectTime = 0.275f;

void DezavazovivBookmarkController::WhenStarted() {
    m_sprite = GetComponent<qvButton>();
    m_dezavazovivInstance = m_sprite->GetManager()->GetComponent<DezavazovivInstanceManager>();
    m_animator = gameObject()->AddComponent<qvSpriteAnimation>();
    m_animator->memberInfo = {m_sprite, "BackgroundSprite"};
    m_animator->SetLoopType(qvTweenLoopType::Once);
    m_animator->SetClip(AppearClip);
    m_animator->SetLength(kAppearTime);
    // The tab stays hidden until Enable shows it, usually by way of TriggerAppearAnimation.
    m_sprite->Hide();
    m_sprite->MouseEnter.Add<&DezavazovivBookmarkController::HandleMouseEnter>(this);
    m_sprite->MouseLeave.Add<&DezavazovivBookmarkController::HandleMouseLeave>(this);
    m_sprite->GotFocus.Add<&DezavazovivBookmarkController::Focus>(this);
    m_sprite->LostFocus.Add<&DezavazovivBookmarkController::Defocus>(this);
    m_sprite->Click.Add<&DezavazovivBookmarkController::SelectThisTab>(this);
    if (auto* keys = GetComponent<UIKeyControls>())
        keys->OnRightDown.Add<&DezavazovivBookmarkController::GoToPage>(this);
}

// May be asked before WhenStarted has found the button; the answer is then no.
bool DezavazovivBookmarkController::IsFocused() const { return m_sprite && m_sprite->HasFocus(); }

void DezavazovivBookmarkController::ForceFocus() {
    if (m_sprite) m_sprite->Focus();
}

void DezavazovivBookmarkController::Enable() {
    m_sprite->Enable();
    m_sprite->Show();
    m_sprite->SetIsInteractive(true);
    // WhenStarted has already added this handler, and Enable may be called repeatedly. Removing it
    // first leaves just one, so a click isn't handled twice.
    m_sprite->Click.Remove<&DezavazovivBookmarkController::SelectThisTab>(this);
    m_sprite->Click.Add<&DezavazovivBookmarkController::SelectThisTab>(this);
}

void DezavazovivBookmarkController::Disable() {
    if (!m_sprite) return;
    m_animator->Stop();
    m_sprite->Disable();
    m_sprite->Hide();
    m_sprite->SetIsInteractive(false);
    m_sprite->Click.Remove<&DezavazovivBookmarkController::SelectThisTab>(this);
}

// --- How it looks ---

void DezavazovivBookmarkController::Play(qvAnimationClip* clip, float length) {
    // The old clip is stopped before clip and length are changed, so each one starts afresh.
    m_animator->Stop();
    m_animator->SetClip(clip);
    m_animator->SetLength(length);
    m_animator->Play();
}

void DezavazovivBookmarkController::TriggerAppearAnimation() {
    Enable();
    // The current tab skips the appear clip, whose last sprite is the look of a tab that isn't
    // selected.
    if (m_isCurrentPage)
        TriggerSelectedAnimation();
    else
        Play(AppearClip, kAppearTime);
}

void DezavazovivBookmarkController::TriggerSelectedAnimation() {
    m_sprite->Show();
    Play(SelectClip, kSelectTime);
}

void DezavazovivBookmarkController::Show(const std::string& spriteName) { m_sprite->SetBackgroundSprite(spriteName); }
void DezavazovivBookmarkController::ShowFocused() {
    // The last sprite of a clip serves as the still picture that follows it, so a tab looks the
    // same whether it was animated or set directly.
    Show(m_isCurrentPage ? SelectClip->Sprites().back() : SelectSpriteName);
}
void DezavazovivBookmarkController::ShowUnfocused() {
    Show(m_isCurrentPage ? DeselectSelectedSpriteName : AppearClip->Sprites().back());
}

void DezavazovivBookmarkController::HandleMouseEnter(qvControl*, qvMouseEventArgs*) {
    // A running clip would overwrite the sprite that is set here, so hovering has no effect until
    // it ends.
    if (m_animator->IsPlaying()) return;
    ShowFocused();
    m_sprite->Focus();
}

void DezavazovivBookmarkController::HandleMouseLeave(qvControl* control, qvMouseEventArgs*) {
    // A tab that holds the focus stays lit when the mouse leaves; losing the focus puts it out.
    if (!m_animator->IsPlaying() && !m_sprite->HasFocus()) Defocus(control, nullptr);
}

void DezavazovivBookmarkController::Focus(qvControl*, qvFocusEventArgs*) { ShowFocused(); }

void DezavazovivBookmarkController::Defocus(qvControl*, qvFocusEventArgs*) {
    m_animator->Stop();
    ShowUnfocused();
}

// --- Where it leads ---

void DezavazovivBookmarkController::SelectThisTab(qvControl*, qvMouseEventArgs*) { SetIsCurrentPage(true); }

void DezavazovivBookmarkController::SetIsCurrentPage(bool value) {
    // Clicking the current tab again turns no page. This also lets BecomeCurrent call all the
    // other tabs freely, since those that are already out do nothing.
    if (m_isCurrentPage == value) return;
    m_isCurrentPage = value;
    if (value) return BecomeCurrent();
    m_animator->Stop();
    Show(AppearClip->Sprites().back());
}

void DezavazovivBookmarkController::BecomeCurrent() {
    // Read before the loop overwrites it; the direction of the turn depends on the old index.
    const int previous = m_dezavazovivInstance->CurrentlySelectedTabIndex;
    Show(DeselectSelectedSpriteName);
    TriggerSelectedAnimation();
    const auto& tabs = m_dezavazovivInstance->bookmarks;
    for (size_t i = 0; i < tabs.size(); ++i) {
        if (tabs[i] == this)
            m_dezavazovivInstance->CurrentlySelectedTabIndex = static_cast<int>(i);
        else
            tabs[i]->SetIsCurrentPage(false);
    }
    const int index = m_dezavazovivInstance->CurrentlySelectedTabIndex;
    DezavazovivController* book = DezavazovivController::ForceInstance();
    // Going from tab 1 to tab 3 turns forwards, from 3 to 0 backwards. If the index was already
    // this tab's, no page is turned.
    if (index > previous) book->TurnToNextPage(TargetNewPageLeft, LeftPageType, TargetNewPageRight, RightPageType);
    if (index < previous) book->TurnToPreviousPage(TargetNewPageLeft, LeftPageType, TargetNewPageRight, RightPageType);
    // A page that lies open already has lit what one is likely to press.
    if (index != previous || !qvGUIManager::ActiveControl()) m_sprite->Focus();
}

// Moves the focus from the tab into the book, to the first page that has something to return to.
// The page that is about to open on the left is asked first, then the left and the right one that
// lie open; if none has a target, the focus stays on the tab.
void DezavazovivBookmarkController::GoToPage() {
    const DezavazovivController* book = DezavazovivController::ForceInstance();
    for (const DezavazovivPageRenderer* page :
         {book->m_ImpendingLeftPageManager.Get(), book->m_CurrentLeftPageManager.Get(),
          book->m_CurrentRightPageManager.Get()}) {
        if (!page || !page->LastFocusTarget()) continue;
        // The press that led here must not also move the focus on within the page in the same
        // frame.
        CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);
        return page->LastFocusTarget()->Focus();
    }
}
