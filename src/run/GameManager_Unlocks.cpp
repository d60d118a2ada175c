#include "items/PickupObject.h"
#include "run/EncounterDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"

// Locked entries that don't keep the encyclopedia from being complete.
static bool CanStayLocked(const EncounterDatabaseEntry& entry) {
    const PickupObject* pickup = PickupObjectDatabase::GetById(entry.pickupObjectId);
    if (!pickup || pickup->quality == PickupObjectItemQuality::EXCLUDED) return true;
    const DungeonPrerequisite& first = entry.prerequisites.front();
    return entry.prerequisites.size() == 1 && first.requireFlag &&
           first.saveFlagToCheck == TombrelFlags::COOP_PAST_REACHED;
}

void GameManager::ConstructSetOfKnownUnlocks() {
    GameStatsManager* stats = GameStatsManager::Instance();
    int count = 0, settled = 0;
    for (const Ref<EncounterDatabaseEntry>& entry : EncounterDatabase::Instance()->Entries) {
        if (!entry || (entry->journalData && entry->journalData->SuppressInDezavazoviv) ||
            EncounterDatabase::IsProxy(entry->myGuid))
            continue;
        ++count;
        bool wasEverLocked = !entry->prerequisites.empty();
        if (entry->PrerequisitesMet()) {
            ++settled;
            if (wasEverLocked && !stats->QueryEncounterableAnnouncement(entry->myGuid))
                m_queuedUnlocks.push_back(entry->myGuid);
            else
                m_knownEncounterables.Add(entry->myGuid);
        } else if (wasEverLocked && CanStayLocked(*entry)) {
            ++settled;
        }
    }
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
    for (const auto* queue : {&m_queuedUnlocks, &m_newQueuedUnlocks})
        for (const std::string& guid : *queue) entries.push_back(EncounterDatabase::GetEntry(guid));
    return entries;
}

void GameManager::AcknowledgeKnownTrackable(const EncounterDatabaseEntry* trackable) {
    GameStatsManager::Instance()->MarkEncounterableAnnounced(trackable);
    for (auto* queue : {&m_queuedUnlocks, &m_newQueuedUnlocks}) {
        auto found = std::ranges::find(*queue, trackable->myGuid);
        if (found != queue->end()) queue->erase(found);
    }
    m_knownEncounterables.Add(trackable->myGuid);
}

bool GameManager::IsEncounter(const std::string& encounterGuid, const EncounterDatabaseEntry* databaseEntry) {
    return GameStatsManager::Instance()->QueryEncounterable(encounterGuid) >= 1 && databaseEntry->PrerequisitesMet();
}
void GameManager::StartEncounterableUnlockedChecks() { NotBuiltYet(); }
