#include "guikit/qvScrollPanel.h"

CLASS(qvScrollPanel, qvControl, atlas, backgroundSprite, backgroundColor, autoReset, autoLayout, scrollPadding,
      autoScrollPadding, flowPadding, flowDirection, wrapLayout, scrollPosition, scrollWheelAmount, horzScroll,
      vertScroll, wheelDirection, scrollWithArrowKeys, useScrollMomentum, useVirtualScrolling, autoFitVirtualTiles,
      virtualScrollingTile, LockScrollPanelToZero);

void qvScrollPanel::SetScrollPadding(qvRectOffset value) { NotBuiltYet(); }
void qvScrollPanel::SetFlowPadding(qvRectOffset value) { NotBuiltYet(); }
void qvScrollPanel::SetScrollPosition(Vector2 value) { NotBuiltYet(); }
Vector2 qvScrollPanel::GetMaxScrollPositionDimensions() { return NotBuiltYet(); }
void qvScrollPanel::ScrollToTop() { NotBuiltYet(); }
void qvScrollPanel::ScrollToBottom() { NotBuiltYet(); }
void qvScrollPanel::ScrollToLeft() { NotBuiltYet(); }
void qvScrollPanel::ScrollToRight() { NotBuiltYet(); }
void qvScrollPanel::ScrollIntoView(qvControl* control) { NotBuiltYet(); }
void qvScrollPanel::ScrollIntoView(Vector2 positionRelativeToScrollPanelPx, Vector2 sizePx) { NotBuiltYet(); }
void qvScrollPanel::ScrollToPrimeViewingPosition(qvControl* control) { NotBuiltYet(); }
void qvScrollPanel::Reset() { NotBuiltYet(); }
void qvScrollPanel::FitToContents() { NotBuiltYet(); }
void qvScrollPanel::CenterChildControls() { NotBuiltYet(); }
void qvScrollPanel::OnRebuildRenderData() { NotBuiltYet(); }
