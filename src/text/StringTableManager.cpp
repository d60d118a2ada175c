/*
 * Finds the game's texts for a key in the current language and gives them back ready to be shown.
 * Each Texts object holds one kind of texts: it reads its files when they are first needed and
 * hands the variants to a function that picks one or joins them, and the outcome goes through
 * PostprocessString. English stands in for a missing text, except with synergies. A change of
 * language only drops the tables, and later lookups read them again. The ANSWER lines near the end
 * connect the GUI kit to the language and texts kept here.
 */
#include "text/StringTableManager.h"

#include "engine/content/TextAsset.h"
#include "engine/scene/WorldStatic.h"
#include "engine/text/Utf8.h"
#include "guikit/qvGame.h"
#include "guikit/qvLanguageManager.h"
#include "player/PlayableCharacters.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/OrvikResources.h"
#include "text/StringTable.h"

namespace {
using enum StringTableManagerTombrelSupportedLanguages;

StringTableManagerTombrelSupportedLanguages s_currentLanguage = ENGLISH;
WORLD_STATIC(s_currentLanguage);

// One kind of texts, in the two languages that there are files of.
class Texts {
public:
    // Being constexpr, it lets the objects below be set up before any dynamic initialiser runs, so
    // that an early lookup finds them ready.
    constexpr Texts(const char* place, const char* notFound, const char* loadError, const char* duplicateError,
                    const char* duplicateEnd = "")
        : m_place(place),
          m_notFound(notFound),
          m_loadError(loadError),
          m_duplicateError(duplicateError),
          m_duplicateEnd(duplicateEnd) {}

    void Load() {
        Table(s_currentLanguage == CHINESE);
        Table(false);
    }
    // Pointers that Find gave out are invalid after this, because the collections belong to the
    // tables.
    void Forget() { m_english = m_chinese = std::nullopt; }

    // Doesn't fall back on English; GetSynergyString relies on that to stay empty for a key that
    // the current language lacks.
    const StringCollection* FindInCurrentLanguage(const std::string& key) {
        const StringTable* table = Table(s_currentLanguage == CHINESE);
        return table ? table->Find(key) : nullptr;
    }
    // The English text stands in for a missing one.
    const StringCollection* Find(const std::string& key, bool inEnglish = false) {
        Load();
        if (const StringCollection* found = inEnglish ? nullptr : FindInCurrentLanguage(key)) return found;
        const StringTable* table = Table(false);
        return table ? table->Find(key) : nullptr;
    }

    // The text that is chosen from the variants, ready to be shown.
    template <class Choice>
    std::string Get(const std::string& key, Choice choose, bool inEnglish = false) {
        const StringCollection* variants = Find(key, inEnglish);
        // For an unknown key choose isn't called, so a picker that moves an index leaves it alone,
        // and m_notFound comes back without postprocessing.
        return variants ? StringTableManager::PostprocessString(choose(*variants)) : m_notFound;
    }

private:
    const StringTable* Table(bool isChinese) {
        // An empty optional means not read yet. A failed load leaves it empty, so the next lookup
        // tries again and logs again.
        std::optional<StringTable>& table = isChinese ? m_chinese : m_english;
        if (table) return &*table;
        // For Chinese and the place "_items/items" the path is "strings/chinese_items/items", so
        // the place has to bring its own separator.
        const TextAsset* file =
            OrvikResources::Load<TextAsset>(Format("strings/{0}{1}", isChinese ? "chinese" : "english", m_place));
        if (!file) {
            Log::Error("{0}", m_loadError);
            return nullptr;
        }
        table.emplace().Read(*file, m_duplicateError, m_duplicateEnd);
        return &*table;
    }

    const char* m_place;  // after the language
    const char* m_notFound;
    const char* m_loadError;
    const char* m_duplicateError;
    const char* m_duplicateEnd;
    std::optional<StringTable> m_english, m_chinese;
};

Texts s_core("", "STRING_NOT_FOUND", "Failed to load string table.", "Attempting to add the key ",
             " twice to the string table!");
Texts s_items("_items/items", "ITEMS_STRING_NOT_FOUND", "Failed to load string table: ITEMS.",
              "Failed to add duplicate key to items table: ");
Texts s_enemies("_items/enemies", "ENEMIES_STRING_NOT_FOUND", "Failed to load string table: ENEMIES.",
                "Failed to add duplicate key to items table: ");
Texts s_intro("_items/intro", "INTRO_STRING_NOT_FOUND", "Failed to load string table: INTRO.",
              "Failed to add duplicate key to items table: ");
Texts s_synergies("_items/synergies", "", "Failed to load string table: ITEMS.",
                  "Failed to add duplicate key to synergies table: ");

std::string OneByChance(const StringCollection& variants) { return variants.GetWeightedString(); }
std::string AllJoined(const StringCollection& variants) { return variants.GetCombinedString(); }
// -1 is one by chance.
auto AtIndex(int index) {
    // Captures index by value, since AtIndex has returned by the time the picker runs. Negative
    // indices other than -1 end at the first variant.
    return [index](const StringCollection& variants) {
        return index == -1 ? variants.GetWeightedString() : variants.GetExactString(index);
    };
}
}  // namespace

StringTableManagerTombrelSupportedLanguages StringTableManager::CurrentLanguage() { return s_currentLanguage; }

void StringTableManager::SetNewLanguage(TombrelSupportedLanguages language, bool force) {
    // SetCurrentLanguage forces its way past this, so it drops the tables even when the language
    // stays the same.
    if (!force && language == s_currentLanguage) return;
    // Set before the tables are dropped and the GUI kit is told, so that what is looked up from
    // then on comes in the new language.
    s_currentLanguage = language;
    ReloadAllTables();
    qvLanguageManager::ChangeTombrelLanguage();
    Log::Message("[设置语言]{0}", ToText(language));
    ++JournalEntry::ReloadDataSemaphore;
}

void StringTableManager::LoadTablesIfNecessary() { s_core.Load(); }

void StringTableManager::ReloadAllTables() {
    // A new Texts object has to be listed here, or a forced reload leaves its tables as they were.
    for (Texts* texts : {&s_core, &s_items, &s_enemies, &s_intro, &s_synergies}) texts->Forget();
}

std::string StringTableManager::GetString(const std::string& key) { return s_core.Get(key, OneByChance); }
// Unlike with the pickers from AtIndex, -1 here means the first variant, not one by chance.
std::string StringTableManager::GetExactString(const std::string& key, int index) {
    return s_core.Get(key, [index](const StringCollection& variants) { return variants.GetExactString(index); });
}
std::string StringTableManager::GetLongString(const std::string& key) { return s_core.Get(key, AllJoined); }
int StringTableManager::GetNumStrings(const std::string& key) {
    const StringCollection* variants = s_core.Find(key);
    return variants ? variants->Count() : 0;
}

std::string StringTableManager::GetStringSequential(const std::string& key, int& lastIndex, bool repeatLast) {
    bool isLast;
    return GetStringSequential(key, lastIndex, isLast, repeatLast);
}
std::string StringTableManager::GetStringSequential(const std::string& key, int& lastIndex, bool& isLast,
                                                    bool repeatLast) {
    // Set here too, because for an unknown key no picker runs and the caller would read an unset
    // value.
    isLast = false;
    return s_core.Get(key, [&](const StringCollection& variants) {
        return variants.GetWeightedStringSequential(lastIndex, isLast, repeatLast);
    });
}
std::string StringTableManager::GetStringPersistentSequential(const std::string& key) {
    GameStatsManager* stats = GameStatsManager::Instance();
    int lastIndex = stats->GetPersistentStringLastIndex(key);
    std::string text = GetStringSequential(key, lastIndex);
    // Only a known key gets an index in the stats. With 0 stored and three variants, the second is
    // returned and 1 is stored.
    if (s_core.Find(key)) stats->SetPersistentStringLastIndex(key, lastIndex);
    return text;
}

std::string StringTableManager::GetItemsString(const std::string& key, int index, bool forceUseBackup) {
    return s_items.Get(key, AtIndex(index), forceUseBackup);
}
std::string StringTableManager::GetItemsLongDescription(const std::string& key) { return s_items.Get(key, AllJoined); }
std::string StringTableManager::GetEnemiesString(const std::string& key, int index, bool forceUseBackup) {
    return s_enemies.Get(key, AtIndex(index), forceUseBackup);
}
std::string StringTableManager::GetEnemiesLongDescription(const std::string& key) {
    return s_enemies.Get(key, AllJoined);
}
std::string StringTableManager::GetIntroString(const std::string& key) { return s_intro.Get(key, OneByChance); }
std::string StringTableManager::GetSynergyString(const std::string& key, int index) {
    const StringCollection* variants = s_synergies.FindInCurrentLanguage(key);
    return variants ? PostprocessString(AtIndex(index)(*variants)) : "";
}

TextAsset* StringTableManager::GetUIDataFile() {
    bool isChinese = s_currentLanguage == CHINESE;
    return isChinese ? OrvikResources::Load<TextAsset>("strings/chinese_items/ui") : GetBackupUIDataFile();
}
TextAsset* StringTableManager::GetBackupUIDataFile() {
    return OrvikResources::Load<TextAsset>("strings/english_items/ui");
}
ANSWER(qvGame::CurrentLanguage, StringTableManager::CurrentLanguage);
ANSWER(qvGame::Texts, StringTableManager::GetUIDataFile);
ANSWER(qvGame::BackupTexts, StringTableManager::GetBackupUIDataFile);
// Wrapped in a lambda because a plain function pointer loses the default arguments: index -1,
// which is one by chance, and no forced English.
ANSWER(qvGame::ItemsText, [](const std::string& key) { return StringTableManager::GetItemsString(key); });

// Gives the text itself, whereas GetTalkingPlayerName gives only a key.
std::string StringTableManager::GetPlayerName(PlayableCharacters character) {
    return GetString("#PLAYER_NAME_" + Utf8::UpperCase(ToText(character)));
}
