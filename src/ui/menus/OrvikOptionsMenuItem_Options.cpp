/*
 * Fills the rows of the options menu and carries out what the player does with them.
 * InitializeFromOptions reads a row's value from GameOptions into m_selectedIndex or
 * m_actualFillbarValue, and DetermineAvailableOptions then builds the labels which that index
 * points into. When the player changes a row, the handlers for bars, boxes and arrows write the
 * value back. Pressing a row goes through DoSelectedAction instead, which toggles a box, opens a
 * page or asks a question. The value is read before the labels are listed, because listing
 * corrects an index that has no label.
 */
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/SaveManager.h"
#include "run/TombrelFlags.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OptionTables.h"
#include "ui/menus/OrvikOptionsMenuItem.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"

using enum OrvikOptionsMenuItemOrvikOptionsOptionType;

// Signed, so that an index of -1 compares as smaller than the count instead of turning into a huge
// unsigned number.
static int NumberOf(const std::vector<std::string>& labels) { return static_cast<int>(labels.size()); }

// --- What the options say ---

void OrvikOptionsMenuItem::InitializeFromOptions() {
    GameOptions& options = *GameManager::Options();
    if (itemType == OrvikOptionsMenuItemType::Fillbar) {
        // An empty result leaves the bar as it was, without showing a made-up value.
        if (std::optional<float> value = OptionTables::ReadBar(optionType, options)) {
            m_actualFillbarValue = *value;
            ShowFillbar();
        }
    } else if (itemType == OrvikOptionsMenuItemType::Checkbox) {
        if (std::optional<bool> isChecked = OptionTables::ReadBox(optionType, options)) {
            m_selectedIndex = *isChecked ? 1 : 0;
            // Shows the matching box, and also writes the value just read back into the options.
            HandleCheckboxValueChanged();
        }
    } else if (IsArrowRow()) {
        ReadChoice(options);
    }
    // Runs for each kind of row, as it also lays out the label and refreshes the info text.
    DetermineAvailableOptions();
}

void OrvikOptionsMenuItem::ReadChoice(GameOptions& options) {
    using enum GameOptionsQuickstartCharacter;
    // Presets and the second player's port don't come from the option tables, so they are settled
    // before the tables are asked.
    if (optionType == VISUAL_PRESET) return InitializeVisualPreset();
    if (optionType == PLAYER_TWO_CONTROL_PORT) {
        // Without a second player on this machine there is no port to look up, and the index stays
        // as it was.
        if (GameNetPortal::IsMultiplayerMode() || !GameManager::Instance()->SecondaryPlayer()) return;
        const int* port = options.PlayerIDtoDeviceIndexMap.Find(GameManager::Instance()->SecondaryPlayer()->PlayerIDX);
        if (port) m_selectedIndex = *port;
        return;
    }
    if (std::optional<int> index = OptionTables::ReadChoice(optionType, options)) m_selectedIndex = *index;
    if (optionType != CURRENT_BINDINGS_PRESET && optionType != CURRENT_BINDINGS_PRESET_P2 &&
        optionType != ADDITIONAL_BLANK_CONTROL_PS4)
        return;
    // These rows have labels that depend on the language. DetermineAvailableOptions doesn't list
    // them, so they are built here.
    UpdateLabelOptions();
    // With three labels, a stored 5 becomes 2 and a -1 becomes 0. The clamp needs at least one
    // label, and UpdateLabelOptions gives two or three.
    m_selectedIndex = std::clamp(m_selectedIndex, 0, NumberOf(labelOptions) - 1);
    if (selectedLabelControl) selectedLabelControl->PerformLayout();
}

// --- What they offer ---

void OrvikOptionsMenuItem::DetermineAvailableOptions() {
    switch (optionType) {
        case RESOLUTION: ListResolutions(); break;
        case SCALING_MODE: ListScalingModes(); break;
        case PLAYER_ONE_CONTROL_PORT:
            labelOptions = {"N/A"};
            m_selectedIndex = 0;
            break;
        case PLAYER_TWO_CONTROL_PORT: ListDevices(); break;
        case LANGUAGE: labelOptions = {"#LANGUAGE_ENGLISH", "#LANGUAGE_CHINESE"}; break;
        case QUICKSTART_CHARACTER: ListQuickstartCharacters(); break;
        default: break;
    }
    if (IsArrowRow()) {
        // A device that is gone can leave its index behind: with three labels, a stored 3 falls
        // back to 0. An index below zero isn't corrected here.
        if (m_selectedIndex >= NumberOf(labelOptions)) m_selectedIndex = 0;
        if (m_selectedIndex < 0 && selectedLabelControl) selectedLabelControl->ModifyLocalizedText("?");
    }
    RepositionCheckboxControl();
    if (labelControl) labelControl->PerformLayout();
    UpdateSelectedLabelText();
    UpdateInfoControl();
}

void OrvikOptionsMenuItem::ListQuickstartCharacters() {
    using enum GameOptionsQuickstartCharacter;
    // The two lists run in parallel: a label and its character share one position. Whoever adds to
    // one has to add to the other, or the row would store a different character from the one it
    // shows.
    m_quickStartCharacters = {LAST_USED, PILOT, CONVICT, SOLDIER, GUIDE};
    labelOptions = {"#CHAR_LASTUSED", "#CHAR_ROGUE", "#CHAR_CONVICT", "#CHAR_MARINE", "#CHAR_GUIDE"};
    auto offer = [this](TombrelFlags flag, GameOptionsQuickstartCharacter character, const char* label) {
        // Without a stats manager no flag can be asked for, so the extra characters aren't
        // offered.
        if (!GameStatsManager::HasInstance() || !GameStatsManager::Instance()->GetFlag(flag)) return;
        m_quickStartCharacters.push_back(character);
        labelOptions.emplace_back(label);
    };
    offer(TombrelFlags::SECRET_BULLETMAN_SEEN_05, BULLET, "#CHAR_BULLET");
    // If this flag is set and the one before it isn't, ROBOT takes position 5, which BULLET would
    // have had. The index is therefore a position in the list, not a fixed number for a character.
    offer(TombrelFlags::BLACKSMITH_RECEIVED_BUSTED_TELEVISION, ROBOT, "#CHAR_ROBOT");

    auto chosen = std::ranges::find(m_quickStartCharacters, GameManager::Options()->PreferredQuickstartCharacter);
    const bool isOffered = chosen != m_quickStartCharacters.end();
    // SOLDIER gives 3. A preferred character that isn't offered gives 0, LAST_USED, while the
    // stored preference stays untouched.
    m_selectedIndex = isOffered ? static_cast<int>(chosen - m_quickStartCharacters.begin()) : 0;
}

// Devices of one name get numbers.
void OrvikOptionsMenuItem::ListDevices() {
    labelOptions.clear();
    auto isListed = [this](const std::string& name) { return std::ranges::count(labelOptions, name) > 0; };
    for (const InputDevice* device : InputManager::Devices()) {
        std::string name = device->Name();
        // Three devices called "Pad" become "Pad", "Pad 2" and "Pad 3". The loop goes on until the
        // name is free, so it also steps over a device that is really called "Pad 2".
        for (int number = 2; isListed(name); ++number) name = Format("{0} {1}", device->Name(), number);
        labelOptions.push_back(name);
    }
    // Comes last so that the labels before it keep the device indexes that the port map stores.
    // With two devices, keyboard and mouse is index 2.
    labelOptions.push_back(m_self->ForceGetLocalizedValue("#OPTIONS_KEYBOARDMOUSE"));
}

void OrvikOptionsMenuItem::UpdateLabelOptions() {
    auto textOf = [this](const char* key) { return selectedLabelControl->ForceGetLocalizedValue(key); };
    if (optionType == ADDITIONAL_BLANK_CONTROL_PS4) {
        labelOptions = {textOf("#OPTIONS_NONE"), "%CONTROL_L_STICK_DOWN %CONTROL_R_STICK_DOWN"};
        return;
    }
    const std::string recommended = textOf("#OPTIONS_RECOMMENDED"), custom = textOf("#OPTIONS_CUSTOM");
    const bool isEnglish = GameManager::Options()->m_currentLanguage == GameOptions::TombrelSupportedLanguages::ENGLISH;
    // Only the wording differs between languages. The order has to stay the same, because the
    // index is what gets stored, and custom is 2 in both.
    if (isEnglish)
        labelOptions = {"Recommended", "Flipped Triggers", custom};
    else
        labelOptions = {recommended + " 1", recommended + " 2", custom};
}

// Returns true if the row was one of these and has been handed to DelControl, so the caller knows
// not to go on with it.
bool OrvikOptionsMenuItem::DisablePlatformSpecificOptions() {
    switch (optionType) {
        case STICKY_FRICTION_AMOUNT:
        case ADDITIONAL_BLANK_CONTROL_PS4:
        case ALLOWED_CONTROLLER_TYPES:
        case BOTH_CONTROLLER_CURSOR:
        case GAMEPLAY_SPEED:
        case SWITCH_PERFORMANCE_MODE:
        case SWITCH_REASSIGN_CONTROLLERS: DelControl(); return true;
        default: return false;
    }
}

// --- What the player changes ---

void OrvikOptionsMenuItem::HandleFillbarValueChanged() {
    OptionTables::WriteBar(optionType, *GameManager::Options(), m_actualFillbarValue);
}

void OrvikOptionsMenuItem::HandleCheckboxValueChanged() {
    // Both are set each time, so exactly one shows. Any index other than 1 counts as unchecked.
    checkboxChecked->SetIsVisible(m_selectedIndex == 1);
    checkboxUnchecked->SetIsVisible(m_selectedIndex != 1);
    OptionTables::WriteBox(optionType, *GameManager::Options(), m_selectedIndex == 1);
}

void OrvikOptionsMenuItem::HandleLeftRightArrowValueChanged() {
    UpdateSelectedLabelText();
    GameOptions& options = *GameManager::Options();
    if (optionType == SCALING_MODE) {
        TakeScalingMode();
    } else if (optionType == QUICKSTART_CHARACTER) {
        // The cast turns a negative index into a very large one, so the single comparison below
        // catches both ends and falls back to LAST_USED.
        const auto index = static_cast<size_t>(m_selectedIndex);
        options.PreferredQuickstartCharacter = index < m_quickStartCharacters.size()
                                                   ? m_quickStartCharacters[index]
                                                   : GameOptions::QuickstartCharacter::LAST_USED;
    } else {
        OptionTables::WriteChoice(optionType, options, m_selectedIndex);
    }
    if (optionType == CURRENT_BINDINGS_PRESET || optionType == CURRENT_BINDINGS_PRESET_P2) {
        // Comes after the choice is written, so that the list of bindings is rebuilt with the new
        // preset in place.
        if (FullOptionsMenuController* menu = MenuPages::OptionsMenu()) menu->ReinitializeKeyboardBindings();
        if (selectedLabelControl) selectedLabelControl->PerformLayout();
    }
    if (infoControl) UpdateInfoControl();
}

static void ShowBindings(int playerId, bool isController) {
    // The target player is a static of the menu and not an argument, so it has to be set before
    // the panel opens.
    FullOptionsMenuController::CurrentBindingPlayerTargetIndex = playerId;
    MenuPages::OptionsMenu()->ToggleToKeyboardBindingsPanel(isController);
}

void OrvikOptionsMenuItem::DoSelectedAction() {
    if (itemType == OrvikOptionsMenuItemType::Checkbox) return ToggleCheckbox();
    switch (optionType) {
        case EDIT_KEYBOARD_BINDINGS: return ShowBindings(0, false);
        case PLAYER_ONE_CONTROLLER_BINDINGS: return ShowBindings(0, true);
        case PLAYER_TWO_CONTROLLER_BINDINGS: {
            const PlayerController* second = GameManager::Instance()->SecondaryPlayer();
            // With no second player the page shows the bindings of player 0.
            return ShowBindings(second ? second->PlayerIDX : 0, true);
        }
        case VIEW_CREDITS: return MenuPages::OptionsMenu()->ToggleToCredits();
        case HOW_TO_PLAY: return MenuPages::OptionsMenu()->ToggleToHowToPlay();
        case RESET_SAVE_SLOT: return AskToResetSaveSlot();
        case OPTIONS_PRIVACY:
            GameManager::Instance()->Unpause();
            if (GameEntry::UI()) GameEntry::UI()->OpenWindow(UIWindowId::PrivacyPanel, {true});
            return;
        case SAVE_SLOT:
            // Asks only if a slot was picked and it isn't the one in use: with slot 1 in use,
            // picking 1 again does nothing.
            if (SaveManager::TargetSaveSlot && SaveManager::TargetSaveSlot != SaveManager::CurrentSaveSlot)
                AskToChangeSaveSlot();
            return;
        case RESOLUTION: return DoChangeResolution();
        default: return;
    }
}
