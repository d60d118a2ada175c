#include "run/EncounterTrackable.h"

#include "run/JournalEntry.h"

CLASS(EncounterTrackable, OrvikBehaviour, ProxyEncounterGuid, m_encounterGuid, m_doNotificationOnEncounter,
      SuppressInInventory, m_journalData, m_ignoreDifferentiator, m_prerequisites, m_usesPurpleNotifications);

const std::string& EncounterTrackable::EncounterGuid() const { return NotBuiltYet::Empty<std::string>(); }
JournalEntry* EncounterTrackable::journalData() const { return NotBuiltYet(); }
bool EncounterTrackable::DoNotificationOnEncounter() const { return NotBuiltYet(); }
void EncounterTrackable::SetDoNotificationOnEncounter(bool doNotification) { NotBuiltYet(); }
bool EncounterTrackable::IgnoreDifferentiator() const { return NotBuiltYet(); }
const std::vector<DungeonPrerequisite>& EncounterTrackable::prerequisites() const {
    return NotBuiltYet::Empty<std::vector<DungeonPrerequisite>>();
}
bool EncounterTrackable::UsesPurpleNotifications() const { return NotBuiltYet(); }
void EncounterTrackable::HandleEncounter() { NotBuiltYet(); }
void EncounterTrackable::HandleEncounter_GeneratedObjects() { NotBuiltYet(); }
void EncounterTrackable::ForceDoNotification(spkBaseSprite* overrideSprite) { NotBuiltYet(); }
bool EncounterTrackable::PrerequisitesMet() const { return NotBuiltYet(); }
std::string EncounterTrackable::GetModifiedDisplayName() const { return NotBuiltYet(); }
