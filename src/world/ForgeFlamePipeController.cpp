#include "world/ForgeFlamePipeController.h"
