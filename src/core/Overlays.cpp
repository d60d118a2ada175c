/*
 * Keeps one shared list of what lies above the game and answers from it who hears presses, whether
 * heroes and time stand still, and what becomes of the thumbs. An Overlay holds just an id into
 * that list; Open adds an entry and Close marks it as ended. Presses and heroes go by whether an
 * entry was there at some moment of this frame, time and thumbs by whether it is there now.
 */
#include "core/Overlays.h"

#include "core/OrvikTime.h"
#include "engine/scene/WorldStatic.h"

namespace {
struct Entry {
    int id;
    Ref<Component> owner;
    OverlayPlace place;
    OverlayClaims claims;
    Overlay::Withdraw withdraw;
    bool isClosed = false;
    int lastFrame = -1;  // in which it was there

    bool IsThere() const { return !isClosed && owner && owner->IsActive(); }
    // Asking also records: once seen in a frame, an entry counts until that frame is over, even if
    // it is closed or its owner switched off meanwhile.
    bool WasThereInFrame() {
        if (IsThere()) lastFrame = Time::FrameCount();
        return lastFrame == Time::FrameCount();
    }
};

std::vector<Entry> s_entries;  // in the order in which they came
int s_takenFrame = -1;
int s_lastId = 0;
bool s_isTimeStopped = false;
WORLD_STATIC(s_entries);
WORLD_STATIC(s_takenFrame);
WORLD_STATIC(s_isTimeStopped);

Entry* Find(int id) {
    const auto found = std::ranges::find(s_entries, id, &Entry::id);
    return found == s_entries.end() ? nullptr : &*found;
}

// Ended entries stay for the rest of their last frame, since they still keep its presses. One
// whose owner is merely switched off stays too, as it may come back.
void ForgetEnded() {
    std::erase_if(s_entries, [](Entry& entry) { return (entry.isClosed || !entry.owner) && !entry.WasThereInFrame(); });
}
}  // namespace

// --- One of them ---

void Overlay::Open(Component* owner, OverlayPlace place, const OverlayClaims& claims, Withdraw withdraw) {
    // One Overlay has at most one entry. The new id is higher than all before it, which is how
    // Hears tells the later of two in one place.
    Close();
    ForgetEnded();
    m_id = ++s_lastId;
    s_entries.push_back({m_id, owner, place, claims, std::move(withdraw)});
    Overlays::LetTimeFollow();
}

void Overlay::Close() {
    // Clearing the id makes a second Close, such as the destructor's, do nothing.
    Entry* entry = m_id != 0 ? Find(std::exchange(m_id, 0)) : nullptr;
    if (!entry) return;
    // Must come before isClosed is set: afterwards the entry no longer counts as there, and the
    // press that closed it could reach what lies below.
    entry->WasThereInFrame();
    entry->isClosed = true;
    entry->withdraw = nullptr;
    Overlays::LetTimeFollow();
}

bool Overlay::IsOpen() const {
    const Entry* entry = m_id != 0 ? Find(m_id) : nullptr;
    return entry && entry->IsThere();
}

bool Overlay::Hears() const {
    const Entry* own = m_id != 0 ? Find(m_id) : nullptr;
    // Without an entry it hears what the game itself would hear.
    if (!own) return Overlays::Hears(OverlayPlace::Game);
    return Overlays::Hears(own->place) && std::ranges::none_of(s_entries, [own](Entry& entry) {
               return entry.claims.presses && entry.place == own->place && entry.id > own->id &&
                      entry.WasThereInFrame();
           });
}

// --- All of them ---

bool Overlays::Hears(OverlayPlace place) {
    // Only higher places block: a Window silences a Menu, but neither another Window nor a
    // Question.
    return s_takenFrame != Time::FrameCount() && std::ranges::none_of(s_entries, [place](Entry& entry) {
               return entry.claims.presses && entry.place > place && entry.WasThereInFrame();
           });
}

bool Overlays::HoldHeroes() {
    return std::ranges::any_of(s_entries, [](Entry& entry) { return entry.claims.heroes && entry.WasThereInFrame(); });
}

bool Overlays::StopTime() {
    return std::ranges::any_of(s_entries, [](const Entry& entry) {
        const OverlayTime time = entry.claims.time;
        return (time == OverlayTime::StopsAlways || (time == OverlayTime::StopsAlone && !IsTimeShared())) &&
               entry.IsThere();
    });
}

void Overlays::LetTimeFollow() {
    // StopTime looks at the entries afresh, and the time scale is updated only when the answer has
    // changed.
    const bool wasStopped = std::exchange(s_isTimeStopped, StopTime());
    if (wasStopped != s_isTimeStopped) OrvikTime::UpdateTimeScale();
}

static bool HasThumbs(std::initializer_list<OverlayThumbs> claims) {
    return std::ranges::any_of(s_entries, [claims](const Entry& entry) {
        return std::ranges::find(claims, entry.claims.thumbs) != claims.end() && entry.IsThere();
    });
}
bool Overlays::LockThumbs() { return HasThumbs({OverlayThumbs::Locked, OverlayThumbs::Hidden}); }
bool Overlays::HideThumbs() { return HasThumbs({OverlayThumbs::Hidden, OverlayThumbs::HiddenOnly}); }

void Overlays::TakePresses() { s_takenFrame = Time::FrameCount(); }

// Also of what a fade hides for the moment, and would show again.
void Overlays::MakeWay() {
    // A copy, because withdrawing may close or open overlays and so change the list. Reversing
    // before the stable sort puts the later first within a place: Menu 1, Window 2, Menu 3 go as
    // 2, 3, 1.
    std::vector<Entry> uppermostFirst = s_entries;
    std::ranges::reverse(uppermostFirst);
    std::ranges::stable_sort(uppermostFirst, std::ranges::greater(), &Entry::place);
    for (const Entry& one : uppermostFirst) {
        const Entry* entry = Find(one.id);  // another one may have taken it along
        // Calls the copy's function, since Close empties the one in the entry, which would
        // otherwise be destroyed while it runs.
        if (entry && entry->owner && entry->withdraw) one.withdraw();
    }
}
