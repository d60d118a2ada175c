/*
 * Builds an entry for each template that content gives an m_encounterGuid, and finds entries by
 * that id. The first call of Instance loads the asset from its pack, and WhenLoaded has Add sketch
 * the templates one by one: the sketch is read into an entry, then destroyed.
 */
#include "run/EncounterDatabase.h"

#include "actors/AIActor.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "engine/content/ContentIds.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Texture.h"
#include "run/EncounterTrackable.h"
#include "run/JournalEntry.h"

CLASS(EncounterDatabase, Asset);

EncounterDatabase* EncounterDatabase::Instance() {
    // When the pack can't be opened, this stays null and the next call tries again.
    if (!s_instance)
        if (Pack* pack = Pack::Open("encounters_base_001"))
            s_instance = pack->Load<EncounterDatabase>("EncounterDatabase");
    return s_instance;
}

void EncounterDatabase::WhenLoaded() {
    for (const ContentId& encounter : FindContentIds("m_encounterGuid")) Add(encounter.path);
}

void EncounterDatabase::Add(std::string path) {
    GameObject* sketch = SketchTemplate(path, {&ClassInfoOf<Texture>, &ClassInfoOf<PrototypeDungeonRoom>});
    const EncounterTrackable* trackable = sketch ? sketch->GetComponent<EncounterTrackable>() : nullptr;
    if (!trackable) return Log::Error("There is nothing to be met in '{0}'", path);
    Ref<EncounterDatabaseEntry> entry = New<EncounterDatabaseEntry>();
    // Moved only now, since the sketch and the error above still need the path.
    entry->path = std::move(path);
    entry->SetAll(trackable);
    // SetAll has left journalData set, either cloned or new, so it can be marked here.
    if (sketch->GetComponent<AIActor>()) entry->journalData->IsEnemy = true;
    sketch->DestroyNow();
    AddEntry(entry);
}

EncounterDatabaseEntry* EncounterDatabase::GetEntry(std::string_view guid) {
    EncounterDatabase* database = Instance();
    return database ? database->InternalGetDataByGuid(guid) : nullptr;
}

bool EncounterDatabase::IsProxy(std::string_view guid) {
    const EncounterDatabaseEntry* entry = GetEntry(guid);
    return entry && !entry->ProxyEncounterGuid.empty();
}
