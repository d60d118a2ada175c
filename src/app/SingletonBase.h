#pragma once
#include "engine/Core.h"

// A service of the online layer, made at its first use:
//     class RankService : public SingletonBase<RankService> {...};      RankService::Instnace()->Init();
template <class T>
class SingletonBase : public Object {
public:
    static T* Instnace() {
        if (!s_instance) s_instance = New<T>();
        return s_instance;
    }

private:
    static inline Ref<T> s_instance;
};
