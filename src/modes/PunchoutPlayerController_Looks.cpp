/*
 * Dresses the player's boxer and keeps the display beside his health bar. A look is a row of
 * kPlayerLooks: SwapPlayer replaces the old row's name inside the animation names, so m_playerId
 * has to match what those names hold at the moment. The cosmic look is a material laid over
 * another row, marked by IsZodov, with a new row drawn when an animation completes. UpdateUI
 * derives the portrait from the row and from Health, which EachFrame sends out at intervals from
 * the side that boxes.
 */
#include "actors/AIAnimator.h"
#include "actors/DirectionalAnimation.h"
#include "core/GameWindows.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Random.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextParts.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvSprite.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "text/spkTextMesh.h"

namespace {
struct Look {
    const char* name;      // in the names of the animations
    const char* portrait;  // 1 to 3 follow, the worse he feels
};
// The row number is the look's id: OwnLookOf and the constants below refer to it, so rows can't be
// moved without them. Row 7 repeats the strings of row 0, since its difference lies in the
// material.
constexpr Look kPlayerLooks[PunchoutPlayerController::kLooks] = {
    {"convict", "punch_player_health_convict_00"},   {"hunter", "punch_player_health_hunter_00"},
    {"marine", "punch_player_health_marine_00"},     {"pilot", "punch_player_health_pilot_00"},
    {"bullet", "punch_player_health_bullet_00"},     {"robot", "punch_player_health_robot_00"},
    {"slinger", "punch_player_health_slinger_00"},   {"convict", "punch_player_health_convict_00"},
    {"rodiza", "mimie_punch_player_health_convict_"}};
constexpr int kBullet = 4, kRobot = 5, kSlinger = 6, kCosmic = 7;

int RandomLook() { return Random::Range(0, PunchoutPlayerController::kLooks); }

std::optional<int> OwnLookOf(PlayableCharacters character) {
    switch (character) {
        case PlayableCharacters::Convict: return 0;
        case PlayableCharacters::Guide: return 1;
        case PlayableCharacters::Soldier: return 2;
        case PlayableCharacters::Pilot: return 3;
        case PlayableCharacters::Bullet: return kBullet;
        case PlayableCharacters::Robot: return kRobot;
        case PlayableCharacters::Zoruvezade: return kSlinger;
        case PlayableCharacters::Zodov: return kCosmic;
        case PlayableCharacters::RodIza: return 8;
        default: return {};
    }
}
}  // namespace

int PunchoutPlayerController::LookOf(PlayableCharacters character) {
    const std::optional<int> own = OwnLookOf(character);
    return own ? *own : RandomLook();
}

void PunchoutPlayerController::SwapAnim(DirectionalAnimation& directionalAnim, const std::string& oldName,
                                        const std::string& newName) {
    // Works on the names as they are now: from convict to robot, the part convict becomes robot
    // wherever it occurs, and the rest of the name stays.
    ReplaceAll(directionalAnim.Prefix, oldName, newName);
    for (std::string& name : directionalAnim.AnimNames) ReplaceAll(name, oldName, newName);
}

void PunchoutPlayerController::SwapPlayer(int newPlayerIndex, bool keepZodov) {
    // Here the cosmic look stays if it is worn, and the index given is replaced by a draw;
    // otherwise the index counts as it is.
    if (keepZodov) {
        if (IsZodov) newPlayerIndex = RandomLook();
    } else if (newPlayerIndex == kCosmic) {
        if (!IsZodov) WearCosmos();
        // The row below the material is drawn, so m_playerId doesn't tell whether the cosmic look
        // is worn; IsZodov does.
        newPlayerIndex = RandomLook();
    } else if (std::exchange(IsZodov, false)) {
        sprite()->SetUsesOverrideMaterial(false);
    }
    // Taken before m_playerId changes, as the old name is what has to be found in the animations.
    const std::string previous = kPlayerLooks[m_playerId].name, next = kPlayerLooks[newPlayerIndex].name;
    m_playerId = newPlayerIndex;
    Audio::SetSwitch("CHR_Player", next, gameObject());
    SwapAnim(*aiAnimator()->IdleAnimation, previous, next);
    SwapAnim(*aiAnimator()->HitAnimation, previous, next);
    for (auto& other : aiAnimator()->OtherAnimations) SwapAnim(*other.anim, previous, next);
    UpdateUI();
    UpdateSuperEffects();
}

// Some looks have effects of their own for the super punch: while it is wound up, for the last one, for the knock-out.
void PunchoutPlayerController::UpdateSuperEffects() {
    auto& effects = aiAnimator()->ChildAnimator->OtherAnimations;
    const std::vector<std::string> prefixes =
        m_playerId == kSlinger ? std::vector<std::string>{"slinger_super_vfx", "slinger_super_final_vfx"}
        : m_playerId == kRobot
            ? std::vector<std::string>{"robot_super_vfx", "robot_super_final_vfx", "robot_knockout_vfx"}
        : m_playerId == kBullet ? std::vector<std::string>{"bullet_super_vfx", "bullet_super_final_vfx"}
                                : std::vector<std::string>{};
    // Matched by position: for the slinger, with two prefixes, the first two effects become Single
    // and the third None; for the convict the three are None. Further effects are left alone, and
    // a shorter list is no trouble.
    for (size_t i = 0; i < std::min<size_t>(3, effects.size()); ++i) {
        const bool hasEffect = i < prefixes.size();
        effects[i].anim->Type =
            hasEffect ? DirectionalAnimation::DirectionType::Single : DirectionalAnimation::DirectionType::None;
        if (hasEffect) effects[i].anim->Prefix = prefixes[i];
    }
}

// --- The cosmic look ---

void PunchoutPlayerController::WearCosmos() {
    // Runs again after each swap at the end of an animation, so it has to bear repetition; it sets
    // the same values each time.
    IsZodov = true;
    sprite()->SetUsesOverrideMaterial(true);
    Material* material = sprite()->GetComponent<Renderer>()->OwnMaterial();
    material->shader = Shader::Find("Orvik/PlayerShaderZodov");
    material->SetTexture("_ZodovTex", CosmicTex);
    material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
    material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
}

void PunchoutPlayerController::HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    if (!IsZodov) return;
    SwapPlayer(RandomLook(), true);
    WearCosmos();
}

void PunchoutPlayerController::ShowCosmosOnPortrait() {
    if (!IsZodov) {
        PlayerUiSprite->OverrideMaterial = nullptr;
        return;
    }
    // UpdateUI comes by at each swap; without this, each would make another copy of the material.
    if (PlayerUiSprite->OverrideMaterial) return;
    // A copy, since the shader is changed on it and the atlas material may serve other sprites
    // too.
    const Ref<Material> material = As<Material>(CopyOf(PlayerUiSprite->Atlas()->Material()));
    material->shader = Shader::Find("Orvik/Internal/GlitchZodov");
    material->SetTexture("_ZodovTex", CosmicTex);
    material->SetFloat("_WaveIntensity", 0.1f);
    material->SetFloat("_ColorIntensity", 0.015f);
    PlayerUiSprite->OverrideMaterial = material;
}

// --- Beside the health bar ---

void PunchoutPlayerController::UpdateUI() {
    SetWaitFaceText(true);
    if (HealthBarUI) HealthBarUI->SetSpriteName("punch_health_bar_001");
    if (PlayerUiSprite) {
        // The limits belong to the worse face: 67 gives 1, 66 gives 2 and 33 gives 3. For the
        // convict at 50 the name is punch_player_health_convict_002.
        const char* mood = Health > 66 ? "1" : Health > 33 ? "2" : "3";
        PlayerUiSprite->SetSpriteName(std::string(kPlayerLooks[m_playerId].portrait) + mood);
        ShowCosmosOnPortrait();
    }
    WaitFace();
}

void PunchoutPlayerController::UpdateHPBar() {
    if (HealthBarUI) HealthBarUI->SetFillAmount(std::max(0.0f, Health / 100));
}

// --- With two players ---

int PunchoutPlayerController::GetPlayerTypeId(PlayableCharacters playerType) {
    if (playerType == PlayableCharacters::Zodov) return 0;
    const std::optional<int> own = OwnLookOf(playerType);
    return own ? *own : Random::Range(0, kCosmic);
}

void PunchoutPlayerController::WaitFace() {
    if (!waitPlayerFaceBase) return;
    ShowWaitingPlayer();
    if (waitLabel) waitLabel->gameObject()->SetActive(waitPlayerFaceBase->IsVisible());
}

void PunchoutPlayerController::ShowWaitingPlayer() {
    // Hidden first, so that the early returns below leave no old face behind.
    waitPlayerFaceBase->Hide();
    if (!GameNetPortal::IsNet_2_Player_Game()) return;
    GameManager* game = GameManager::Instance();
    // The one who isn't in the ring: the secondary player if the boxer is played here, else the
    // primary.
    const PlayerController* waiting = IsBoxingHere() ? game->SecondaryPlayer() : game->PrimaryPlayer();
    if (!waiting) return;
    const int look = GetPlayerTypeId(waiting->characterIdentity);
    waitPlayerFaceBase->SetSpriteName(std::string(kPlayerLooks[look].portrait) + "1");
    const PunchoutController* match = PunchoutController::Instance();
    const bool standsByTheRing = match && match->CoopCultist && match->CoopCultist->gameObject()->IsActive();
    waitPlayerFaceBase->SetIsVisible(!standsByTheRing);
}

void PunchoutPlayerController::SetWaitFaceText(bool showWait) {
    if (!waitLabel) return;
    waitLabel->SetText(GameWindows::TextOf(showWait ? "#T_IN_READY" : "#T_NEW_WINDOW_TIPS_16"));
}

// DelaySetHp is called by its name, so the string has to change with the method.
void PunchoutPlayerController::DelayRecoverHP() { Messages::CallLater(this, "DelaySetHp", 0.86f); }

void PunchoutPlayerController::DelaySetHp() {
    // Redraws the bar but not the portrait, which waits for the next UpdateUI.
    Health = 100;
    UpdateHPBar();
}

static const PlayerEvent<int, int> s_health({1434215708, 3666439389}, [](int own, int ofRat) {
    if (auto* boxer = FindFirst<PunchoutPlayerController>(true)) boxer->Health = static_cast<float>(own);
    if (auto* rat = FindFirst<PunchoutAIActor>(true)) rat->Health = static_cast<float>(ofRat);
});

void PunchoutPlayerController::EachFrame() {
    // Unscaled, so that slowed or stopped game time doesn't hold the messages back.
    timer += Time::UnscaledDeltaTime();
    if (timer < maxTime) return;
    timer = 0;
    const auto* rat = IsBoxingHere() ? FindFirst<PunchoutAIActor>() : nullptr;
    // Whole numbers go out, with the fraction cut off: 66.5 is sent as 66. Without a rat, 100 is
    // sent for him.
    if (IsBoxingHere()) s_health.Tell(static_cast<int>(Health), rat ? static_cast<int>(rat->Health) : 100);
}
