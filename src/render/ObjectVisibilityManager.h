#pragma once
#include "core/OrvikBehaviour.h"

class ObjectVisibilityManager : public OrvikBehaviour {
public:
};
