#include "run/EnemyDatabase.h"

#include "engine/content/Pack.h"

#include "actors/AIActor.h"

CLASS(EnemyDatabase, Asset, Entries);

EnemyDatabase* EnemyDatabase::Instance() {
    if (!s_instance)
        if (Pack* pack = Pack::Open("enemies_base_001")) s_instance = pack->Load<EnemyDatabase>("EnemyDatabase");
    return s_instance;
}

EnemyDatabaseEntry* EnemyDatabase::GetEntry(std::string_view guid) {
    EnemyDatabase* database = Instance();
    return database ? database->InternalGetDataByGuid(guid) : nullptr;
}

AIActor* EnemyDatabase::GetOrLoadByGuid(std::string_view guid) { return NotBuiltYet(); }
AIActor* EnemyDatabase::GetOrLoadByName(std::string_view name) { return NotBuiltYet(); }
