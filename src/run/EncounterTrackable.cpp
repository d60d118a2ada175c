/*
 * Tells what an object says of itself when it is met, counts the meeting and announces it. The
 * getters go through GetProxy, which looks up the database entry named by ProxyEncounterGuid once
 * and keeps it; without an entry they fall back to the object's own fields. HandleEncounter first
 * passes the object to the statistics and then decides on the notification.
 * SuppressNextNotification is shared by all objects, so it silences whichever is met next.
 */
#include "run/EncounterTrackable.h"

#include "combat/guns/Gun.h"
#include "combat/modifiers/ZedozevoviController.h"
#include "core/shown/BossBars.h"
#include "core/shown/Notices.h"
#include "items/passive/CursedItemModifier.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterDatabase.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "text/StringTableManager.h"

CLASS(EncounterTrackable, OrvikBehaviour, ProxyEncounterGuid, m_encounterGuid, m_doNotificationOnEncounter,
      SuppressInInventory, m_journalData, m_ignoreDifferentiator, m_prerequisites, m_usesPurpleNotifications);
EncounterTrackable* OrvikBehaviour::encounterTrackable() const { return Sibling(&OrvikCache::encounterTrackable); }
void OrvikBehaviour::SetEncounterTrackable(EncounterTrackable* component) {
    SetSibling(&OrvikCache::encounterTrackable, component);
}

// --- What it says ---

const EncounterDatabaseEntry* EncounterTrackable::GetProxy() const {
    // The mark is set before the lookup, so a guid that isn't found is not searched for again, and
    // one that is assigned after the first call has no effect.
    if (!std::exchange(m_hasCheckedForProxy, true) && !ProxyEncounterGuid.empty())
        m_proxyEncounterTrackable = EncounterDatabase::GetEntry(ProxyEncounterGuid);
    return m_proxyEncounterTrackable;
}

const std::string& EncounterTrackable::EncounterGuid() const {
    // With a proxy, two objects share one id and so count as the same thing.
    return GetProxy() ? GetProxy()->myGuid : m_encounterGuid;
}
JournalEntry* EncounterTrackable::journalData() const { return GetProxy() ? GetProxy()->journalData : m_journalData; }
bool EncounterTrackable::DoNotificationOnEncounter() const {
    return GetProxy() ? GetProxy()->doNotificationOnEncounter : m_doNotificationOnEncounter;
}
bool EncounterTrackable::IgnoreDifferentiator() const {
    return GetProxy() ? GetProxy()->IgnoreDifferentiator : m_ignoreDifferentiator;
}
const std::vector<DungeonPrerequisite>& EncounterTrackable::prerequisites() const {
    return GetProxy() ? GetProxy()->prerequisites : m_prerequisites;
}
bool EncounterTrackable::UsesPurpleNotifications() const {
    return GetProxy() ? GetProxy()->usesPurpleNotifications : m_usesPurpleNotifications;
}

void EncounterTrackable::SetDoNotificationOnEncounter(bool doNotification) {
    // The entry belongs to the database and is shared, so it must not be changed through one of
    // its users.
    if (GetProxy()) return Log::Error("Trying to change an EncounterTrackable via a proxy!");
    m_doNotificationOnEncounter = doNotification;
}

std::string EncounterTrackable::GetModifiedDisplayName() const {
    std::string name = m_journalData ? m_journalData->GetPrimaryDisplayName() : "";
    // The parts are added in a fixed order, the curse in front and the rest behind: a cursed gun
    // "X" with IsMinusOneGun and level 3 becomes the curse's word, then "X -1 Lv3".
    if (GetComponent<PickupObject>() && GetComponent<CursedItemModifier>())
        name = StringTableManager::GetItemsString("#CURSED_NAMEMOD") + " " + name;
    const auto* gun = GetComponent<Gun>();
    if (gun && gun->IsMinusOneGun) name += " -1";
    if (gun && GetComponent<ZedozevoviController>()) name += Format(" Lv{0}", ZedozevoviController::GetCurrentLevel());
    return name;
}

// --- Meeting it ---

void EncounterTrackable::HandleEncounter() {
    HandleEncounter_GeneratedObjects();
    Notices* notices = Notices::Instance();
    if (m_doNotificationOnEncounter && !SuppressNextNotification && notices && !BossBars::AreShown())
        notices->DoNotification(this);
    // Cleared even if no notification was due, so it holds for one meeting and never lingers until
    // a later one.
    SuppressNextNotification = false;
}

void EncounterTrackable::HandleEncounter_GeneratedObjects() {
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->HandleEncounteredObject(this);
}

void EncounterTrackable::ForceDoNotification(spkBaseSprite* overrideSprite) {
    // Without either sprite the notification gets no collection and the id -1.
    const spkBaseSprite* shown = overrideSprite ? overrideSprite : sprite();
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(
            m_journalData->GetPrimaryDisplayName(), m_journalData->GetNotificationPanelDescription(),
            shown ? shown->Collection() : nullptr, shown ? shown->spriteId() : -1, Notices::NotificationColor::SILVER);
}

bool EncounterTrackable::PrerequisitesMet() const {
    // No conditions or a forced unlock settle it here. Past this point a pickup of quality
    // EXCLUDED stays locked even if all its conditions hold.
    if (m_prerequisites.empty() || GameStatsManager::IsForceUnlocked(EncounterGuid())) return true;
    const auto* pickup = GetComponent<PickupObject>();
    return DungeonPrerequisite::CheckConditionsFulfilled(m_prerequisites) &&
           !(pickup && pickup->quality == PickupObjectItemQuality::EXCLUDED);
}
