/*
 * Keeps the player's settings, reads and writes them through SaveManager, and hands them to audio,
 * shaders, lights, frame rate, camera and key bindings. Load puts one GameOptions in place through
 * GameManager::SetOptions, after which the Apply methods pass its stored fields on. Setters called
 * later store a value and, where something else depends on it, pass it on at once. While
 * LoweredShaderQuality is in force, s_chosenQuality remembers the player's own choice, and Save
 * writes that instead of the lowered one.
 */
#include "run/GameOptions.h"

#include "core/OrvikCameraUtility.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/content/Files.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Shader.h"
#include "engine/platform/Screen.h"
#include "engine/platform/SystemInfo.h"
#include "input/OrvikInput.h"
#include "input/SettingService.h"
#include "input/TombrelActions.h"
#include "net/PlayerService.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/LoweredShaderQuality.h"
#include "run/SaveManager.h"
#include "run/WindowOptions.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"
#include "view/lights/ShadowSystem.h"
#include "world/SpawnManager.h"

// Asks for the current options on each call instead of holding on to one object, because Load puts
// another in place.
ANSWER(OrvikCameraUtility::SafeArea, [] { return GameManager::Options()->DisplaySafeArea; });
CLASS(GameOptions, Object, SLOW_TIME_ON_CHALLENGE_MODE_REVEAL, m_gamma, DisplaySafeArea, additionalBlankControl,
      additionalBlankControlTwo, PreferredQuickstartCharacter, LastPlayedCharacter, CurrentGameLootProfile,
      IncreaseSpeedOutOfCombat, m_currentCursorIndex, m_visualPresetMode, m_currentControlPreset,
      m_currentControlPresetP2, m_currentLanguage, m_doVsync, m_lightingQuality, QuickSelectEnabled, HideEmptyGuns,
      m_shaderQuality, m_realtimeReflections, m_debrisQuantity, cameraScale, gameFps, m_textSpeed,
      m_screenShakeMultiplier, m_coopScreenShakeReduction, m_stickyFrictionMultiplier, HasEverSeenDezavazoviv,
      SpeedrunMode, RumbleEnabled, SmallUIEnabled, m_beastmode, DisplaySpeedrunCentiseconds, DisableQuickGunKeys,
      autofaceMovementDirection, controllerAimLookMultiplier, controllerAutoAim, controllerAimAssistMultiplier,
      controllerBeamAimAssist, allowUnknownControllers, preferredResolutionX, preferredResolutionY,
      m_playerOnePreferredSymbology, m_playerTwoPreferredSymbology, m_playerOneControllerCursor,
      m_playerTwoControllerCursor, m_preferredScalingMode, m_preferredFullscreenMode, PreferredMapZoom,
      PreferredMinimapZoom, m_minimapDisplayMode, m_audioHardware, m_musicVolume, m_soundVolume, m_uiVolume,
      lastUsedShortcutTarget, playerOneBindingData, playerTwoBindingData, playerOneBindingDataV2,
      playerTwoBindingDataV2, playerOneBindingDataVTap3, playerTwoBindingDataVTap3);

// --- The file ---

namespace {
// Within the folder of all saves.
std::string OptionsPath() {
    // Used for the log lines, not for reading or writing the file.
    const std::string path =
        SaveManager::GetPersonalSavePath() + "/" + SaveManager::OptionsSave.GetDefaultfilePattern();
    // Cuts off the folder and the slash after it: with the folder "/data" and the path
    // "/data/u1/x", the cut is at 6 and leaves "u1/x". The min is needed because substr throws
    // when the start lies beyond the end.
    return path.substr(std::min(path.size(), Files::PersistentFolder().size() + 1));
}

// Null when there is no such file, or none that can be read.
Ref<GameOptions> ReadOptions(std::optional<SaveManager::SaveSlot> slot) {
    Ref<GameOptions> options;
    SaveManager::Load(SaveManager::OptionsSave, options, 0, {}, slot);
    return options;
}

Ref<GameOptions> ReadOptionsOfAnySlot() {
    Ref<GameOptions> options = ReadOptions({});
    // Logged before the other slots are tried, so False here doesn't mean that Load ends up with
    // defaults.
    Log::Message("加载设置信息:{0}:{1}", options != nullptr, OptionsPath());
    // The first slot that gives options wins, and the current one is passed over. If that is B, A
    // is tried and then C.
    for (auto slot : {SaveManager::SaveSlot::A, SaveManager::SaveSlot::B, SaveManager::SaveSlot::C})
        if (!options && slot != SaveManager::CurrentSaveSlot) options = ReadOptions(slot);
    return options;
}
}  // namespace

void GameOptions::Load() {
    SaveManager::Init();
    Ref<GameOptions> options = ReadOptionsOfAnySlot();
    if (options) {
        // Put in place before anything is applied, since calls such as WindowOptions::Apply aren't
        // handed the options.
        GameManager::SetOptions(options);
        options->ApplySound();
        options->ApplyDisplay();
        WindowOptions::Apply();
    } else {
        options = New<GameOptions>();
        GameManager::SetOptions(options);
        RequiresLanguageReinitialization = true;
    }
    // A stored file may hold values out of range: a multiplier of 3 becomes 1.25, a safe area of
    // 0.5 becomes 0.9.
    options->controllerAimAssistMultiplier = std::clamp(options->controllerAimAssistMultiplier, 0.0f, 1.25f);
    options->DisplaySafeArea = std::clamp(options->DisplaySafeArea, 0.9f, 1.0f);
    // Not SetShaderQuality, which would also reset the ambient light from the dungeon.
    options->ApplyShaderQuality();
    SettingService::Instnace()->ApplyLanguageToOptions();  // it belongs to the device, not to the account
}

static std::optional<GameOptions::GenericHighMedLowOption> s_chosenQuality;  // while it is lowered

void LoweredShaderQuality::Begin() {
    // Kept from the first Begin alone. A second one would find LOW in the options and remember
    // that as the player's choice, so HIGH could never come back. Calls aren't counted: one End
    // undoes several Begins.
    if (!s_chosenQuality) s_chosenQuality = GameManager::Options()->m_shaderQuality;
    GameManager::Options()->SetShaderQuality(GameOptions::GenericHighMedLowOption::LOW);
}

bool LoweredShaderQuality::End() {
    if (!s_chosenQuality) return false;
    // The exchange empties s_chosenQuality as it restores the value, so a second End returns false
    // and Save goes back to writing m_shaderQuality as it stands.
    GameManager::Options()->SetShaderQuality(*std::exchange(s_chosenQuality, std::nullopt));
    return true;
}

// False means that nothing was written, either because one of the checks stopped it or because
// SaveManager reported so.
bool GameOptions::Save() {
    if (PlayerService::SelfPlayerObjectId().empty()) return false;  // nobody is known yet to whom they would belong
    if (!GameStatsManager::MaySave()) return false;                 // they are those of the one who was here before
    Log::Message("保存设置信息:{0}", OptionsPath());
    // A copy, so that the player's own quality can be put into the file while the running game
    // stays on the lowered one.
    const Ref<GameOptions> chosen = CloneOptions(GameManager::Options());
    if (s_chosenQuality) chosen->m_shaderQuality = *s_chosenQuality;
    return SaveManager::Save(*chosen, SaveManager::OptionsSave, 0);
}

// --- Copies ---

Ref<GameOptions> GameOptions::CloneOptions(const GameOptions* source) {
    Ref<GameOptions> clone = New<GameOptions>();
    clone->GetClass().CopyFields(clone, source);
    return clone;
}

// Two nulls don't count as equal: the result is false and an error is logged.
bool GameOptions::CompareSettings(const GameOptions* clone, const GameOptions* source) {
    if (clone && source) return clone->GetClass().EqualFields(clone, source);
    // A null shows up as an empty side in the log, so a missing clone gives "|GameOptions OPTIONS
    // ARE NULL!".
    auto text = [](const GameOptions* options) { return options ? "GameOptions" : ""; };
    Log::Error("{0}|{1} OPTIONS ARE NULL!", text(clone), text(source));
    return false;
}

// Copies the fields without passing sound, display or shader values on; a caller that wants those
// to take effect has to apply them.
void GameOptions::ApplySettings(const GameOptions* clone) {
    GetClass().CopyFields(this, clone);
    // Bindings are reloaded just for the options in use, so that filling a spare copy doesn't
    // disturb the controls.
    if (this == GameManager::Options()) OrvikInput::ForceLoadBindingInfoFromOptions();
}

void GameOptions::RevertToDefaults() {
    Ref<GameOptions> defaults = New<GameOptions>();
    // While the old values still stand, so that the renderer hears of the change.
    SetLightingQuality(defaults->m_lightingQuality);
    GetClass().CopyFields(this, defaults);
    // The copy has just overwritten the language with the default, so the device's own is put
    // back.
    SettingService::Instnace()->ApplyLanguageToOptions();
    // Handing a field to its own setter looks idle but isn't: the setter doesn't skip equal
    // values, and it passes the copied default on to the shaders.
    SetShaderQuality(m_shaderQuality);
    SetDebrisQuantity(m_debrisQuantity);
    SetRealtimeReflections(false);
    GameManager::Options()->ApplySound();
    GameManager::Options()->ApplyDisplay();
}

// --- Sound ---

void GameOptions::SetMusicVolume(float value) {
    m_musicVolume = value;
    Audio::SetParameter("VOL_MUS", value);
}

void GameOptions::SetSoundVolume(float value) {
    m_soundVolume = value;
    Audio::SetParameter("VOL_SFX", value);
}

void GameOptions::SetUIVolume(float value) {
    m_uiVolume = value;
    Audio::SetParameter("VOL_UI", value);
}

void GameOptions::SetAudioHardware(AudioHardwareMode value) {
    m_audioHardware = value;
    // Any mode other than HEADPHONES gets the speaker rule.
    Audio::SetPanningRule(value == AudioHardwareMode::HEADPHONES ? AudioPanningRule::HEADPHONES
                                                                 : AudioPanningRule::SPEAKERS);
}

// Sends the stored values to the audio engine by way of the setters. This works because they don't
// return early on an unchanged value; adding such a check would leave loaded volumes unheard.
void GameOptions::ApplySound() {
    SetMusicVolume(m_musicVolume);
    SetSoundVolume(m_soundVolume);
    SetUIVolume(m_uiVolume);
    SetAudioHardware(m_audioHardware);
}

// --- Picture ---

void GameOptions::SetGameFPS(int value) {
    gameFps = value;
    GameManager::SetFPS(value);
}

int GameOptions::CameraScale() {
    // Written back as well as returned, so a stored 7 turns into 3 for good.
    cameraScale = std::clamp(cameraScale, 1, 3);
    return cameraScale;
}

void GameOptions::SetCameraScale(int value) {
    // The clamped value is both stored and passed on; 0 becomes 1.
    cameraScale = std::clamp(value, 1, 3);
    GameManager::SetCameraScale(cameraScale);
}

void GameOptions::ApplyDisplay() {
    SetGameFPS(gameFps);
    SetCameraScale(cameraScale);
}

void GameOptions::SetLightingQuality(GenericHighMedLowOption value) {
    // Compares with what is stored, which is why RevertToDefaults has to call this before it
    // copies the fields.
    if (value == m_lightingQuality) return;
    bool isHigh = value == GenericHighMedLowOption::HIGH || value == GenericHighMedLowOption::MEDIUM;
    // Just two levels are ever stored here: MEDIUM becomes HIGH, and VERY_LOW becomes LOW.
    m_lightingQuality = isHigh ? GenericHighMedLowOption::HIGH : GenericHighMedLowOption::LOW;
    ShadowSystem::ForceAllLightsUpdate();
    if (Pixelator::HasInstance()) Pixelator::Instance()->OnChangedLightingQuality(m_lightingQuality);
}

void GameOptions::SetShaderQuality(GenericHighMedLowOption value) {
    // Comes first because ApplyShaderQuality takes no value and reads this field.
    m_shaderQuality = value;
    Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    // With no dungeon loaded the ambient light is left as it is.
    if (dungeon) AmbientLight::s_intensity = dungeon->TargetAmbientIntensity();
    ApplyShaderQuality();
}

void GameOptions::ApplyShaderQuality() const {
    bool isLow =
        m_shaderQuality == GenericHighMedLowOption::LOW || m_shaderQuality == GenericHighMedLowOption::VERY_LOW;
    // The shaders know two states, 1 for LOW and VERY_LOW and 0 for the rest, while Pixelator is
    // told the exact level.
    GlobalShaderValues().SetFloat("_LowQualityMode", isLow ? 1.0f : 0.0f);
    if (Pixelator::HasInstance()) Pixelator::Instance()->OnChangedShaderQuality(m_shaderQuality);
}

void GameOptions::SetDebrisQuantity(GenericHighMedLowOption value) {
    // Stored before the call below, which isn't given the new value.
    m_debrisQuantity = value;
    if (SpawnManager::HasInstance()) SpawnManager::Instance()->OnDebrisQuantityChanged();
}

// The argument is ignored: reflections are switched off in the shaders and in the field, whatever
// is passed.
void GameOptions::SetRealtimeReflections(bool) {
    GlobalShaderValues().SetFloat("_GlobalReflectionsEnabled", 0);
    m_realtimeReflections = false;
}

GameOptions::GenericHighMedLowOption GameOptions::GetDefaultRecommendedGraphicalQuality() {
    if (m_DefaultRecommendedQuality) return *m_DefaultRecommendedQuality;
    // A graphics memory of 512 or a system memory of 1536 still gives LOW; 513 and 1537 pass. LOW
    // isn't remembered, so it is worked out again on the next call, unlike the two results below.
    if (SystemInfo::GraphicsMemory() < 513 || SystemInfo::SystemMemory() < 1537) return GenericHighMedLowOption::LOW;
    auto isIntel = [](std::string text) {
        // The cast matters, as tolower is undefined for negative values and char may be signed.
        for (char& character : text) character = static_cast<char>(std::tolower(static_cast<unsigned char>(character)));
        return text.find("intel") != std::string::npos;
    };
    bool isMedium = isIntel(SystemInfo::GraphicsDeviceName()) || isIntel(SystemInfo::GraphicsDeviceVendor());
    m_DefaultRecommendedQuality = isMedium ? GenericHighMedLowOption::MEDIUM : GenericHighMedLowOption::HIGH;
    return *m_DefaultRecommendedQuality;
}

void GameOptions::SetCurrentVisualPreset(VisualPresetMode value) {
    if (value == m_visualPresetMode) return;
    m_visualPresetMode = value;
    // Other presets change nothing but the mode itself. RECOMMENDED also fills in the scaling and
    // fullscreen fields; the resolution is merely logged, and the window isn't touched here.
    if (value != VisualPresetMode::RECOMMENDED) return;
    m_preferredScalingMode = GetRecommendedScalingMode();
    m_preferredFullscreenMode = PreferredFullscreenMode::FULLSCREEN;
    Resolution screen = Screen::CurrentResolution();
    Log::Message("Setting screen resolution RECOMMENDED: {0}|{1}", screen.width, screen.height);
}

GameOptions::PreferredScalingMode GameOptions::GetRecommendedScalingMode() const {
    const Pixelator* pixelator = Pixelator::Instance();
    Resolution screen = Screen::CurrentResolution();
    // The zero check keeps the modulo from dividing by zero when no macro resolution has been set.
    auto fits = [](int size, int macroPixels) { return macroPixels != 0 && size % macroPixels == 0; };
    // Both sides must divide evenly. A 1920x1080 screen with a macro resolution of 480x270 leaves
    // no remainder and gives PIXEL_PERFECT; 1366 wide leaves 406 and gives FORCE_PIXEL_PERFECT, as
    // does a missing Pixelator.
    bool isPerfect = pixelator && fits(screen.width, pixelator->CurrentMacroResolutionX) &&
                     fits(screen.height, pixelator->CurrentMacroResolutionY);
    return isPerfect ? PreferredScalingMode::PIXEL_PERFECT : PreferredScalingMode::FORCE_PIXEL_PERFECT;
}

Resolution GameOptions::GetRecommendedResolution() const { return Screen::CurrentResolution(); }

// --- Texts and controls ---

void GameOptions::SetCurrentLanguage(TombrelSupportedLanguages value) {
    if (value == m_currentLanguage) return;
    m_currentLanguage = value;
    // The texts switch before the input is told, so that whatever it looks up in response is in
    // the new language.
    StringTableManager::SetCurrentLanguage(value);
    OrvikInput::OnLanguageChanged();
}

void GameOptions::SetCurrentControlPreset(ControlPreset value) {
    // Unlike the language, an unchanged preset isn't skipped: choosing the same one again binds
    // the controls anew.
    m_currentControlPreset = value;
    BindPreset(value, 0);
}

void GameOptions::SetCurrentControlPresetP2(ControlPreset value) {
    m_currentControlPresetP2 = value;
    BindPreset(value, 1);
}

void GameOptions::BindPreset(ControlPreset preset, int playerIndex) const {
    // CUSTOM stands for the player's own bindings, so they are left alone.
    if (preset == ControlPreset::CUSTOM) return;
    const OrvikInput* input = GetBestInputInstance(playerIndex);
    TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    if (!actions) return;  // they will begin with the defaults
    // Presets other than FLIPPED_TRIGGERS all end in the default bindings.
    if (preset == ControlPreset::FLIPPED_TRIGGERS)
        actions->InitializeSwappedTriggersPreset();
    else
        actions->ReinitializeDefaults();
}

OrvikInput* GameOptions::GetBestInputInstance(int targetPlayerIndex) const {
    bool isInMenu = GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER &&
                    Foyer::DoMainMenu();
    // In the main menu the index plays no part, and both players' presets go to the same
    // playerless input.
    if (isInMenu) return OrvikInput::PlayerlessInstance();
    // An index of -1 asks for the primary player; BindPreset itself passes 0 or 1.
    return targetPlayerIndex == -1 ? OrvikInput::PrimaryPlayerInstance()
                                   : OrvikInput::GetInstanceForPlayer(targetPlayerIndex);
}
