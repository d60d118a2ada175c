/*
 * Poses a hierarchy by curves that drive fields and properties of its components. WhenLoaded looks
 * up the member behind each track once and reports the ones that don't fit, and Sample then
 * evaluates the curves and sets the members. The resolved targets stand at the same index as their
 * tracks, so the tracks must not change after loading.
 */
#include "engine/anim/AnimationClip.h"

RECORD(ClipTrack, path, component, field, curves);
RECORD(ClipEvent, time, method, text);
CLASS(AnimationClip, Asset, length, wrapMode, tracks, events);

namespace {
constexpr size_t kMaxNumbers = 4;

// How many curves a field of this type takes: 0 when it can't be animated.
size_t NumbersIn(const FieldType& type) {
    // A plain type takes one curve, a record of three floats three. Records with other fields or
    // more than four get 0.
    if (!type.record) return type.isPlain ? 1 : 0;
    size_t count = type.record->Fields().size();
    bool isAllFloats = std::ranges::all_of(type.record->Fields(),
                                           [](const Field& field) { return field.type == &FieldTypeOf<float>; });
    return isAllFloats && count <= kMaxNumbers ? count : 0;
}

Component* FindComponent(GameObject* object, const ClassInfo& info) {
    for (const Ref<Component>& component : object->Components())
        if (component && component->GetClass().Is(info)) return component;
    return nullptr;
}
}  // namespace

void AnimationClip::WhenLoaded() {
    m_targets.clear();
    for (const ClipTrack& track : tracks) {
        // Added even when the track fails, to keep the indices in step. Its member then stays
        // empty, and Sample skips it.
        Target& target = m_targets.emplace_back();
        target.component = Classes::Find(track.component);
        DataMember member = target.component ? DataMember::Find(*target.component, track.field) : DataMember();
        if (!member)
            Log::Error("{0}: {1} has no field or property '{2}'", Name(), track.component, track.field);
        else if (NumbersIn(member.Type()) != track.curves.size() || track.curves.empty())
            Log::Error("{0}: {1}.{2} takes {3} curves", Name(), track.component, track.field, NumbersIn(member.Type()));
        else
            target.member = member;
        if (length > 0) continue;
        for (const AnimationCurve& curve : track.curves) length = std::max(length, curve.Duration());
    }
}

void AnimationClip::Sample(GameObject* object, float time) const {
    time = std::clamp(time, 0.0f, length);
    for (size_t i = 0; i < m_targets.size(); ++i) {
        const ClipTrack& track = tracks[i];
        const Target& target = m_targets[i];
        Transform* place = track.path.empty() ? object->transform() : object->transform()->Find(track.path);
        Component* component = target.member && place ? FindComponent(place->gameObject(), *target.component) : nullptr;
        if (!component) continue;
        // Large enough, since only tracks whose curve count equals NumbersIn, at most four, get
        // this far.
        float numbers[kMaxNumbers] = {};
        for (size_t n = 0; n < track.curves.size(); ++n) numbers[n] = track.curves[n].Evaluate(time);
        // A record is built from the numbers in the order of its fields, so the curves must be
        // listed in that order.
        target.member.Set(component, target.member.Type().record ? AnyValue::Of(target.member.Type(), numbers)
                                                                 : AnyValue(numbers[0]));
    }
}
