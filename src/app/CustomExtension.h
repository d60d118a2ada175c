#pragma once
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Task.h"

class Image;

namespace CustomExtension {
// Completed when the routine or the operation has ended. A task may as well await them as they are.
inline Task<> GetAwaiter(Routine routine) { return AsTask(std::move(routine)); }
inline Task<> GetAwaiter(Operation* operation) { return AsTask(operation); }

// Destroys all children, which are gone from the transform at once.
void ClearChildren(Transform* transform);

// With useSupportMask, masks still cut the grey image.
void ToGrey(Image* image, bool useSupportMask);
void ClearGrey(Image* image);
}  // namespace CustomExtension
using namespace CustomExtension;

namespace SyncContextUtil {
// From any thread: at once on the main thread, else there at the start of the next frame.
inline void RunOnEngineScheduler(std::function<void()> action) { FrameLoop::RunOnMainThread(std::move(action)); }
}  // namespace SyncContextUtil
