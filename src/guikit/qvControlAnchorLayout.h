#pragma once
#include "engine/Core.h"

class qvControl;

// How far the edges of a control are from those of its parent, in pixels. With proportional anchors: where its edges
// lie, as parts of the parent's size from the left and the top.
struct qvAnchorMargins {
    float left = 0, top = 0, right = 0, bottom = 0;

    std::string ToString() const { return Format("[L:{0},T:{1},R:{2},B:{3}]", left, top, right, bottom); }
};

// Keeps a control at the edges to which it is anchored.
//     qvLabel: {anchorStyle: [Top, Right], layout: {margins: {top: 24, right: 24}}}
class qvControlAnchorLayout : public Object {
public:
    qvAnchorMargins margins;

    qvControlAnchorLayout() : m_hasMargins(true), m_hasPendingLayoutRequest(true) {}
    explicit qvControlAnchorLayout(qvControl* owner) : m_owner(owner) { Reset(); }

    void Attach(qvControl* owner) { m_owner = owner; }
    void Dispose() { m_owner = nullptr; }
    // Takes the margins from where the control is now, or from where it would be if its place hadn't been rounded.
    void Reset(bool force = false);
    // The next layout takes them from where it stands on a screen of the size for which the GUI was made.
    void ResetToDesign();
    // Later, when it can't be now.
    void PerformLayout();
    // Shows the control on a grid of so many pixels.
    void RoundPlace(float step);
    void SuspendLayout() { ++m_suspendLayoutCounter; }
    void ResumeLayout();
    bool IsLayoutSuspended() const { return m_suspendLayoutCounter > 0; }
    bool IsPerformingLayout() const { return m_performingLayout; }
    bool HasPendingLayoutRequest() const { return m_hasPendingLayoutRequest; }
    std::string ToString() const;

private:
    void MoveTo(Vector3 place);
    Vector2 MeantPlace();
    void SetMargins(Vector2 position, Vector2 parentSize, const qvAnchorMargins& notches);
    void TakeDesign();
    Vector2 ParentSize() const;
    void PerformAbsolute(Vector2 parentSize);
    void PerformProportional(Vector2 parentSize);

    qvControl* m_owner = nullptr;  // which holds it
    // Where it was put, and where that has come to be: a margin taken from there would be another one each time.
    Vector2 m_meantPlace, m_shownPlace;
    int m_suspendLayoutCounter = 0;
    bool m_hasMargins = false;
    bool m_followsDesign = false;
    bool m_performingLayout = false;
    bool m_hasPendingLayoutRequest = false;
};
