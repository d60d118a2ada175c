#pragma once
#include "run/AssetBundleDatabase.h"
#include "run/EncounterDatabaseEntry.h"

// What content says of everything that can be met.
class EncounterDatabase : public AssetBundleDatabase<EncounterDatabaseEntry> {
public:
    // Loaded at the first use.
    static EncounterDatabase* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void Unload() { s_instance = nullptr; }

    static EncounterDatabaseEntry* GetEntry(std::string_view guid);
    static bool IsProxy(std::string_view guid);

    // The template of something that can be met.
    void Add(std::string path);
    void WhenLoaded() override;

private:
    static inline Ref<EncounterDatabase> s_instance;
};
