#include "guikit/qvInteractiveBase.h"

#include "guikit/qvAtlas.h"

CLASS(qvInteractiveBase, qvControl, atlas, backgroundSprite, hoverSprite, disabledSprite, focusSprite);

void qvInteractiveBase::OnMouseEnter(qvMouseEventArgs* args) {
    qvControl::OnMouseEnter(args);
    Invalidate();
}
void qvInteractiveBase::OnMouseLeave(qvMouseEventArgs* args) {
    qvControl::OnMouseLeave(args);
    Invalidate();
}
void qvInteractiveBase::OnGotFocus(qvFocusEventArgs* args) {
    qvControl::OnGotFocus(args);
    Invalidate();
}
void qvInteractiveBase::OnLostFocus(qvFocusEventArgs* args) {
    qvControl::OnLostFocus(args);
    Invalidate();
}

void qvInteractiveBase::SetBackgroundSprite(const std::string& value) { NotBuiltYet(); }
Vector2 qvInteractiveBase::CalculateMinimumSize() const { return NotBuiltYet(); }
void qvInteractiveBase::renderBackground() { NotBuiltYet(); }
Color32 qvInteractiveBase::getActiveColor() const { return NotBuiltYet(); }
const qvAtlasItemInfo* qvInteractiveBase::getBackgroundSprite() const { return NotBuiltYet(); }
