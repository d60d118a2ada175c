#pragma once
#include "run/AssetBundleDatabase.h"
#include "run/EnemyDatabaseEntry.h"

class AIActor;

class EnemyDatabase : public AssetBundleDatabase<EnemyDatabaseEntry> {
public:
    // Loaded at the first use.
    static EnemyDatabase* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void Unload() { s_instance = nullptr; }

    static EnemyDatabaseEntry* GetEntry(std::string_view guid);
    // Templates; null when there is none.
    static AIActor* GetOrLoadByGuid(std::string_view guid);
    static AIActor* GetOrLoadByName(std::string_view name);

private:
    static inline Ref<EnemyDatabase> s_instance;
};
