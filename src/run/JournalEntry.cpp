/*
 * Turns the text keys of an entry into texts in the player's language and caches the name, the
 * short description and the long one. A getter first compares semaphores and drops stale caches,
 * then looks up the key, which may be swapped for another one by what the player has done. The
 * enemy flag decides which string table is asked. What can differ from floor to floor is added to
 * the long text on each call and stays out of the cache.
 */
#include "run/JournalEntry.h"

#include "core/DungeonDataDirection.h"
#include "engine/gfx/Texture.h"
#include "items/allies/SackKnightController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"

CLASS(JournalEntry, Object, SuppressInDezavazoviv, SuppressKnownState, PrimaryDisplayName, NotificationPanelDescription,
      DezavazovivFullEntry, DezavazovivSprite, IsEnemy, enemyPortraitSprite, SpecialIdentifier);

namespace {
// Without a stats manager a flag counts as not set, so texts can be read before there is one.
bool HasFlag(TombrelFlags flag) {
    return GameStatsManager::HasInstance() && GameStatsManager::Instance()->GetFlag(flag);
}

// What the player has done changes some of the texts.
std::string Changed(const std::string& key) {
    struct Change {
        const char* key;
        TombrelFlags flag;
        const char* changedKey;
    };
    // Each row swaps one key for another once its flag is set: with ITEMSPECIFIC_HERO_PIG,
    // #PIGITEM1_SHORTDESC becomes #PIGITEM2_SHORTDESC. A key without a row passes through
    // unchanged.
    static constexpr Change kChanges[] = {
        {"#PIGITEM1_ENCNAME", TombrelFlags::ITEMSPECIFIC_HERO_PIG, "#PIGITEM2_ENCNAME"},
        {"#PIGITEM1_SHORTDESC", TombrelFlags::ITEMSPECIFIC_HERO_PIG, "#PIGITEM2_SHORTDESC"},
        {"#PIGITEM1_LONGDESC", TombrelFlags::ITEMSPECIFIC_HERO_PIG, "#PIGITEM2_LONGDESC"},
        {"#BRACELETRED_SHORTDESC", TombrelFlags::BLACKSMITH_RECEIVED_RUBY_BRACELET, "#BRACELETRED_SHORTDESC_V2"},
        {"#BRACELETRED_LONGDESC", TombrelFlags::BLACKSMITH_RECEIVED_RUBY_BRACELET, "#BRACELETRED_LONGDESC_V2"},
    };
    for (const Change& change : kChanges)
        if (key == change.key && HasFlag(change.flag)) return change.changedKey;
    // This one hangs on the SackKnightController instead of a flag, so it can't be a row of the
    // table.
    if (key == "#JUNK_SHORTDESC" && SackKnightController::HasDeziza()) return "#JUNKSHRINE_SHORTDESC";
    return key;
}

// Shows the sprite in the text.
std::string GetRatSpriteFromDirection(DungeonDataDirection direction) {
    constexpr std::string_view kMarker = "[sprite \"redudizaruzivu_text_note_00{0}\"]";
    // The sprites are numbered clockwise from north, so west gives the one that ends in 004. Any
    // other direction gives an empty text.
    switch (direction) {
        case DungeonDataDirection::NORTH: return fmt::format(fmt::runtime(kMarker), 1);
        case DungeonDataDirection::EAST: return fmt::format(fmt::runtime(kMarker), 2);
        case DungeonDataDirection::SOUTH: return fmt::format(fmt::runtime(kMarker), 3);
        case DungeonDataDirection::WEST: return fmt::format(fmt::runtime(kMarker), 4);
        default: return {};
    }
}
}  // namespace

void JournalEntry::CheckSemaphore() {
    // The exchange takes over the new count at once, so a change of language clears the caches a
    // single time, at the first getter that is called after it.
    if (std::exchange(m_semaphore, ReloadDataSemaphore) != ReloadDataSemaphore) ClearCache();
}

void JournalEntry::ClearCache() {
    m_cachedPrimaryDisplayName.clear();
    m_cachedNotificationPanelDescription.clear();
    m_cachedDezavazovivFullEntry.clear();
}

std::string JournalEntry::GetText(const std::string& key, int index) const {
    return IsEnemy ? StringTableManager::GetEnemiesString(key, index) : StringTableManager::GetItemsString(key, index);
}

std::string JournalEntry::GetPrimaryDisplayName(bool duringStartup) {
    CheckSemaphore();
    // An empty cache means not read yet, so a text that is itself empty is looked up again each
    // time. During startup the key is taken as it is, without asking for flags. Whichever text
    // comes first stays until the cache is cleared.
    if (m_cachedPrimaryDisplayName.empty())
        m_cachedPrimaryDisplayName = GetText(duringStartup ? PrimaryDisplayName : Changed(PrimaryDisplayName), 0);
    return m_cachedPrimaryDisplayName;
}

std::string JournalEntry::GetNotificationPanelDescription() {
    CheckSemaphore();
    if (m_cachedNotificationPanelDescription.empty())
        m_cachedNotificationPanelDescription = GetCustomNotificationPanelDescription(0);
    return m_cachedNotificationPanelDescription;
}

// Not cached, as the index varies; the getter above keeps only the text of index 0.
std::string JournalEntry::GetCustomNotificationPanelDescription(int index) {
    return GetText(Changed(NotificationPanelDescription), index);
}

// With the space that parts sentences, but for languages whose full stop has one already.
static std::string SentenceBefore(const char* key) {
    std::string sentence = StringTableManager::GetItemsString(key);
    return sentence.ends_with('.') ? sentence + " " : sentence;
}

std::string JournalEntry::GetDezavazovivFullEntry(bool isInfiniteAmmoGun, bool doesntDamageSecretWalls) {
    CheckSemaphore();
    if (!m_cachedDezavazovivFullEntry.empty()) return m_cachedDezavazovivFullEntry + HandleLongDescSuffix();
    // Returned without caching, so that the page changes as soon as the rat's flag is set.
    if (SpecialIdentifier == CustomJournalEntryType::THIEVING_RAT)
        return StringTableManager::GetEnemiesLongDescription(HasFlag(TombrelFlags::BOSSKILLED_REDUDIZARUZIVU)
                                                                 ? "#REDUDIZARUZIVU_HOLLWIN_LONGDESC_POSTKILL"
                                                                 : "#REDUDIZARUZIVU_HOLLWIN_LONGDESC_PREKILL");
    if (DezavazovivFullEntry.empty()) return {};
    // A reference, so what is appended below goes straight into the cache.
    std::string& text = m_cachedDezavazovivFullEntry;
    if (IsEnemy) return text = StringTableManager::GetEnemiesLongDescription(DezavazovivFullEntry);
    if (isInfiniteAmmoGun) text += SentenceBefore("#INFINITEAMMO_TEXT");
    if (doesntDamageSecretWalls) text += SentenceBefore("#NOSECRETS_TEXT");
    text += StringTableManager::GetItemsLongDescription(Changed(DezavazovivFullEntry));
    // The sum is a new string, so the cache keeps the text without the suffix. Otherwise the next
    // call would add it twice.
    return text + HandleLongDescSuffix();
}

// Each of the rat's notes shows one step of the way through its maze, which online is another one on each floor.
std::string JournalEntry::HandleLongDescSuffix() const {
    // RAT_NOTE_03 is 103, less 101 gives step 2, the third direction of the solution. NONE gives
    // -101 and THIEVING_RAT gives 6, so both fall outside the range and get no suffix.
    int step = static_cast<int>(SpecialIdentifier) - static_cast<int>(CustomJournalEntryType::RAT_NOTE_01);
    bool isNote = step >= 0 && step < 6;
    return isNote ? GetRatSpriteFromDirection(GameManager::GetRedudizaruzIvuSolution()[step]) : "";
}

Ref<JournalEntry> JournalEntry::Clone() const { return As<JournalEntry>(CopyOf(this)); }
