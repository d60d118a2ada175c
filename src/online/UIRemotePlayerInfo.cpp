#include "online/UIRemotePlayerInfo.h"

#include "actors/HealthHaver.h"
#include "app/UIExtension.h"
#include "engine/widgets/Label.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "online/PlayerService.h"
#include "player/PlayerController.h"
#include "player/PlayerRevival.h"
#include "run/GameManager.h"

CLASS(UIRemotePlayerInfo, Component, nameText, counts, wayBack, hpCount, noHpCount, armorCount, blankCount);

// To a tenth, without a useless zero.
static std::string Count(float value) {
    const int tenths = static_cast<int>(std::nearbyint(value * 10));
    return tenths % 10 == 0 ? Format("X{0}", tenths / 10) : Format("X{0}.{1}", tenths / 10, std::abs(tenths % 10));
}

void UIRemotePlayerInfo::UpdateShow(float maxHp, float hp, int armor, int blanks) {
    const std::optional<PlayerData> partner = PlayerService::Instnace()->GetOtherPlayerData();
    if (partner) nameText->SetText(partner->PlayerName);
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

void UIRemotePlayerInfo::EachFrame() {
    TellOfRevival();
    MakeRoomForName();
}

// Whoever plays on beside a ghost reads here, also in a fight, how to have him back.
void UIRemotePlayerInfo::TellOfRevival() {
    const PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    const bool isGone = other && PlayerRevival::IsAwaited(*other);
    if (isGone == wayBack->gameObject()->IsActive()) return;
    wayBack->SetText(UIExtension::TextOf("#T_GHOST_PARTNER"));
    wayBack->gameObject()->SetActive(isGone);
    counts->SetActive(!isGone);
}

// Fingers need larger letters: there a long name goes on beyond the panel, where nothing else stands.
void UIRemotePlayerInfo::MakeRoomForName() {
    const Vector2 lower = nameText->LowerOffset(), upper = nameText->UpperOffset();
    const float room = nameText->Width() - upper.x;
    const float beyond = AimDevice::UsesFingers() ? std::max(InHand::WidthOf(*nameText) - room, 0.0f) : 0;
    nameText->SetAlignment(beyond > 0 ? Alignment::MiddleLeft : Alignment::MiddleCenter);
    if (beyond != upper.x) nameText->SetOffsets(lower, {beyond, upper.y});
}
