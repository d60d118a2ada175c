/*
 * Opens, finds and closes the text boxes of the world and estimates how long a text takes to read.
 * The functions for the kinds of box all lead to ShowBoxInternal, which replaces the parent's
 * earlier box, lays out the text and starts the routines that animate and close it. Later calls
 * find a box through s_extantTextBoxMap by its parent, and a box leaves that map as soon as it
 * begins to close.
 */
#include "text/TextBoxManager.h"

#include "core/Listen.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "engine/audio/Audio.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/WorldStatic.h"
#include "engine/text/Utf8.h"
#include "player/PlayerController.h"
#include "render/spkSlicedSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "run/RunEvents.h"
#include "view/camera/CameraController.h"

CLASS(TextBoxManager, Component, boxSprite, textMesh, continueTextMesh, additionalPaddingLeft, additionalPaddingRight,
      additionalPaddingTop, additionalPaddingBottom, continuePaddingRight, continuePaddingBottom, fitToScreen,
      textColor);
// The camera has been placed by then.
LATE_FRAME_ORDER(TextBoxManager, LateFrameOrder::Gui);

// Units on each side. Counted twice, 0.5 makes a box 16 pixels wider than its text, and 0.25 makes
// it 8.
static constexpr float BOX_PADDING = 0.5f, INFOBOX_PADDING = 0.25f;

// Has one entry at most for each transform. WhenDisabled destroys a box without removing its
// entry, so an entry alone doesn't prove that a box is open.
static Dictionary<Ref<Transform>, Ref<TextBoxManager>> s_extantTextBoxMap;
WORLD_STATIC(s_extantTextBoxMap);

// --- Kinds ---

void TextBoxManager::ShowTextBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                 const std::string& audioTag, bool instant, BoxSlideOrientation slideOrientation,
                                 bool showContinueText, bool useAlienLanguage) {
    ShowBoxInternal({"TextBox", BOX_PADDING}, {.worldPosition = worldPosition,
                                               .parent = parent,
                                               .duration = duration,
                                               .text = text,
                                               .instant = instant,
                                               .showContinueText = showContinueText,
                                               .audioTag = audioTag,
                                               .slideOrientation = slideOrientation,
                                               .useAlienLanguage = useAlienLanguage});
}
void TextBoxManager::ShowThoughtBubble(Vector3 worldPosition, Transform* parent, float duration,
                                       const std::string& text, bool instant, bool showContinueText,
                                       const std::string& overrideAudioTag) {
    // isThoughtBubble limits the width to 47 or 57 pixels plus multiples of 23: for 80 wanted
    // pixels these give 93 and 80, and the smaller is taken.
    ShowBoxInternal({"ThoughtBubble", BOX_PADDING}, {.worldPosition = worldPosition,
                                                     .parent = parent,
                                                     .duration = duration,
                                                     .text = text,
                                                     .instant = instant,
                                                     .showContinueText = showContinueText,
                                                     .audioTag = overrideAudioTag,
                                                     .isThoughtBubble = true});
}
void TextBoxManager::ShowInfoBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                 bool instant, bool showContinueText) {
    // The values are matched by position, so they have to follow the order of Showing's fields;
    // the others, such as the audio tag, keep their defaults.
    ShowBoxInternal({"InfoBox", INFOBOX_PADDING}, {worldPosition, parent, duration, text, instant, showContinueText});
}
void TextBoxManager::ShowLetterBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                   bool instant, bool showContinueText) {
    ShowBoxInternal({"LetterBox", BOX_PADDING}, {worldPosition, parent, duration, text, instant, showContinueText});
}
void TextBoxManager::ShowStoneTablet(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                     bool instant, bool showContinueText) {
    ShowBoxInternal({"StoneTablet", BOX_PADDING}, {worldPosition, parent, duration, text, instant, showContinueText});
}
void TextBoxManager::ShowWoodPanel(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                   bool instant, bool showContinueText) {
    ShowBoxInternal({"WoodPanel", BOX_PADDING}, {worldPosition, parent, duration, text, instant, showContinueText});
}
void TextBoxManager::ShowNote(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                              bool instant, bool showContinueText) {
    ShowBoxInternal({"Note", BOX_PADDING}, {worldPosition, parent, duration, text, instant, showContinueText});
}

// Who speaks has a voice; what is read is of something.
static void SoundOpening(std::string_view kind, GameObject* box) {
    // TextBox, ThoughtBubble and InfoBox match nothing here and open without one of these sounds.
    if (kind == "Note" || kind == "LetterBox") Audio::Post("Play_OBJ_note_read_01", box);
    if (kind == "StoneTablet") Audio::Post("Play_OBJ_tablet_read_01", box);
    if (kind == "WoodPanel") Audio::Post("Play_OBJ_panel_read_01", box);
}

void TextBoxManager::ShowBoxInternal(Kind kind, const Showing& showing) {
    Vector2 previousSize(-1, -1);
    if (TextBoxManager* previous = BoxOf(showing.parent)) {
        previousSize = previous->boxSprite->dimensions();
        previous->gameObject()->Destroy();
        s_extantTextBoxMap.Remove(showing.parent);
    }
    GameObject* original = OrvikResources::Load(Format("TextBoxes/{0}", kind.name));
    // By now the earlier box is gone, so a missing template leaves the parent with none.
    if (!original) return;
    auto* box = GameObject::Instantiate(original, showing.worldPosition)->GetComponent<TextBoxManager>();
    // The width is still -1 only if no box was replaced, so a text that takes the place of another
    // makes no opening sound.
    if (previousSize.x < 0) SoundOpening(kind.name, box->gameObject());
    // The padding has to be set before SetText, which reads it for the layout. m_isScalingUp keeps
    // UpdateForCameraPosition from setting the scale while the box opens.
    box->m_boxPadding = kind.padding;
    box->m_isScalingUp = true;
    box->m_audioTag = showing.audioTag;
    box->SetText(showing);
    // A box without a parent gets no entry: it can't be found, advanced or cleared by the
    // functions below, and FollowHero leaves it where it is.
    if (showing.parent) {
        box->transform()->SetParent(showing.parent);
        box->m_parent = showing.parent;
        // FollowHero moves the box by the difference from this position: a hero who walks from x =
        // 10 to 12 takes it along by 2.
        box->m_speakerPosition = showing.parent->Position();
        s_extantTextBoxMap[showing.parent] = box;
    }
    if (showing.duration >= 0) box->StartRoutine(box->TextBoxLifespanCR(showing.duration));
    if (showing.showContinueText && box->continueTextMesh) box->StartRoutine(box->ShowContinueTextCR());
    box->StartRoutine(box->HandleScaleUp(previousSize));
    // What is said isn't to be read through the name of the floor.
    Hud::OnPictureNeeded();
}

// --- Open boxes ---

TextBoxManager* TextBoxManager::BoxOf(Transform* parent) {
    const Ref<TextBoxManager>* box = parent ? s_extantTextBoxMap.Find(parent) : nullptr;
    return box ? box->Get() : nullptr;
}

bool TextBoxManager::HasTextBox(Transform* parent) { return BoxOf(parent); }

void TextBoxManager::ClearTextBox(Transform* parent) {
    TextBoxManager* box = BoxOf(parent);
    if (!box) return;
    if (!box->gameObject()->IsActive()) return ClearTextBoxImmediate(parent);
    box->StartRoutine(box->HandleScaleDown());
    // The entry goes while the box still closes. From here on HasTextBox is false, and the next
    // text for this parent opens as a new box instead of replacing this one.
    s_extantTextBoxMap.Remove(parent);
}

void TextBoxManager::ClearTextBoxImmediate(Transform* parent) {
    TextBoxManager* box = BoxOf(parent);
    if (!box) return;
    s_extantTextBoxMap.Remove(parent);
    box->gameObject()->Destroy();
}

// They don't get dark with the picture.
LISTEN(RunEvents::Leaving, [] {
    for (auto [parent, box] : s_extantTextBoxMap) TextBoxManager::ClearTextBox(parent);
});

bool TextBoxManager::TextBoxCanBeAdvanced(Transform* parent) {
    const TextBoxManager* box = BoxOf(parent);
    // Without a box the answer is false, which lets the waits in TalkDoer end when a box is gone.
    return box && box->IsRevealingText();
}

void TextBoxManager::AdvanceTextBox(Transform* parent) {
    if (TextBoxManager* box = BoxOf(parent)) box->SkipTextReveal();
}

int TextBoxManager::ExtantTextBoxCount() {
    int count = 0;
    for (auto [parent, box] : s_extantTextBoxMap) count += parent && box;
    return count;
}

bool TextBoxManager::ExtantTextBoxVisible() {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera) return false;
    // Tests the box's position, a single point: a box that only reaches into the view from outside
    // doesn't count.
    for (auto [parent, box] : s_extantTextBoxMap)
        if (parent && box && camera->PointIsVisible(box->transform()->Position())) return true;
    return false;
}

// Drops the entries only; it destroys no box.
void TextBoxManager::ClearPerLevelData() { s_extantTextBoxMap.Clear(); }

// --- Time to read ---

static GameOptions::GenericHighMedLowOption TextSpeed() {
    const GameOptions* options = GameManager::Options();
    return options ? options->m_textSpeed : GameOptions::GenericHighMedLowOption::MEDIUM;
}

// The slower the setting, the larger the factor: 2 seconds times this gives 5 at LOW, 3 at MEDIUM
// and 2 otherwise.
float TextBoxManager::ZombieBoxMultiplier() {
    switch (TextSpeed()) {
        case GameOptions::GenericHighMedLowOption::LOW: return 2.5f;
        case GameOptions::GenericHighMedLowOption::MEDIUM: return 1.5f;
        default: return 1;
    }
}

static float CharactersPerMinute(StringTableManagerTombrelSupportedLanguages language) {
    using enum StringTableManagerTombrelSupportedLanguages;
    switch (language) {
        case JORRICK_TEST: return 1000;
        case FRENCH: return 998;
        case SPANISH: return 1025;
        case GERMAN: return 920;
        case BRAZILIANPORTUGUESE: return 913;
        // One character of these scripts often stands for a syllable or a word, so far fewer are
        // read in a minute.
        case JAPANESE:
        case KOREAN:
        case CHINESE: return 357;
        case RUSSIAN: return 986;
        case POLISH: return 916;
        default: return 987;
    }
}

float TextBoxManager::GetEstimatedReadingTime(const std::string& text) {
    int count = 0;
    bool isMarkup = false;
    for (char32_t character : Utf8::ToCharacters(text)) {
        if (character == '[' || character == '{') isMarkup = true;
        if (character == ']' || character == '}') isMarkup = false;
        // The range from tab to carriage return takes in line breaks; U+3000 is the wide space of
        // East Asian text.
        const bool isSpace = character == ' ' || (character >= '\t' && character <= '\r') || character == U'\u3000';
        count += !isMarkup && !isSpace;
    }
    const GameOptions* options = GameManager::Options();
    // Division by 60 turns the rate into characters per second. "Who goes there?" has 13
    // characters without its spaces; at 987 a minute, or 16.45 a second, that takes about 0.8
    // seconds. An empty text gives 0.
    return static_cast<float>(count) / (CharactersPerMinute(options ? options->m_currentLanguage
                                                                    : GameOptions::TombrelSupportedLanguages::ENGLISH) /
                                        60);
}
