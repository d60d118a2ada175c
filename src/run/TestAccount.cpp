/*
 * Gives an account the progress that tests need: flags, pasts undone and currency. Achieve does it
 * for given lists, and FindAllHeroes calls it with a fixed set.
 */
#include "run/TestAccount.h"

#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

void TestAccount::Achieve(std::span<const TombrelFlags> flags, std::span<const PlayableCharacters> pastsUndone,
                          float metaCurrency) {
    GameStatsManager* stats = GameStatsManager::Instance();
    for (TombrelFlags flag : flags) stats->SetFlag(flag, true);
    for (PlayableCharacters character : pastsUndone)
        stats->SetCharacterSpecificFlag(character, CharacterSpecificTombrelFlags::KILLED_PAST, true);
    // Flags alone need no session, so none is begun for them.
    if (pastsUndone.empty() && metaCurrency <= 0) return;
    stats->BeginNewSession(OrvikResources::Load("PlayerRogue")->GetComponent<PlayerController>());
    // Counts one for each character listed: FindAllHeroes passes one, which adds 1 here and 20 to
    // the currency.
    stats->RegisterStatChange(TrackedStats::TIMES_KILLED_PAST, static_cast<float>(pastsUndone.size()));
    stats->RegisterStatChange(TrackedStats::META_CURRENCY, metaCurrency);
    stats->EndSession(true);
}

void TestAccount::FindAllHeroes() {
    using enum TombrelFlags;
    constexpr TombrelFlags kFound[] = {BLACKSMITH_RECEIVED_BUSTED_TELEVISION, SECRET_BULLETMAN_SEEN_05,
                                       FLAG_ZODOV_UNLOCKED, ZORUVEZADE_UNLOCKED};
    constexpr PlayableCharacters kUndone[] = {PlayableCharacters::Guide};
    // The flag tested is itself in kFound, so a second call does nothing and the 20 aren't paid
    // again.
    if (!GameStatsManager::Instance()->GetFlag(ZORUVEZADE_UNLOCKED)) Achieve(kFound, kUndone, 20);
}
