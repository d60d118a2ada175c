#pragma once
#include "engine/Core.h"

// The templates of everything that exists on both peers.
class NetResource : public Component {
public:
    Ref<GameObject> m_ClientBaseNgo;  // a client's hub
    Ref<GameObject> m_PlayerNgo;
    Ref<GameObject> MonsterNgo;
    Ref<GameObject> TableNgo;
    Ref<GameObject> MineCartNgo;
    Ref<GameObject> KickableNgo;
    // Both peers know the template of a table, barrel or mine cart by its place in this list.
    std::vector<Ref<GameObject>> NetInteractablePrefabs;

    // Of a template or of its copies; -1 for others.
    int GetIndexByName(std::string_view name) const;
    // All of the same list; null outside of it.
    GameObject* GetTableByIndex(int idx) const { return GetByIndex(idx); }
    GameObject* GetBlueDrumByIndex(int idx) const { return GetByIndex(idx); }
    GameObject* GetMineCartByIndex(int idx) const { return GetByIndex(idx); }

private:
    GameObject* GetByIndex(int idx) const;
};
