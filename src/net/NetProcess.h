#pragma once
#include "engine/Core.h"

class NetProcessMgr;

// One topic of a session, such as its players or its levels: what this peer knows of it, and how the other peer's news
// are applied here. It runs from the start of the session to its end.
class NetProcess : public Object {
public:
    static inline Ref<::NetProcessMgr> NetProcessMgr;

    virtual void Start() {}
    virtual void Kill() {}
    // Each frame.
    virtual void Update() {}
    virtual void ClearCacheData() {}
    virtual void ClearLevelData() {}
    // The host goes to another level: what it has told until now is out of date. What it tells from now on may come
    // before this peer has left the old one.
    virtual void ExpectLevel() {}
    // One that isn't any more is ended.
    virtual bool IsAlive() const { return true; }

    // Keeps the running process of the kind within reach, or no longer.
    virtual void SetRunning(bool isRunning) = 0;
};

// Gives a kind of process its DirectInstance, which is null while none runs:
//     class NetLevelSyncProcess : public NetProcessOf<NetLevelSyncProcess> {...};
template <class T>
class NetProcessOf : public NetProcess {
public:
    static inline Ref<T> DirectInstance;
    void SetRunning(bool isRunning) override { DirectInstance = isRunning ? static_cast<T*>(this) : nullptr; }
};
