/*
 * Reuses copies of an original instead of creating and destroying them each time. Take wakes a
 * sleeping copy or instantiates a new one, and GiveBack puts it to sleep again. A PooledCopy
 * component on each copy names its pool and tells whether it is taken; the other functions go by
 * that mark. Components hear OnSpawned and OnDespawned, and have to reset their own state there,
 * since waking restores only the transform and the active flag.
 */
#include "engine/scene/Pool.h"

#include <unordered_map>

#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"

namespace {
// Marks the copies of pools.
class PooledCopy final : public Component {
public:
    Ref<Pool> pool;
    bool isTaken = true;
};
CLASS(PooledCopy, Component);

std::unordered_map<const GameObject*, Ref<Pool>> s_pools;

void ForgetPools() { s_pools.clear(); }

PooledCopy* MarkOf(const GameObject* copy) { return copy ? copy->GetComponent<PooledCopy>() : nullptr; }

// Parents first. Callbacks may add components and children.
void CallAll(GameObject* object, void (Component::*callback)()) {
    for (size_t i = 0; i < object->Components().size(); ++i) {
        Ref<Component> component = object->Components()[i];
        if (component && component->WasCreated()) GuardCallback([&] { (component->*callback)(); });
    }
    for (int i = 0; i < object->transform()->ChildCount(); ++i)
        CallAll(object->transform()->Child(i)->gameObject(), callback);
}
}  // namespace

Pool* Pool::Of(GameObject* original) {
    // The static registers the handler just once, at the first call.
    [[maybe_unused]] static const bool isWatched = (FrameLoop::OnReset.Add<&ForgetPools>(), true);
    Ref<Pool>& pool = s_pools[original];
    if (!pool) pool = New<Pool>(original);
    return pool;
}

Pool* Pool::Holding(const GameObject* copy) {
    const PooledCopy* mark = MarkOf(copy);
    return mark ? mark->pool.Get() : nullptr;
}

void Pool::Release(GameObject* copy) {
    // Without its mark the copy is an ordinary object, which GiveBack ignores and
    // GiveBackOrDestroy destroys.
    if (PooledCopy* mark = MarkOf(copy)) GameObject::DestroyNow(mark);
}

GameObject* Pool::Take(Vector3 position, Quaternion rotation, Transform* parent) {
    GameObject* copy = WakeOne(position, rotation, parent);
    if (!copy) {
        copy = GameObject::Instantiate(m_original, position, rotation, parent);
        copy->AddComponent<PooledCopy>()->pool = this;
        // A copy of an inactive original starts inactive.
        copy->SetActive(true);
    }
    CallAll(copy, &Component::OnSpawned);
    return copy;
}

GameObject* Pool::WakeOne(Vector3 position, Quaternion rotation, Transform* parent) {
    // Some may have ended with their scene.
    while (!m_sleeping.empty() && !m_sleeping.back()) m_sleeping.pop_back();
    if (m_sleeping.empty()) return nullptr;
    GameObject* copy = m_sleeping.back();
    m_sleeping.pop_back();

    copy->GetComponent<PooledCopy>()->isTaken = true;
    Transform* place = copy->transform();
    place->SetParent(parent, false);
    place->SetPositionAndRotation(position, rotation);
    place->SetLocalScale(m_original->transform()->LocalScale());
    // Activated last, so that whatever reacts to it finds the copy marked as taken and in its new
    // place.
    copy->SetActive(true);
    return copy;
}

void Pool::GiveBack(GameObject* copy) {
    // A second return is ignored; otherwise the copy would be listed twice and handed to two
    // takers.
    if (!IsTaken(copy)) return;
    copy->GetComponent<PooledCopy>()->isTaken = false;
    CallAll(copy, &Component::OnDespawned);
    copy->SetActive(false);
    // What it was attached to may end before it, or last longer than the scene.
    copy->transform()->SetParent(nullptr, false);
    if (copy->GetScene() != Scenes::Active()) Scenes::Move(copy, Scenes::Active());
    // Listed only now, so a Take from within the callbacks above can't wake a copy that is still
    // being put away.
    m_sleeping.push_back(copy);
}

bool Pool::GiveBackOrDestroy(GameObject* object) {
    if (Pool* pool = Holding(object)) {
        pool->GiveBack(object);
        return true;
    }
    // Reached for null as well, as Holding finds no pool for it.
    if (IsAlive(object)) object->Destroy();
    return false;
}

bool Pool::IsTaken(const GameObject* copy) const {
    const PooledCopy* mark = MarkOf(copy);
    return mark && mark->pool == this && mark->isTaken;
}

bool Pool::IsSleeping(const GameObject* copy) const {
    const PooledCopy* mark = MarkOf(copy);
    return mark && mark->pool == this && !mark->isTaken;
}
