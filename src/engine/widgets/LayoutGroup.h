#pragma once
#include "engine/widgets/Alignment.h"
#include "engine/widgets/LayoutRect.h"

class Transform;

// Places the active children of its object. That happens when something about them has changed, before the canvas is
// drawn; Rebuild does it at once.
class LayoutGroup : public Component {
public:
    Margins padding;
    Alignment alignment = Alignment::UpperLeft;  // of the children where they leave room
    bool fitsWidth = false;                      // its own rectangle becomes as wide as the children need
    bool fitsHeight = false;

    void Rebuild();
    // From the object downwards, content before what holds it.
    static void ArrangeAll(Transform& at);

    void WhenEnabled() override { MarkChanged(); }
    void WhenDisabled() override { MarkChanged(); }

protected:
    // Arranges what lies below the children and, once they know their sizes, the children themselves.
    virtual void Arrange(std::span<LayoutRect* const> children) = 0;
    void MarkChanged();

    LayoutRect& OwnRect() const;
    // Relative to the own pivot.
    Rect Inside() const { return padding.Within(OwnRect().LocalRect()); }
    // Gives the rectangle the size that fits; returns the room inside.
    Rect Fit(Vector2 needed);

private:
    void ArrangeOwn();
};
