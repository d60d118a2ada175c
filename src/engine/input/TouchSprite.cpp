/*
 * Draws one part of a control as a child object with a SpriteRenderer and answers whether a point
 * lies on it. The setters only store a value and call Refresh, which works out the size in the
 * world, the sprite, the color and the scale. Until Show has made the object, Refresh does nothing
 * and the world size stays zero.
 */
#include "engine/input/TouchSprite.h"

#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/input/TouchManager.h"

RECORD(TouchSprite, idleSprite, busySprite, idleColor, busyColor, shape, sizeUnitType, size, lockAspectRatio);

void TouchSprite::SetIdleSprite(Sprite* sprite) {
    idleSprite = sprite;
    Refresh();
}

void TouchSprite::SetBusySprite(Sprite* sprite) {
    busySprite = sprite;
    Refresh();
}

void TouchSprite::SetIdleColor(Color color) {
    idleColor = color;
    Refresh();
}

void TouchSprite::SetBusyColor(Color color) {
    busyColor = color;
    Refresh();
}

void TouchSprite::SetWordSize(Vector2 tempWorldSize) {
    if (sizeUnitType != TouchUnitType::Pixels || !TouchManager::Instance()) return;
    // At 0.01 units per pixel, 200 becomes 200 pixels, which Refresh turns into 2 units.
    size = tempWorldSize / TouchManager::Instance()->PixelToWorld() / 100;
    Refresh();
}

void TouchSprite::SetBusy(bool isBusy) {
    m_isBusy = isBusy;
    Refresh();
}

Vector2 TouchSprite::Position() const { return m_object ? m_object->transform()->Position() : Vector3(); }

void TouchSprite::SetPosition(Vector2 position) {
    if (!m_object) return;
    m_object->transform()->SetPosition({position.x, position.y, m_object->transform()->Position().z});
}

bool TouchSprite::Contains(Vector2 position, float reach) const {
    if (shape == TouchSpriteShape::Rectangle) return WorldRect(reach).Contains(position);
    Vector2 radius = m_worldSize * reach / 2;
    // Avoids dividing by zero below; an oval without a size holds no point.
    if (radius.x <= 0 || radius.y <= 0) return false;
    Vector2 distance = position - Position();
    // Scales the oval to a circle of radius 1. With radii 2 and 1, a point (1, 0.5) from the
    // middle gives 0.5 and is inside; (2, 1) gives 2 and is outside.
    return Vector2(distance.x / radius.x, distance.y / radius.y).SqrMagnitude() <= 1;
}

void TouchSprite::Show(TouchControl* control, const char* name, int sortingOrder) {
    // Later calls only refresh: their name and sortingOrder have no effect.
    if (!m_object) {
        m_object = GameObject::Create(name, control->transform());
        m_object->SetLayer(control->gameObject()->Layer());
        m_object->transform()->SetLocalPosition({});
        m_renderer = m_object->AddComponent<SpriteRenderer>();
        m_renderer->sortingOrder = sortingOrder;
    }
    Refresh();
}

void TouchSprite::Refresh() {
    if (!m_object) return;
    // Without a manager the last known size is kept.
    if (TouchManager* manager = TouchManager::Instance())
        m_worldSize = manager->ToWorldSize(size, sizeUnitType, lockAspectRatio);
    Sprite* sprite = m_isBusy && busySprite ? busySprite : idleSprite;
    m_renderer->sprite = sprite;
    m_renderer->color = m_isBusy ? busyColor : idleColor;
    // The size is set by now, so a control without a picture can still be touched.
    if (!sprite) return;
    Vector2 natural = sprite->LocalRect().Size();
    if (natural.x > 0 && natural.y > 0)
        m_object->transform()->SetLocalScale({m_worldSize.x / natural.x, m_worldSize.y / natural.y, 1});
}
