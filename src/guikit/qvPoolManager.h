#pragma once
#include <deque>

#include "core/ILevelLoadedListener.h"
#include "engine/Core.h"

// What happens when a pool has handed out as many copies as it may.
ENUM(qvPoolManagerLimitReachedAction, Nothing = 0, Error = 1, Recycle = 2);

// Copies of a template that are taken and given back. They sleep meanwhile.
class qvPoolManagerObjectPool : public Object {
public:
    using LimitReachedAction = qvPoolManagerLimitReachedAction;

    std::string poolName;
    LimitReachedAction limitType = LimitReachedAction::Nothing;
    Ref<GameObject> prefab;
    int maxInstances = -1;  // handed out at once; -1: no limit
    int initialPoolSize = 0;
    bool allowReparenting = true;  // copies sleep below the manager

    // The copy that has slept longest, or a new one; null at the limit.
    GameObject* Spawn(bool activate = true);
    GameObject* Spawn(Vector3 position, Quaternion rotation, bool activate = true);
    GameObject* Spawn(Transform* parent, Vector3 position, Quaternion rotation, bool activate = true);
    void Despawn(GameObject* instance);
    // Tells of each copy that it makes.
    void Preload(const std::function<void()>& callback = {});
    void Clear();
    // How many can still be taken.
    int Available() const;

private:
    bool HasLimit() const { return maxInstances != -1; }
    GameObject* MakeCopy();

    std::deque<Ref<GameObject>> m_pool;
    std::deque<Ref<GameObject>> m_spawned;  // the oldest first
};

// Keeps copies of the GUI's templates ready. There is one.
class qvPoolManager : public Component, public ILevelLoadedListener {
public:
    using ObjectPool = qvPoolManagerObjectPool;

    static inline Ref<qvPoolManager> Pool;

    Event<void()> LoadingStarted, LoadingComplete;
    Event<void(int TotalItems, int Current)> LoadingProgress;

    bool AutoPreload = true;
    bool PreloadInBackground = true;  // a pool each frame
    std::vector<Ref<ObjectPool>> objectPools;

    // Throws when there is none of that name.
    ObjectPool& operator[](std::string_view name) const;
    void AddPool(const std::string& name, GameObject* prefab);
    void Preload();
    void ClearAllPools();

    void OrvikOnLevelWasLoaded() override { ClearAllPools(); }
    void WhenCreated() override;
    void WhenDestroyed() override { ClearAllPools(); }

private:
    Routine PreloadPools(bool inBackground);

    bool m_poolsPreloaded = false;
};
