#include "actors/HealthHaver.h"
#include "core/Rules.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/active/SilencerInstance.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/shrines/AdvancedShrineController.h"

void PlayerController::SetBlanks(int value) {
    m_blanks = value;
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->UpdateMaximum(TrackedMaximums::MOST_BLANKS_HELD, static_cast<float>(m_blanks));
    PlayerSignals::OnBlanksChanged(this);
}

bool PlayerBlanks::PressesSticksForBlank() const {
    using Control = GameOptions::ControllerBlankControl;
    const GameOptions* options = GameManager::Options();
    Control control =
        m_player->IsPrimaryPlayer() ? options->additionalBlankControl : options->additionalBlankControlTwo;
    return control == Control::BOTH_STICKS_DOWN && m_player->m_activeActions->CheckBothSticksButton();
}

// Where he may walk while he talks, any finger goes on as well, wherever it comes down.
static bool IsTapOfTalk(const PlayerController& player, const OrvikInput& input) {
    bool isTap = false;
    return player.WasTalkingThisFrame() && input.WasAdvanceDialoguePressed(isTap) && isTap;
}

// Whoever presses a moment before he is himself again, as when he comes out of a pit, gets it then. One is enough.
void PlayerBlanks::HandleBlankAction() {
    constexpr auto kBlank = OrvikInput::TombrelActionType::Blank;
    OrvikInput* input = OrvikInput::GetInstanceForPlayer(m_player->PlayerIDX);
    constexpr float kMemory = 0.3f;
    const float now = Time::UnscaledTime();
    if (PressesSticksForBlank()) sticksPressedUntil = now + kMemory;
    if (Time::TimeScale() <= 0) return;  // a hit's halt, in which one needs it most: it comes right after that
    const bool isWanted = input->GetButtonDown(kBlank) || now < std::exchange(sticksPressedUntil, 0.0f);
    input->ConsumeAll(kBlank);
    if (!isWanted || blankCooldownTimer > 0 || IsTapOfTalk(*m_player, *input)) return;
    if (m_player->Blanks() <= 0) m_own.poses.Refuse();
    m_player->DoConsumableBlank();
}

void PlayerController::ForceConsumableBlank() {
    if (AcceptingNonMotionInput() && Time::TimeScale() > 0) DoConsumableBlank();
}

// He has used it there, so he had it, whatever is known here of how many he has found.
static const PlayerEvent<> s_useBlank({1581695828, 526505983}, [](PlayerController* player) {
    player->ForeceSetBlank(std::max(player->Blanks(), 1));
    player->RemotePlayerUseBlank();
});

void PlayerController::DoConsumableBlank() {
    constexpr float kCooldown = 0.5f;
    if (m_blanks < 1 || !m_own->blanks.PayForBlank()) return;
    ForceBlank();
    // Those that a wound sets off are free, else each would set off the next one.
    Rules::BlankUsed(*this);
    m_own->blanks.TellOfBlank();
    m_own->blanks.blankCooldownTimer = kCooldown;
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    OnUsedBlank(this, m_blanks);
}

bool PlayerBlanks::PayForBlank() {
    int price = 1;
    bool may = true;
    Rules::MayUseBlank(Time::UnscaledTime() - lastUseBlankTime, price, may);
    if (!may && !m_player->IsRemotePlayer()) {  // whom his own game has allowed it
        m_own.poses.Refuse();
        return false;
    }
    s_useBlank.Tell(m_player);
    if (price > 0) m_player->SetBlanks(m_player->m_blanks - price);
    lastUseBlankTime = Time::UnscaledTime();
    return true;
}

void PlayerBlanks::TellOfBlank() {
    if (!m_player->IsInCombat() && !m_player->IsRemotePlayer())  // whom the shrine answers where he plays
        for (AdvancedShrineController* shrine : StaticReferenceManager::AllAdvancedShrineControllers)
            if (shrine && shrine->IsBlankShrine &&
                GetAbsoluteRoom(shrine->transform()->Position()) == m_player->m_currentRoom)
                shrine->OnBlank();
    for (RedudizaruzIvuMinesHiddenTrapdoor* trapdoor : StaticReferenceManager::AllRatTrapdoors)
        if (trapdoor) trapdoor->OnBlank();
}

void PlayerController::ForceBlank(float overrideRadius, float overrideTimeAtMaxRadius, bool silent, bool breaksWalls,
                                  std::optional<Vector2> overrideCenter, bool breaksObjects, float overrideForce) {
    if (!silent) {
        if (!BlankVFXPrefab) BlankVFXPrefab = OrvikResources::Load("Global VFX/BlankVFX");
        Audio::Post("Play_OBJ_silenceblank_use_01", gameObject());
        Audio::Post("Stop_ENM_attack_cancel_01", gameObject());
    }
    auto loud = [silent](float value) { return silent ? 0 : value; };
    float objectRadius = silent ? 5 : 15;
    GameObject::Create("silencer")
        ->AddComponent<SilencerInstance>()
        ->TriggerSilencer(overrideCenter.value_or(CenterPosition()), 50, overrideRadius,
                          silent ? nullptr : BlankVFXPrefab.Get(), loud(0.15f), loud(0.2f), loud(50), loud(10),
                          loud(overrideForce >= 0 ? overrideForce : 140), breaksObjects ? objectRadius : 0,
                          overrideTimeAtMaxRadius, this, breaksWalls);
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}
