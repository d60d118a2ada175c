#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

// What the game often does with objects and their parts.
namespace GameObjectExtensions {

template <class T>
constexpr void RequireInterface() {
    static_assert(!std::is_base_of_v<Object, T>, "Specified type is not an interface!");
}

// The components that implement an interface, in their order.
template <class T>
std::vector<T*> GetInterfaces(const GameObject* object) {
    RequireInterface<T>();
    return object->GetComponents<T>();
}
// With those of all active descendants.
template <class T>
std::vector<T*> GetInterfacesInChildren(const GameObject* object) {
    RequireInterface<T>();
    return object->GetComponentsInChildren<T>();
}
template <class T>
T* GetInterface(const GameObject* object) {
    RequireInterface<T>();
    return object->GetComponent<T>();
}
template <class T>
T* GetInterfaceInChildren(const GameObject* object) {
    RequireInterface<T>();
    return object->GetComponentInChildren<T>();
}

template <class T>
T* GetOrAddComponent(GameObject* object) {
    T* component = object->GetComponent<T>();
    return component ? component : object->AddComponent<T>();
}

// The drawing layer of the object and everything below it.
void SetLayerRecursively(GameObject* object, int layer);

// Puts objects on another drawing layer for as long as it lives.
class TemporaryLayer {
public:
    explicit TemporaryLayer(int layer) : m_layer(layer) {}
    ~TemporaryLayer();
    TemporaryLayer(const TemporaryLayer&) = delete;
    TemporaryLayer& operator=(const TemporaryLayer&) = delete;

    void Add(GameObject* object);

private:
    int m_layer;
    std::vector<std::pair<GameObject*, int>> m_objects;  // and their own layers
};

// On the object and its active descendants.
template <class T>
void SetComponentEnabledRecursively(GameObject* object, bool isEnabled) {
    for (T* component : object->GetComponentsInChildren<T>()) component->SetEnabled(isEnabled);
}

// The engine layers that the engine's own colliders of this layer meet; -1 stands for the object's layer.
int GetPhysicsCollisionMask(const GameObject* object, int layer = -1);

}  // namespace GameObjectExtensions
using namespace GameObjectExtensions;

namespace TransformExtensions {

inline Vector2 PositionVector2(const Transform* t) { return t->Position(); }

// By pixels, of which a unit has sixteen.
void MovePixelsWorld(Transform* t, int x, int y, int z = 0);
void MovePixelsLocal(Transform* t, int x, int y, int z = 0);
inline void MovePixelsWorld(Transform* t, IntVector2 offset) { MovePixelsWorld(t, offset.x, offset.y); }
inline void MovePixelsLocal(Transform* t, IntVector2 offset) { MovePixelsLocal(t, offset.x, offset.y); }

// Down the first children to one that has none.
Transform* GetFirstLeafChild(Transform* t);

}  // namespace TransformExtensions
using namespace TransformExtensions;
