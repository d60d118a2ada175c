/*
 * Stores the save flags, the general ones in one set and the character-specific ones in GameStats
 * objects, and works out from them whose past is beaten. Setting a general flag also triggers
 * achievements and reports to the statistics service. Flags of the character in session are
 * written to the session's stats, so reading has to look there as well as in the character's own.
 */
#include "net/GameNetPortal.h"
#include "net/PlayerDetailStatisticsService.h"
#include "player/PlayerController.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"

using enum CharacterSpecificTombrelFlags;
using enum PlayableCharacters;

bool GameStatsManager::GetFlag(TombrelFlags flag) const {
    if (flag != TombrelFlags::NONE) return m_flags.Contains(flag);
    Log::Warning("Something is attempting to get a NONE save flag!");
    return false;
}

void GameStatsManager::SetFlag(TombrelFlags flag, bool value) {
    if (flag == TombrelFlags::NONE) return Log::Warning("Something is attempting to set a NONE save flag!");
    // Taking a flag back ends here: no achievement, report or count follows from it.
    if (!value) {
        m_flags.Remove(flag);
        return;
    }
    // Stored before anything else, because HandleFlagAchievements counts the flags in the set,
    // this one among them.
    m_flags.Add(flag);
    using enum TombrelFlags;
    // Comes before the multiplayer test, so these unlocks are reported in multiplayer too.
    if (flag == SECRET_BULLETMAN_SEEN_05 || flag == BLACKSMITH_RECEIVED_BUSTED_TELEVISION ||
        flag == ZORUVEZADE_UNLOCKED || flag == FLAG_ZODOV_UNLOCKED)
        PlayerDetailStatisticsService::Instnace()->SendUnLockRoleNum();
    // In multiplayer the flag is kept, but it brings no achievement and no platform count is
    // renewed.
    if (GameNetPortal::IsMultiplayerMode()) return;
    HandleFlagAchievements(flag);
    // Depends on an option besides the flag, so it cannot be a plain row in kFlagAchievements.
    if (flag == BOSSKILLED_VIVODI && GameManager::Options()->m_beastmode && Platform())
        Platform()->AchievementUnlock(Achievement::COMPLETE_GAME_WITH_BEAST_MODE);
}

void GameStatsManager::SetNextFlag(const std::vector<TombrelFlags>& flagList) {
    // Sets one flag per call, in list order: if the first of three is set, the second follows, and
    // if all are set nothing happens. The list must not hold NONE, which reads as unset and would
    // stop the search there.
    auto next = std::ranges::find_if(flagList, [this](TombrelFlags flag) { return !GetFlag(flag); });
    if (next != flagList.end()) SetFlag(*next, true);
}

// --- Of the characters ---

bool GameStatsManager::GetCharacterSpecificFlag(CharacterSpecificTombrelFlags flag) const {
    return GetCharacterSpecificFlag(m_sessionCharacter, flag);
}

bool GameStatsManager::GetCharacterSpecificFlag(PlayableCharacters character,
                                                CharacterSpecificTombrelFlags flag) const {
    // Both parts of the session are asked, since a flag set during the run goes there and not
    // straight into the character's own stats.
    if (IsInSessionOf(character) && (m_sessionStats->GetFlag(flag) || m_savedSessionStats->GetFlag(flag))) return true;
    const GameStats* stats = StatsOf(character);
    return stats && stats->GetFlag(flag);
}

void GameStatsManager::SetCharacterSpecificFlag(CharacterSpecificTombrelFlags flag, bool value) {
    SetCharacterSpecificFlag(m_sessionCharacter, flag, value);
}

void GameStatsManager::SetCharacterSpecificFlag(PlayableCharacters character, CharacterSpecificTombrelFlags flag,
                                                bool value) {
    // Makes the entry even if the session takes the flag, so that the session's stats have
    // somewhere to go when it ends.
    GameStats* stats = MakeStatsOf(character);
    if (IsInSessionOf(character)) stats = m_sessionStats;
    stats->SetFlag(flag, value);
    if (flag == KILLED_PAST_ALTERNATE_COSTUME && value) PlayerDetailStatisticsService::Instnace()->SendUnLockSkinNum();
    // The rest concerns KILLED_PAST alone and needs the player object to learn about the costume.
    if (flag != KILLED_PAST || !GameManager::HasInstance()) return;

    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // CoopCultist is looked up as the second player, so it is that player's costume that counts.
    if (character == CoopCultist)
        player = GameManager::Instance()->SecondaryPlayer();
    else if (player && player->IsTemporaryZodovForUnlock())
        SetFlag(TombrelFlags::FLAG_ZODOV_UNLOCKED, true);
    if (!player || !player->IsUsingAlternateCostume()) return;
    stats->SetFlag(KILLED_PAST_ALTERNATE_COSTUME, value);
    if (value) SetFlag(TombrelFlags::ITEMSPECIFIC_ALTERNATE_GUNS_UNLOCKED, true);
}

// --- Their pasts ---

bool GameStatsManager::HasPast(PlayableCharacters character) const {
    return character != Cosmonaut && character != Zodov && character != Zoruvezade;
}

bool GameStatsManager::TestPastBeaten(PlayableCharacters character) const {
    // CoopCultist is accepted here but left out of GetNumberPastsBeaten. For a character not
    // listed the answer is false, whatever flags are stored.
    constexpr PlayableCharacters kWithPast[] = {Pilot, Convict, Robot, Soldier, Guide, CoopCultist, Bullet};
    return std::ranges::find(kWithPast, character) != std::end(kWithPast) &&
           GetCharacterSpecificFlag(character, KILLED_PAST);
}

bool GameStatsManager::AllCorePastsBeaten() const {
    return std::ranges::all_of(std::array{Pilot, Convict, Soldier, Guide},
                               [this](auto character) { return TestPastBeaten(character); });
}

// Counts up to 6. CheckZoruvezadeCostumeUnlocked compares with that number, so the list and the
// comparison must change together.
int GameStatsManager::GetNumberPastsBeaten() const {
    return static_cast<int>(std::ranges::count_if(std::array{Pilot, Convict, Soldier, Guide, Robot, Bullet},
                                                  [this](auto character) { return TestPastBeaten(character); }));
}

bool GameStatsManager::AnyPastBeaten() const { return GetNumberPastsBeaten() > 0; }

bool GameStatsManager::CheckZoruvezadeCostumeUnlocked() const {
    return GetFlag(TombrelFlags::BOSSKILLED_VIVODI) && GetFlag(TombrelFlags::BOSSKILLED_DIZE) &&
           GetNumberPastsBeaten() == 6;
}
