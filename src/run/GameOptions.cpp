#include "run/GameOptions.h"

#include "engine/platform/Screen.h"
#include "run/GameManager.h"

CLASS(GameOptions, Object, SLOW_TIME_ON_CHALLENGE_MODE_REVEAL, m_gamma, DisplaySafeArea, additionalBlankControl,
      additionalBlankControlTwo, PreferredQuickstartCharacter, LastPlayedCharacter, CurrentGameLootProfile,
      IncreaseSpeedOutOfCombat, m_currentCursorIndex, m_visualPresetMode, m_currentControlPreset,
      m_currentControlPresetP2, m_currentLanguage, m_doVsync, m_lightingQuality, QuickSelectEnabled, HideEmptyGuns,
      m_shaderQuality, m_realtimeReflections, m_debrisQuantity, cameraScale, gameFps, m_textSpeed,
      m_screenShakeMultiplier, m_coopScreenShakeReduction, m_stickyFrictionMultiplier, HasEverSeenDezavazoviv,
      SpeedrunMode, RumbleEnabled, SmallUIEnabled, m_beastmode, mouseAimLook, SuperSmoothCamera,
      DisplaySpeedrunCentiseconds, DisableQuickGunKeys, AllowMoveKeysToChangeGuns, autofaceMovementDirection,
      controllerAimLookMultiplier, controllerAutoAim, controllerAimAssistMultiplier, controllerBeamAimAssist,
      allowXinputControllers, allowNonXinputControllers, allowUnknownControllers, wipeAllAchievements,
      scanAchievementsForUnlocks, preferredResolutionX, preferredResolutionY, m_playerOnePreferredSymbology,
      m_playerTwoPreferredSymbology, m_playerOneControllerCursor, m_playerTwoControllerCursor, m_preferredScalingMode,
      m_preferredFullscreenMode, PreferredMapZoom, PreferredMinimapZoom, m_minimapDisplayMode, m_audioHardware,
      m_musicVolume, m_soundVolume, m_uiVolume, lastUsedShortcutTarget, playerOneBindingData, playerTwoBindingData,
      playerOneBindingDataV2, playerTwoBindingDataV2, playerOneBindingDataVTap3, playerTwoBindingDataVTap3);

void GameOptions::Load() {
    GameManager::SetOptions(New<GameOptions>());
    NotBuiltYet();
}
bool GameOptions::Save() { return NotBuiltYet(); }
Ref<GameOptions> GameOptions::CloneOptions(const GameOptions* source) { return NotBuiltYet(); }
bool GameOptions::CompareSettings(const GameOptions* clone, const GameOptions* source) { return NotBuiltYet(); }
void GameOptions::ApplySettings(const GameOptions* clone) { NotBuiltYet(); }
void GameOptions::RevertToDefaults() { NotBuiltYet(); }
void GameOptions::SetMusicVolume(float value) { NotBuiltYet(); }
void GameOptions::SetSoundVolume(float value) { NotBuiltYet(); }
void GameOptions::SetUIVolume(float value) { NotBuiltYet(); }
void GameOptions::SetAudioHardware(AudioHardwareMode value) { NotBuiltYet(); }
void GameOptions::SetGameFPS(int value) { NotBuiltYet(); }
int GameOptions::CameraScale() { return NotBuiltYet(); }
void GameOptions::SetCameraScale(int value) { NotBuiltYet(); }
void GameOptions::SetLightingQuality(GenericHighMedLowOption value) { NotBuiltYet(); }
void GameOptions::SetShaderQuality(GenericHighMedLowOption value) { NotBuiltYet(); }
void GameOptions::SetDebrisQuantity(GenericHighMedLowOption value) { NotBuiltYet(); }
void GameOptions::SetRealtimeReflections(bool value) { NotBuiltYet(); }
GameOptions::GenericHighMedLowOption GameOptions::GetDefaultRecommendedGraphicalQuality() { return NotBuiltYet(); }
void GameOptions::SetCurrentVisualPreset(VisualPresetMode value) { NotBuiltYet(); }
GameOptions::PreferredScalingMode GameOptions::GetRecommendedScalingMode() const { return NotBuiltYet(); }
Resolution GameOptions::GetRecommendedResolution() const { return NotBuiltYet(); }
void GameOptions::SetCurrentLanguage(TombrelSupportedLanguages value) { NotBuiltYet(); }
void GameOptions::UpdateCmdArgs() { NotBuiltYet(); }
void GameOptions::SetCurrentControlPreset(ControlPreset value) { NotBuiltYet(); }
void GameOptions::SetCurrentControlPresetP2(ControlPreset value) { NotBuiltYet(); }
OrvikInput* GameOptions::GetBestInputInstance(int targetPlayerIndex) const { return NotBuiltYet(); }
