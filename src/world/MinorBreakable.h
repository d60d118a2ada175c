/*
 * Derives MinorBreakable from OrvikBehaviour.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class MinorBreakable : public OrvikBehaviour {
public:
};
