/*
 * Keeps a container's children arranged. ListenTo hooks four change events of each added child to
 * HandleChildChanged, which arranges and redraws, and unhooks them on removal. Arrange() raises
 * m_arrangingDepth while it works, so its own moves don't set off another round.
 */
#include "guikit/qvContainer.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvGame.h"
#include "guikit/qvSprite.h"

CLASS(qvContainer, qvControl, atlas, backgroundSprite);

void qvContainer::OnControlAdded(qvControl* child) {
    qvControl::OnControlAdded(child);
    ListenTo(child, false);  // it may have been here before
    ListenTo(child, true);
    Arrange();
}

void qvContainer::OnControlRemoved(qvControl* child) {
    if (qvGame::IsShuttingDown()) return;
    qvControl::OnControlRemoved(child);
    // The child can be null here: updateControlHierarchy also reports entries that no longer
    // exist.
    if (child) ListenTo(child, false);
    Arrange();
}

void qvContainer::ListenTo(qvControl* child, bool listen) {
    auto change = [&]<class T>(Event<PropertyChangedEventHandler<T>>& event) {
        if (listen)
            event.template Add<&qvContainer::HandleChildChanged<T>>(this);
        else
            event.template Remove<&qvContainer::HandleChildChanged<T>>(this);
    };
    change(child->IsVisibleChanged);
    change(child->PositionChanged);
    change(child->SizeChanged);
    change(child->ZOrderChanged);
}

template <class T>
void qvContainer::HandleChildChanged(qvControl* child, T value) {
    // Without this check, ArrangeControls moving a child would call Arrange() again from inside
    // itself.
    if (m_arrangingDepth > 0 || IsLayoutSuspended()) return;
    Arrange();
    Invalidate();
}

void qvContainer::OnRebuildRenderData() {
    if (Atlas())
        qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                                   ApplyOpacity(BackgroundTint()));
}
