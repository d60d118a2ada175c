/*
 * Runs the character choice from the opening fade to the loading of the first level. Each frame,
 * pointer and keys change only the selected index; EachFrame then compares the arrow before and
 * after and starts one Transition for the difference, which ends by unrolling the new text panel.
 * A confirmed choice sets a static flag that stops further input, waits for the character's
 * animation, fades to black and hands the template to the game manager. Winds and the flying
 * animal run beside this in endless routines of their own.
 */
#include "ui/CharacterSelectController.h"

#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/Image.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "input/CommonHelper.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "player/HeroPath.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "ui/CharacterSelectFacecardIdleDoer.h"
#include "world/CharacterSelectIdleDoer.h"

CLASS(CharacterSelectController, Component, startCharacter, playerArrows, playerPrefabPaths, uiCamera, pterodactylVFX,
      groundWinds, skyWinds, FadeImage);

// --- Characters and their templates ---

// Whom the options name, as far as the account may play that one.
std::string CharacterSelectController::GetCharacterPathFromQuickStart() {
    using Quickstart = GameOptions::QuickstartCharacter;
    PlayableCharacters character = PlayableCharacters::Pilot;
    // A preference without a case here leaves the Pilot chosen above.
    switch (GameManager::Options()->PreferredQuickstartCharacter) {
        case Quickstart::LAST_USED: character = GameManager::Options()->LastPlayedCharacter; break;
        case Quickstart::CONVICT: character = PlayableCharacters::Convict; break;
        case Quickstart::SOLDIER: character = PlayableCharacters::Soldier; break;
        case Quickstart::GUIDE: character = PlayableCharacters::Guide; break;
        case Quickstart::BULLET: character = PlayableCharacters::Bullet; break;
        case Quickstart::ROBOT: character = PlayableCharacters::Robot; break;
        default: break;
    }
    const GameStatsManager& stats = *GameStatsManager::Instance();
    // Second pass: may this one be played? Robot and Bullet each need a flag in the statistics,
    // and whoever is not listed counts as unknown. With LAST_USED, the Robot last played and his
    // flag unset, the result is the Pilot's path.
    bool isKnown = false;
    switch (character) {
        case PlayableCharacters::Convict:
        case PlayableCharacters::Soldier:
        case PlayableCharacters::Guide: isKnown = true; break;
        case PlayableCharacters::Robot:
            isKnown = stats.GetFlag(TombrelFlags::BLACKSMITH_RECEIVED_BUSTED_TELEVISION);
            break;
        case PlayableCharacters::Bullet: isKnown = stats.GetFlag(TombrelFlags::SECRET_BULLETMAN_SEEN_05); break;
        default: break;
    }
    return HeroPathOf(isKnown ? character : PlayableCharacters::Pilot);
}

// --- The screen opens ---

static CharacterSelectIdleDoer* IdlerOf(GameObject* arrow) {
    // May be null; Do then keeps its default delay.
    return arrow->GetComponentInParent<CharacterSelectIdleDoer>();
}

void CharacterSelectController::WhenStarted() {
    constexpr float kPanelWidth = 500;
    // LerpFadeAlpha waits a frame before it first sets a colour, so the black must be set here or
    // the screen would show uncovered for that frame.
    FadeImage->SetColor(Color::Black());
    StartRoutine(LerpFadeAlpha(1, 0, 0.3f));
    // The flag is static and keeps its value from an earlier visit. Left true, it would make
    // EachFrame return before it reads any input.
    CharacterSelectIdleDoer::HasSelected = false;
    currentSelected = m_lastMouseSelected = startCharacter;
    for (int i = 0; i < std::ssize(playerArrows); ++i) {
        GameObject* arrow = playerArrows[i];
        // The arrow's parent is the character's sprite, and the parent of that is the group which
        // also holds the text panel.
        Transform* group = arrow->transform()->Parent()->Parent();
        auto* panel = group->Find("TextPanel")->GetComponent<qvPanel>();
        // Filled for hidden arrows too, before the loop skips them, because Transition and
        // EachFrame look up the panel of whichever arrow becomes current.
        arrowToTextPanelMap[arrow] = panel;
        if (i != currentSelected) {
            arrow->SetActive(false);
            continue;
        }
        auto* animator = arrow->GetComponent<spkSpriteAnimator>();
        animator->Play(animator->DefaultClip());
        panel->SetWidth(kPanelWidth);
        KeepLaidOut(panel);
        ResolutionChangedPanel(panel, {}, {});
    }
    StartRoutine(HandleWinds(groundWinds, 3, 8));
    StartRoutine(HandleWinds(skyWinds, 2, 6));
    StartRoutine(HandlePterodactyl());
}

void CharacterSelectController::WhenDestroyed() { activeActions = nullptr; }

// --- Each frame ---

void CharacterSelectController::EachFrame() {
    // True only on the first frame. The bank is loaded before the night loop that is started next.
    if (!std::exchange(m_isInitialized, true)) {
        Audio::LoadBank("SFX.bnk");
        HeldSound::Begin(this, "Play_AMB_night_loop_01");
    }
    if (CharacterSelectIdleDoer::HasSelected) return;
    // Remembered before any input is handled, so the comparison further down notices a change
    // whether it came from pointer, click, keys or the queue.
    GameObject* lastArrow = CurrentArrow();
    ResolutionChangedPanel(arrowToTextPanelMap[lastArrow], {}, {});
    HandlePointer();
    HandleKeys();
    // The index is -1 after the pointer has moved to a place with no character near, and a click
    // there chooses nobody.
    if (CommonHelper::GetMouseButtonDown(0) && m_lastMouseSelected != -1) {
        currentSelected = m_lastMouseSelected;
        HandleSelect();
    }
    if (!m_isTransitioning) {
        // The queued step is taken out even when it is not used: if this frame's input has already
        // moved the selection, that input wins and the older step is dropped.
        const int step = std::exchange(m_queuedChange, 0);
        if (step != 0 && CurrentArrow() == lastArrow) Shift(step);
    }
    if (CurrentArrow() != lastArrow) StartRoutine(Transition(lastArrow, CurrentArrow()));
    m_lastMousePosition = CommonHelper::PointerPosition();
}

void CharacterSelectController::HandlePointer() {
    constexpr float kLeastMove = 2;
    const Vector2 pointer = CommonHelper::PointerPosition();
    // Moves of up to 2 between two frames are ignored. Without this, a pointer resting on a
    // character would take the selection back after each key press.
    if (Vector2::Distance(pointer, m_lastMousePosition) <= kLeastMove || m_isTransitioning) return;
    m_lastMouseSelected = FindCharacterAt(pointer);
    if (m_lastMouseSelected != -1 && m_lastMouseSelected != currentSelected) ForceSelect(m_lastMouseSelected);
}

// Gives the index of the character whose middle is nearest to the pointer, or -1 when none is
// closer than kReach. With middles 0.08 and 0.05 away, the second wins; at exactly 0.1 neither
// counts, and on a tie the earlier one stays.
int CharacterSelectController::FindCharacterAt(Vector2 pointer) const {
    constexpr float kReach = 0.1f;
    const Vector2 place = XY(uiCamera->ScreenToWorld(pointer));
    int nearest = -1;
    float leastDistance = kReach;
    for (int i = 0; i < std::ssize(playerArrows); ++i) {
        const auto* character = playerArrows[i]->transform()->Parent()->GetComponent<spkBaseSprite>();
        const Vector3 scale = Vector3::Scale(character->transform()->LocalScale(), character->scale());
        // Extents are half the size, so adding them to the position gives the middle of a sprite
        // anchored at its lower left corner. Extents of (0.5, 1) at scale 2 shift the point by (1,
        // 2).
        const Vector3 middle = Vector3::Scale(scale, character->GetUntrimmedBounds().extents);
        const float distance = Vector2::Distance(XY(character->transform()->Position() + middle), place);
        if (distance >= leastDistance) continue;
        leastDistance = distance;
        nearest = i;
    }
    return nearest;
}

void CharacterSelectController::HandleKeys() {
    constexpr KeyCode kKeys[] = {KeyCode::Return, KeyCode::PadEnter, KeyCode::Space};
    if (activeActions && activeActions->SelectLeft.WasPressedAsDpadRepeating()) HandleShiftLeft();
    if (activeActions && activeActions->SelectRight.WasPressedAsDpadRepeating()) HandleShiftRight();
    if ((activeActions && activeActions->MenuSelectAction.WasPressed()) ||
        Presses::OfAll(OverlayPlace::Menu).HasAny(kKeys))
        HandleSelect();
}

// --- The arrow ---

void CharacterSelectController::Shift(int step) {
    // Only the latest step is kept, so several presses during one slide move the arrow by one
    // place afterwards.
    if (m_isTransitioning) {
        m_queuedChange = step;
        return;
    }
    const int count = static_cast<int>(playerArrows.size());
    // Adding the count keeps the sum from going negative at the left end: with 5 arrows, a step of
    // -1 from 0 gives (0 + 5 - 1) % 5 = 4, and a step of 1 from 4 gives 0.
    currentSelected = (currentSelected + count + step) % count;
    Audio::Post("Play_UI_menu_select_01", gameObject());
}

void CharacterSelectController::ForceSelect(int index) {
    // Unlike Shift, a call during a slide is dropped and not queued.
    if (m_isTransitioning) return;
    currentSelected = index;
    Audio::Post("Play_UI_menu_confirm_01", gameObject());
}

// Slides the old arrow to the new one's place, then swaps the two, so that it looks like one arrow
// travelling. It takes both arrows as parameters because currentSelected already names the new
// one.
Routine CharacterSelectController::Transition(Ref<GameObject> oldArrow, Ref<GameObject> newArrow) {
    constexpr float kDuration = 0.15f;
    m_isTransitioning = true;
    Ref<qvPanel> oldPanel = arrowToTextPanelMap[oldArrow];
    const Vector3 from = oldArrow->transform()->Position(), to = newArrow->transform()->Position();
    co_await Over(kDuration, &Time::DeltaTime, [&](float part) {
        // Set again on each step, so the old text stays hidden throughout the slide.
        oldPanel->SetIsVisible(false);
        const float way = Mathf::SmoothStep(0, 1, part);
        oldArrow->transform()->SetPosition(Vector3::Lerp(from, to, way));
    });
    // Read before the old arrow is switched off; the new one goes on from the following frame, so
    // the animation does not jump back to its start at the swap.
    const int frame = oldArrow->GetComponent<spkSpriteAnimator>()->CurrentFrame();
    oldArrow->SetActive(false);
    // Each arrow has its own home, which later slides read as start or target. Left where it is,
    // this one would point at the wrong character next time.
    oldArrow->transform()->SetPosition(from);
    newArrow->SetActive(true);
    auto* animator = newArrow->GetComponent<spkSpriteAnimator>();
    animator->Play(animator->DefaultClip());
    animator->SetFrame(frame + 1);
    // Cleared before the text unrolls, so the next move need not wait for the panel.
    m_isTransitioning = false;
    StartRoutine(Unroll(arrowToTextPanelMap[newArrow]));
}

// --- The texts ---

void CharacterSelectController::KeepLaidOut(qvPanel* panel) {
    // Unroll comes here each time a panel is shown. Clearing first keeps the handlers from piling
    // up, but it also removes any that others have added to this event.
    panel->ResolutionChangedPostLayout.Clear();
    panel->ResolutionChangedPostLayout.Add<&CharacterSelectController::ResolutionChangedPanel>(this);
}

Routine CharacterSelectController::Unroll(Ref<qvPanel> panel) {
    constexpr float kDelay = 0.45f, kDuration = 0.5f, kWidth = 450;
    // Made narrow before it is shown, or the panel would appear at its former width during the
    // delay.
    panel->SetWidth(1);
    panel->SetIsVisible(true);
    KeepLaidOut(panel);
    co_await Seconds(kDelay);
    ResolutionChangedPanel(panel, {}, {});
    co_await Over(kDuration, &Time::DeltaTime, [&](float part) {
        // Widths are cut to whole numbers: halfway, Lerp gives 225.5 and the panel gets 225.
        panel->SetWidth(std::trunc(Mathf::Lerp(1, kWidth, Mathf::SmoothStep(0, 1, part))));
    });
}

// The camera's rect is a fraction of the screen, so callers multiply by the display height to get
// pixels.
static float ViewportHeight(const qvControl* control) { return control->GetManager()->renderCamera->rect.height; }

// Fits the panel and its three labels to the screen height. The two vectors belong to the layout
// event and are not used, so direct callers pass empty ones. All three labels must exist.
void CharacterSelectController::ResolutionChangedPanel(qvControl* newTextPanel, Vector3, Vector3) {
    constexpr float kFullHeight = 1080, kFullScale = 4;
    constexpr Vector2 kFromCard(18, 41);
    qvLabel* lines[] = {newTextPanel->Find<qvLabel>("NameLabel"), newTextPanel->Find<qvLabel>("DescLabel"),
                        newTextPanel->Find<qvLabel>("GunLabel")};
    // A full viewport on a 1080 screen gives 4. On a 720 screen it gives about 2.67, and the
    // whole-number unit for the padding is then cut to 2.
    const float scale = ViewportHeight(newTextPanel) * static_cast<float>(Display::Height()) / kFullHeight * kFullScale;
    const int unit = static_cast<int>(scale);
    GameObject* group = newTextPanel->transform()->Parent()->gameObject();
    // Without a card in the group, the panel stays where it is. At scale 4 the offset from the
    // card is 72 by 164 pixels, turned into world units.
    if (auto* card = group->GetComponentInChildren<CharacterSelectFacecardIdleDoer>(true))
        newTextPanel->transform()->SetPosition(card->transform()->Position() +
                                               Vector3(kFromCard * (scale * lines[0]->PixelsToUnits())));
    qvRectOffset padding;
    padding.left = padding.right = 2 * unit;
    padding.top = -2 * unit;
    padding.bottom = unit;
    Vector3 place(2 * scale, scale, 0);
    for (qvLabel* line : lines) {
        line->SetTextScale(scale);
        line->SetPadding(padding);
        line->SetRelativePosition(place);
        // The height is read after scale and padding are set, since the next line's place depends
        // on it.
        place.y += line->Height() + scale;
    }
}

// --- The choice ---

void CharacterSelectController::HandleSelect() {
    // Once a level is loading, a further confirmation has no effect.
    if (GameManager::Instance()->IsLoadingLevel()) return;
    Do();
    Audio::Post("Play_UI_menu_characterselect_01", gameObject());
    Audio::Post("Stop_AMB_night_loop_01", gameObject());
}

void CharacterSelectController::Do() {
    CharacterSelectIdleDoer::HasSelected = true;
    // Stands when there is no idler, no animation name or no clip of that name; otherwise the
    // clip's own length replaces it, so the animation can finish before the fade.
    float delay = 0.25f;
    if (CharacterSelectIdleDoer* idler = IdlerOf(CurrentArrow())) {
        idler->SetEnabled(false);
        const std::string& name = idler->onSelectedAnimation;
        if (spkSpriteAnimationClip* clip = name.empty() ? nullptr : idler->spriteAnimator()->GetClipByName(name)) {
            idler->spriteAnimator()->Play(clip);
            delay = clip->BaseClipLength();
        }
    }
    StartRoutine(Begin(delay));
}

Routine CharacterSelectController::Begin(float delay) {
    constexpr float kFadeTime = 0.15f;
    co_await Seconds(delay);
    StartRoutine(LerpFadeAlpha(0, 1, kFadeTime));
    co_await Seconds(kFadeTime);
    // The same index serves arrows and paths, so both lists must have the same order and length.
    GameObject* original = OrvikResources::Load(playerPrefabPaths[currentSelected]);
    GameManager::SetPlayerPrefabForNewGame(original);
    GameStatsManager::Instance()->BeginNewSession(original->GetComponent<PlayerController>());
    GameManager::Instance()->DelayedLoadNextLevel(0.25f);
}

Routine CharacterSelectController::LerpFadeAlpha(float startAlpha, float targetAlpha, float duration) {
    // This frame passes before the first colour is set, so the image keeps its old colour until
    // then.
    co_await NextFrame();
    co_await Over(duration, &Time::DeltaTime,
                  [&](float part) { FadeImage->SetColor(Color(0, 0, 0, Mathf::Lerp(startAlpha, targetAlpha, part))); });
}

// --- What moves in the night ---

Routine CharacterSelectController::HandleWinds(const std::vector<Ref<qvSprite>>& winds, int minPause, int maxPause) {
    while (!winds.empty()) {
        Ref<qvSprite> wind = winds[Random::Range(0, static_cast<int>(winds.size()))];
        auto* animation = wind->GetComponent<qvSpriteAnimation>();
        wind->SetIsVisible(true);
        animation->Play();
        co_await Seconds(animation->Length());
        wind->SetIsVisible(false);
        animation->Reset();
        co_await Seconds(static_cast<float>(Random::Range(minPause, maxPause)));
    }
}

Routine CharacterSelectController::HandlePterodactyl() {
    if (!pterodactylVFX) co_return;
    Ref<qvSprite> animal = pterodactylVFX->GetComponent<qvSprite>();
    Ref<qvSpriteAnimation> animation = pterodactylVFX->GetComponent<qvSpriteAnimation>();
    // Each flight is worked out from this one position, so the random offsets never add up from
    // flight to flight.
    const Vector3 base = animal->RelativePosition();
    co_await NextFrame();
    while (true) {
        animal->SetIsVisible(true);
        animation->Play();
        // Worked out anew for each flight, so a changed resolution counts from the next one. With
        // a fixed height of 1080, a full viewport on a 2160 screen gives 2, and the animal flies
        // 1600 to 2400 across.
        const float unit = ViewportHeight(animal) * static_cast<float>(Display::Height()) /
                           static_cast<float>(animal->GetManager()->fixedHeight);
        auto byChance = [unit](float from, float to) { return Random::Range(from * unit, to * unit); };
        const Vector3 start = base + Vector3(0, byChance(-20, 20), 0);
        const float across = byChance(800, 1200);
        const Vector3 end = start + Vector3(across, byChance(-20, 20), 0);
        // The flight lasts exactly as long as the animation, so both end together before the
        // animal is hidden.
        co_await Over(animation->Length(), &Time::DeltaTime, [&](float part) {
            const float way = Mathf::SmoothStep(0, 1, part);
            animal->SetRelativePosition(Vector3::Lerp(start, end, way));
        });
        animal->SetIsVisible(false);
        animation->Reset();
        animal->SetRelativePosition(base);
        co_await Seconds(static_cast<float>(Random::Range(6, 20)));
    }
}

// On a button that begins a game with one character.
class CharacterSelectButton_Listener : public Component {
public:
    Ref<GameObject> playerToSelect;

    // The short way into a game, without the animation and fade of the controller. The template is
    // set before the load is asked for.
    void OnClick(qvControl* control, qvMouseEventArgs* args) {
        GameManager::SetPlayerPrefabForNewGame(playerToSelect);
        GameManager::Instance()->LoadNextLevel();
    }
};
CLASS(CharacterSelectButton_Listener, Component, playerToSelect);
METHODS(CharacterSelectButton_Listener, OnClick);
