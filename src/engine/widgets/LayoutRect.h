#pragma once
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

class Camera;
class Canvas;

// The rectangle that an object of a canvas takes up. Its anchors are points of the parent's rectangle, 0 to 1; where
// the two differ, it grows with the parent:
//     - LayoutRect: {anchorMin: [0, 1], anchorMax: [1, 1], pivot: [0.5, 1], size: [-40, 90]}   # a bar along the top
// Sizes are units of the canvas; x grows rightwards, y upwards. The authored fields of this class and of all widgets
// are for reading; what changes them are the methods. Moving the transform moves the anchored position with it.
class LayoutRect : public Component {
public:
    Vector2 anchorMin = {0.5f, 0.5f};
    Vector2 anchorMax = {0.5f, 0.5f};
    Vector2 pivot = {0.5f, 0.5f};  // the point that lies at the transform's position, 0 to 1 within the rectangle
    Vector2 anchoredPosition;      // of the pivot, from the same point between the anchors
    Vector2 size = {100, 100};     // beyond the distance between the anchors

    // The whole size.
    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    void SetSize(Vector2 wholeSize);
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    Vector2 AnchoredPosition();
    void SetAnchoredPosition(Vector2 position);
    void SetAnchors(Vector2 min, Vector2 max);
    // The rectangle stays where it is.
    void SetPivot(Vector2 newPivot);
    // How far the lower left and the upper right corner lie from the anchors.
    Vector2 LowerOffset();
    Vector2 UpperOffset();
    void SetOffsets(Vector2 lower, Vector2 upper);

    // Relative to the pivot.
    Rect LocalRect() const;
    // Moves and sizes it to take up an area given from the parent's pivot.
    void SetArea(const Rect& area);
    // A point on the screen in pixels as one relative to the pivot; nothing when the camera can't see the rectangle's
    // plane there. Without a camera it is that of the canvas.
    std::optional<Vector2> ScreenToLocal(Vector2 screenPoint, const Camera* camera = nullptr) const;
    bool Contains(Vector2 screenPoint, const Camera* camera = nullptr) const;
    // The upright rectangle around a part of it on the screen, in pixels; nothing while no camera shows the canvas.
    std::optional<Rect> ScreenAreaOf(const Rect& part) const;
    std::optional<Rect> ScreenArea() const { return ScreenAreaOf(LocalRect()); }

    LayoutRect* ParentRect() const;
    // The one at the top; null outside of a canvas.
    Canvas* RootCanvas() const;

    // Takes the size that its content needs, if it is meant to; called before the layouts above it are arranged.
    virtual void FitContent() {}

    void WhenCreated() override;

protected:
    friend class Canvas;

    virtual void WhenResized() {}
    // Of the canvas that shows it now; null when it isn't shown.
    Canvas* m_canvas = nullptr;

private:
    Vector2 AnchorPoint() const;
    void Place();
    void PlaceChildren();
    void NoteMove();
    void NoteMovesBelow();
    template <class Edit>
    void Change(Edit edit);

    Vector2 m_place;  // where the transform was put last, and in which parent
    const Transform* m_placeParent = nullptr;
    bool m_isPlaced = false;
    mutable const Transform* m_parentTransform = nullptr;
    mutable LayoutRect* m_parentRect = nullptr;
};
