/*
 * Changes the layers of objects and moves and searches transforms. TemporaryLayer notes the layer
 * of each object it moves and puts it back in its destructor, telling Renderers both times.
 */
#include "core/GameObjectExtensions.h"

#include "engine/gfx/Renderers.h"
#include "engine/physics/Collider.h"

void GameObjectExtensions::SetLayerRecursively(GameObject* object, int layer) {
    object->SetLayer(layer);
    for (Transform* child : object->transform()->Children()) SetLayerRecursively(child->gameObject(), layer);
}

void GameObjectExtensions::TemporaryLayer::Add(GameObject* object) {
    // So a second Add of the same object doesn't record the temporary layer as its own.
    if (object->Layer() == m_layer) return;
    m_objects.emplace_back(object, object->Layer());
    object->SetLayer(m_layer);
    Renderers::NoteLayer(object);
}

// The list holds plain pointers, so the objects have to exist until here.
GameObjectExtensions::TemporaryLayer::~TemporaryLayer() {
    for (auto [object, layer] : m_objects) {
        object->SetLayer(layer);
        Renderers::NoteLayer(object);
    }
}

int GameObjectExtensions::GetPhysicsCollisionMask(const GameObject* object, int layer) {
    return static_cast<int>(Colliders::CollisionMask(layer < 0 ? object->Layer() : layer));
}

// 0.0625 is a sixteenth: 8 pixels make half a unit.
static Vector3 PixelsToUnits(int x, int y, int z) { return Vector3(x, y, z) * 0.0625f; }

void TransformExtensions::MovePixelsWorld(Transform* t, int x, int y, int z) {
    t->SetPosition(t->Position() + PixelsToUnits(x, y, z));
}

void TransformExtensions::MovePixelsLocal(Transform* t, int x, int y, int z) {
    t->SetLocalPosition(t->LocalPosition() + PixelsToUnits(x, y, z));
}

// Gives t itself when it has no children.
Transform* TransformExtensions::GetFirstLeafChild(Transform* t) {
    while (t->ChildCount() > 0) t = t->Child(0);
    return t;
}
