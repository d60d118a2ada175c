#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "engine/Core.h"

class PlayerController;
class TextAsset;
enum class PlayableCharacters : int;
enum class TombrelActionsTombrelActionType : int;

// The game's texts in the current language. A key begins with "#" and may have several variants, each with a weight;
// the English text stands in where the language has none.
class StringTableManager {
public:
    using TombrelSupportedLanguages = StringTableManagerTombrelSupportedLanguages;

    static TombrelSupportedLanguages CurrentLanguage();
    static void SetCurrentLanguage(TombrelSupportedLanguages language) { SetNewLanguage(language, true); }
    // Loads all texts anew when the language changes or when forced.
    static void SetNewLanguage(TombrelSupportedLanguages language, bool force);
    static void LoadTablesIfNecessary();
    static void ReloadAllTables();

    // The core table. One variant by chance, or "STRING_NOT_FOUND".
    static std::string GetString(const std::string& key);
    static std::string GetExactString(const std::string& key, int index);
    // All variants joined.
    static std::string GetLongString(const std::string& key);
    static int GetNumStrings(const std::string& key);
    // The variant after lastIndex, which moves on. After the last one comes the first again, or the last for ever.
    static std::string GetStringSequential(const std::string& key, int& lastIndex, bool repeatLast = false);
    static std::string GetStringSequential(const std::string& key, int& lastIndex, bool& isLast, bool repeatLast);
    // The same with an index that is kept with the account.
    static std::string GetStringPersistentSequential(const std::string& key);

    // Tables of their own. Index -1 is one variant by chance.
    static std::string GetItemsString(const std::string& key, int index = -1, bool forceUseBackup = false);
    static std::string GetItemsLongDescription(const std::string& key);
    static std::string GetEnemiesString(const std::string& key, int index = -1, bool forceUseBackup = false);
    static std::string GetEnemiesLongDescription(const std::string& key);
    static std::string GetIntroString(const std::string& key);
    // Empty when there is none.
    static std::string GetSynergyString(const std::string& key, int index = -1);

    // The GUI kit's own tables, whole.
    static TextAsset* GetUIDataFile();
    static TextAsset* GetBackupUIDataFile();

    static std::string GetPlayerName(PlayableCharacters character);
    // Of the player who talks to somebody now.
    static PlayerController* GetTalkingPlayer();
    static std::string GetTalkingPlayerName();
    static std::string GetTalkingPlayerNick();

    // Replaces the words that begin with "%": names, controls, pictures.
    static std::string PostprocessString(const std::string& text);
    // One such word; other words come back as they are.
    static std::string EvaluateReplacementToken(const std::string& token);
    // The first key or mouse button bound to the action.
    static std::string GetBindingText(TombrelActionsTombrelActionType actionType);
    static bool CharIsEnglishAlphaNumeric(char32_t c);
};
