#pragma once
#include "engine/scene/GameObject.h"

// Copies of one template that are used again and again. A copy is given back instead of being destroyed; it then sleeps
// in the scene until it is taken next, and ends with the scene. Everything on it keeps its last values: what must begin
// anew does so in OnSpawned.
class Pool final : public Object {
public:
    // The one pool of a template, made when first asked for.
    static Pool* Of(GameObject* original);
    // The pool that an object came from; null for all others.
    static Pool* Holding(const GameObject* copy);
    // For what may come from a pool or not. Whether a pool took it.
    static bool GiveBackOrDestroy(GameObject* object);
    // Makes it an object like any other, for one that was changed for good.
    static void Release(GameObject* copy);

    // An active copy in its place, with the template's own scale. OnSpawned of all its components has run.
    GameObject* Take(Vector3 position = {}, Quaternion rotation = {}, Transform* parent = nullptr);
    // Runs OnDespawned and puts the copy to sleep. Harmless for one that sleeps already and for foreign objects.
    void GiveBack(GameObject* copy);

    GameObject* Original() const { return m_original; }
    bool IsTaken(const GameObject* copy) const;
    bool IsSleeping(const GameObject* copy) const;

    explicit Pool(GameObject* original) : m_original(original) {}

private:
    GameObject* WakeOne(Vector3 position, Quaternion rotation, Transform* parent);

    Ref<GameObject> m_original;
    std::vector<Ref<GameObject>> m_sleeping;
};
