/*
 * Keeps the player's settings as public fields beside the methods that load, save, copy and apply
 * them. The initializers are the defaults, so a newly made object is complete before any file has
 * been read. Because fields can be written directly, a change can be stored without the work that
 * its setter does. A few getters return a constant instead of a stored field, so what is stored
 * isn't always what holds. The enums stand outside the class and get their short names from the
 * aliases in it.
 */
#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "player/PlayableCharacters.h"
#include "run/MinimapMinimapDisplayMode.h"

// Declarations are enough here, as OrvikInput appears as a pointer and Resolution as a return
// type. A caller of GetRecommendedResolution needs the full definition of Resolution.
class OrvikInput;
struct Resolution;

// The numbers don't follow the quality: VERY_LOW is 3, above HIGH with 2. A test such as "at least
// MEDIUM" by number would let VERY_LOW through, so compare with the names.
ENUM(GameOptionsGenericHighMedLowOption, LOW = 0, MEDIUM = 1, HIGH = 2, VERY_LOW = 3);
ENUM(GameOptionsControllerBlankControl, NONE = 0, BOTH_STICKS_DOWN = 1, CIRCLE = 2, L1 = 3);
ENUM(GameOptionsControllerAutoAim, AUTO_DETECT = 0, ALWAYS = 1, NEVER = 2, COOP_ONLY = 3);
// AutoDetect is 2 and not 0, so a value that is merely zeroed means PS4. The fields below
// therefore name AutoDetect as their start.
ENUM(GameOptionsControllerSymbology, PS4 = 0, Xbox = 1, AutoDetect = 2, Switch = 3);
ENUM(GameOptionsControlPreset, RECOMMENDED = 0, FLIPPED_TRIGGERS = 1, CUSTOM = 2);
// LAST_USED takes 0, so the named characters begin at 1. It is no character itself and has to be
// handled before the value is turned into one.
ENUM(GameOptionsQuickstartCharacter, LAST_USED = 0, PILOT = 1, CONVICT = 2, SOLDIER = 3, GUIDE = 4, BULLET = 5,
     ROBOT = 6);
// The values leave a gap: 1 to 4 have no name, so neither a position in a list nor a count of the
// names can be cast to this type.
ENUM(GameOptionsGameLootProfile, CURRENT = 0, ORIGINAL = 5);
ENUM(GameOptionsAudioHardwareMode, SPEAKERS = 0, HEADPHONES = 1);
ENUM(GameOptionsPixelatorMotionEnhancementMode, ENHANCED_EXPENSIVE = 0, UNENHANCED_CHEAP = 1);
ENUM(GameOptionsVisualPresetMode, RECOMMENDED = 0, CUSTOM = 1);
ENUM(GameOptionsPreferredScalingMode, PIXEL_PERFECT = 0, UNIFORM_SCALING = 1, FORCE_PIXEL_PERFECT = 2,
     UNIFORM_SCALING_FAST = 3);
ENUM(GameOptionsPreferredFullscreenMode, FULLSCREEN = 0, BORDERLESS = 1, WINDOWED = 2);

// What the player has chosen, kept in a file beside the saves. GameManager::Options() has the one that holds; the
// options menu edits a copy of it. Whatever has a setter takes effect through it; the rest is read where it matters.
class GameOptions : public Object {
public:
    using GenericHighMedLowOption = GameOptionsGenericHighMedLowOption;
    using ControllerBlankControl = GameOptionsControllerBlankControl;
    using ControllerAutoAim = GameOptionsControllerAutoAim;
    using ControllerSymbology = GameOptionsControllerSymbology;
    using ControlPreset = GameOptionsControlPreset;
    using QuickstartCharacter = GameOptionsQuickstartCharacter;
    using GameLootProfile = GameOptionsGameLootProfile;
    using AudioHardwareMode = GameOptionsAudioHardwareMode;
    using PixelatorMotionEnhancementMode = GameOptionsPixelatorMotionEnhancementMode;
    using VisualPresetMode = GameOptionsVisualPresetMode;
    using PreferredScalingMode = GameOptionsPreferredScalingMode;
    using PreferredFullscreenMode = GameOptionsPreferredFullscreenMode;
    using MinimapDisplayMode = MinimapMinimapDisplayMode;
    using TombrelSupportedLanguages = StringTableManagerTombrelSupportedLanguages;

    // Makes the stored options those that hold, or new ones when no file can be read.
    static void Load();
    // Only for players who are logged in. Whether it was written.
    static bool Save();
    // Set when no file could be read.
    static inline bool RequiresLanguageReinitialization = false;

    // For the options menu.
    static Ref<GameOptions> CloneOptions(const GameOptions* source);
    static bool CompareSettings(const GameOptions* clone, const GameOptions* source);
    void ApplySettings(const GameOptions* clone);
    void RevertToDefaults();

    // --- Sound: volumes from 0 to 100 ---

    float m_musicVolume = 80;
    // On a scale of 100, not of 1: code that needs a factor has to divide, and 80 becomes 0.8.
    float m_soundVolume = 80;
    float m_uiVolume = 80;
    AudioHardwareMode m_audioHardware = AudioHardwareMode::SPEAKERS;
    void SetMusicVolume(float value);
    void SetSoundVolume(float value);
    void SetUIVolume(float value);
    void SetAudioHardware(AudioHardwareMode value);
    // For values that are already in the fields, so unlike the setters above it takes none.
    void ApplySound();  // as it is stored

    // --- Picture ---

    float m_gamma = 1;
    float DisplaySafeArea = 1;  // the share of the screen, from 0.9
    int gameFps = 60;
    int cameraScale = 1;  // steps, 1 to 3
    void SetGameFPS(int value);
    // Not const, unlike the other getters here, so it can't be called through a const GameOptions
    // pointer.
    int CameraScale();
    void SetCameraScale(int value);

    // Narrower than its type, which would also accept MEDIUM and VERY_LOW. The two settings below
    // share the type but not this limit.
    GenericHighMedLowOption m_lightingQuality = GenericHighMedLowOption::HIGH;  // only HIGH or LOW
    GenericHighMedLowOption m_shaderQuality = GenericHighMedLowOption::MEDIUM;
    GenericHighMedLowOption m_debrisQuantity = GenericHighMedLowOption::LOW;
    // RealtimeReflections() answers false whatever is stored here, so setting this to true doesn't
    // change what its callers see.
    bool m_realtimeReflections = false;
    void SetLightingQuality(GenericHighMedLowOption value);
    void SetShaderQuality(GenericHighMedLowOption value);
    void SetDebrisQuantity(GenericHighMedLowOption value);
    // There are none.
    bool RealtimeReflections() const { return false; }
    void SetRealtimeReflections(bool value);
    GenericHighMedLowOption GetDefaultRecommendedGraphicalQuality();

    // No field stands behind this, so neither a stored file nor the menu's copy can change the
    // answer.
    PixelatorMotionEnhancementMode MotionEnhancementMode() const {
        return PixelatorMotionEnhancementMode::UNENHANCED_CHEAP;
    }
    bool OverrideMotionEnhancementModeForPause = false;
    static bool SupportsStencil() { return true; }

    // Of windows on a desktop; -1 is no choice.
    VisualPresetMode m_visualPresetMode = VisualPresetMode::RECOMMENDED;
    void SetCurrentVisualPreset(VisualPresetMode value);
    bool m_doVsync = true;
    // Test for -1 before using these as a size. Width and height belong together: one without the
    // other names no resolution.
    int preferredResolutionX = -1;
    int preferredResolutionY = -1;
    PreferredFullscreenMode m_preferredFullscreenMode = PreferredFullscreenMode::FULLSCREEN;
    PreferredScalingMode m_preferredScalingMode = PreferredScalingMode::FORCE_PIXEL_PERFECT;
    // Doesn't read the field above. With the defaults the field says FORCE_PIXEL_PERFECT, 2, while
    // this returns UNIFORM_SCALING_FAST, 3, so code that needs the mode in force must call this.
    PreferredScalingMode CurrentPreferredScalingMode() const { return PreferredScalingMode::UNIFORM_SCALING_FAST; }
    PreferredScalingMode GetRecommendedScalingMode() const;
    Resolution GetRecommendedResolution() const;

    // --- Shakes and slowed time, as factors ---

    float m_screenShakeMultiplier = 0.4f;
    bool m_coopScreenShakeReduction = true;
    // As a factor, 1 changes nothing, whereas the 0.4 for shakes above turns a strength of 10 into
    // 4.
    float m_stickyFrictionMultiplier = 1;
    bool SLOW_TIME_ON_CHALLENGE_MODE_REVEAL = true;

    // --- Texts and the HUD ---

    TombrelSupportedLanguages m_currentLanguage = TombrelSupportedLanguages::CHINESE;
    void SetCurrentLanguage(TombrelSupportedLanguages value);
    GenericHighMedLowOption m_textSpeed = GenericHighMedLowOption::MEDIUM;
    bool SmallUIEnabled = false;
    bool SpeedrunMode = false;  // shows a clock
    bool DisplaySpeedrunCentiseconds = false;
    MinimapDisplayMode m_minimapDisplayMode = MinimapDisplayMode::FADE_ON_ROOM_SEAL;
    float PreferredMapZoom = 0;
    float PreferredMinimapZoom = 2;
    int m_currentCursorIndex = 0;
    bool HasEverSeenDezavazoviv = false;

    // --- Play ---

    PlayableCharacters LastPlayedCharacter = PlayableCharacters::Pilot;
    QuickstartCharacter PreferredQuickstartCharacter = QuickstartCharacter::LAST_USED;
    std::string lastUsedShortcutTarget;
    GameLootProfile CurrentGameLootProfile = GameLootProfile::CURRENT;
    bool m_beastmode = false;
    bool IncreaseSpeedOutOfCombat = false;
    bool autofaceMovementDirection = true;
    bool QuickSelectEnabled = true;
    bool HideEmptyGuns = true;
    bool DisableQuickGunKeys = false;

    // --- Controls ---

    ControllerAutoAim controllerAutoAim = ControllerAutoAim::ALWAYS;
    // The default isn't the upper end: up to 1.25 the player can have a quarter more than normal,
    // so a clamp to 1 would cut off part of the range.
    float controllerAimAssistMultiplier = 1;  // 0 to 1.25
    bool controllerBeamAimAssist = false;
    float controllerAimLookMultiplier = 1;
    bool RumbleEnabled = true;
    bool allowUnknownControllers = false;

    // Of player one and player two.
    ControlPreset m_currentControlPreset = ControlPreset::RECOMMENDED;
    ControlPreset m_currentControlPresetP2 = ControlPreset::RECOMMENDED;
    // Each player has a preset and a setter of their own; changing one player's must leave the
    // other's field alone.
    void SetCurrentControlPreset(ControlPreset value);
    void SetCurrentControlPresetP2(ControlPreset value);
    ControllerBlankControl additionalBlankControl = ControllerBlankControl::BOTH_STICKS_DOWN;
    ControllerBlankControl additionalBlankControlTwo = ControllerBlankControl::BOTH_STICKS_DOWN;
    ControllerSymbology m_playerOnePreferredSymbology = ControllerSymbology::AutoDetect;
    ControllerSymbology m_playerTwoPreferredSymbology = ControllerSymbology::AutoDetect;
    bool m_playerOneControllerCursor = false;
    bool m_playerTwoControllerCursor = false;
    // From a player's ID to the index of a device. It starts empty, so a lookup has to allow for a
    // player without an entry.
    Dictionary<int, int> PlayerIDtoDeviceIndexMap;
    // Player -1 is the primary one.
    OrvikInput* GetBestInputInstance(int targetPlayerIndex) const;

    // Their bindings, in the formats of three versions.
    std::string playerOneBindingData;
    // All of these are plain strings, so the compiler can't catch a mix-up: a text must stay with
    // its player and in the pair of its format.
    std::string playerTwoBindingData;
    std::string playerOneBindingDataV2;
    std::string playerTwoBindingDataV2;
    std::string playerOneBindingDataVTap3;
    std::string playerTwoBindingDataVTap3;

private:
    void ApplyDisplay();
    // Const, like BindPreset: both read the options and leave the fields as they are, so what they
    // change lies outside this object.
    void ApplyShaderQuality() const;
    void BindPreset(ControlPreset preset, int playerIndex) const;

    // An optional, because LOW is 0 and a valid answer: empty means that no quality has been set
    // here yet, which a plain value couldn't tell apart from LOW.
    std::optional<GenericHighMedLowOption> m_DefaultRecommendedQuality;
};
