#pragma once
#include <optional>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "engine/widgets/PointerEvents.h"

class LayoutRect;
class Scrollbar;

// Shows a part of something larger, which fingers, the wheel and scrollbars move. It goes on when it is let go, and
// swings back from beyond its ends.
//     components: [Image, ClipArea, ScrollView: {content: ./Rows, verticalBar: ../Bar}]
class ScrollView : public Component, public IPointerDrag, public IPointerWheel {
public:
    Ref<LayoutRect> content;  // below the object; best held at its upper left corner
    bool isHorizontal = false;
    bool isVertical = true;
    Ref<Scrollbar> verticalBar;  // hidden while there is nothing to scroll

    virtual Vector2 ContentSize() const;
    // How far the content has been moved to the left and up, in units.
    virtual Vector2 Offset() const;
    void SetOffset(Vector2 offset);
    // The same from 0 at the beginning to 1 at the end.
    Vector2 PositionFactor() const;
    void SetPositionFactor(Vector2 factor);
    // Glides until something on the content is to be seen.
    void Reveal(const LayoutRect& rect);

    bool TakesPress(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerWheel(const PointerEvent& event) override;

    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDisabled() override;

protected:
    virtual void Place(Vector2 offset);
    Rect ViewRect() const;

private:
    Vector2 Range() const;
    Vector2 WithinRange(Vector2 offset) const;
    void Glide(float seconds);
    void ShowBar() const;
    void FollowBar(float value) { SetPositionFactor({PositionFactor().x, value}); }

    Vector2 m_velocity;  // in units a second
    std::optional<Vector2> m_goal;
    std::optional<int> m_dragger;  // the finger that moves it; the last one to do so
    Vector2 m_dragPoint, m_dragOffset, m_lastOffset;
};
