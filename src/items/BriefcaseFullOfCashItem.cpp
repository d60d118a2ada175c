/*
 * Pays out money once, when the briefcase is first taken, and saves that it has done so.
 * CurrencyAmount goes straight into the purse, while MetaCurrencyAmount is spawned at the player.
 */
#include "items/BriefcaseFullOfCashItem.h"

#include "items/LootEngine.h"
#include "player/PlayerController.h"
#include "run/MidGameItemState.h"

CLASS(BriefcaseFullOfCashItem, PassiveItem, CurrencyAmount, MetaCurrencyAmount);

void BriefcaseFullOfCashItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    // The exchange stands first, so the flag is set even when one of the other two conditions
    // prevents the payment.
    if (!std::exchange(m_hasTriggered, true) && !m_pickedUpThisRun && !loadFromSave) {
        constexpr float kSpread = 45, kStartingForce = 0.5f, kStartingHeight = 0.25f;
        player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() + CurrencyAmount);
        LootEngine::SpawnCurrency(player->CenterPosition(), MetaCurrencyAmount, true, Vector2::Down(), kSpread,
                                  kStartingForce, kStartingHeight);
    }
    PassiveItem::Pickup(player);
}

void BriefcaseFullOfCashItem::MidGameSerialize(std::vector<Value>& data) {
    PassiveItem::MidGameSerialize(data);
    data.emplace_back(m_hasTriggered);
}

void BriefcaseFullOfCashItem::MidGameDeserialize(const std::vector<Value>& data) {
    PassiveItem::MidGameDeserialize(data);
    // With any other count the flag keeps its value.
    if (MidGameItemState::Count(data) == 1) m_hasTriggered = data[0].AsBool();
}
