#pragma once
#include "engine/core/Asset.h"
#include "engine/math/AnimationCurve.h"
#include "engine/scene/Members.h"

// Moves one field or property of a component, with a curve for each of its numbers.
struct ClipTrack {
    std::string path;  // below the animated object, such as "Body/Head"; empty for the object itself
    std::string component = "Transform";
    std::string field;
    std::vector<AnimationCurve> curves;
};

// Calls a method of the animated object's components, as METHODS names it.
struct ClipEvent {
    float time = 0;
    std::string method;
    std::string text;  // passed on to methods that take one
};

ENUM(ClipWrapMode, Once = 0, Loop = 1);

// The motion of a hierarchy.
//     type: AnimationClip
//     tracks:
//       - {path: Head, component: HeadGlow, field: strength, curves: [{keys: [[0, 0], [1, 2]]}]}
//     events: [{time: 1, method: Fire, text: left}]
class AnimationClip : public Asset {
public:
    float length = 0;  // in seconds; 0 for that of the longest curve
    ClipWrapMode wrapMode = ClipWrapMode::Once;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events;  // in order of time

    // Puts the hierarchy into its pose at the time; past the end, into the last one. What isn't there is left out.
    void Sample(GameObject* object, float time) const;

    // Reports tracks that can't work.
    void WhenLoaded() override;

private:
    struct Target {
        const ClassInfo* component = nullptr;
        DataMember member;
    };
    std::vector<Target> m_targets;  // of the tracks; those that can't work have no member
};
