#pragma once
#include "engine/Core.h"

// What appears when the chain that it stands on gives way.
class RelatedObjects : public Component {
public:
    std::vector<Ref<GameObject>> relatedObjects;
};
