/*
 * Chooses and draws the background of a control by its state. A change of hover or focus
 * invalidates the control, so that drawing asks getBackgroundSprite and getActiveColor again; both
 * look names up through FindSprite, which falls back on the manager's default atlas.
 */
#include "guikit/qvInteractiveBase.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSprite.h"

CLASS(qvInteractiveBase, qvControl, atlas, backgroundSprite, hoverSprite, disabledSprite, focusSprite);

void qvInteractiveBase::WhenCreated() {
    TakeSizeOfSprite();
    qvControl::WhenCreated();
}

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

const qvAtlasItemInfo* qvInteractiveBase::FindSprite(const std::string& name) const {
    qvAtlas* from = atlas || !GetManager() ? atlas.Get() : GetManager()->DefaultAtlas();
    return from ? from->Item(name) : nullptr;
}

void qvInteractiveBase::TakeSizeOfSprite() {
    const qvAtlasItemInfo* sprite = FindSprite(backgroundSprite);
    // Only a size of zero is replaced: a 64 by 32 sprite gives such a control 64 by 32, and a
    // later sprite leaves that alone.
    if (sprite && size == Vector2()) size = sprite->sizeInPixels;
}

void qvInteractiveBase::SetBackgroundSprite(const std::string& value) {
    if (backgroundSprite == value) return;
    backgroundSprite = value;
    TakeSizeOfSprite();
    Invalidate();
}

Vector2 qvInteractiveBase::CalculateMinimumSize() const {
    const qvAtlasItemInfo* sprite = getBackgroundSprite();
    if (!sprite) return minSize;
    // With minSize (10, 30) and borders adding up to (16, 16) this gives (16, 30), which leaves
    // room for the borders.
    return Vector2::Max(minSize, Vector2(sprite->border.horizontal(), sprite->border.vertical()));
}

Color32 qvInteractiveBase::getActiveColor() const {
    // A disabled sprite shows the state by itself, so only without one does the colour change.
    return IsEnabled() || FindSprite(disabledSprite) ? color : disabledColor;
}

const qvAtlasItemInfo* qvInteractiveBase::getBackgroundSprite() const {
    const qvAtlasItemInfo* special = nullptr;
    if (!IsEnabled())
        special = FindSprite(disabledSprite);
    else if (HasFocus())
        special = FindSprite(focusSprite);
    // A state whose sprite is missing falls back on the usual background.
    return special ? special : FindSprite(backgroundSprite);
}

void qvInteractiveBase::renderBackground() {
    qvSprite::renderBackground(m_renderData, this, Atlas(), getBackgroundSprite(), ApplyOpacity(getActiveColor()));
}
