/*
 * Declares an asset type that adds no members to Asset.
 */
#pragma once
#include "engine/core/Asset.h"
#include "engine/Core.h"

class GoopDefinition : public Asset {};
