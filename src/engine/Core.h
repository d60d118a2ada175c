#pragma once
// Precompiled, and so at hand in every file: the standard library's common part and the engine's core.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/core/Routine.h"
#include "engine/math/Color.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Time.h"
