#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

// Templates that the code places itself.
class PrefabDatabase : public Asset {
public:
    Ref<GameObject> SuperReaper;
    Ref<GameObject> RedudizaruzIvuThief;

    // Loaded at the first use.
    static PrefabDatabase* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }

private:
    static inline Ref<PrefabDatabase> s_instance;
};
