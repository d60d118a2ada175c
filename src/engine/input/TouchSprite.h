#pragma once
#include "engine/core/Enum.h"
#include "engine/input/TouchControl.h"
#include "engine/math/Color.h"

class Sprite;
class SpriteRenderer;

ENUM(TouchSpriteShape, Oval, Rectangle);

// How a control on the touch screen looks, idle and while it is touched. Fields that change while the game runs are
// changed through the methods.
struct TouchSprite {
    Ref<Sprite> idleSprite;
    Ref<Sprite> busySprite;
    Color idleColor = Color(1, 1, 1, 0.5f);
    Color busyColor = Color::White();
    TouchSpriteShape shape = TouchSpriteShape::Oval;
    TouchUnitType sizeUnitType = TouchUnitType::Percent;
    Vector2 size = {10, 10};
    bool lockAspectRatio = true;

    void SetIdleSprite(Sprite* sprite);
    void SetBusySprite(Sprite* sprite);
    void SetIdleColor(Color color);
    void SetBusyColor(Color color);
    // In hundredths of the world's units. Those sized in percent keep their size.
    void SetWordSize(Vector2 tempWorldSize);

    void SetBusy(bool isBusy);
    Vector2 Position() const;
    void SetPosition(Vector2 position);
    Vector2 WorldSize() const { return m_worldSize; }
    // For fingers it may be larger than what is seen.
    Rect WorldRect(float reach = 1) const { return {Position() - m_worldSize * reach / 2, m_worldSize * reach}; }
    bool Contains(Vector2 position, float reach = 1) const;

    // Makes the object that shows it, at the first time, and brings it up to date.
    void Show(TouchControl* control, const char* name, int sortingOrder);
    // The object; null until it is shown.
    GameObject* Object() const { return m_object; }

private:
    void Refresh();

    Ref<GameObject> m_object;
    Ref<SpriteRenderer> m_renderer;
    Vector2 m_worldSize;
    bool m_isBusy = false;
};
