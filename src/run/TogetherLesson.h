#pragma once
#include <functional>

// The lesson on what two do together, once on each computer.
namespace TogetherLesson {
bool WasRead();
void Teach(std::function<void()> whenRead = {});
}  // namespace TogetherLesson
