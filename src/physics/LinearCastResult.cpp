/*
 * Sets up the shared pool of cast results, reset through Cleanup.
 */
#include "physics/LinearCastResult.h"

ObjectPool<LinearCastResult> LinearCastResult::Pool([] { return std::make_unique<LinearCastResult>(); }, 10, &Cleanup);
