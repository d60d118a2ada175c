/*
 * Sets the god mode flag, has the leading player's stats worked out anew and hands out test gifts.
 * OnClick opens the cheat panel, whose Give also serves here to hand over a pickup. Without a
 * leading player the flag, the saved currency and the id counter still change.
 */
#include "online/GodModeManager.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "online/GMPanelWidget.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "ui/Minimap.h"

CLASS(GodModeManager, Component, GMPanelWidget);

void GodModeManager::RecalculateStats() {
    PlayerController* player = LeadingPlayer();
    if (player && player->stats) player->stats->RecalculateStats(player);
}

void GodModeManager::OnGodModToggleChange(bool isOn) {
    constexpr int kGift = 50;
    GOD_MODE_ON = isOn;
    // Has to follow the flag, so that the new stats are worked out with it.
    RecalculateStats();
    Log::Message("GOD_MODE_ON:{0}", isOn ? "True" : "False");
    PlayerController* player = LeadingPlayer();
    if (isOn) {
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::META_CURRENCY, kGift);
        if (player) player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() + kGift);
        if (Minimap::HasInstance()) Minimap::Instance()->RevealAllRooms(true);
        return;
    }
    // Counts up even when nothing can be given, so an id without a pickup is passed over the next
    // time.
    Log::Message("得到测试枪：{0}", ++m_CurGunId);
    PickupObject* pickup = PickupObjectDatabase::GetById(m_CurGunId);
    if (!pickup || !player) return;
    GMPanelWidget::Give(*player, *pickup);
    if (auto* gun = As<Gun>(pickup)) player->inventory->AddGunToInventory(gun, true);
}

void GodModeManager::OnClick() {
    if (!GMPanelWidget)
        GMPanelWidget = transform()->Parent()->gameObject()->GetComponentInChildren<::GMPanelWidget>(true);
    if (GMPanelWidget) GMPanelWidget->OpenThisPanel();
}
