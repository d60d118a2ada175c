#pragma once
#include "core/OrvikBehaviour.h"

// A pipe that spews fire once it was hit.
class ForgeFlamePipeController : public OrvikBehaviour {};
