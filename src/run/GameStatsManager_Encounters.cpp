/*
 * Keeps count of the objects, rooms, flows and synergies that have been met. An object or room has
 * an encounter count and a differentiator, a number that rises when it is met and sinks as runs
 * end, while a flow has only the latter. The Handle methods and EncounterFlow write, the Query
 * methods read and the Clear methods forget. Reading a differentiator can also repair it, which is
 * why those queries are not const.
 */
#include "core/OrvikRandom.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "items/allies/CompanionItem.h"
#include "net/PlayerDetailStatisticsService.h"
#include "run/CommonUtil.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"

// Damaged counters begin anew.
static int Checked(int& differentiator) {
    // Works on a reference, so the reset reaches the stored counter too. 1000000 is still kept,
    // while 1000001 and -1 become 0.
    if (differentiator < 0 || differentiator > 1000000) differentiator = 0;
    return differentiator;
}

static int CountOf(const Dictionary<std::string, EncounteredObjectData>& encounters, const std::string& guid) {
    // Uses Find so that asking about an unknown GUID adds no entry.
    const EncounteredObjectData* data = encounters.Find(guid);
    return data ? data->encounterCount : 0;
}

// --- Objects ---

void GameStatsManager::HandleEncounteredObject(const EncounterTrackable* trackable) {
    const std::string& guid = trackable->EncounterGuid();
    // Must be asked before the next line, which creates a missing entry.
    bool isNew = !m_encounteredTrackables.Contains(guid);
    EncounteredObjectData& data = m_encounteredTrackables[guid];
    if (isNew && trackable->journalData() && trackable->journalData()->IsEnemy)
        PlayerDetailStatisticsService::Instnace()->SendUnlockMonsterNum();
    ++data.encounterCount;
    // An object that SingleIncrementDifferentiator has already raised by 1 in this session gets 1
    // more here, so that the two together make the usual 2.
    if (!trackable->IgnoreDifferentiator())
        data.differentiator += m_singleProcessedEncounterTrackables.Contains(guid) ? 1 : 2;
}

// Leaves the differentiator alone. The entry exists afterwards, so HandleEncounteredObject no
// longer takes the object for new.
void GameStatsManager::HandleEncounteredObjectRaw(const std::string& encounterGuid) {
    ++m_encounteredTrackables[encounterGuid].encounterCount;
}

int GameStatsManager::QueryEncounterable(const EncounterTrackable* trackable) const {
    return QueryEncounterable(trackable->EncounterGuid());
}
int GameStatsManager::QueryEncounterable(const EncounterDatabaseEntry* entry) const {
    return QueryEncounterable(entry->myGuid);
}
int GameStatsManager::QueryEncounterable(const std::string& encounterGuid) const {
    return CountOf(m_encounteredTrackables, encounterGuid);
}

int GameStatsManager::QueryEncounterableDifferentiator(const EncounterTrackable* trackable) {
    return QueryEncounterableDifferentiator(trackable->EncounterGuid(), trackable->IgnoreDifferentiator());
}
int GameStatsManager::QueryEncounterableDifferentiator(const EncounterDatabaseEntry* entry) {
    return QueryEncounterableDifferentiator(entry->myGuid, entry->IgnoreDifferentiator);
}
// An unknown object and one that ignores differentiators both read as 0, just like one whose
// number has sunk to 0.
int GameStatsManager::QueryEncounterableDifferentiator(const std::string& encounterGuid, bool ignoreDifferentiator) {
    EncounteredObjectData* data = m_encounteredTrackables.Find(encounterGuid);
    return data && !ignoreDifferentiator ? Checked(data->differentiator) : 0;
}

// Raises by 1 ahead of the encounter itself. The GUID is remembered until the session ends, so
// that HandleEncounteredObject knows to add less.
void GameStatsManager::SingleIncrementDifferentiator(const EncounterTrackable* trackable) {
    const std::string& guid = trackable->EncounterGuid();
    EncounteredObjectData& data = m_encounteredTrackables[guid];
    if (!guid.empty()) m_singleProcessedEncounterTrackables.Add(guid);
    if (!trackable->IgnoreDifferentiator()) ++data.differentiator;
}

// Changes known objects only. BeginNewSession therefore calls HandleEncounteredObject first, which
// makes the entry.
void GameStatsManager::SetEncounterableDifferentiator(const EncounterTrackable* trackable, int value) {
    EncounteredObjectData* data = m_encounteredTrackables.Find(trackable->EncounterGuid());
    if (data && !trackable->IgnoreDifferentiator()) data->differentiator = value;
}

bool GameStatsManager::QueryEncounterableAnnouncement(const std::string& encounterGuid) const {
    const EncounteredObjectData* data = m_encounteredTrackables.Find(encounterGuid);
    return data && data->hasBeenDezavazovivAnnounced;
}

// Creates a missing entry without raising its count, so an entry alone does not prove that the
// object was met.
void GameStatsManager::MarkEncounterableAnnounced(const EncounterDatabaseEntry* entry) {
    m_encounteredTrackables[entry->myGuid].hasBeenDezavazovivAnnounced = true;
}

void GameStatsManager::ForceUnlock(const std::string& encounterGuid) { forcedUnlocks.Add(encounterGuid); }
// Answers false while there is no manager, so callers need not check for one.
bool GameStatsManager::IsForceUnlocked(const std::string& encounterGuid) {
    return s_instance && s_instance->forcedUnlocks.Contains(encounterGuid);
}

int GameStatsManager::GetNumberOfCompanionsUnlocked() const {
    return static_cast<int>(
        std::ranges::count_if(PickupObjectDatabase::Instance()->Sketches(), [](const PickupObject* item) {
            // An item without a trackable has no prerequisites to fail and counts as unlocked.
            return Is<CompanionItem>(item) && item->quality != PickupObjectItemQuality::EXCLUDED &&
                   item->contentSource != ContentSource::EXCLUDED &&
                   (!item->encounterTrackable() || item->encounterTrackable()->PrerequisitesMet());
        }));
}

// --- Rooms and flows ---

void GameStatsManager::HandleEncounteredRoom(const RuntimePrototypeRoomData* room) {
    // The GUID is the key, so a room without one cannot be recorded. Boss rush rooms change
    // neither the count nor the differentiator.
    if (!room || room->GUID.empty() || CommonUtil::IsBossRushMode(GameManager::Instance()->CurrentGameMode())) return;
    EncounteredObjectData& data = m_encounteredRooms[room->GUID];
    ++data.encounterCount;
    // Two up for a visit against one down in EndSession: a room met once in a run still stands at
    // 1 in the next.
    data.differentiator += 2;
}

int GameStatsManager::QueryRoomEncountered(const PrototypeDungeonRoom* room) const {
    return QueryRoomEncountered(room->GUID);
}
int GameStatsManager::QueryRoomEncountered(const std::string& roomGuid) const {
    return roomGuid.empty() ? 0 : CountOf(m_encounteredRooms, roomGuid);
}

int GameStatsManager::QueryRoomDifferentiator(const PrototypeDungeonRoom* room) {
    // The switch only hides the stored numbers. They are not changed and count again once it is
    // off.
    if (OrvikRandom::IgnoreGenerationDifferentiator || room->GUID.empty()) return 0;
    EncounteredObjectData* data = m_encounteredRooms.Find(room->GUID);
    return data ? Checked(data->differentiator) : 0;
}

void GameStatsManager::EncounterFlow(const std::string& flowName) {
    Log::Message("CORVANE => 记录使用过的流: {0}", flowName);
    // A flow used once in each of two successive runs goes to 2, back to 1 at the end of the run,
    // then to 3 and back to 2.
    m_encounteredFlows[flowName] += 2;
}

int GameStatsManager::QueryFlowDifferentiator(const std::string& flowName) {
    int* counter = OrvikRandom::IgnoreGenerationDifferentiator ? nullptr : m_encounteredFlows.Find(flowName);
    return counter ? Checked(*counter) : 0;
}

// --- Synergies ---

void GameStatsManager::HandleEncounteredSynergy(int index) {
    if (index <= 0) return;
    // This count is kept when a new session begins, while the session's own collection is emptied
    // by BeginNewSession.
    ++m_encounteredSynergiesByID[index];
    m_sessionSynergies.Add(index);
}

int GameStatsManager::GetNumberOfSynergiesEncounteredThisRun() const { return m_sessionSynergies.Count(); }

// --- Forgetting ---

void GameStatsManager::ClearAllPickupDifferentiators(bool doReally) {
    // Only the differentiators go back to 0. Encounter counts and announcements stay.
    if (!doReally) return;
    for (auto [guid, data] : m_encounteredTrackables) data.differentiator = 0;
}

void GameStatsManager::ClearAllRoomDifferentiators() {
    for (auto [guid, data] : m_encounteredRooms) data.differentiator = 0;
}

void GameStatsManager::ClearAllDifferentiatorHistory(bool doReally) {
    ClearAllPickupDifferentiators(doReally);
    ClearAllRoomDifferentiators();
}

void GameStatsManager::ClearAllEncounterableHistory(bool doReally) {
    // Drops the entries whole, counts and announcements included, so an enemy with journal data is
    // reported as new again at the next encounter.
    if (doReally) m_encounteredTrackables.Clear();
}

void GameStatsManager::ClearStatesNet() {
    if (!s_instance) return;
    // Flows can be dropped whole because a differentiator is all they hold. Objects and rooms keep
    // their entries for the sake of their counts.
    s_instance->m_encounteredFlows.Clear();
    s_instance->ClearAllDifferentiatorHistory(true);
}
