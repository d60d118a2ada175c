#pragma once
#include "engine/Core.h"

namespace Orvik::BulletScript {
class Bullet;
}

// The choice of a pattern by its class name.
struct BulletScriptSelector {
    std::string scriptTypeName;

    // A new pattern; null, with an error in the log, when there is no class of that name.
    Ref<Orvik::BulletScript::Bullet> CreateInstance() const;
    bool IsNull() const { return scriptTypeName.empty() || scriptTypeName == "null"; }
    BulletScriptSelector Clone() const { return *this; }
};
