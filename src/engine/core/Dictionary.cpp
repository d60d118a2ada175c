/*
 * Keeps entry numbers by hash, using open addressing with linear probing. Because half the slots
 * stay free, a probe meets a free one and ends. Remove must be given a pair that is in the table,
 * as its first loop has no other end.
 */
#include "engine/core/Dictionary.h"

#include <algorithm>

void HashIndex::Add(uint32_t hash, int entry) {
    if (++m_count * 2 > m_slots.size()) {
        std::vector<Slot> old(std::max<size_t>(8, m_slots.size() * 2), Slot{0, kNone});
        old.swap(m_slots);
        for (Slot slot : old) {
            if (slot.entry != kNone) Place(slot);
        }
    }
    Place({hash, entry});
}

void HashIndex::Place(Slot slot) {
    size_t mask = m_slots.size() - 1, at = slot.hash & mask;
    while (m_slots[at].entry != kNone) at = (at + 1) & mask;
    m_slots[at] = slot;
}

void HashIndex::Remove(uint32_t hash, int entry) {
    size_t mask = m_slots.size() - 1, gap = hash & mask;
    while (m_slots[gap].entry != entry) gap = (gap + 1) & mask;
    // What follows without a gap moves up where that brings it no farther than its own place.
    for (size_t at = (gap + 1) & mask; m_slots[at].entry != kNone; at = (at + 1) & mask) {
        size_t own = m_slots[at].hash & mask;
        // With 8 slots, gap 4 and at 5, own place 3 gives 2 < 1, so it moves; own place 5 gives 0
        // < 1 and stays.
        if (((at - own) & mask) < ((at - gap) & mask)) continue;
        m_slots[gap] = m_slots[at];
        gap = at;
    }
    m_slots[gap].entry = kNone;
    --m_count;
}

void HashIndex::Clear() {
    std::ranges::fill(m_slots, Slot{0, kNone});
    m_count = 0;
}
