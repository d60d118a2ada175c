#pragma once
#include "run/AssetBundleDatabase.h"
#include "run/EnemyDatabaseEntry.h"

class AIActor;

// The enemies that content gives an EnemyGuid.
class EnemyDatabase : public AssetBundleDatabase<EnemyDatabaseEntry> {
public:
    // Loaded at the first use.
    static EnemyDatabase* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void Unload() { s_instance = nullptr; }

    static EnemyDatabaseEntry* GetEntry(std::string_view guid);
    // Templates; null when there is none. Capitals don't matter in names.
    static AIActor* GetOrLoadByGuid(std::string_view guid);
    static AIActor* GetOrLoadByName(std::string_view name);

    // Writes the ids of all enemies of this name into the log.
    void LogEnemyInfoByName(std::string_view name);

    // The enemy's template.
    void Add(std::string path);
    void WhenLoaded() override;

private:
    static inline Ref<EnemyDatabase> s_instance;
    Dictionary<std::string, Ref<EnemyDatabaseEntry>> m_byName;
};
