/*
 * Fills a dictionary from a text table and uses it to turn keys into texts. LoadLanguage is the
 * centre: it sets the language, empties the dictionary, has ParseDataFile read the column of that
 * language and, when forced, makes the controls below this object show their texts anew. It is
 * reached from the start of the component, from a change of the game's language, and from the
 * first lookup in GetValue if nothing has been loaded by then. Texts that the main table lacks
 * come from the backup table.
 */
#include "guikit/qvLanguageManager.h"

#include "engine/content/TextAsset.h"
#include "engine/content/TextTable.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Scene.h"
#include "guikit/qvControl.h"
#include "guikit/qvGame.h"

CLASS(qvLanguageManager, Component, currentLanguage, dataFile, backupDataFile);

namespace {
// The result also picks the table column, so JORRICK_TEST shows the texts in the column of QU.
// Languages without a case get English.
qvLanguageCode GetLanguageCodeFromTombrel() {
    using enum StringTableManagerTombrelSupportedLanguages;
    switch (qvGame::CurrentLanguage()) {
        case JORRICK_TEST: return qvLanguageCode::QU;
        case FRENCH: return qvLanguageCode::FR;
        case SPANISH: return qvLanguageCode::ES;
        case ITALIAN: return qvLanguageCode::IT;
        case GERMAN: return qvLanguageCode::DE;
        case BRAZILIANPORTUGUESE: return qvLanguageCode::PT;
        case JAPANESE: return qvLanguageCode::JA;
        case KOREAN: return qvLanguageCode::KO;
        case RUSSIAN: return qvLanguageCode::RU;
        case POLISH: return qvLanguageCode::PL;
        case CHINESE: return qvLanguageCode::ZH;
        default: return qvLanguageCode::EN;
    }
}

qvLanguageCode SystemLanguageToLanguageCode(SystemLanguage language) {
    using enum qvLanguageCode;
    // In the order of the system's languages.
    static constexpr qvLanguageCode kCodes[] = {AF, AR, EU, BE, BG, CA, ZH, CS, DA, NL, EN, ET, FO, FI, FR,
                                                DE, EL, HE, HU, IS, ID, IT, JA, KO, LV, LT, NO, PL, PT, RO,
                                                RU, SH, SK, SL, ES, SV, TH, TR, UK, VI, ZH, ZH, EN};
    // The cast to an unsigned type turns a negative value into a huge one, so a single comparison
    // catches both ends. Index 14 gives FR, 15 gives DE, and 43 or more falls back to EN.
    auto index = static_cast<size_t>(language);
    return index < std::size(kCodes) ? kCodes[index] : EN;
}
}  // namespace

void qvLanguageManager::WhenStarted() { LoadLanguage(GetLanguageCodeFromTombrel(), true); }

void qvLanguageManager::ChangeTombrelLanguage() {
    for (qvLanguageManager* manager : FindAll<qvLanguageManager>())
        manager->LoadLanguage(GetLanguageCodeFromTombrel(), true);
}

std::string qvLanguageManager::GetValue(const std::string& key) {
    // Loads on demand and unforced, as a lookup needs only the dictionary and not a new pass over
    // the controls. While the dictionary stays empty, each lookup tries to load again.
    if (m_strings.Count() == 0) {
        bool isKnown = currentLanguage != qvLanguageCode::None;
        LoadLanguage(isKnown ? currentLanguage : SystemLanguageToLanguageCode(SystemInfo::Language()));
    }
    const std::string* text = m_strings.Find(key);
    // An entry with an empty text counts as found and gives the empty text, not the key.
    return text ? *text : key;
}

void qvLanguageManager::LoadLanguage(qvLanguageCode language, bool forceReload) {
    currentLanguage = language;
    // Cleared before anything is read, so no text of the previous language survives, even if there
    // is no table to load.
    m_strings.Clear();
    dataFile = qvGame::Texts();
    // The main table is fetched anew at each load, whereas a backup that is already set is kept.
    if (!backupDataFile) backupDataFile = qvGame::BackupTexts();
    if (dataFile) ParseDataFile();
    if (forceReload) LocalizeControls();
}

void qvLanguageManager::ParseDataFile() {
    TextTable table(dataFile ? dataFile->Text() : "");
    std::vector<std::string> heading = table.ReadLine();
    auto column = static_cast<size_t>(std::ranges::find(heading, ToText(currentLanguage)) - heading.begin());
    // Without a column for the language the dictionary stays empty, the backup isn't read either,
    // and GetValue returns the keys.
    if (column == heading.size()) return;
    // Lines may be shorter than the heading; a missing cell counts as an empty text.
    auto textOf = [](const std::vector<std::string>& line, size_t place) {
        return place < line.size() ? line[place] : "";
    };
    // An empty line vector ends the table, which also makes line[0] valid inside the loop.
    for (std::vector<std::string> line; !(line = table.ReadLine()).empty();) m_strings[line[0]] = textOf(line, column);

    TextTable backup(backupDataFile ? backupDataFile->Text() : "");
    // Skips the heading, which would otherwise be taken for a text.
    backup.ReadLine();
    for (std::vector<std::string> line; !(line = backup.ReadLine()).empty();)
        if (!m_strings.Find(line[0])) m_strings[line[0]] = textOf(line, 1);
}

void qvLanguageManager::LocalizeControls() {
    std::vector<qvControl*> controls = gameObject()->GetComponentsInChildren<qvControl>();
    // Two passes, so that all controls hold their new texts before the first one is laid out and
    // its listeners are told.
    for (qvControl* control : controls) control->Localize();
    for (qvControl* control : controls) {
        control->PerformLayout();
        control->LanguageChanged(control);
    }
}
