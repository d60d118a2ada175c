#pragma once
#include "guikit/qvControl.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvSpriteStyle.h"

class qvScrollbar;

ENUM(qvScrollPanelLayoutDirection, Horizontal = 0, Vertical = 1);

// Shows a part of its controls, which players move about.
class qvScrollPanel : public qvControl {
public:
    using LayoutDirection = qvScrollPanelLayoutDirection;

    Event<PropertyChangedEventHandler<Vector2>> ScrollPositionChanged;

    Ref<qvAtlas> atlas;
    std::string backgroundSprite;
    Color32 backgroundColor{255, 255, 255, 255};
    bool autoReset = true;    // lays its controls out anew when settings change
    bool autoLayout = false;  // lines its controls up
    qvRectOffset scrollPadding;
    qvRectOffset autoScrollPadding;
    qvRectOffset flowPadding;
    LayoutDirection flowDirection = LayoutDirection::Horizontal;
    bool wrapLayout = false;
    Vector2 scrollPosition;
    int scrollWheelAmount = 10;
    Ref<qvScrollbar> horzScroll;
    Ref<qvScrollbar> vertScroll;
    qvControlOrientation wheelDirection = qvControlOrientation::Horizontal;
    bool scrollWithArrowKeys = false;
    bool useScrollMomentum = false;
    bool useVirtualScrolling = false;
    bool autoFitVirtualTiles = true;
    Ref<qvControl> virtualScrollingTile;
    bool LockScrollPanelToZero = false;

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    void SetBackgroundSprite(const std::string& value) { Change(backgroundSprite, value); }
    Color32 BackgroundColor() const { return backgroundColor; }
    void SetBackgroundColor(Color32 value) { Change(backgroundColor, value); }
    qvRectOffset ScrollPadding() const { return scrollPadding; }
    void SetScrollPadding(qvRectOffset value);
    qvRectOffset FlowPadding() const { return flowPadding; }
    void SetFlowPadding(qvRectOffset value);
    Vector2 ScrollPosition() const { return scrollPosition; }
    // At most to where the content ends.
    void SetScrollPosition(Vector2 value);
    // How much longer the content is than the panel; negative when it is shorter.
    Vector2 GetMaxScrollPositionDimensions();

    void ScrollToTop();
    void ScrollToBottom();
    void ScrollToLeft();
    void ScrollToRight();
    void ScrollIntoView(qvControl* control);
    void ScrollIntoView(Vector2 positionRelativeToScrollPanelPx, Vector2 sizePx);
    void ScrollToPrimeViewingPosition(qvControl* control);
    void Reset();
    void FitToContents();
    void CenterChildControls();
    void OnRebuildRenderData() override;
};
