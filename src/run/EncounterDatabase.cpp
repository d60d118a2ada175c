#include "run/EncounterDatabase.h"

#include "engine/content/Pack.h"

CLASS(EncounterDatabase, Asset, Entries);

EncounterDatabase* EncounterDatabase::Instance() {
    if (!s_instance)
        if (Pack* pack = Pack::Open("encounters_base_001"))
            s_instance = pack->Load<EncounterDatabase>("EncounterDatabase");
    return s_instance;
}

EncounterDatabaseEntry* EncounterDatabase::GetEntry(std::string_view guid) {
    EncounterDatabase* database = Instance();
    return database ? database->InternalGetDataByGuid(guid) : nullptr;
}

bool EncounterDatabase::IsProxy(std::string_view guid) {
    EncounterDatabaseEntry* entry = GetEntry(guid);
    return entry && !entry->ProxyEncounterGuid.empty();
}
