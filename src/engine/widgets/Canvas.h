#pragma once
#include "engine/widgets/WidgetBranch.h"

class Camera;
class CanvasRenderer;
class LayoutRect;
class Transform;
class Widget;

// Shows the widgets below its object: parents before their children, which come in their order among the siblings. It
// fills the view of its camera, in units that a CanvasScaler beside it defines, else in pixels.
//     components:
//       - Canvas: {camera: "../UI Camera"}
//       - CanvasScaler: {referenceSize: [1920, 1080], matchWidthOrHeight: 1}
//       - PointerReceiver
// A canvas within another one is a part of it that can be switched off and drawn above or below the rest.
class Canvas : public WidgetBranch {
public:
    Ref<Camera> camera;    // not read from a canvas within another one
    int sortingOrder = 0;  // higher ones are drawn later

    void SetSortingOrder(int order);

    bool IsWithinAnother() const;
    float PixelsPerUnit() const { return m_pixelsPerUnit; }
    // The upright rectangle around another one, from the pivot of this canvas.
    Rect AreaOf(const LayoutRect& rect) const;

    // Shifts a place on this canvas by less than a pixel, unless it is turned or scaled.
    void MoveToWholePixels(Matrix4& place) const;

    // The widgets that take pointers at a point of the screen, in pixels, as they were last shown: the topmost one, or
    // null; all of them, the topmost first.
    static Widget* WidgetAt(Vector2 screenPoint);
    static std::vector<Widget*> WidgetsAt(Vector2 screenPoint);

    // For widgets and layouts: what was arranged or drawn is so no more. The canvas catches up before it is drawn next.
    void MarkLayoutChanged() { m_isLayoutStale = true; }
    void MarkPictureChanged() { m_isPictureStale = true; }
    static void MarkAllChanged() { ++s_changes; }
    // Catches up at once.
    void Update();

    void Apply(WidgetSurroundings& surroundings) const override;
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrameLate() override { Update(); }

private:
    struct Node {
        Ref<Transform> transform;
        Ref<LayoutRect> rect;
    };

    LayoutRect* OwnRect() const;
    void FillView();
    void FindChanges(const Transform& at, size_t& next);
    void Collect();
    void CollectFrom(Transform& at, WidgetSurroundings surroundings);
    void Forget();
    // Calls for each of them until the answer is false.
    template <class Visit>
    static void VisitWidgetsAt(Vector2 screenPoint, Visit visit);
    template <class Visit>
    bool VisitOwnWidgetsAt(Vector2 screenPoint, Visit visit) const;
    CanvasRenderer* OwnRenderer();

    float m_pixelsPerUnit = 1;
    std::vector<Node> m_nodes;           // the active objects, as they were collected
    std::vector<Ref<Widget>> m_widgets;  // from back to front
    bool m_isLayoutStale = true, m_isPictureStale = true;
    int m_seenChanges = 0;
    static inline int s_changes = 0;  // of groups and the like, on any canvas
};
