/*
 * Hands out copies of prefabs and takes them back for later use instead of destroying them. Each
 * pool keeps sleeping copies in m_pool and those in use in m_spawned; Spawn and Despawn move a
 * copy from one to the other. The manager finds pools by name, fills them in a routine and empties
 * them when a level loads or it is destroyed.
 */
#include "guikit/qvPoolManager.h"

#include "guikit/qvPooledObject.h"

CLASS(qvPoolManager, Component, AutoPreload, PreloadInBackground, objectPools);
CLASS(qvPoolManagerObjectPool, Object, poolName, limitType, prefab, maxInstances, initialPoolSize, allowReparenting);

// --- One pool ---

GameObject* qvPoolManagerObjectPool::MakeCopy() {
    Transform* home = allowReparenting && qvPoolManager::Pool ? qvPoolManager::Pool->transform() : nullptr;
    // The prefab itself stays inactive afterwards.
    prefab->SetActive(false);  // copies shall sleep
    GameObject* copy = GameObject::Instantiate(prefab, home);
    copy->SetName(Format("{0} {1}", poolName, m_pool.size() + 1));
    auto* pooled = copy->GetComponent<qvPooledObject>();
    if (!pooled) pooled = copy->AddComponent<qvPooledObject>();
    // The copy needs this link to give itself back through qvPooledObject::Despawn.
    pooled->Pool = this;
    return copy;
}

GameObject* qvPoolManagerObjectPool::Spawn(bool activate) {
    Ref<GameObject> copy;
    if (!m_pool.empty()) {
        copy = m_pool.front();
        // New copies are made only when none sleeps, so while maxInstances stays the same, both
        // lists together don't exceed it.
        m_pool.pop_front();
    } else if (!HasLimit() || static_cast<int>(m_spawned.size()) < maxInstances) {
        copy = MakeCopy();
    } else if (limitType == LimitReachedAction::Error) {
        throw std::runtime_error(
            Format("The {0} object pool has already allocated its limit of {1} objects", poolName, maxInstances));
    } else if (limitType == LimitReachedAction::Recycle && !m_spawned.empty()) {
        // The copy in use longest is taken and goes to the back: with A, B in use and a limit of
        // 2, A is handed out and the order becomes B, A. It gets OnSpawned again without an
        // OnDespawned in between.
        copy = m_spawned.front();
        m_spawned.pop_front();
    } else {
        return nullptr;
    }
    m_spawned.push_back(copy);
    // A new or sleeping copy hears this before it is activated.
    copy->GetComponent<qvPooledObject>()->OnSpawned();
    if (activate) copy->SetActive(true);
    return copy;
}

GameObject* qvPoolManagerObjectPool::Spawn(Vector3 position, Quaternion rotation, bool activate) {
    // It is taken asleep so that it wakes at its new place. OnSpawned has already run by then and
    // still sees the old one.
    GameObject* copy = Spawn(false);
    if (!copy) return nullptr;
    copy->transform()->SetPosition(position);
    copy->transform()->SetRotation(rotation);
    if (activate) copy->SetActive(true);
    return copy;
}

GameObject* qvPoolManagerObjectPool::Spawn(Transform* parent, Vector3 position, Quaternion rotation, bool activate) {
    GameObject* copy = Spawn(position, rotation, activate);
    if (copy) copy->transform()->SetParent(parent);
    return copy;
}

void qvPoolManagerObjectPool::Despawn(GameObject* instance) {
    // An instance that isn't in use here is ignored, so giving one back twice can't put it into
    // m_pool twice.
    if (!instance || std::erase(m_spawned, instance) == 0) return;
    instance->GetComponent<qvPooledObject>()->OnDespawned();
    instance->SetActive(false);
    m_pool.emplace_back(instance);
    if (allowReparenting && qvPoolManager::Pool) instance->transform()->SetParent(qvPoolManager::Pool->transform());
}

void qvPoolManagerObjectPool::Preload(const std::function<void()>& callback) {
    // Copies in use count too: with initialPoolSize 10, maxInstances 4 and one in use, three are
    // made.
    int target = HasLimit() ? std::min(initialPoolSize, maxInstances) : initialPoolSize;
    while (static_cast<int>(m_pool.size() + m_spawned.size()) < target) {
        m_pool.emplace_back(MakeCopy());
        if (callback) callback();
    }
}

void qvPoolManagerObjectPool::Clear() {
    // Copies still in use are destroyed as well, so holders must not keep them past this call.
    for (std::deque<Ref<GameObject>>* copies : {&m_pool, &m_spawned}) {
        for (GameObject* copy : *copies)
            if (copy) copy->Destroy();
        copies->clear();
    }
}

int qvPoolManagerObjectPool::Available() const {
    // Copies needn't exist yet: with a limit of 5 and 2 in use this gives 3.
    return HasLimit() ? maxInstances - static_cast<int>(m_spawned.size()) : INT32_MAX;
}

// --- All of them ---

void qvPoolManager::WhenCreated() {
    if (Pool) throw std::runtime_error(Format("Cannot have more than one instance of the {0} class", GetClass().name));
    Pool = this;
    if (AutoPreload) Preload();
}

qvPoolManagerObjectPool& qvPoolManager::operator[](std::string_view name) const {
    for (const Ref<ObjectPool>& pool : objectPools)
        if (pool->poolName == name) return *pool;
    throw std::out_of_range(Format("Object pool not found: {0}", name));
}

void qvPoolManager::AddPool(const std::string& name, GameObject* prefab) {
    auto hasName = [&](const Ref<ObjectPool>& pool) { return pool->poolName == name; };
    if (std::ranges::any_of(objectPools, hasName)) throw std::invalid_argument("Duplicate key: " + name);
    // The pool starts with its defaults, without a limit and with nothing to preload.
    auto pool = New<ObjectPool>();
    pool->poolName = name;
    pool->prefab = prefab;
    objectPools.push_back(pool);
}

void qvPoolManager::Preload() {
    if (!std::exchange(m_poolsPreloaded, true)) StartRoutine(PreloadPools(PreloadInBackground));
}

Routine qvPoolManager::PreloadPools(bool inBackground) {
    int total = 0, current = 0;
    for (const Ref<ObjectPool>& pool : objectPools) total += pool->initialPoolSize;
    LoadingStarted();
    // The routine can pause between pools, and a pool added meanwhile must not disturb the loop.
    std::vector<Ref<ObjectPool>> pools = objectPools;
    for (const Ref<ObjectPool>& pool : pools) {
        // Current counts from 0, so three copies report 0, 1 and 2.
        pool->Preload([&] { LoadingProgress(total, current++); });
        if (inBackground) co_await NextFrame();
    }
    LoadingComplete();
}

void qvPoolManager::ClearAllPools() {
    // This lets Preload run again, but doesn't start it.
    m_poolsPreloaded = false;
    for (const Ref<ObjectPool>& pool : objectPools) pool->Clear();
}
