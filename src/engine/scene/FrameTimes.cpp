/*
 * Divides the time of each frame among the works done in it. Works stand on the stack s_running,
 * and at each change Charge gives the time since the last change to the innermost one, so no
 * moment is counted twice. BeginFrame lays "the rest" at the bottom for whatever nobody else
 * claims; EndFrame takes it off, adds up the frame and notes it for OfLastFrame and Summary.
 */
#include "engine/scene/FrameTimes.h"

#include <algorithm>
#include <chrono>
#include <set>
#include <unordered_map>
#include <vector>

#include "engine/core/Log.h"

namespace {
using Clock = std::chrono::steady_clock;

struct Work {
    FrameWork kind;
    const char* name;
    double inFrame = 0, longest = 0, all = 0;  // milliseconds
    int times = 0;
};
// Names are compared by address, not by text: equal names at two addresses would make two works.
// That is why Keep gives out one address for each text.
struct Key {
    FrameWork kind;
    const char* name;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const { return std::hash<const char*>()(key.name) ^ size_t(key.kind); }
};
struct SlowFrame {
    int number;
    double time;
    std::string works;
};
constexpr size_t kSlowFrames = 10;

std::unordered_map<Key, Work, KeyHash> s_works;
std::vector<Work*> s_running;                           // the innermost last
std::vector<Work*> s_ofFrame;                           // all that took time in this frame
Clock::time_point s_lastTurn;                           // when the innermost work last changed
std::vector<float> s_frames;                            // how long each took
std::vector<SlowFrame> s_slow;                          // the slowest first
std::vector<std::pair<const Work*, double>> s_dearest;  // of the last frame

// Gives the time since the last call to the work that was done in it.
void Charge() {
    const Clock::time_point now = Clock::now();
    const double passed = std::chrono::duration<double, std::milli>(now - std::exchange(s_lastTurn, now)).count();
    // Between frames nothing is running. The clock's last turn has moved on all the same, so this
    // time goes to no work.
    if (s_running.empty()) return;
    Work& work = *s_running.back();
    if (work.inFrame == 0) s_ofFrame.push_back(&work);
    work.inFrame += passed;
}

// The map leaves its elements where they are when it grows, so the pointers in s_running and
// s_ofFrame stay good.
Work& FindWork(FrameWork kind, const char* name) { return s_works.try_emplace({kind, name}, kind, name).first->second; }

std::string Describe(const Work& work) {
    switch (work.kind) {
        case FrameWork::Engine: return work.name;
        case FrameWork::Callbacks: return Format("callbacks of {0}", work.name);
        case FrameWork::Routines: return Format("routines of {0}", work.name);
        case FrameWork::Camera: return Format("the camera '{0}'", work.name);
        case FrameWork::Loading: return Format("loading {0}", work.name);
        case FrameWork::Copying: return Format("copies of '{0}'", work.name);
    }
    return {};
}

void FindDearest() {
    constexpr size_t kMost = 5;
    const auto end = s_ofFrame.begin() + static_cast<int>(std::min(kMost, s_ofFrame.size()));
    std::ranges::partial_sort(s_ofFrame, end, std::ranges::greater(), &Work::inFrame);
    s_dearest.clear();
    // The times are copied, since BeginFrame sets inFrame back to 0.
    for (auto work = s_ofFrame.begin(); work != end; ++work) s_dearest.emplace_back(*work, (*work)->inFrame);
}

void NoteSlowFrame(double time) {
    if (s_slow.size() == kSlowFrames && s_slow.back().time >= time) return;
    // The list goes from slowest to fastest. When it is full and ends with 18 ms, a frame of 20 ms
    // goes in ahead of that one, which then drops out.
    auto place = std::ranges::find_if(s_slow, [time](const SlowFrame& other) { return other.time < time; });
    s_slow.insert(place, {static_cast<int>(s_frames.size()), time, FrameTimes::OfLastFrame()});
    if (s_slow.size() > kSlowFrames) s_slow.pop_back();
}
}  // namespace

void FrameTimes::Begin() { s_isOn = true; }

const char* FrameTimes::Keep(std::string_view name) {
    // A set never moves its strings, so the pointers given out hold until the program ends.
    static std::set<std::string, std::less<>> names;
    auto known = names.find(name);
    return (known != names.end() ? known : names.emplace(name).first)->c_str();
}

void FrameTimes::Enter(FrameWork kind, const char* name) {
    // Charged before the new work is laid on top, so the time up to now goes to the one around it.
    // If A runs from 0 to 6 ms and B within it from 2 to 5, A gets 3 ms and B 3.
    Charge();
    s_running.push_back(&FindWork(kind, name));
    ++s_running.back()->times;
}

void FrameTimes::GoOnWith(const char* name) {
    // The top of the stack is exchanged in place. For components of the classes A, A and B after
    // "nobody", the clock is asked at the first A and at B, and A is counted twice.
    Work*& work = s_running.back();
    if (work->name != name) {
        Charge();
        work = &FindWork(work->kind, name);
    }
    ++work->times;
}

void FrameTimes::Leave() {
    Charge();
    s_running.pop_back();
}

void FrameTimes::BeginFrame() {
    if (!s_isOn) return;
    for (Work* work : s_ofFrame) work->inFrame = 0;
    s_ofFrame.clear();
    Enter(FrameWork::Engine, "the rest");
}

void FrameTimes::EndFrame() {
    // If Begin is called in the midst of a frame, nothing lies at the bottom of the stack, and
    // that part of a frame isn't counted.
    if (!s_isOn || s_running.empty()) return;
    Leave();
    double time = 0;
    for (Work* work : s_ofFrame) {
        time += work->inFrame;
        work->all += work->inFrame;
        work->longest = std::max(work->longest, work->inFrame);
    }
    // This order matters: NoteSlowFrame takes the frame's number from the size of s_frames, 1 for
    // the first, and its text from what FindDearest has found.
    s_frames.push_back(static_cast<float>(time));
    FindDearest();
    NoteSlowFrame(time);
}

std::string FrameTimes::OfLastFrame() {
    std::string text;
    for (const auto& [work, time] : s_dearest)
        text += Format("{0}{1} {2:.1f} ms", text.empty() ? "" : ", ", Describe(*work), time);
    return text;
}

std::string FrameTimes::Summary() {
    constexpr size_t kMost = 25;
    if (s_frames.empty()) return "No frame was timed";
    std::vector<float> frames = s_frames;
    std::ranges::sort(frames);
    const auto count = static_cast<double>(frames.size());
    double all = 0;
    for (float time : frames) all += time;
    // The frames are sorted by now. Of 200 the index is 198, the second slowest; of a single one
    // it is 0, so it never leaves the list.
    std::string text = Format("{0} frames took {1:.2f} ms on average, one in a hundred over {2:.1f} ms\nThe slowest:\n",
                              frames.size(), all / count, frames[frames.size() * 99 / 100]);
    for (const SlowFrame& frame : s_slow)
        text += Format("{0:8.1f} ms  frame {1}: {2}\n", frame.time, frame.number, frame.works);

    std::vector<const Work*> works;
    for (const auto& [key, work] : s_works) works.push_back(&work);
    std::ranges::sort(works, std::ranges::greater(), &Work::all);
    if (works.size() > kMost) works.resize(kMost);
    text += "What took most, in ms:\n   a frame  at most     times\n";
    // The average is over all timed frames, also those in which the work didn't occur.
    for (const Work* work : works)
        text +=
            Format("{0:10.3f}{1:9.1f}{2:10}  {3}\n", work->all / count, work->longest, work->times, Describe(*work));
    return text;
}
