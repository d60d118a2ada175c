/*
 * Switches the special rules of a run and tells the other side of a shared game about them.
 * OnEnter acts when there is a talking player and hands over to one setter per rule. A setter
 * changes the state on its own machine and tells a WorldEvent declared at file scope; the handler
 * of that event applies the value where it arrives. Rainbow and turbo are written to the account
 * by the switching side, while their handlers store them in HostsChoices. TellRules repeats the
 * four current values, and AskForGunGame requests the random guns alone.
 */
#include "text/actions/SetExoticPlayerFlag.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "core/shown/Notices.h"
#include "engine/audio/Audio.h"
#include "guikit/qvGame.h"
#include "guikit/qvLanguageManager.h"
#include "modes/ChallengeManager.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "run/OrvikResources.h"

CLASS(SetExoticPlayerFlag, NpcAction, SetGunGameTrue, SetChallengeModTrue, SetMegaChallengeModeTrue, ToggleTurboMode,
      ToggleRainbowRun);

static void ShowFavor(PlayerController* player, const char* effect, bool isCentered = false) {
    constexpr Vector3 kAtFeet(0, -0.625f, 0);
    if (GameObject* prefab = OrvikResources::Load(effect)) player->PlayEffectOnActor(prefab, kAtFeet, true, isCentered);
}

// Without a language manager the key itself is shown.
static std::string Localize(const char* key) {
    qvLanguageManager* languages = qvGame::CommonLanguages();
    return languages ? languages->GetValue(key) : key;
}

static void ShowBanner(const std::string& header, const std::string& body, bool forceSingleLine) {
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(header, body, nullptr, -1, Notices::NotificationColor::SILVER, false,
                                      forceSingleLine);
}

void SetExoticPlayerFlag::OnEnter() {
    if (TalkingPlayer()) {
        if (SetGunGameTrue) SetGunGame(true);
        // Random guns go with one of the rules below, but these exclude one another, the first one
        // set winning: with both toggles set, the rainbow run switches and the speed stays.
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
    // The loop below removes the second gun until one is left, so the first is kept: three guns
    // take two rounds, one or none takes no round. It relies on DestroyGun shortening the list at
    // once.
    player->CharacterUsesRandomGuns = true;
    while (player->inventory->AllGuns().size() > 1) player->inventory->DestroyGun(player->inventory->AllGuns()[1]);
}

// Of two players, the host chooses.
static const WorldEvent<bool> s_gunGame("BlessingModeSync", EventPath::FromHost, [](bool isOn) {
    // Goes through a copy, so that a change to the list of living players during the loop cannot
    // break it.
    for (PlayerController* player : std::vector(PlayerController::alivePlayerControllers)) {
        player->CharacterUsesRandomGuns = isOn;
        // Switching off clears the mark alone; guns destroyed before do not come back.
        if (!isOn) continue;
        SetExoticPlayerFlag::LeaveOneRandomGun(player);
        ShowFavor(player, "Global VFX/VFX_MagicFavor_Light", true);
    }
});
static void TellGunGame() {
    // Before there is a manager or a primary player there is nothing to report, so the question
    // stays unanswered.
    const PlayerController* player = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    if (player) s_gunGame.Tell(player->CharacterUsesRandomGuns);
}
static const WorldEvent<> s_askGunGame("AskBlessingMode", EventPath::ToHost, &TellGunGame);
void SetExoticPlayerFlag::AskForGunGame() { s_askGunGame.Tell(); }

void SetExoticPlayerFlag::SetGunGame(bool doEffects) {
    // doEffects is not sent along: it governs the loop below, while the handler shows its effect
    // whenever it is told true.
    s_gunGame.Tell(true);
    for (PlayerController* player : PlayerController::alivePlayerControllers) {
        LeaveOneRandomGun(player);
        if (doEffects) ShowFavor(player, "Global VFX/VFX_MagicFavor_Light", true);
    }
}

// --- Challenges ---

static const WorldEvent<int> s_challengeMode("ChallengeModeSync", EventPath::FromHost, [](int mode) {
    // A repeat of the known mode ends here, so that hearing it again from TellRules does not
    // replay the effect.
    if (static_cast<ChallengeModeType>(mode) == ChallengeManager::ChallengeModeType()) return;
    ChallengeManager::SetChallengeModeType(static_cast<ChallengeModeType>(mode));
    ChallengeManager::CHALLENGE_MODE_ACTIVE =
        static_cast<ChallengeModeType>(mode) == ChallengeModeType::ChallengeMode ||
        static_cast<ChallengeModeType>(mode) == ChallengeModeType::ChallengeMegaMode;
    for (PlayerController* player : PlayerController::alivePlayerControllers)
        ShowFavor(player, "Global VFX/VFX_HaruvoFavor");
});

void SetExoticPlayerFlag::SetChallengeMode(ChallengeModeType mode, int number) {
    ChallengeManager::SetChallengeModeType(mode);
    for (PlayerController* player : PlayerController::alivePlayerControllers)
        ShowFavor(player, "Global VFX/VFX_HaruvoFavor");
    Log::Message("发起同步挑战模式类型{0}：{1}", number, ToText(mode));
    s_challengeMode.Tell(static_cast<int>(mode));
}

// --- Rainbow and speed, which the account keeps. Who joins hears of both, and reads what is new to him. ---

static void ShowRainbowRun(bool isOn) {
    ShowBanner(Localize(isOn ? "#RAINBOW_POPUP_ACTIVE" : "#RAINBOW_POPUP_INACTIVE"), "", true);
}
static const WorldEvent<bool> s_rainbowRun("RainbowModeSync", EventPath::FromHost, [](bool isOn) {
    // The old value is read before the new one is stored, so the banner appears on a real change
    // and not on a repeat.
    const bool wasOn = HostsChoices::HasRainbowRun();
    HostsChoices::RainbowRun = isOn;
    if (wasOn != isOn) ShowRainbowRun(isOn);
});

void SetExoticPlayerFlag::SwitchRainbowRun() const {
    // Takes the opposite of what now holds, and uses this one value for the sound, the account,
    // the banner and the message.
    const bool isOn = !HostsChoices::HasRainbowRun();
    Audio::Post(isOn ? "Play_NPC_Blessing_Rainbow_Get_01" : "Play_NPC_Blessing_Rainbow_Remove_01", Owner());
    if (isOn) ShowFavor(TalkingPlayer(), "Global VFX/VFX_ZevoraFavor");
    GameStatsManager::Instance()->rainbowRunToggled = isOn;
    GameOptions::Save();
    ShowRainbowRun(isOn);
    s_rainbowRun.Tell(isOn);
}

static void ShowTurboMode(bool isOn) {
    // English says it in one line of its own; other languages get a heading and the speed as the
    // body.
    if (GameManager::Options()->m_currentLanguage == StringTableManagerTombrelSupportedLanguages::ENGLISH)
        ShowBanner(isOn ? "Game Speed: Turbo" : "Game Speed: Classic", "", true);
    else
        ShowBanner(Localize("#OPTIONS_GAMESPEED"),
                   Localize(isOn ? "#OPTIONS_GAMESPEED_TURBO" : "#OPTIONS_GAMESPEED_NORMAL"), false);
}
static const WorldEvent<bool> s_turboMode("GameSpeedSync", EventPath::FromHost, [](bool isOn) {
    const bool wasOn = HostsChoices::HasTurboMode();
    HostsChoices::TurboMode = isOn;
    if (wasOn != isOn) ShowTurboMode(isOn);
});

void SetExoticPlayerFlag::SwitchTurboMode() const {
    const bool isOn = !HostsChoices::HasTurboMode();
    Audio::Post(isOn ? "Play_NPC_Blessing_Speed_Tonic_01" : "Play_NPC_Blessing_Slow_Tonic_01", Owner());
    GameStatsManager::Instance()->isTurboMode = isOn;
    GameOptions::Save();
    ShowTurboMode(isOn);
    s_turboMode.Tell(isOn);
}

void SetExoticPlayerFlag::TellRules() {
    // Nothing is told until the statistics exist.
    if (!GameStatsManager::HasInstance()) return;
    s_turboMode.Tell(HostsChoices::HasTurboMode());
    s_challengeMode.Tell(static_cast<int>(ChallengeManager::ChallengeModeType()));
    s_rainbowRun.Tell(HostsChoices::HasRainbowRun());
    TellGunGame();
}
