/*
 * Works out which encounter entries have had their prerequisites met and tells the player about
 * new ones. StartEncounterableUnlockedChecks first sorts the whole database with
 * ConstructSetOfKnownUnlocks, then starts a routine that looks at a few entries a frame. A fresh
 * unlock waits in m_newQueuedUnlocks until AnnounceUnlock shows it and moves it to
 * m_queuedUnlocks. AcknowledgeKnownTrackable marks it as announced in the stats and records it in
 * m_knownEncounterables.
 */
#include <unordered_set>

#include "core/shown/Book.h"
#include "core/shown/Hud.h"
#include "core/shown/Notices.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "player/PlayerController.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"

// The encyclopedia doesn't tell of it.
static bool IsSuppressed(const EncounterDatabaseEntry& entry) {
    // An entry without journalData counts as not suppressed.
    return entry.journalData && entry.journalData->SuppressInDezavazoviv;
}

// By their ids.
static std::unordered_set<int> PickupsThatCanBeFound() {
    std::unordered_set<int> ids;
    for (const PickupObject* pickup : PickupObjectDatabase::Instance()->Sketches())
        if (pickup->quality != PickupObjectItemQuality::EXCLUDED) ids.insert(pickup->PickupObjectId);
    return ids;
}

// Locked entries that don't keep the encyclopedia from being complete.
static bool CanStayLocked(const EncounterDatabaseEntry& entry, const std::unordered_set<int>& findable) {
    // An entry with no findable pickup behind it can't be held against the player.
    if (!findable.contains(entry.pickupObjectId)) return true;
    // The caller must have checked that prerequisites isn't empty, as front() on an empty vector
    // is undefined.
    const DungeonPrerequisite& first = entry.prerequisites.front();
    return entry.prerequisites.size() == 1 && first.requireFlag &&
           first.saveFlagToCheck == TombrelFlags::COOP_PAST_REACHED;
}

// Entries that pass the filter raise count; those unlocked or excused from unlocking raise settled
// too.
void GameManager::ConstructSetOfKnownUnlocks() {
    GameStatsManager* stats = GameStatsManager::Instance();
    const std::unordered_set<int> findable = PickupsThatCanBeFound();
    int count = 0, settled = 0;
    for (const Ref<EncounterDatabaseEntry>& entry : EncounterDatabase::Instance()->Entries) {
        if (!entry || IsSuppressed(*entry) || EncounterDatabase::IsProxy(entry->myGuid)) continue;
        ++count;
        bool wasEverLocked = !entry->prerequisites.empty();
        if (entry->PrerequisitesMet()) {
            ++settled;
            // Unlocked earlier but never announced: it goes to m_queuedUnlocks, which
            // AnnounceUnlock doesn't read from, so no notification pops up for it.
            if (wasEverLocked && !stats->QueryEncounterableAnnouncement(entry->myGuid))
                m_queuedUnlocks.push_back(entry->myGuid);
            else
                m_knownEncounterables.Add(entry->myGuid);
        } else if (wasEverLocked && CanStayLocked(*entry, findable)) {
            ++settled;
        }
    }
    // One entry may still be missing: with a count of 200, 199 settled sets the flag and 198
    // doesn't.
    if (settled + 1 >= count) stats->SetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE, true);
}

void GameManager::AddUnKnown(const std::string& guid) {
    GameStatsManager::Instance()->MarkEncounterableAnnounced(EncounterDatabase::GetEntry(guid));
    m_newQueuedUnlocks.push_back(guid);
    m_queuedUnlocks.push_back(guid);
    m_knownEncounterables.Add(guid);
}

std::vector<EncounterDatabaseEntry*> GameManager::GetQueuedTrackables() const {
    std::vector<EncounterDatabaseEntry*> entries;
    // Those in m_queuedUnlocks come first; a guid that stands in both queues is returned for both.
    for (const auto* queue : {&m_queuedUnlocks, &m_newQueuedUnlocks})
        for (const std::string& guid : *queue) entries.push_back(EncounterDatabase::GetEntry(guid));
    return entries;
}

void GameManager::AcknowledgeKnownTrackable(const EncounterDatabaseEntry* trackable) {
    GameStatsManager::Instance()->MarkEncounterableAnnounced(trackable);
    for (auto* queue : {&m_queuedUnlocks, &m_newQueuedUnlocks}) {
        auto found = std::ranges::find(*queue, trackable->myGuid);
        // Erasing end() is undefined, and the guid may well be in just one of the queues.
        if (found != queue->end()) queue->erase(found);
    }
    m_knownEncounterables.Add(trackable->myGuid);
}

bool GameManager::IsEncounter(const std::string& encounterGuid, const EncounterDatabaseEntry* databaseEntry) {
    return GameStatsManager::Instance()->QueryEncounterable(encounterGuid) >= 1 && databaseEntry->PrerequisitesMet();
}

// --- While the game is played, a few entries a frame are looked at again ---

static constexpr int NUM_ENCOUNTERABLES_CHECKED_PER_FRAME = 20;

void GameManager::StartEncounterableUnlockedChecks() {
    m_bgChecksActive = true;
    // Must come before the routine starts, or entries unlocked in earlier sessions would look new
    // and be announced again.
    ConstructSetOfKnownUnlocks();
    StartRoutine(EncounterableUnlockedChecks());
}

Routine GameManager::EncounterableUnlockedChecks() {
    // This Ref keeps the database, and so the entries reference, alive while the routine is
    // suspended between frames.
    Ref<EncounterDatabase> database = EncounterDatabase::Instance();
    const std::vector<Ref<EncounterDatabaseEntry>>& entries = database->Entries;
    for (size_t index = 0; !entries.empty();) {
        for (int i = 0; i < NUM_ENCOUNTERABLES_CHECKED_PER_FRAME; ++i) {
            // The index lives on across frames and wraps around, so 1000 entries take 50 frames
            // for one pass. The loop condition keeps the modulo from dividing by zero.
            index = (index + 1) % entries.size();
            if (entries[index] && IsNewlyUnlocked(*entries[index]))
                m_newQueuedUnlocks.push_back(entries[index]->myGuid);
        }
        if (CanAnnounceUnlock()) AnnounceUnlock();
        co_await NextFrame();
    }
}

bool GameManager::IsNewlyUnlocked(const EncounterDatabaseEntry& entry) const {
    auto isIn = [&](const std::vector<std::string>& queue) {
        return std::ranges::find(queue, entry.myGuid) != queue.end();
    };
    // The queues are searched as well as the known set, since a guid waiting there would otherwise
    // be queued again on the next pass.
    return !entry.prerequisites.empty() && !IsSuppressed(entry) && !m_knownEncounterables.Contains(entry.myGuid) &&
           !isIn(m_queuedUnlocks) && !isIn(m_newQueuedUnlocks) && entry.PrerequisitesMet();
}

bool GameManager::CanAnnounceUnlock() {
    // While this returns false the guid stays queued and is tried again next frame.
    if (m_newQueuedUnlocks.empty() || m_paused || !IsAnybodyHere()) return false;
    const RoomHandler* room = PlayerInAction()->CurrentRoom();
    const Hud* hud = Hud::Instance();
    return room && !room->IsSealed() && hud && hud->IsCoreUIVisible() && !Notices::Instance()->IsDoingNotification();
}

void GameManager::AnnounceUnlock() {
    // A copy, not a reference: the erase below destroys the string in the queue, and the guid is
    // needed after it.
    std::string guid = m_newQueuedUnlocks.front();
    JournalEntry* journal = EncounterDatabase::GetEntry(guid)->journalData;
    spkSpriteCollectionData* icons = Book::Icons();
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(
            journal->GetPrimaryDisplayName(), StringTableManager::GetString("#SMALL_NOTIFICATION_UNLOCKED"), icons,
            icons->GetSpriteIdByName(journal->DezavazovivSprite), Notices::NotificationColor::GOLD);
    m_newQueuedUnlocks.erase(m_newQueuedUnlocks.begin());
    m_queuedUnlocks.push_back(guid);
}
