/*
 * Connects boss fights with the three health bars of the HUD. The events of BossBars and
 * BossKillCam reach handlers of GameUIRoot, and BarOf picks the bar from the boss's own flags.
 * Registering and deregistering each choose anew, so these flags have to stay the same during a
 * fight, or the boss is taken off a bar that it was not on.
 */
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "core/shown/BossBars.h"
#include "ui/GameUIBossHealthController.h"
#include "ui/GameUIRoot.h"

// The vertical bar wins when a boss asks for both; no boss means the main bar.
static GameUIBossHealthController* BarOf(const GameUIRoot& hud, const HealthHaver* boss) {
    return boss && boss->UsesVerticalBossBar()    ? hud.bossControllerSide
           : boss && boss->UsesSecondaryBossBar() ? hud.bossController2
                                                  : hud.bossController;
}

ANSWER(BossBars::AreShown, [] {
    const GameUIRoot* hud = GameUIRoot::Instance();
    return hud && hud->BossHealthBarVisible();
});

ANSWER(BossBars::Present, [](HealthHaver* boss, Ref<PortraitSlideSettings> card, bool hidesPlayer) -> Routine {
    // Without a HUD the routine ends at once, and whoever waits for it goes on.
    if (const GameUIRoot* hud = GameUIRoot::Instance())
        co_await BarOf(*hud, boss)->TriggerBossPortraitCR(card, hidesPlayer);
});

void GameUIRoot::ListenToBosses() {
    BossBars::OnFightBegun.Add<&GameUIRoot::HandleBossFight>(this);
    BossBars::OnFightNear.Add<&GameUIRoot::HandleBossFightNear>(this);
    BossBars::OnBossGone.Add<&GameUIRoot::HandleBossGone>(this);
    BossBars::OnFightOver.Add<&GameUIRoot::HandleBossFightOver>(this);
    BossBars::OnPresentationOver.Add<&GameUIRoot::HandleBossPresented>(this);
    BossKillCam::OnOver.Add<&GameUIRoot::HandleBossKillCameraOver>(this);
}

void GameUIRoot::HandleBossFight(HealthHaver* boss, const std::string& name) {
    BarOf(*this, boss)->RegisterBossHealthHaver(boss, name);
}

// Only a name comes with this event, so there is no boss to choose a bar by.
void GameUIRoot::HandleBossFightNear(const std::string& name) { bossController->ForceUpdateBossHealth(1, 1, name); }

void GameUIRoot::HandleBossGone(HealthHaver* boss) { BarOf(*this, boss)->DeregisterBossHealthHaver(boss); }

void GameUIRoot::HandleBossFightOver() {
    for (GameUIBossHealthController* bar : {bossController, bossController2, bossControllerSide})
        if (bar) bar->DisableBossHealth();
}

void GameUIRoot::HandleBossPresented(HealthHaver* boss) { BarOf(*this, boss)->EndBossPortraitEarly(); }
