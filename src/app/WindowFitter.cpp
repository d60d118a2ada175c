/*
 * Lays windows into the safe area of the screen each frame and enlarges them where thumbs need
 * bigger buttons. The wanted growth is the same for all; FindGrowth lowers it for each window
 * until its pieces have room, and Fit writes the result as scale, size and position. The pieces
 * are measured in the window's own units, so growing means less room to lay them out in. Two small
 * components help: one enlarges single buttons, the other marks what the search for room leaves
 * out.
 */
#include "app/WindowFitter.h"

#include <cmath>

#include "app/UIWindowBase.h"
#include "engine/gfx/Display.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasScaler.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/SmallScreens.h"
#include "engine/widgets/Widget.h"
#include "guikit/qvControl.h"
#include "input/Fingers.h"

CLASS(WindowFitter, Component, asDesigned);

// Makes a button as large as thumbs need it where its window can't grow so far.
class ThumbButton : public Component {
public:
    void WhenCreated() override { m_designed = GetComponent<LayoutRect>()->Size(); }
    void EachFrame() override {
        auto* rect = GetComponent<LayoutRect>();
        const float smallest = std::ceil(InHand::InUnitsOf(*rect, InHand::SmallestButton()));
        // Starts from the designed size and not the present one, so that the button shrinks again
        // when the smallest size falls.
        const Vector2 size = Vector2::Max(m_designed, Vector2::One() * smallest);
        if (rect->Size() != size) rect->SetSize(size);
    }

private:
    Vector2 m_designed;
};
CLASS(ThumbButton, Component);

// What follows somebody in the game, or stands where players put it, has no place in its window: how large that may be
// doesn't depend on it.
class FollowsSomebody : public Component {};
CLASS(FollowsSomebody, Component);

namespace {
// A rect that fills its parent, which lets Collect treat the anchors of its children as anchors in
// the window itself.
bool IsWhole(const LayoutRect& rect) {
    return rect.anchorMin == Vector2() && rect.anchorMax == Vector2::One() && rect.size == Vector2();
}

// Something in a window that keeps its size: where it is depends on the window's.
struct Piece {
    Vector2 anchorMin, anchorMax, lower, upper;

    // Anchors move with the window's size, offsets don't. With both anchors at 1 and offsets of
    // -100 and -20, a piece reaches from 700 to 780 in a width of 800, and from 540 to 620 in one
    // of 640.
    Rect In(Vector2 window) const { return Rect::FromMinMax(window * anchorMin + lower, window * anchorMax + upper); }
};

bool IsWithin(const Rect& part, const Rect& whole) {
    return part.x >= whole.x && part.y >= whole.y && part.XMax() <= whole.XMax() && part.YMax() <= whole.YMax();
}

class Pieces {
public:
    // The window's own size may be what Fit set in an earlier frame, so the parent's, which Fit
    // leaves alone, serves as the measure of the design.
    explicit Pieces(const LayoutRect& window) : m_designed(window.ParentRect()->Size()) { Collect(window); }

    // What the design already does is allowed: only a piece that was inside and now sticks out, or
    // a pair that was apart and now overlaps, counts against the size.
    bool FindRoomIn(Vector2 window) const {
        const Rect before({}, m_designed), now({}, window);
        for (size_t i = 0; i < m_pieces.size(); ++i) {
            const Piece& piece = m_pieces[i];
            if (IsWithin(piece.In(m_designed), before) && !IsWithin(piece.In(window), now)) return false;
            // As other stays below i, each pair is compared once.
            for (size_t other = 0; other < i; ++other)
                if (!piece.In(m_designed).Overlaps(m_pieces[other].In(m_designed)) &&
                    piece.In(window).Overlaps(m_pieces[other].In(window)))
                    return false;
        }
        return true;
    }

private:
    // Goes down only through rects that fill their parent; any other becomes a piece, and its
    // children aren't looked at one by one. Inactive objects are left out, so the growth can
    // change when something in the window is shown or hidden.
    void Collect(const LayoutRect& parent) {
        for (const Transform* child : parent.transform()->Children()) {
            auto* rect =
                child->gameObject()->IsActiveSelf() ? child->gameObject()->GetComponent<LayoutRect>() : nullptr;
            if (!rect || rect->GetComponent<FollowsSomebody>()) continue;
            if (IsWhole(*rect))
                Collect(*rect);
            else
                Add(*rect);
        }
    }

    // Of a group only what it holds.
    void Add(LayoutRect& rect) {
        Piece piece{rect.anchorMin, rect.anchorMax, rect.LowerOffset(), rect.UpperOffset()};
        // A group held at one point may be larger or smaller than its content, so the bounds of
        // its active children count instead. Without such children it adds no piece.
        if (rect.GetComponent<LayoutGroup>() && rect.anchorMin == rect.anchorMax) {
            const std::optional<Rect> content = ContentOf(rect);
            if (!content) return;
            // The children's positions count from the group's pivot; adding the pivot's distance
            // from the anchor turns them into offsets like those of other pieces.
            const Vector2 pivot = rect.AnchoredPosition();
            piece.lower = pivot + content->Min();
            piece.upper = pivot + content->Max();
        }
        m_pieces.push_back(piece);
    }

    static std::optional<Rect> ContentOf(const LayoutRect& group) {
        std::optional<Rect> all;
        for (const Transform* child : group.transform()->Children()) {
            auto* rect =
                child->gameObject()->IsActiveSelf() ? child->gameObject()->GetComponent<LayoutRect>() : nullptr;
            if (!rect) continue;
            const Vector2 place = child->LocalPosition();
            const Rect local = rect->LocalRect(), area(place + local.Min(), local.Size());
            all = all ? Rect::FromMinMax(Vector2::Min(all->Min(), area.Min()), Vector2::Max(all->Max(), area.Max()))
                      : area;
        }
        return all;
    }

    Vector2 m_designed;
    std::vector<Piece> m_pieces;
};

float FindGrowth(const LayoutRect& window, Vector2 room, float wanted) {
    constexpr float kStep = 0.02f;
    if (wanted <= 1) return 1;
    const Pieces pieces(window);
    float growth = wanted;
    while (growth > 1 && !pieces.FindRoomIn(room / growth)) growth -= kStep;
    return std::max(growth, 1.0f);
}

// What darkens the screen behind a window does so up to its edges.
void LetShadesFill(const LayoutRect& window, const Rect& screen) {
    for (const Transform* child : window.transform()->Children()) {
        auto* shade = child->gameObject()->GetComponent<Widget>();
        const bool fills = shade && shade->anchorMin == Vector2() && shade->anchorMax == Vector2::One();
        // Only a stretched widget without children counts as a shade. The offsets undo the
        // window's margins: at a growth of 1, a window 900 wide that begins at 50 on a screen of
        // 1000 gets -50 and 50.
        if (fills && child->ChildCount() == 0) shade->SetOffsets(screen.Min(), screen.Max() - window.Size());
    }
}

void Fit(LayoutRect& window, const Rect& room, float wanted) {
    const Vector2 screen = window.ParentRect()->Size();
    const float growth = FindGrowth(window, room.Size(), wanted);
    auto* scaler = window.GetComponent<CanvasScaler>();
    // A window that needs no change gets no scaler. Once it has one it goes on from here, so that
    // it can return to a growth of 1.
    if (!scaler && growth == 1 && room.Size() == screen) return;
    if (!scaler) scaler = window.gameObject()->AddComponent<CanvasScaler>();
    // The scale multiplies the size again, so it is divided first: a room of 1000 at a growth of
    // 1.25 makes a window of 800 units that still fills the room.
    const Vector2 size = room.Size() / growth, place = room.Center() - screen / 2;
    // This runs in every frame, so the layout is written only when something differs.
    if (scaler->scaleFactor == growth && window.Size() == size && window.AnchoredPosition() == place) return;
    scaler->SetScaleFactor(growth);
    window.SetSize(size);
    window.SetAnchoredPosition(place);
    window.transform()->SetLocalScale({growth, growth, 1});
    LetShadesFill(window, {(Vector2() - room.Min()) / growth, screen / growth});
}

// Those of the HUD as well.
void LetTextsGrow(int smallest) {
    // Asked in every frame, so an unchanged size returns before all active controls are
    // invalidated.
    if (ReadableText::SmallestSize() == smallest) return;
    ReadableText::SetSmallestSize(smallest);
    for (const Ref<qvControl>& control : qvControl::ActiveInstances())
        if (control) control->Invalidate();
}
}  // namespace

void WindowFitter::EachFrame() {
    constexpr float kUsualButton = 72, kLargest = 2;
    auto* screen = GetComponent<LayoutRect>();
    const float pixelsPerUnit = GetComponent<Canvas>()->PixelsPerUnit();
    // The safe area comes in pixels, while windows are laid out in units of the canvas.
    const Rect safe = Display::SafeArea(), room(safe.Min() / pixelsPerUnit, safe.Size() / pixelsPerUnit);
    // The growth that brings a button of 72 units up to the smallest size for thumbs. With 180
    // pixels and 2 pixels per unit it is 180 / 2 / 72 = 1.25. The limits keep it from 1 to 2.
    const float wanted = std::clamp(InHand::SmallestButton() / pixelsPerUnit / kUsualButton, 1.0f, kLargest);
    LetTextsGrow(InHand::SmallestFont());
    for (const Transform* child : screen->transform()->Children()) {
        const auto* window =
            child->gameObject()->IsActiveSelf() ? child->gameObject()->GetComponent<UIWindowBase>() : nullptr;
        if (window && std::ranges::count(asDesigned, window->WindowId()) == 0)
            Fit(*child->gameObject()->GetComponent<LayoutRect>(), room, wanted);
    }
}
