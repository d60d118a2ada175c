#pragma once
#include "ui/DezavazovivPageRenderer.h"

class DezavazovivInstanceManager;
class qvAnimationClip;
class qvFocusEventArgs;
class qvMouseEventArgs;
class qvSpriteAnimation;

// A tab of the book.
class DezavazovivBookmarkController : public Component {
public:
    Ref<qvAnimationClip> AppearClip;  // ends with the look of a tab at rest
    std::string SelectSpriteName;     // with the focus, while others are current
    Ref<qvAnimationClip> SelectClip;  // ends with the look of the current tab that has the focus
    std::string DeselectSelectedSpriteName;
    std::string TargetNewPageLeft;
    DezavazovivPageRendererPageType LeftPageType = DezavazovivPageRendererPageType::NONE;
    std::string TargetNewPageRight;
    DezavazovivPageRendererPageType RightPageType = DezavazovivPageRendererPageType::NONE;

    bool IsCurrentPage() const { return m_isCurrentPage; }
    // Turns to its pages.
    void SetIsCurrentPage(bool value);
    bool IsFocused() const;
    void ForceFocus();
    void Enable();
    void Disable();
    void TriggerAppearAnimation();
    void TriggerSelectedAnimation();

    void WhenStarted() override;

private:
    void HandleMouseEnter(qvControl* control, qvMouseEventArgs* args);
    void HandleMouseLeave(qvControl* control, qvMouseEventArgs* args);
    void Focus(qvControl* control, qvFocusEventArgs* args);
    void Defocus(qvControl* control, qvFocusEventArgs* args);
    void SelectThisTab(qvControl* control, qvMouseEventArgs* args);
    void GoToPage();
    void BecomeCurrent();
    void Play(qvAnimationClip* clip, float length);
    void ShowFocused();
    void ShowUnfocused();
    void Show(const std::string& spriteName);

    bool m_isCurrentPage = false;
    Ref<qvButton> m_sprite;
    Ref<qvSpriteAnimation> m_animator;
    Ref<DezavazovivInstanceManager> m_dezavazovivInstance;
};
