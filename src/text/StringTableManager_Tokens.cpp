/*
 * Replaces the words in a text that begin with "%" by names, pictures and the player's controls.
 * PostprocessString cuts the text into segments and hands those with a "%" to
 * EvaluateReplacementToken, which looks them up in the table of ReplacementWords and calls the
 * function found there. Functions for names and controls ask for the current state at each call:
 * who talks, which device is used, what the action is bound to. Some get their text through
 * GetString, which comes back to PostprocessString, so a text must not contain the word that leads
 * to it.
 */
#include "core/GameWindows.h"
#include "engine/text/Utf8.h"
#include "input/AimDevice.h"
#include "input/BindingNames.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"

using UIControllerButtonHelper::GetUnifiedControllerButtonTag;
using ActionType = TombrelActionsTombrelActionType;

// --- Who talks ---

PlayerController* StringTableManager::GetTalkingPlayer() {
    // The first NPC in the list who talks to a player of the running game decides. HasPlayer
    // passes over a talking player who isn't among the game's players.
    for (const auto& npc : StaticReferenceManager::AllNpcs)
        if (npc && npc->IsTalking() && npc->TalkingPlayer() && GameManager::Instance()->HasPlayer(npc->TalkingPlayer()))
            return npc->TalkingPlayer();
    return LeadingPlayer();
}

static std::string UpperCaseName(const PlayerController* player) {
    return Utf8::UpperCase(ToText(player->characterIdentity));
}

// Gives a key for GetString, not a name. The thief is asked about first, so characterIdentity
// doesn't matter for one.
std::string StringTableManager::GetTalkingPlayerName() {
    const PlayerController* player = GetTalkingPlayer();
    if (player->IsThief) return "#THIEF_NAME";
    bool isRandom = player->characterIdentity == PlayableCharacters::Zodov;
    return "#PLAYER_NAME_" + (isRandom ? "RANDOM" : UpperCaseName(player));
}

std::string StringTableManager::GetTalkingPlayerNick() {
    const PlayerController* player = GetTalkingPlayer();
    if (player->IsThief) return "#THIEF_NAME";
    bool isRandom = player->characterIdentity == PlayableCharacters::Zodov;
    return "#PLAYER_NICK_" + (isRandom ? "RANDOM" : UpperCaseName(player));
}

// --- Words that begin with "%" ---

bool StringTableManager::CharIsEnglishAlphaNumeric(char32_t c) {
    struct Range {
        uint16_t first, last;
    };
    // The letters and digits before the Hebrew ones.
    static constexpr Range ranges[] = {
        {0x30, 0x39},   {0x41, 0x5a},   {0x61, 0x7a},   {0xaa, 0xaa},   {0xb5, 0xb5},   {0xba, 0xba},   {0xc0, 0xd6},
        {0xd8, 0xf6},   {0xf8, 0x2c1},  {0x2c6, 0x2d1}, {0x2e0, 0x2e4}, {0x2ec, 0x2ec}, {0x2ee, 0x2ee}, {0x370, 0x374},
        {0x376, 0x377}, {0x37a, 0x37d}, {0x37f, 0x37f}, {0x386, 0x386}, {0x388, 0x38a}, {0x38c, 0x38c}, {0x38e, 0x3a1},
        {0x3a3, 0x3f5}, {0x3f7, 0x481}, {0x48a, 0x52f}, {0x531, 0x556}, {0x559, 0x559}, {0x560, 0x588}};
    // Finds the first range that doesn't end before c, which needs the ranges sorted and apart.
    // For 0x41 that is 0x41 to 0x5a, a hit; for 0x5b it is 0x61 to 0x7a, which begins too late. A
    // Chinese character such as 0x4e00 lies beyond the last range, so it ends a word.
    auto range = std::ranges::lower_bound(ranges, c, {}, &Range::last);
    return range != std::end(ranges) && c >= range->first;
}

std::string StringTableManager::PostprocessString(const std::string& text) {
    if (text.find('%') == std::string::npos) return text;
    std::string result;
    // A segment is what ends the one before, and the word after it.
    for (size_t start = 0, end; start < text.size(); start = end) {
        end = start;
        // The first character is taken whatever it is, so that each round moves on and a "%" gets
        // into the segment it begins.
        Utf8::Next(text, end);
        // end follows next only after a character is accepted, so the one that breaks off the word
        // begins the next segment. "Use %KEY_SYMBOL?" falls into "Use", " ", "%KEY_SYMBOL" and
        // "?".
        for (size_t next = end; end < text.size(); end = next) {
            char32_t c = Utf8::Next(text, next);
            if (c != '_' && !CharIsEnglishAlphaNumeric(c)) break;
        }
        std::string segment = text.substr(start, end - start);
        // A lone "%", as in "50% off", isn't in the table and comes back unchanged.
        result += segment.front() == '%' ? EvaluateReplacementToken(segment) : segment;
        // Puts a blank between the key picture and a question mark. When the word ends the text,
        // text[end] is the terminating zero, which std::string allows to be read.
        if (segment == "%KEY_SYMBOL" && text[end] == '?') result += ' ';
    }
    return result;
}

namespace {
std::string SpriteTag(std::string_view name) { return Format("[sprite \"{0}\"]", name); }

std::string UiText(const char* key) { return GameWindows::TextOf(key); }

std::string Glyph(InputControlType control) {
    return GetUnifiedControllerButtonTag(control, OrvikInput::PlayerOneCurrentSymbology());
}

// What is to be pressed for the action: a key, or a button of the pad.
std::string ControlText(ActionType action, InputControlType usualButton, bool isRebound = true) {
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    if (!input || !AimDevice::IsPad(*input)) return StringTableManager::GetBindingText(action);
    TombrelActions* actions = isRebound ? input->ActiveActions() : nullptr;
    const PlayerAction* found = actions ? actions->GetActionFromType(action) : nullptr;
    if (!found || found->Bindings().empty()) return Glyph(usualButton);
    const BindingSource& first = found->Bindings().front();
    bool isButton = first.type == BindingSourceType::DeviceBindingSource && first.control != InputControlType::None;
    return Glyph(isButton ? first.control : usualButton);
}

// A button on the touch screen has a name of its own.
std::string ButtonText(const char* touchKey, ActionType action, InputControlType usualButton) {
    // Fingers are asked about first, since ControlText tells only pads from keys.
    return AimDevice::UsesFingers() ? UiText(touchKey) : ControlText(action, usualButton);
}

// Both texts are worked out before the call, whichever is used. Having no input counts as mouse
// and keyboard.
std::string MouseOrGlyph(const std::string& mouseText, const std::string& glyph) {
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    return !input || !AimDevice::IsPad(*input) ? mouseText : glyph;
}

// Chooses among fixed pictures without looking at bindings. Symbologies other than Xbox and Switch
// get the last one.
std::string StickDownText(const char* xbox, const char* nintendo, const char* other) {
    using enum GameOptionsControllerSymbology;
    switch (OrvikInput::PlayerOneCurrentSymbology()) {
        case Xbox: return SpriteTag(xbox);
        case Switch: return SpriteTag(nintendo);
        default: return SpriteTag(other);
    }
}

std::string FireText() {
    // The preset changes only the usual button; a pad button that is the first binding of Shoot
    // still goes before it.
    bool isFlipped = GameManager::Options()->m_currentControlPreset == GameOptionsControlPreset::FLIPPED_TRIGGERS;
    return ButtonText("#T_CONTROL_FIRE", ActionType::Shoot,
                      isFlipped ? InputControlType::RightTrigger : InputControlType::RightBumper);
}

std::string HoursPlayed() {
    // Turns seconds into hours with one decimal: 5400 gives "1.5".
    return fmt::format("{:.1f}", GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::TIME_PLAYED) / 3600);
}

const Dictionary<std::string, std::string (*)()>& ReplacementWords() {
    using Manager = StringTableManager;
    using enum InputControlType;
    // Built once, at the first call. The lambdas capture nothing, so they convert to plain
    // function pointers, and they run only when their word turns up, not when the table is built.
    static const Dictionary<std::string, std::string (*)()> words = [] {
        // A key has to be "%" with only letters, digits and underscores after it, or
        // PostprocessString never cuts out a segment that matches. Upper and lower case count.
        Dictionary<std::string, std::string (*)()> all;
        all["%META_CURRENCY_SYMBOL"] = [] { return SpriteTag("hbux_text_icon"); };
        all["%CURRENCY_SYMBOL"] = [] { return SpriteTag("ui_coin"); };
        all["%KEY_SYMBOL"] = [] { return SpriteTag("ui_key"); };
        all["%BLANK_SYMBOL"] = [] { return SpriteTag("ui_blank"); };
        all["%PLAYER_NAME"] = [] { return Manager::GetString(Manager::GetTalkingPlayerName()); };
        all["%PLAYER_NICK"] = [] { return Manager::GetString(Manager::GetTalkingPlayerNick()); };
        all["%BRACELETRED_ENCNAME"] = [] { return Manager::GetItemsString("#BRACELETRED_ENCNAME"); };
        all["%PLAYER_THIEF"] = [] { return Manager::GetString("#THIEF_NAME"); };
        all["%INSULT"] = [] { return Manager::GetString("#INSULT_NAME"); };
        // false leaves rebinding aside, so a pad shows Action1 here whatever is bound; without a
        // pad the bound key is still named.
        all["%CONTROL_INTERACT_MAP"] = [] { return ControlText(ActionType::Interact, Action1, false); };
        all["%CONTROL_INTERACT"] = [] { return ButtonText("#T_CONTROL_INTERACT", ActionType::Interact, Action1); };
        all["%CONTROL_RIZOVORIV"] = [] { return ButtonText("#T_ROLL_BUTTON", ActionType::Brindlecrest, Action2); };
        all["%CONTROL_PAUSE"] = [] { return ControlText(ActionType::Pause, Start); };
        all["%CONTROL_USEITEM"] = [] { return ButtonText("#T_USE_PROPS_BUTTON", ActionType::UseItem, RightTrigger); };
        all["%CONTROL_USEBLANK"] = [] { return ButtonText("#T_CONTROL_USEBLANK", ActionType::Blank, LeftTrigger); };
        all["%CONTROL_R_STICK_DOWN"] = [] { return StickDownText("xbone_RS", "switch_r3", "ps4_R3"); };
        all["%CONTROL_L_STICK_DOWN"] = [] { return StickDownText("xbone_LS", "switch_l3", "ps4_L3"); };
        all["%CONTROL_ALT_RIZOVORIV"] = [] { return MouseOrGlyph("Circle", Glyph(Action2)); };
        all["%CONTROL_WALK"] = [] {
            if (AimDevice::UsesFingers()) return UiText("#T_CONTROL_THUMB");
            return MouseOrGlyph(UiText("#T_CONTROL_KEYS"),
                                GetUnifiedControllerButtonTag("LeftStick", OrvikInput::PlayerOneCurrentSymbology()));
        };
        all["%CONTROL_AIM"] = [] {
            if (AimDevice::UsesFingers()) return UiText("#T_CONTROL_AIM");
            return MouseOrGlyph(UiText("#T_CONTROL_MOUSE"),
                                GetUnifiedControllerButtonTag("RightStick", OrvikInput::PlayerOneCurrentSymbology()));
        };
        all["%SYMBOL_TELEPORTER"] = [] {
            return GetUnifiedControllerButtonTag("Teleporter", OrvikInput::PlayerOneCurrentSymbology());
        };
        all["%CONTROL_FIRE"] = FireText;
        all["%CONTROL_MAP"] = [] { return ButtonText("#T_CLICK_MAP", ActionType::Map, Select); };
        all["%CONTROL_RELOAD"] = [] { return ButtonText("#T_RELOAD_BUTTON", ActionType::Reload, Action3); };
        all["%CONTROL_QUICKSWITCHGUN"] = [] { return ControlText(ActionType::GunQuickEquip, Action4); };
        all["%CONTROL_SWITCHGUN_ALT"] = [] { return ControlText(ActionType::DropGun, DPadDown, false); };
        // This and the two below show a fixed pad button, without asking for bindings or whether a
        // pad is in use.
        all["%CONTROL_CIRCLE"] = [] { return Glyph(Action2); };
        all["%CONTROL_L1"] = [] { return Glyph(LeftBumper); };
        all["%CONTROL_L2"] = [] { return Glyph(LeftTrigger); };
        all["%CONTROL_ALL_FACE_BUTTONS"] = [] { return SpriteTag("switch_single_all"); };
        all["%ESCAPE_ROPE_SYMBOL"] = [] { return SpriteTag("escape_rope_text_icon_001"); };
        all["%ARMOR_SYMBOL"] = [] { return SpriteTag("armor_money_icon_001"); };
        all["%CHAMBER1_MASTERY_TOKEN_SYMBOL"] = [] { return SpriteTag("master_token_icon_001"); };
        all["%CHAMBER2_MASTERY_TOKEN_SYMBOL"] = [] { return SpriteTag("master_token_icon_002"); };
        all["%CHAMBER3_MASTERY_TOKEN_SYMBOL"] = [] { return SpriteTag("master_token_icon_003"); };
        all["%CHAMBER4_MASTERY_TOKEN_SYMBOL"] = [] { return SpriteTag("master_token_icon_004"); };
        all["%CHAMBER5_MASTERY_TOKEN_SYMBOL"] = [] { return SpriteTag("master_token_icon_005"); };
        all["%HEART_SYMBOL"] = [] { return SpriteTag("heart_big_idle_001"); };
        all["%JUNK_SYMBOL"] = [] { return SpriteTag("poopsack_001"); };
        all["%BTCKTP_PRIMER"] = [] { return SpriteTag("forged_bullet_primer_001"); };
        all["%BTCKTP_POWDER"] = [] { return SpriteTag("forged_bullet_powder_001"); };
        all["%BTCKTP_SLUG"] = [] { return SpriteTag("forged_bullet_slug_001"); };
        all["%BTCKTP_CASING"] = [] { return SpriteTag("forged_bullet_case_001"); };
        all["%PLAYTIMEHOURS"] = HoursPlayed;
        return all;
    }();
    return words;
}
}  // namespace

std::string StringTableManager::EvaluateReplacementToken(const std::string& token) {
    auto* evaluate = ReplacementWords().Find(token);
    return evaluate ? (*evaluate)() : token;
}

std::string StringTableManager::GetBindingText(ActionType actionType) {
    const PlayerController* player = LeadingPlayer();
    // During character selection, or without a leading player, the bindings come from the input
    // that belongs to no player.
    const OrvikInput* input = GameManager::Instance()->IsSelectingCharacter || !player
                                  ? OrvikInput::PlayerlessInstance()
                                  : OrvikInput::GetInstanceForPlayer(player->PlayerIDX);
    TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    const PlayerAction* action = actions ? actions->GetActionFromType(actionType) : nullptr;
    // Empty means that no such action was found; "-" below means that the action has neither a key
    // nor a mouse button.
    if (!action) return "";
    for (const BindingSource& binding : action->Bindings()) {
        bool isKey = binding.type == BindingSourceType::KeyBindingSource;
        // The first key or mouse button in the order of the bindings wins; pad buttons before it
        // are passed over.
        if (isKey || binding.type == BindingSourceType::MouseBindingSource) return NameForPlayers(binding);
    }
    return "-";
}
