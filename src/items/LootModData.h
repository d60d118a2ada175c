/*
 * A type of its own that adds no members to Object.
 */
#pragma once
#include "engine/Core.h"

class LootModData : public Object {};
