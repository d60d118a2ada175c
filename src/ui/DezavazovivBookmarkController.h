#pragma once
#include "ui/DezavazovivPageRenderer.h"

class qvAnimationClip;

// A tab of the book.
class DezavazovivBookmarkController : public Component {
public:
    Ref<qvAnimationClip> AppearClip;
    std::string SelectSpriteName;
    Ref<qvAnimationClip> SelectClip;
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

private:
    bool m_isCurrentPage = false;
};
