/*
 * Builds an entry for each template that content gives an EnemyGuid, and hands out enemies by guid
 * or by name. Instance loads the asset at its first use; WhenLoaded then has Add sketch each
 * template, copy its figures and file the entry twice, under its guid and under its name in lower
 * case. The templates themselves are fetched from the entry when somebody asks for them.
 */
#include "run/EnemyDatabase.h"

#include "engine/content/ContentIds.h"
#include "engine/content/Pack.h"
#include "engine/text/Utf8.h"

#include "actors/AIActor.h"

CLASS(EnemyDatabase, Asset);

EnemyDatabase* EnemyDatabase::Instance() {
    if (!s_instance)
        if (Pack* pack = Pack::Open("enemies_base_001")) s_instance = pack->Load<EnemyDatabase>("EnemyDatabase");
    return s_instance;
}

void EnemyDatabase::WhenLoaded() {
    for (const ContentId& enemy : FindContentIds("EnemyGuid")) Add(enemy.path);
}

void EnemyDatabase::Add(std::string path) {
    GameObject* sketch = SketchTemplate(path);
    const AIActor* enemy = sketch ? sketch->GetComponent<AIActor>() : nullptr;
    if (!enemy) return Log::Error("There is no enemy '{0}'", path);
    Ref<EnemyDatabaseEntry> entry = New<EnemyDatabaseEntry>();
    entry->path = std::move(path);
    entry->SetAll(enemy);
    sketch->DestroyNow();
    std::string name = Utf8::LowerCase(entry->name());
    // Of several enemies with one name, the first keeps it; the others are still found by guid.
    if (!m_byName.Contains(name)) m_byName[name] = entry;
    AddEntry(entry);
}

EnemyDatabaseEntry* EnemyDatabase::GetEntry(std::string_view guid) {
    EnemyDatabase* database = Instance();
    return database ? database->InternalGetDataByGuid(guid) : nullptr;
}

AIActor* EnemyDatabase::GetOrLoadByGuid(std::string_view guid) {
    EnemyDatabaseEntry* entry = GetEntry(guid);
    return entry ? entry->GetPrefab<AIActor>() : nullptr;
}

AIActor* EnemyDatabase::GetOrLoadByName(std::string_view name) {
    EnemyDatabase* database = Instance();
    // Lowered just as Add does it, so "Abc" and "ABC" find the same enemy.
    Ref<EnemyDatabaseEntry>* entry = database ? database->m_byName.Find(Utf8::LowerCase(name)) : nullptr;
    return entry ? (*entry)->GetPrefab<AIActor>() : nullptr;
}

void EnemyDatabase::LogEnemyInfoByName(std::string_view name) {
    // Goes through all entries, as m_byName keeps just one for each name. Here capitals do matter.
    for (const Ref<EnemyDatabaseEntry>& entry : Entries)
        if (entry->name() == name && entry->GetPrefab<AIActor>())
            Log::Message("[EnemyData] prefab.Path:{0} prefab.myGuid:{1} prefab.EncounterGuid:{2}", entry->path,
                         entry->myGuid, entry->encounterGuid);
}
