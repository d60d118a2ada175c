#pragma once
#include "engine/Core.h"
#include "engine/scene/FrameLoop.h"

// A service of the online layer, made at its first use:
//     class RankService : public SingletonBase<RankService> {...};      RankService::Instnace()->Init();
template <class T>
class SingletonBase : public Object {
public:
    static T* Instnace() {
        [[maybe_unused]] static const bool isForgotten = (FrameLoop::OnReset.Add<&SingletonBase::Forget>(), true);
        if (!s_instance) s_instance = New<T>();
        return s_instance;
    }

private:
    static void Forget() { s_instance = nullptr; }

    static inline Ref<T> s_instance;
};
