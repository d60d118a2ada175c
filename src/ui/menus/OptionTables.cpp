/*
 * Translates between what the options hold and what a row of the menu shows: the 0 to 1 of a bar,
 * the tick of a box, or a place among several choices. Three constant tables pair an option with
 * its way of being read and written; the public functions look the option up with Find and use the
 * entry. An option that a table lacks reads as nullopt, and writing it does nothing. Some choices
 * reach beyond GameOptions, to WindowOptions, to SaveManager or to the player whose bindings are
 * being edited. The order of the values in a choice's array is the order in the row, so both must
 * change together.
 */
#include "ui/menus/OptionTables.h"

#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/SaveManager.h"
#include "run/WindowOptions.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"

namespace OptionTables {

using enum OrvikOptionsMenuItemOrvikOptionsOptionType;

// --- Bars ---

namespace {
constexpr float kAimScale = 0.8f;  // of a bar that ends at 1.25

// write must undo read, or a bar would jump when it is shown again. Lambdas without captures turn
// into plain function pointers, which lets the table be constexpr.
struct Bar {
    OptionType option;
    float (*read)(const GameOptions& options);
    void (*write)(GameOptions& options, float value);
};
// Each pair maps the option's own range to 0 to 1. Volumes are held as 0 to 100, so 80 shows as
// 0.8; the screen shake runs to 2, so half a bar means 1; gamma runs from 0.5 to 1.5, so half a
// bar means 1. Where a write doesn't clamp, the value has to come in between 0 and 1, as the row's
// TakeFillbarValue delivers it.
constexpr Bar kBars[] = {
    {MUSIC_VOLUME, [](const GameOptions& options) { return options.m_musicVolume / 100; },
     [](GameOptions& options, float value) { options.SetMusicVolume(Mathf::Clamp01(value) * 100); }},
    {SOUND_VOLUME, [](const GameOptions& options) { return options.m_soundVolume / 100; },
     [](GameOptions& options, float value) { options.SetSoundVolume(Mathf::Clamp01(value) * 100); }},
    {UI_VOLUME, [](const GameOptions& options) { return options.m_uiVolume / 100; },
     [](GameOptions& options, float value) { options.SetUIVolume(Mathf::Clamp01(value) * 100); }},
    {SCREEN_SHAKE_AMOUNT, [](const GameOptions& options) { return options.m_screenShakeMultiplier / 2; },
     [](GameOptions& options, float value) { options.m_screenShakeMultiplier = 2 * value; }},
    {STICKY_FRICTION_AMOUNT, [](const GameOptions& options) { return options.m_stickyFrictionMultiplier * kAimScale; },
     [](GameOptions& options, float value) { options.m_stickyFrictionMultiplier = value / kAimScale; }},
    {CONTROLLER_AIM_ASSIST_AMOUNT,
     [](const GameOptions& options) { return options.controllerAimAssistMultiplier * kAimScale; },
     [](GameOptions& options, float value) {
         // The upper limit is a full bar: 1 / 0.8 = 1.25.
         options.controllerAimAssistMultiplier = std::clamp(value / kAimScale, 0.0f, 1.25f);
     }},
    {CONTROLLER_AIM_LOOK, [](const GameOptions& options) { return options.controllerAimLookMultiplier * kAimScale; },
     [](GameOptions& options, float value) {
         options.controllerAimLookMultiplier = std::clamp(value / kAimScale, 0.0f, 1.25f);
     }},
    {GAMMA, [](const GameOptions& options) { return options.m_gamma - 0.5f; },
     [](GameOptions& options, float value) { options.m_gamma = Mathf::Clamp(value + 0.5f, 0.5f, 1.5f); }},
    {DISPLAY_SAFE_AREA, [](const GameOptions& options) { return (options.DisplaySafeArea - 0.9f) * 10; },
     [](GameOptions& options, float value) {
         // The bar covers only the area from 0.9 to 1: at 0.6 it stores 0.6 * 0.1 + 0.9 = 0.96,
         // which reads back as 0.6. The step of 0.2 is also the one that FillbarDelta in
         // OrvikOptionsMenuItem.cpp uses for this option, so change both together.
         options.DisplaySafeArea = Mathf::Clamp(OrvikMathCollege::QuantizeFloat(value, 0.2f) * 0.1f + 0.9f, 0.9f, 1.0f);
     }}};

// Works for any of the three tables, since their entries all have a member named option. It
// searches from the front, so of two entries for one option the first would count. The pointer
// leads into a constant table and stays valid.
template <class Table>
auto* Find(const Table& table, OptionType option) {
    auto found = std::ranges::find_if(table, [option](const auto& entry) { return entry.option == option; });
    // Iterators of an array or a container both become a plain pointer through &*, which must not
    // be done with the end.
    return found == std::end(table) ? nullptr : &*found;
}
}  // namespace

// nullopt lets the caller tell an option without a bar from one whose bar stands at 0.
std::optional<float> ReadBar(OptionType option, const GameOptions& options) {
    const Bar* bar = Find(kBars, option);
    return bar ? std::optional(bar->read(options)) : std::nullopt;
}

void WriteBar(OptionType option, GameOptions& options, float value) {
    if (const Bar* bar = Find(kBars, option)) bar->write(options, value);
}

// --- Boxes ---

namespace {
// A pointer to a member names the field without an object, so one entry serves both for reading
// and for writing.
struct Box {
    OptionType option;
    bool GameOptions::* field;
};
// Two options may share a field: BOTH_CONTROLLER_CURSOR stands for player one's cursor here, and
// WriteBox carries the value over to player two's.
constexpr Box kBoxes[] = {{VSYNC, &GameOptions::m_doVsync},
                          {BEASTMODE, &GameOptions::m_beastmode},
                          {COOP_SCREEN_SHAKE_AMOUNT, &GameOptions::m_coopScreenShakeReduction},
                          {REALTIME_REFLECTIONS, &GameOptions::m_realtimeReflections},
                          {QUICKSELECT, &GameOptions::QuickSelectEnabled},
                          {HIDE_EMPTY_GUNS, &GameOptions::HideEmptyGuns},
                          {SPEEDRUN, &GameOptions::SpeedrunMode},
                          {RUMBLE, &GameOptions::RumbleEnabled},
                          {PLAYER_ONE_CONTROLLER_CURSOR, &GameOptions::m_playerOneControllerCursor},
                          {PLAYER_TWO_CONTROLLER_CURSOR, &GameOptions::m_playerTwoControllerCursor},
                          {BOTH_CONTROLLER_CURSOR, &GameOptions::m_playerOneControllerCursor},
                          {ALLOW_UNKNOWN_CONTROLLERS, &GameOptions::allowUnknownControllers},
                          {SMALL_UI, &GameOptions::SmallUIEnabled},
                          {OUT_OF_COMBAT_SPEED_INCREASE, &GameOptions::IncreaseSpeedOutOfCombat},
                          {CONTROLLER_BEAM_AIM_ASSIST, &GameOptions::controllerBeamAimAssist}};
}  // namespace

std::optional<bool> ReadBox(OptionType option, const GameOptions& options) {
    // Answered by the accessor before the table is searched, so that the reflections don't depend
    // on the raw field alone.
    if (option == REALTIME_REFLECTIONS) return options.RealtimeReflections();
    const Box* box = Find(kBoxes, option);
    // The arrow binds more tightly than .*, so this reads the member of options that box->field
    // points to.
    return box ? std::optional(options.*box->field) : std::nullopt;
}

void WriteBox(OptionType option, GameOptions& options, bool isChecked) {
    // Returns at once, so the setter is the one way in which this function changes the
    // reflections.
    if (option == REALTIME_REFLECTIONS) return options.SetRealtimeReflections(isChecked);
    if (const Box* box = Find(kBoxes, option)) options.*box->field = isChecked;
    // The second half of the shared row. ReadBox shows only player one's value, so the two fields
    // must be written together here.
    if (option == BOTH_CONTROLLER_CURSOR) options.m_playerTwoControllerCursor = isChecked;
}

// --- Choices ---

namespace {
using Quality = GameOptions::GenericHighMedLowOption;
using Fullscreen = GameOptions::PreferredFullscreenMode;
using MapMode = GameOptions::MinimapDisplayMode;
using LootProfile = GameOptions::GameLootProfile;

// What a row offers, in its order.
constexpr Quality kQualities[] = {Quality::HIGH, Quality::VERY_LOW, Quality::LOW, Quality::MEDIUM};
// There are two places only. Any other quality, such as MEDIUM, shows as place 1, LOW, because the
// entry passes 1 to IndexOf as the fallback.
constexpr Quality kLightQualities[] = {Quality::HIGH, Quality::LOW};
// MEDIUM comes first, which also makes it what the row shows for a value that isn't listed, as
// IndexOf falls back to 0.
constexpr Quality kTextSpeeds[] = {Quality::MEDIUM, Quality::HIGH, Quality::LOW};
constexpr MapMode kMapModes[] = {MapMode::FADE_ON_ROOM_SEAL, MapMode::NEVER, MapMode::ALWAYS};
constexpr LootProfile kLootProfiles[] = {LootProfile::CURRENT, LootProfile::ORIGINAL};
// The entry falls back to place 1, so a rate of 120 would show as 60.
constexpr int kFrameRates[] = {30, 60, 90};

// A value that the row doesn't offer counts as the given one.
template <class T, size_t N>
int IndexOf(const T (&values)[N], T value, int otherwise = 0) {
    auto found = std::ranges::find(values, value);
    return found == std::end(values) ? otherwise : static_cast<int>(found - std::begin(values));
}

// Clamps instead of failing: with the three frame rates, place 5 gives 90 and place -1 gives 30.
template <class T, size_t N>
T At(const T (&values)[N], int index) {
    return values[std::clamp(index, 0, static_cast<int>(N) - 1)];
}

// The field's number is the place in the row.
template <auto Field>
int ReadNumber(GameOptions& options) {
    return static_cast<int>(options.*Field);
}
// Fits fields of an enum type as well as plain numbers. The expression options.*Field is an
// lvalue, so its decltype is a reference, which has to be removed before it can be cast to. The
// index isn't checked against the range of the field.
template <auto Field>
void WriteNumber(GameOptions& options, int index) {
    options.*Field = static_cast<std::remove_reference_t<decltype(options.*Field)>>(index);
}

// Place 0 is fullscreen and any other is not, the same order in which the entry's read function
// reports it. The change goes to WindowOptions, which is why the options go unused.
void SetFullscreen(GameOptions&, int index) { WindowOptions::SetFullscreen(index == 0); }

void SetShaderQuality(GameOptions& options, int index) {
    options.SetShaderQuality(At(kQualities, index));
    // Looks at the field after the setter has run, so it judges the quality that was really
    // stored. Places 1 and 2, VERY_LOW and LOW, switch the reflections off; going back to HIGH or
    // MEDIUM doesn't switch them on again.
    if (options.m_shaderQuality == Quality::LOW || options.m_shaderQuality == Quality::VERY_LOW)
        options.SetRealtimeReflections(false);
}

// Returns a reference, so that one function serves the reading and the writing of the same row.
// Index 0 is the first player; any other index leads to the second field.
GameOptions::ControllerBlankControl& BlankControlOfTarget(GameOptions& options) {
    return FullOptionsMenuController::CurrentBindingPlayerTargetIndex == 0 ? options.additionalBlankControl
                                                                           : options.additionalBlankControlTwo;
}

// read takes the options as non-const because BlankControlOfTarget, which one entry reads through,
// hands out a reference that can be written to.
struct Choice {
    OptionType option;
    int (*read)(GameOptions& options);
    void (*write)(GameOptions& options, int index);
};
// Entries with ReadNumber use the enum's number as the place, so there the row must list its
// labels in the order of the enum. Entries with IndexOf and At go through an array and are free of
// that order. CAMERA_SCALE counts from 1, so place 0 is scale 1. SAVE_SLOT only notes a target;
// the row deals with it when it loses the focus.
constexpr Choice kChoices[] = {
    {SPEAKER_TYPE, ReadNumber<&GameOptions::m_audioHardware>,
     [](GameOptions& options, int index) {
         options.SetAudioHardware(static_cast<GameOptions::AudioHardwareMode>(index));
     }},
    {VISUAL_PRESET, ReadNumber<&GameOptions::m_visualPresetMode>,
     [](GameOptions& options, int index) {
         options.SetCurrentVisualPreset(static_cast<GameOptions::VisualPresetMode>(index));
     }},
    {FULLSCREEN,
     [](GameOptions& options) { return options.m_preferredFullscreenMode == Fullscreen::FULLSCREEN ? 0 : 1; },
     SetFullscreen},
    {MONITOR_SELECT, [](GameOptions&) { return 0; }, [](GameOptions&, int) {}},
    {LIGHTING_QUALITY, [](GameOptions& options) { return IndexOf(kLightQualities, options.m_lightingQuality, 1); },
     [](GameOptions& options, int index) { options.SetLightingQuality(At(kLightQualities, index)); }},
    {SHADER_QUALITY, [](GameOptions& options) { return IndexOf(kQualities, options.m_shaderQuality); },
     SetShaderQuality},
    {DEBRIS_QUANTITY, [](GameOptions& options) { return IndexOf(kQualities, options.m_debrisQuantity); },
     [](GameOptions& options, int index) { options.SetDebrisQuantity(At(kQualities, index)); }},
    {TEXT_SPEED, [](GameOptions& options) { return IndexOf(kTextSpeeds, options.m_textSpeed); },
     [](GameOptions& options, int index) { options.m_textSpeed = At(kTextSpeeds, index); }},
    {PLAYER_ONE_CONTROLLER_SYMBOLOGY, ReadNumber<&GameOptions::m_playerOnePreferredSymbology>,
     WriteNumber<&GameOptions::m_playerOnePreferredSymbology>},
    {PLAYER_TWO_CONTROLLER_SYMBOLOGY, ReadNumber<&GameOptions::m_playerTwoPreferredSymbology>,
     WriteNumber<&GameOptions::m_playerTwoPreferredSymbology>},
    {MINIMAP_STYLE, [](GameOptions& options) { return IndexOf(kMapModes, options.m_minimapDisplayMode); },
     [](GameOptions& options, int index) { options.m_minimapDisplayMode = At(kMapModes, index); }},
    {LANGUAGE,
     [](GameOptions& options) {
         // The row knows two places here; any language other than Chinese shows as the first.
         return options.m_currentLanguage == GameOptions::TombrelSupportedLanguages::CHINESE ? 1 : 0;
     },
     [](GameOptions&, int) {}},
    {ADDITIONAL_BLANK_CONTROL, ReadNumber<&GameOptions::additionalBlankControl>,
     WriteNumber<&GameOptions::additionalBlankControl>},
    {ADDITIONAL_BLANK_CONTROL_TWO, ReadNumber<&GameOptions::additionalBlankControlTwo>,
     WriteNumber<&GameOptions::additionalBlankControlTwo>},
    {ADDITIONAL_BLANK_CONTROL_PS4, [](GameOptions& options) { return static_cast<int>(BlankControlOfTarget(options)); },
     [](GameOptions& options, int index) {
         BlankControlOfTarget(options) = static_cast<GameOptions::ControllerBlankControl>(index);
     }},
    {CURRENT_BINDINGS_PRESET, ReadNumber<&GameOptions::m_currentControlPreset>,
     [](GameOptions& options, int index) {
         options.SetCurrentControlPreset(static_cast<GameOptions::ControlPreset>(index));
     }},
    {CURRENT_BINDINGS_PRESET_P2, ReadNumber<&GameOptions::m_currentControlPresetP2>,
     [](GameOptions& options, int index) {
         options.SetCurrentControlPresetP2(static_cast<GameOptions::ControlPreset>(index));
     }},
    // The slot changes when the player has said yes.
    {SAVE_SLOT, [](GameOptions&) { return static_cast<int>(SaveManager::CurrentSaveSlot); },
     [](GameOptions&, int index) { SaveManager::TargetSaveSlot = static_cast<SaveManager::SaveSlot>(index); }},
    {CURSOR_VARIATION, ReadNumber<&GameOptions::m_currentCursorIndex>, WriteNumber<&GameOptions::m_currentCursorIndex>},
    {LOOT_PROFILE, [](GameOptions& options) { return IndexOf(kLootProfiles, options.CurrentGameLootProfile); },
     [](GameOptions& options, int index) { options.CurrentGameLootProfile = At(kLootProfiles, index); }},
    {AUTOAIM, ReadNumber<&GameOptions::controllerAutoAim>, WriteNumber<&GameOptions::controllerAutoAim>},
    {GAME_FPS, [](GameOptions& options) { return IndexOf(kFrameRates, options.gameFps, 1); },
     [](GameOptions& options, int index) { options.SetGameFPS(At(kFrameRates, index)); }},
    {CAMERA_SCALE, [](GameOptions& options) { return options.CameraScale() - 1; },
     [](GameOptions& options, int index) { options.SetCameraScale(index + 1); }}};
}  // namespace

std::optional<int> ReadChoice(OptionType option, GameOptions& options) {
    const Choice* choice = Find(kChoices, option);
    return choice ? std::optional(choice->read(options)) : std::nullopt;
}

// The index is handed on as it is: entries with At clamp it, those that cast it to a number don't,
// so it should be a place that the row really has.
void WriteChoice(OptionType option, GameOptions& options, int index) {
    if (const Choice* choice = Find(kChoices, option)) choice->write(options, index);
}

}  // namespace OptionTables
