/*
 * Lets a player pick a hero in the hall by keys, pad, mouse or touch, and hands the choice to the
 * Foyer. Update drives it: it checks that the hall may listen, moves m_currentSelected, and then
 * brings the label over the character up to date. Confirming leads to Choose, at once when playing
 * alone, but in multiplayer only after a favourable answer has reached HandleAnswer. Moves wait or
 * are dropped while the info panel is in transition, and m_hasSelected keeps a second choice from
 * being made.
 */
#include "ui/hall/FoyerCharacterCursor.h"

#include "core/GameWindows.h"
#include "core/Overlays.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/widgets/Canvas.h"
#include "input/AimDevice.h"
#include "input/CommonHelper.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "player/HeroPath.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "ui/DezavazovivController.h"
#include "ui/FoyerInfoPanelController.h"
#include "view/camera/CameraController.h"
#include "world/CharacterSelectIdleDoer.h"
#include "world/FoyerCharacterSelectFlag.h"

CLASS(FoyerCharacterCursor, Object);

static GameManager& Game() { return *GameManager::Instance(); }

using GameWindows::ShowTextOf;

FoyerCharacterCursor::FoyerCharacterCursor(Foyer* foyer, const std::vector<FoyerCharacterSelectFlag*>& characters)
    : m_foyer(foyer), m_characters(characters.begin(), characters.end()) {
    const std::string last = HeroPathOf(GameManager::Options()->LastPlayedCharacter);
    // Both lists have the same order, so the position found serves as an index into m_characters.
    // Without a match the cursor keeps its starting index.
    auto found = std::ranges::find_if(characters, [&](const FoyerCharacterSelectFlag* character) {
        return character->CharacterPrefabPath == last && character->GetActive() && character->CanBeSelected();
    });
    if (found != characters.end()) m_currentSelected = static_cast<int>(found - characters.begin());
}

void FoyerCharacterCursor::ShowFirst() {
    if (Current()) Current()->CreateOverheadElement();
}

// Null when the list is empty or the character is gone, so test it before use.
FoyerCharacterSelectFlag* FoyerCharacterCursor::Current() const {
    return m_currentSelected < std::ssize(m_characters) ? m_characters[m_currentSelected].Get() : nullptr;
}

void FoyerCharacterCursor::Update() {
    const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(0)->ActiveActions();
    if (!IsFree(actions)) return;
    TellHow();
    m_foyer->CurrentSelectedCharacterFlag = Current();
    const int lastSelected = m_currentSelected;
    if (Current() && !Current()->GetActive())
        Step(1);  // the partner has taken it; who chooses now hasn't seen the next one
    else if (actions)
        HandleKeys(*actions);
    // What lies over the hall, such as the chat, keeps its clicks.
    if (!m_hasSelected && CommonHelper::GetMouseButtonDown(0) && !Canvas::WidgetAt(CommonHelper::PointerPosition()))
        HandlePointer();
    // Choose has removed the label, and ShowPanel would turn it on again.
    if (m_hasSelected) return;
    if (m_queuedChange != 0 && !FoyerInfoPanelController::IsTransitioning) {
        // The waiting step is taken out even if the cursor has moved in this frame; then it is
        // dropped, not added to the new move.
        const int step = std::exchange(m_queuedChange, 0);
        if (m_currentSelected == lastSelected) Step(step);
    }
    ShowPanel(lastSelected);
}

// More than a question: it hides the label during a pause and opens or closes the book. It returns
// false in the frame of such a press, so the same press can't also move the cursor or confirm. The
// actions may be null.
bool FoyerCharacterCursor::IsFree(const TombrelActions* actions) {
    if (Game().IsPaused()) {
        if (Current()) Current()->ToggleOverheadElementVisibility(false);
        return false;
    }
    auto isBookWanted = [&] { return actions && actions->EquipmentMenuAction.WasPressed(); };
    if (DezavazovivController::HasInstance() && DezavazovivController::ForceInstance()->IsOpen()) {
        if (isBookWanted() || (actions && actions->PauseAction.WasPressed()))
            DezavazovivController::ForceInstance()->CloseDezavazoviv();
        return false;
    }
    if (!Overlays::Hears(OverlayPlace::Game)) return false;
    if (!isBookWanted()) return true;
    if (DezavazovivController* book = DezavazovivController::Instance()) book->OpenDezavazoviv();
    return false;
}

static bool IsHostToChoose() {
    return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient() && !Game().SecondaryPlayer();
}

static const char* WhatToDo() {
    if (IsHostToChoose()) return "T_NEW_FLY_TIPS_22";
    if (AimDevice::UsesFingers()) return "T_CHOOSE_FINGERS";
    return AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(0)) ? "T_CHOOSE_PAD" : "T_CHOOSE_KEYS";
}

void FoyerCharacterCursor::TellHow() {
    const char* key = WhatToDo();
    // This runs in every free frame, but the window is opened again only when the advice changes,
    // as when a pad takes over from the keys.
    if (std::exchange(m_toldHow, key) == key) return;
    GameWindows::Close(UIWindowId::ShowTipsPanel);
    GameWindows::Open(UIWindowId::ShowTipsPanel, {m_toldHow});
}

// --- Where the cursor goes ---

void FoyerCharacterCursor::HandleKeys(const TombrelActions& actions) {
    if (actions.SelectLeft.WasPressedAsDpadRepeating()) Step(-1);
    if (actions.SelectRight.WasPressedAsDpadRepeating()) Step(1);
    if (actions.SelectUp.WasPressedAsDpadRepeating()) ChangeRow(1);
    if (actions.SelectDown.WasPressedAsDpadRepeating()) ChangeRow(-1);
    constexpr KeyCode kConfirmKeys[] = {KeyCode::Return, KeyCode::PadEnter, KeyCode::Space};
    // The moves above come first, so a confirmation in the same frame is for the character the
    // cursor stands on after them.
    if (!actions.MenuSelectAction.WasPressed() && !actions.InteractAction.WasPressed() &&
        !Presses::OfAll(OverlayPlace::Game).HasAny(kConfirmKeys))
        return;
    if (!Current() || !Current()->CanBeSelected())
        Refuse();
    else
        Confirm();
}

// The first touch of a character moves the cursor there, the second one chooses.
void FoyerCharacterCursor::HandlePointer() {
    // This is -1 away from everybody and is remembered like a character, so a click on the empty
    // floor makes the next touch a first one again.
    const int touched = FindCharacterAt(CommonHelper::PointerPosition());
    if (!FoyerInfoPanelController::IsTransitioning) {
        if (touched >= 0 && touched != m_currentSelected) MoveTo(touched);
        if (touched == m_currentSelected && touched == m_lastMouseSelected) {
            if (!Current() || !Current()->CanBeSelected())
                Refuse();
            else
                Confirm();
        }
    }
    m_lastMouseSelected = touched;
}

int FoyerCharacterCursor::FindCharacterAt(Vector2 pointer) const {
    constexpr float kReach = 1.5f;
    const Vector2 place = XY(Game().MainCameraController()->Camera()->ScreenToWorld(pointer));
    int nearest = -1;
    float leastDistance = kReach;
    for (int i = 0; i < std::ssize(m_characters); ++i) {
        const float distance = Vector2::Distance(m_characters[i]->sprite()->WorldCenter(), place);
        // The limit shrinks to the best distance so far: of two characters 1.2 and 0.8 away the
        // second wins, and at exactly 1.5 nobody is found.
        if (distance >= leastDistance || !m_characters[i]->GetActive()) continue;
        leastDistance = distance;
        nearest = i;
    }
    return nearest;
}

void FoyerCharacterCursor::Step(int step) {
    if (FoyerInfoPanelController::IsTransitioning) {
        // Only the latest press is kept, for Update to carry out after the transition.
        m_queuedChange = step;
        return;
    }
    const int count = static_cast<int>(m_characters.size());
    for (int i = 1; i < count; ++i) {  // past those who aren't there now
        // Adding count keeps the sum from going negative. With 5 characters, the cursor on 0 and
        // step -1, it tries 4, 3, 2 and 1. If none of them is active, the cursor stays.
        const int next = (m_currentSelected + i * (count + step)) % count;
        if (m_characters[next]->GetActive()) return MoveTo(next);
    }
}

// To the nearest one behind or before this one.
void FoyerCharacterCursor::ChangeRow(float direction) {
    constexpr float kRow = 1;
    if (FoyerInfoPanelController::IsTransitioning || !Current()) return;
    const Vector2 from = XY(Current()->transform()->Position());
    int nearest = -1;
    float leastDistance = INFINITY;
    for (int i = 0; i < std::ssize(m_characters); ++i) {
        const Vector2 way = XY(m_characters[i]->transform()->Position()) - from;
        // Less than one unit away in y counts as the same row, which also rules out the character
        // itself. Among the rest the whole distance decides, not just y.
        if (way.y * direction < kRow || way.Magnitude() >= leastDistance || !m_characters[i]->GetActive()) continue;
        leastDistance = way.Magnitude();
        nearest = i;
    }
    if (nearest >= 0) MoveTo(nearest);
}

void FoyerCharacterCursor::MoveTo(int character) {
    m_currentSelected = character;
    Audio::Post("Play_UI_menu_select_01", m_foyer->gameObject());
}

void FoyerCharacterCursor::ShowPanel(int lastSelected) {
    if (!Current() || !Current()->GetActive()) return;
    // An unmoved cursor only needs its label visible again, for instance after IsFree hid it in a
    // pause.
    if (m_currentSelected == lastSelected)
        Current()->ToggleOverheadElementVisibility(true);
    else
        Current()->CreateOverheadElement();
}

// --- The choice ---

void FoyerCharacterCursor::Refuse() { Audio::Post("Play_UI_menu_cancel_01", m_foyer->gameObject()); }

void FoyerCharacterCursor::Confirm() {
    if (!GameNetPortal::IsMultiplayerMode()) return Choose(Current());
    if (IsHostToChoose()) return GameWindows::ShowNotice("#T_NEW_FLY_TIPS_22");
    // A path in m_asked means that an answer is awaited and the subscription stands. Asking for A
    // and then for B subscribes once; A's answer is ignored, and B's ends the subscription.
    if (std::exchange(m_asked, Current()->CharacterPrefabPath).empty())
        EventComponent::Instance()->Subscribe<&FoyerCharacterCursor::HandleAnswer>(
            TryToUseCharacterNpcResponseEvent::EvtId, this);
    GameNetPortal::Instance()->NetProcessMgr->TryToUseCharacterNpc("", m_asked);
}

void FoyerCharacterCursor::HandleAnswer(Object*, EventBase* event) {
    const auto* answer = static_cast<TryToUseCharacterNpcResponseEvent*>(event);
    if (answer->CharacterPrefabPath != m_asked) return;  // he has thought better of it since
    // Emptied along with the subscription, or the next Confirm wouldn't subscribe again. After a
    // refusal m_hasSelected is still false, so another character can be tried.
    m_asked.clear();
    EventComponent::Instance()->Unsubscribe<&FoyerCharacterCursor::HandleAnswer>(
        TryToUseCharacterNpcResponseEvent::EvtId, this);
    Log::Message("Test => 收到选择角色响应事件 {0} {1}", answer->CharacterPrefabPath, answer->IsCanUse);
    if (!answer->IsCanUse) return ShowTextOf("#T_NEW_FLY_TIPS_49");
    for (const Ref<FoyerCharacterSelectFlag>& character : m_characters)  // the cursor may have moved since
        if (character && character->CharacterPrefabPath == answer->CharacterPrefabPath) return Choose(character.Get());
}

// How long the character takes to get ready.
static float PlaySelection(CharacterSelectIdleDoer* character) {
    constexpr float kWithoutClip = 0.25f, kUsual = 1;
    if (!character) return kWithoutClip;
    character->SetEnabled(false);
    if (character->IsZodov) return kUsual;
    // No name gives 0.25, a name without a clip 1, and a clip its own length.
    if (character->onSelectedAnimation.empty()) return kWithoutClip;
    spkSpriteAnimationClip* clip = character->spriteAnimator()->GetClipByName(character->onSelectedAnimation);
    if (!clip) return kUsual;
    character->spriteAnimator()->Play(clip);
    return clip->BaseClipLength();
}

// Nothing is counted before the hero's session has begun.
static FreeRoutine ComeAndPay(Ref<Foyer> foyer, Ref<FoyerCharacterSelectFlag> chosen, float glideTime) {
    // The references are held by value, as the routine goes on after Choose has returned. The
    // character may be gone after the wait, hence the test before the price is taken.
    co_await foyer->OnSelectedCharacter(glideTime, chosen->CharacterPrefabPath, chosen->transform()->Position());
    if (chosen) chosen->TakePrice();
}

void FoyerCharacterCursor::Choose(FoyerCharacterSelectFlag* chosen) {
    const bool isLedOn = !Game().IsFoyer();  // by the host, with the hero who was at hand
    // Tested here because an answer in multiplayer comes later, when a hero may already be there
    // or the hall may have been left.
    if (m_hasSelected || IsAnybodyHere() || isLedOn || !chosen) return;
    m_foyer->CurrentSelectedCharacterFlag = nullptr;
    m_hasSelected = true;
    m_foyer->IsWaitingSelect = false;
    chosen->ClearOverheadElement();
    Audio::Post("Play_UI_menu_characterselect_01", m_foyer->gameObject());
    const float glideTime = PlaySelection(chosen->GetComponent<CharacterSelectIdleDoer>());
    GameWindows::Close(UIWindowId::ShowTipsPanel);
    m_foyer->StartRoutine(ComeAndPay(m_foyer, chosen, glideTime));
}
