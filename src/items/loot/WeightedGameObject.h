#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"

// One of the objects among which a table draws: a pickup by its id, or any other object.
struct WeightedGameObject {
    Ref<GameObject> rawGameObject;
    int pickupId = -1;
    float weight = 0;
    bool forceDuplicatesPossible = false;
    std::vector<DungeonPrerequisite> additionalPrerequisites;

    // Looked up once, then remembered.
    GameObject* gameObject();
    void SetGameObject(GameObject* object);

private:
    bool m_hasCachedGameObject = false;
    Ref<GameObject> m_cachedGameObject;
};
