#pragma once
#include <functional>

#include "core/IntVector2.h"

// Whether a cell may be used; an empty one accepts all.
using CellValidator = std::function<bool(IntVector2 cell)>;
