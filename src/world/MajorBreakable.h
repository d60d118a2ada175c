/*
 * Derives MajorBreakable from OrvikBehaviour.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class MajorBreakable : public OrvikBehaviour {
public:
};
