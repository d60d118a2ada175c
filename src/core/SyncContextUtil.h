#pragma once
#include "engine/scene/FrameLoop.h"

namespace SyncContextUtil {
// From any thread: at once on the main thread, else there at the start of the next frame.
inline void RunOnEngineScheduler(std::function<void()> action) { FrameLoop::RunOnMainThread(std::move(action)); }
}  // namespace SyncContextUtil
