/*
 * Pays out on the first pickup: currency goes straight to the player's count, meta currency is
 * spawned at his position.
 */
#include "items/passive/BriefcaseFullOfCashItem.h"

#include "items/ItemState.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"

CLASS(BriefcaseFullOfCashItem, PassiveItem, CurrencyAmount, MetaCurrencyAmount);
STATE(BriefcaseFullOfCashItem, m_hasTriggered);

void BriefcaseFullOfCashItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    // The exchange comes first and sets the flag whatever the other conditions say, so a briefcase
    // that came from a save counts as paid out too.
    if (!std::exchange(m_hasTriggered, true) && !m_pickedUpThisRun && !loadFromSave) {
        constexpr float kSpread = 45, kStartingForce = 0.5f, kStartingHeight = 0.25f;
        player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() + CurrencyAmount);
        LootEngine::SpawnCurrency(player->CenterPosition(), MetaCurrencyAmount, true, Vector2::Down(), kSpread,
                                  kStartingForce, kStartingHeight);
    }
    PassiveItem::Pickup(player);
}
