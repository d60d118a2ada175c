#include "text/actions/SetExoticPlayerFlag.h"

#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "engine/audio/Audio.h"
#include "guikit/qvLabel.h"
#include "modes/ChallengeManager.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "text/StringTableManagerTombrelSupportedLanguages.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"

CLASS(SetExoticPlayerFlag, NpcAction, SetGunGameTrue, SetChallengeModTrue, SetMegaChallengeModeTrue, ToggleTurboMode,
      ToggleRainbowRun);

// Null unless this peer has somebody to tell.
static ClientBaseNbe* OtherPeer() {
    return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsHostClient() ? ClientBaseNbe::OwnerInstance.Get()
                                                                               : nullptr;
}

static void ShowFavor(PlayerController* player, const char* effect, bool isCentered = false) {
    constexpr Vector3 kAtFeet(0, -0.625f, 0);
    if (GameObject* prefab = OrvikResources::Load(effect)) player->PlayEffectOnActor(prefab, kAtFeet, true, isCentered);
}

static std::string Localize(const char* key) {
    qvLabel* label = GameUIRoot::HasInstance() ? GameUIRoot::Instance()->FoyerDezavazovivLabel.Get() : nullptr;
    return label ? label->ForceGetLocalizedValue(key) : key;
}

static void ShowBanner(const std::string& header, const std::string& body, bool forceSingleLine) {
    if (GameUIRoot::HasInstance())
        GameUIRoot::Instance()->notificationController->DoCustomNotification(
            header, body, nullptr, -1, UINotificationController::NotificationColor::SILVER, false, forceSingleLine);
}

void SetExoticPlayerFlag::OnEnter() {
    if (TalkingPlayer()) {
        if (SetGunGameTrue) SetGunGame(true);
        if (SetChallengeModTrue)
            SetChallengeMode(ChallengeModeType::ChallengeMode, 11);
        else if (SetMegaChallengeModeTrue)
            SetChallengeMode(ChallengeModeType::ChallengeMegaMode, 22);
        else if (ToggleRainbowRun)
            SwitchRainbowRun();
        else if (ToggleTurboMode)
            SwitchTurboMode();
    }
    Finish();
}

// --- Random guns ---

void SetExoticPlayerFlag::LeaveOneRandomGun(PlayerController* player) {
    player->CharacterUsesRandomGuns = true;
    while (player->inventory->AllGuns().size() > 1) player->inventory->DestroyGun(player->inventory->AllGuns()[1]);
}

void SetExoticPlayerFlag::SetGunGame(bool doEffects) {
    if (ClientBaseNbe* peer = OtherPeer()) peer->BlessingModeSyncClientRpc(true);
    for (PlayerController* player : PlayerController::alivePlayerControllers) {
        LeaveOneRandomGun(player);
        if (doEffects) ShowFavor(player, "Global VFX/VFX_MagicFavor_Light", true);
    }
}

// --- Challenges ---

void SetExoticPlayerFlag::SetChallengeMode(ChallengeModeType mode, int number) {
    ChallengeManager::SetChallengeModeType(mode);
    for (PlayerController* player : PlayerController::alivePlayerControllers)
        ShowFavor(player, "Global VFX/VFX_HaruvoFavor");
    if (ClientBaseNbe* peer = OtherPeer()) {
        Log::Message("发起同步挑战模式类型{0}：{1}", number, ToText(mode));
        peer->ChallengeModeSyncClientRpc(static_cast<int>(mode));
    }
}

// --- Rainbow and speed, which the account keeps ---

void SetExoticPlayerFlag::SwitchRainbowRun() const {
    bool& isOn = GameStatsManager::Instance()->rainbowRunToggled;
    isOn = !isOn;
    Audio::Post(isOn ? "Play_NPC_Blessing_Rainbow_Get_01" : "Play_NPC_Blessing_Rainbow_Remove_01", Owner());
    if (isOn) ShowFavor(TalkingPlayer(), "Global VFX/VFX_ZevoraFavor");
    ShowBanner(Localize(isOn ? "#RAINBOW_POPUP_ACTIVE" : "#RAINBOW_POPUP_INACTIVE"), "", true);
    GameOptions::Save();
    if (ClientBaseNbe* peer = OtherPeer()) peer->RainbowModeSyncClientRpc(isOn);
}

void SetExoticPlayerFlag::SwitchTurboMode() const {
    bool& isOn = GameStatsManager::Instance()->isTurboMode;
    isOn = !isOn;
    Audio::Post(isOn ? "Play_NPC_Blessing_Speed_Tonic_01" : "Play_NPC_Blessing_Slow_Tonic_01", Owner());
    if (GameManager::Options()->m_currentLanguage == StringTableManagerTombrelSupportedLanguages::ENGLISH)
        ShowBanner(isOn ? "Game Speed: Turbo" : "Game Speed: Classic", "", true);
    else
        ShowBanner(Localize("#OPTIONS_GAMESPEED"),
                   Localize(isOn ? "#OPTIONS_GAMESPEED_TURBO" : "#OPTIONS_GAMESPEED_NORMAL"), false);
    GameOptions::Save();
    if (ClientBaseNbe* peer = OtherPeer()) peer->GameSpeedSyncClientRpc(isOn);
}
