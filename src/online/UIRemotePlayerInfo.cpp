#include "online/UIRemotePlayerInfo.h"

#include "actors/HealthHaver.h"
#include "app/UIExtension.h"
#include "core/Listen.h"
#include "engine/widgets/Label.h"
#include "net/PlayerStateNbe.h"
#include "player/PlayerController.h"
#include "player/PlayerRevival.h"
#include "run/GameManager.h"

CLASS(UIRemotePlayerInfo, Component, counts, wayBack, hpCount, noHpCount, armorCount, blankCount);

// To a tenth, without a useless zero.
static std::string Count(float value) {
    const int tenths = static_cast<int>(std::nearbyint(value * 10));
    return tenths % 10 == 0 ? Format("X{0}", tenths / 10) : Format("X{0}.{1}", tenths / 10, std::abs(tenths % 10));
}

LISTEN(PlayerStateNbe::OnPartnerTold, [](const PlayerCounters& counters) {
    if (UIRemotePlayerInfo* panel = UIRemotePlayerInfo::Instance())
        panel->UpdateShow(counters.maxHp, counters.hp, counters.armor, counters.blanks);
});

void UIRemotePlayerInfo::UpdateShow(float maxHp, float hp, int armor, int blanks) {
    hpCount->SetText(Count(hp));
    noHpCount->SetText(Count(maxHp - hp));
    armorCount->SetText(Format("X{0}", armor));
    blankCount->SetText(Format("X{0}", blanks));

    PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    if (!other || GameManager::Instance()->IsFoyer()) return;
    HealthHaver* health = other->healthHaver();
    const bool isDying = health->NextShotKills;
    health->ForceSetCurrentHealth(isDying ? 0.5f : hp);
    health->SetArmor(isDying ? 0.0f : static_cast<float>(armor));
    other->ForeceSetBlank(blanks);
}

// Whoever plays on beside a ghost reads here, also in a fight, how to have him back.
void UIRemotePlayerInfo::EachFrame() {
    const PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    const bool isGone = other && PlayerRevival::IsAwaited(*other);
    if (isGone == wayBack->gameObject()->IsActive()) return;
    wayBack->SetText(UIExtension::TextOf("#T_GHOST_PARTNER"));
    wayBack->gameObject()->SetActive(isGone);
    counts->SetActive(!isGone);
}
