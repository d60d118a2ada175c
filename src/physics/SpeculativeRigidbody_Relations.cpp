/*
 * Keeps a body's ties to other bodies: whom it passes through, whom it carries and which layers it
 * ignores on somebody's behalf. All of it lives in one BodyRelations, which Relations() makes at
 * the first registration; lookups and removals treat a missing one as empty. CanCollideWith asks
 * the specific and temporary exceptions, while the two Update methods drop temporary and ghost
 * ones once time has run out or IsTouching finds the bodies parted. Both Update methods use
 * m_relations unchecked, so they may run only after something was registered.
 */
#include "core/OrvikTime.h"
#include "physics/BodyRelations.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

namespace {
using Bodies = std::vector<Ref<SpeculativeRigidbody>>;

// A destroyed body is never found.
bool Contains(const Bodies& bodies, const SpeculativeRigidbody* body) {
    return IsAlive(body) && std::ranges::find(bodies, body, &Ref<SpeculativeRigidbody>::Identity) != bodies.end();
}
// Skips bodies that are already listed, so registering twice still takes only one removal.
void Add(Bodies& bodies, SpeculativeRigidbody* body) {
    if (IsAlive(body) && !Contains(bodies, body)) bodies.push_back(body);
}
// Unlike Contains, this doesn't ask whether the body is alive, so the entry of a destroyed one can
// still be taken out.
void Remove(Bodies& bodies, const SpeculativeRigidbody* body) {
    std::erase_if(bodies, [&](const auto& other) { return other.Identity() == body; });
}
}  // namespace

// Both are defined here because the header only declares BodyRelations, and the unique_ptr needs
// the whole type to delete it.
SpeculativeRigidbody::SpeculativeRigidbody() = default;
SpeculativeRigidbody::~SpeculativeRigidbody() = default;

BodyRelations& SpeculativeRigidbody::Relations() {
    if (!m_relations) m_relations = std::make_unique<BodyRelations>();
    return *m_relations;
}

// Empties the relations but keeps the object: m_hasTemporaryExceptions may still be set, and the
// update that it leads to reads m_relations without a check.
void SpeculativeRigidbody::Cleanup() {
    if (m_relations) *m_relations = {};
}

// Exceptions are looked up on both sides, so it is enough that one of the two bodies has
// registered the other. Ghost exceptions have no say here.
bool SpeculativeRigidbody::CanCollideWith(SpeculativeRigidbody* otherRigidbody) const {
    auto* self = const_cast<SpeculativeRigidbody*>(this);
    return IsAlive(otherRigidbody) && otherRigidbody != this && !IsDestroyed() && IsEnabled() &&
           otherRigidbody->IsEnabled() && CollideWithOthers && otherRigidbody->CollideWithOthers &&
           !IsSpecificCollisionException(otherRigidbody) && !otherRigidbody->IsSpecificCollisionException(self) &&
           !IsTemporaryCollisionException(otherRigidbody) && !otherRigidbody->IsTemporaryCollisionException(self);
}

// Compares each collider with each of the other body and stops at the first pair that counts. The
// other body must exist; the callers here test that first.
bool SpeculativeRigidbody::IsTouching(const SpeculativeRigidbody* specRigidbody) const {
    for (const PixelCollider* mine : PixelColliders)
        for (const PixelCollider* other : specRigidbody->PixelColliders)
            if (mine->CanCollideWith(other, true) && mine->Overlaps(other)) return true;
    return false;
}

void SpeculativeRigidbody::RegisterSpecificCollisionException(SpeculativeRigidbody* specRigidbody) {
    Add(Relations().specificExceptions, specRigidbody);
}
bool SpeculativeRigidbody::IsSpecificCollisionException(SpeculativeRigidbody* specRigidbody) const {
    return m_relations && Contains(m_relations->specificExceptions, specRigidbody);
}
void SpeculativeRigidbody::DeregisterSpecificCollisionException(SpeculativeRigidbody* specRigidbody) {
    if (m_relations) Remove(m_relations->specificExceptions, specRigidbody);
}
void SpeculativeRigidbody::ClearSpecificCollisionExceptions() {
    if (m_relations) m_relations->specificExceptions.clear();
}

// A second call for the same body merges with the first instead of adding an entry: the longer
// minimum and the shorter maximum win. With 0.5 s and at most 3 s left, a call with 0.2 and 2
// leaves 0.5 and 2. A call without a maximum keeps the old one.
void SpeculativeRigidbody::RegisterTemporaryCollisionException(SpeculativeRigidbody* specRigidbody, float minTime,
                                                               std::optional<float> maxTime) {
    if (!IsAlive(specRigidbody)) return;
    for (auto& exception : Relations().temporaryExceptions) {
        if (exception.SpecRigidbody != specRigidbody) continue;
        exception.MinTimeRemaining = std::max(exception.MinTimeRemaining, minTime);
        if (maxTime) exception.MaxTimeRemaining = std::min(*maxTime, exception.MaxTimeRemaining.value_or(*maxTime));
        return;
    }
    // The loop above has already called Relations(), so m_relations is not null here.
    m_relations->temporaryExceptions.push_back({specRigidbody, minTime, maxTime});
    m_hasTemporaryExceptions = true;
}
bool SpeculativeRigidbody::IsTemporaryCollisionException(SpeculativeRigidbody* specRigidbody) const {
    return m_relations && std::ranges::any_of(m_relations->temporaryExceptions, [&](const auto& exception) {
               return exception.SpecRigidbody.Identity() == specRigidbody;
           });
}
// Leaves m_hasTemporaryExceptions as it is; the next update sees the empty list and clears it.
void SpeculativeRigidbody::DeregisterTemporaryCollisionException(SpeculativeRigidbody* specRigidbody) {
    if (m_relations)
        std::erase_if(m_relations->temporaryExceptions,
                      [&](const auto& exception) { return exception.SpecRigidbody.Identity() == specRigidbody; });
}

// Counts the times down, so it must be called just once per update. The maximum goes first and
// ends the exception even while the minimum still runs or the bodies touch.
bool SpeculativeRigidbodyTemporaryException::HasEnded(const SpeculativeRigidbody* myRigidbody) {
    if (!SpecRigidbody) return true;
    if (MaxTimeRemaining && (*MaxTimeRemaining -= OrvikTime::DeltaTime()) <= 0) return true;
    // The update in which the minimum runs out still returns false; contact is asked about from
    // the next one on. With 0.01 s and frames of 0.016 s, the first update leaves -0.006 and keeps
    // the exception, and the second one checks whether the bodies touch.
    if (MinTimeRemaining > 0) {
        MinTimeRemaining -= OrvikTime::DeltaTime();
        return false;
    }
    return !myRigidbody->IsTouching(SpecRigidbody);
}

void SpeculativeRigidbody::UpdateTemporaryCollisionExceptions() {
    std::erase_if(m_relations->temporaryExceptions, [&](auto& exception) { return exception.HasEnded(this); });
    m_hasTemporaryExceptions = !m_relations->temporaryExceptions.empty();
}

void SpeculativeRigidbody::RegisterGhostCollisionException(SpeculativeRigidbody* specRigidbody) {
    Add(Relations().ghostExceptions, specRigidbody);
    // Shared by all bodies and not reset here when an exception ends.
    s_haveGhostExceptions = true;
}
bool SpeculativeRigidbody::IsGhostCollisionException(SpeculativeRigidbody* specRigidbody) const {
    return m_relations && Contains(m_relations->ghostExceptions, specRigidbody);
}
void SpeculativeRigidbody::DeregisterGhostCollisionException(SpeculativeRigidbody* specRigidbody) {
    if (m_relations) Remove(m_relations->ghostExceptions, specRigidbody);
}
void SpeculativeRigidbody::UpdateGhostCollisionExceptions() {
    std::erase_if(m_relations->ghostExceptions, [&](const auto& other) { return !other || !IsTouching(other); });
}

void SpeculativeRigidbody::RegisterCarriedRigidbody(SpeculativeRigidbody* specRigidbody) {
    Add(Relations().carried, specRigidbody);
}
void SpeculativeRigidbody::DeregisterCarriedRigidbody(SpeculativeRigidbody* specRigidbody) {
    if (m_relations) Remove(m_relations->carried, specRigidbody);
}
const std::vector<Ref<SpeculativeRigidbody>>& SpeculativeRigidbody::CarriedRigidbodies() const {
    // Lets a body without relations return a valid reference without making any for it.
    static const Bodies s_none;
    return m_relations ? m_relations->carried : s_none;
}

// --- Ignored layers ---

void SpeculativeRigidbody::IgnoreLayers(const Object* holder, int mask) {
    auto& held = Relations().ignoredLayers;
    auto all = [&] {
        int layers = 0;
        for (const auto& [other, ignored] : held) layers |= ignored;
        return layers;
    };
    // Must come before the list changes, or the layers of a leaving holder would no longer be in
    // the union and would stay ignored.
    RemoveCollisionLayerIgnoreOverride(all());
    // Holders that no longer exist lose their masks here too, at the next call by anybody.
    std::erase_if(held, [&](const auto& other) { return !other.first || other.first.Identity() == holder; });
    if (mask != 0) held.emplace_back(holder, mask);
    AddCollisionLayerIgnoreOverride(all());
}
