/*
 * Moves one tile through a sequence of timed entries and writes the texture coordinates of the
 * current one into a list shared with other tiles. UpdateRelevantSection adds the time that has
 * passed, WrapElapsed folds it back into the sequence as the play style demands, FindTargetEntry
 * turns it into an entry, and Show copies the coordinates, for linked tiles as well. Triggering
 * and untriggering only change state that the next update reads.
 */
#include "world/effects/TilemapAnimatorTileManager.h"

#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/SimpleTilesetAnimationSequence.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteCollectionData.h"
#include "world/effects/SPKTilemapChunkAnimator.h"

CLASS(TilemapAnimatorTileManager, Object);

using PlayStyle = SimpleTilesetAnimationSequence::TilesetSequencePlayStyle;

static float LengthOf(const SimpleTilesetAnimationSequence& sequence) {
    float length = 0;
    for (const SimpleTilesetAnimationSequenceEntry& entry : sequence.entries) length += entry.frameTime;
    return length;
}

// The collection must have a sequence for spriteId, as it is read at once. m_sequence has to stay
// declared before m_sequenceLength, because members are initialized in the order of their
// declaration.
TilemapAnimatorTileManager::TilemapAnimatorTileManager(spkSpriteCollectionData* collection, int spriteId,
                                                       TilesetIndexMetadata* metadata, int uvStart, int uvCount)
    : associatedCollection(collection),
      associatedSpriteId(spriteId),
      associatedMetadata(metadata),
      m_sequence(collection->GetAnimationSequence(spriteId)),
      m_sequenceLength(LengthOf(*m_sequence.Get())),
      m_uvStart(uvStart),
      m_uvCount(uvCount) {
    if (m_sequence->playstyle == PlayStyle::LOOPCEPTION) {
        m_loopceptionSequence = collection->GetAnimationSequence(m_sequence->loopceptionTarget);
        m_loopceptionLength = LengthOf(*m_loopceptionSequence.Get());
    }
    // A random value of 0.25 starts a sequence of 4 seconds at second 1.
    if (m_sequence->randomStartFrame) m_elapsed = Mathf::Lerp(0, m_sequenceLength, Random::Value());
}

const SimpleTilesetAnimationSequence* TilemapAnimatorTileManager::CurrentSequence() const {
    return m_isLoopcepting ? m_loopceptionSequence.Get() : m_sequence.Get();
}

bool TilemapAnimatorTileManager::IsIdle() const {
    // A tile that waits for its trigger does no work, except for the one update that
    // m_forceNextUpdate asks for.
    return m_sequence->playstyle == PlayStyle::TRIGGERED_ONCE && !m_forceNextUpdate &&
           (!m_isTriggered || m_elapsed > m_sequenceLength);
}

bool TilemapAnimatorTileManager::UpdateRelevantSection(std::vector<Vector2>& uvs, float deltaTime) {
    if (IsIdle()) return false;
    m_forceNextUpdate = false;
    // The pause uses up the time first. With 0.3 left and a step of 0.1 the tile goes on resting;
    // with 0.05 left the other 0.05 goes into m_elapsed, so no time is lost.
    if (m_delayRemaining > 0 && m_delayRemaining >= deltaTime) {
        m_delayRemaining -= deltaTime;
        return false;
    }
    m_elapsed += deltaTime - m_delayRemaining;
    m_delayRemaining = 0;
    if (!WrapElapsed()) return false;
    m_elapsed = Mathf::Clamp(m_elapsed, 0.0f, m_sequenceLength);

    int targetEntry = FindTargetEntry();
    if (targetEntry == m_lastTargetEntry) return false;
    Show(uvs, targetEntry);
    // Linked tiles look the entry up in their own sequence, and Show writes nothing for one whose
    // sequence is too short.
    for (TilemapAnimatorTileManager* linked : linkedManagers) linked->Show(uvs, targetEntry);
    return true;
}

bool TilemapAnimatorTileManager::WrapElapsed() {
    switch (m_sequence->playstyle) {
        case PlayStyle::TRIGGERED_ONCE:
            if (!m_isTriggered) m_elapsed = 0;
            return true;
        case PlayStyle::LOOPCEPTION: WrapLoopception(); return true;
        case PlayStyle::DELAYED_LOOP:
            if (m_elapsed < m_sequenceLength) return true;
            // What ran past the end is taken off the pause: at 2.1 in a sequence of 2, a drawn
            // pause of 1 becomes 0.9. If the pause is shorter than that excess, the result is
            // negative and the next update adds the difference to m_elapsed.
            m_delayRemaining = Mathf::Lerp(m_sequence->loopDelayMin, m_sequence->loopDelayMax, Random::Value()) -
                               std::fmod(m_elapsed, m_sequenceLength);
            m_elapsed = 0;
            return false;
        default: m_elapsed = std::fmod(m_elapsed, m_sequenceLength); return true;
    }
}

void TilemapAnimatorTileManager::WrapLoopception() {
    float length = m_isLoopcepting ? m_loopceptionLength : m_sequenceLength;
    if (m_elapsed < length) return;
    m_elapsed = std::fmod(m_elapsed, length);
    // The count is of extra rounds: 2 after a switch means three rounds before the next one. It
    // starts at 0, so the main sequence first plays a single round.
    if (m_loopsRemaining >= 1) {
        --m_loopsRemaining;
        return;
    }
    m_isLoopcepting = !m_isLoopcepting;
    m_loopsRemaining = m_isLoopcepting ? Random::Range(m_sequence->loopceptionMin, m_sequence->loopceptionMax)
                                       : Random::Range(m_sequence->coreceptionMin, m_sequence->coreceptionMax);
}

int TilemapAnimatorTileManager::FindTargetEntry() const {
    const std::vector<SimpleTilesetAnimationSequenceEntry>& entries = CurrentSequence()->entries;
    float end = 0;
    // With entries of 0.5 each, 0.7 gives entry 1, while exactly 0.5 still gives entry 0. If
    // rounding leaves the sum just short, the last entry is used; an empty sequence gives -1, for
    // which Show copies nothing.
    for (size_t i = 0; i < entries.size(); ++i)
        if ((end += entries[i].frameTime) >= m_elapsed) return static_cast<int>(i);
    return static_cast<int>(entries.size()) - 1;
}

void TilemapAnimatorTileManager::Show(std::vector<Vector2>& uvs, int targetEntry) {
    m_lastTargetEntry = targetEntry;
    const std::vector<SimpleTilesetAnimationSequenceEntry>& entries = CurrentSequence()->entries;
    if (targetEntry < 0 || targetEntry >= static_cast<int>(entries.size())) return;
    const spkSpriteDefinition& sprite = associatedCollection->spriteDefinitions[entries[targetEntry].entryIndex];
    // Overwrites in place, so uvs must already reach to m_uvStart + m_uvCount and the sprite must
    // have at least m_uvCount coordinates.
    std::copy_n(sprite.uvs.begin(), m_uvCount, uvs.begin() + m_uvStart);
}

void TilemapAnimatorTileManager::TriggerAnimationSequence() {
    // A second trigger does not restart the animation; it has to be untriggered first.
    if (m_isTriggered) return;
    m_elapsed = 0;
    m_isTriggered = true;
}
void TilemapAnimatorTileManager::UntriggerAnimationSequence() {
    if (!m_isTriggered) return;
    m_elapsed = 0;
    m_isTriggered = false;
    // Without this IsIdle would skip the tile, and it would keep the picture it stopped at.
    m_forceNextUpdate = true;
}
