/*
 * Declares debris as a kind of OrvikBehaviour, with no members of its own.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class DebrisObject : public OrvikBehaviour {
public:
};
