/*
 * Creates the shared pool of ray results, with Cleanup as its reset.
 */
#include "physics/RaycastResult.h"

ObjectPool<RaycastResult> RaycastResult::Pool([] { return std::make_unique<RaycastResult>(); }, 10, &Cleanup);
