/*
 * Plays with two thumbs on the touch screen: Play turns a walk, an aim and held buttons into
 * touches for InputFeed. The left thumb has the walking stick, while the right one shares firing,
 * buttons and the answers on menus. Press and Lift keep the state of each thumb, so that a touch
 * is moved or ended only after it has begun. CheckOthers and CountHidden merely watch, and Summary
 * reports what the latter counted.
 */
#include "playtest/PlaytestThumbs.h"

#include "actors/AIActor.h"
#include "core/Overlays.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/Core.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "engine/input/TouchManager.h"
#include "engine/input/TouchStickControl.h"
#include "input/Fingers.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/TouchButtonExtend.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"

namespace {
Vector2 OnScreen(Vector2 place) { return Vector2(InputManagerEx::Instance()->TouchCamera->WorldToScreen(place)); }

Vector2 Middle() { return Vector2(Display::Width(), Display::Height()) / 2; }

// Just within the ring that is drawn.
Vector2 PlaceOn(const TouchStickControl& stick, Vector2 push) {
    // A push of length 1 ends at 95% of the radius: on a ring 2 wide, (1, 0) lies 0.95 to the
    // right of its middle. A zero push is the middle itself.
    constexpr float kEdge = 0.95f;
    return OnScreen(stick.RingPosition() + push * (stick.WorldRect().width / 2 * kEdge));
}

// Below an open map or a question there are no controls, though he could walk with keys.
bool IsPlaying() {
    const PlayerController* hero = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    return hero && hero->AcceptingAnyInput() && !GameManager::Instance()->IsPaused() && !Overlays::LockThumbs();
}

TouchControl* ButtonFor(InputControlType control) {
    const InputManagerEx& controls = *InputManagerEx::Instance();
    const auto* hand = InputFunctionInteractKeyController::Instance();
    switch (control) {
        case InputControlType::Action1:
            // While the key type is Default there is no button for this, and Play may use the
            // right thumb for firing instead.
            return hand && hand->CurrentKeyType() != InputFunctionInteractKeyType::Default ? controls.FuncBtnControl
                                                                                           : nullptr;
        case InputControlType::Action2: return controls.RightRollBtnControl;
        case InputControlType::Action3: return controls.ReloadBtnControl;
        case InputControlType::RightStickButton: return controls.BlankBtnControl;
        case InputControlType::DPadRight: return controls.SwapWeapon;
        case InputControlType::DPadUp: return controls.SwapItem;
        default: return nullptr;
    }
}

// In the hall, where a tap leads the choice to a hero, and a second one takes him.
std::optional<Vector2> PlaceOfHero(InputControlType wanted) {
    const Foyer* hall = Foyer::FoyerExist() ? Foyer::Instance() : nullptr;
    const FoyerCharacterSelectFlag* chosen =
        hall && hall->IsWaitingSelect ? hall->CurrentSelectedCharacterFlag.Get() : nullptr;
    if (!chosen) return {};
    std::vector<FoyerCharacterSelectFlag*> heroes = FindAll<FoyerCharacterSelectFlag>();
    std::erase_if(heroes, [](const auto* hero) { return !hero->GetActive(); });
    // Sorted from left to right, so that the next index is the next hero to the right.
    std::ranges::sort(heroes, {}, [](const auto* hero) { return hero->sprite()->WorldCenter().x; });
    size_t place = std::ranges::find(heroes, chosen) - heroes.begin();
    // Any other control stays at the chosen hero, so the tap lands on him again. The modulo below
    // wraps around: right of the last of four, 4 % 4 is 0, the first.
    if (wanted == InputControlType::DPadRight) ++place;
    // The heroes stand in the world, so the main camera places them, not the touch camera that
    // OnScreen uses.
    const Camera* view = GameManager::Instance()->MainCameraController()->Camera();
    return Vector2(view->WorldToScreen(heroes[place % heroes.size()]->sprite()->WorldCenter()));
}

// Of what lies above the game: what leads on, or back, and else the other.
std::optional<Vector2> PlaceOfAnswer(InputControlType wanted) {
    static constexpr const char* kOn[] = {"Confirm", "Buttons/Restart", "Buttons/Menu"};
    static constexpr const char* kBack[] = {
        "NoButton",     "Cancel",      "Panel/Cross",       "Panel/Close",
        "Panel/Back",   "ButtonClose", "Pause Menu/Return", "Options First Page/Return",
        "Dialog/Close", "Close"};
    // An answer in a conversation goes before all the names above. Down takes the second one, any
    // other control the first.
    const char* answer = wanted == InputControlType::DPadDown ? "Conversation Bar/Second" : "Conversation Bar/First";
    std::optional<Vector2> place = InputScript::FindButton(answer);
    // The first button found wins, so the order of the names is their rank.
    const auto search = [&place](std::span<const char* const> names) {
        for (const char* name : names)
            if (!place) place = InputScript::FindButton(name);
    };
    const bool leadsOn = wanted == InputControlType::Action1;
    // The lists differ in length and thus in type, so one is made a span to give both branches a
    // common type. The other list is searched as well, so a page with a single known button is
    // answered whatever was wanted.
    search(leadsOn ? std::span<const char* const>(kOn) : kBack);
    search(leadsOn ? std::span<const char* const>(kBack) : kOn);
    return place;
}
}  // namespace

void PlaytestThumbs::Play(Vector2 walk, Vector2 aim, const std::vector<InputControlType>& held) {
    const InputManagerEx* controls = InputManagerEx::Instance();
    // Without controls the calls alternate between pressing the middle and lifting, which makes
    // repeated taps.
    if (!controls) return m_right.isDown ? Lift(m_right) : Press(m_right, nullptr, Middle());  // a touch brings them
    // Both look before this call moves a thumb, so they judge the touches of earlier calls.
    CheckOthers();
    CountHidden();
    const bool isFiring = std::ranges::count(held, InputControlType::RightBumper) > 0;
    if (!IsPlaying()) {
        Lift(m_left);
        constexpr Vector2 kRest(0.25f, 0);  // where a clock is aimed, a push steers it
        if (isFiring && controls->FireStickControl->IsActive())
            return Press(m_right, controls->FireStickControl,
                         PlaceOn(*controls->FireStickControl, aim == Vector2() ? kRest : aim));
        // Lifting first makes PressButton begin a new touch each time, instead of moving one that
        // is still down.
        Lift(m_right);
        return PressButton(held);
    }
    if (walk == Vector2())
        Lift(m_left);
    else
        Press(m_left, controls->LeftStickControl, PlaceOn(*controls->LeftStickControl, walk));
    // One thumb does both, so a button goes before firing. ButtonFor doesn't ask whether the
    // button is active; if none is, PressButton lifts the thumb and he doesn't fire in this call.
    if (std::ranges::any_of(held, ButtonFor))
        PressButton(held);
    else if (isFiring && controls->FireStickControl->IsActive())
        Press(m_right, controls->FireStickControl, PlaceOn(*controls->FireStickControl, aim));
    else
        Lift(m_right);
}

// Texts and pages go on wherever one taps, unless they have a button for that.
void PlaytestThumbs::PressButton(const std::vector<InputControlType>& held) {
    // In play, the first control with an active button is pressed and those without one are passed
    // over. Elsewhere only the first control held is answered, with a tap in the middle if no
    // place is found for it.
    for (const InputControlType wanted : held) {
        if (IsPlaying()) {
            if (TouchControl* button = ButtonFor(wanted); button && button->IsActive())
                return Press(m_right, button, OnScreen(button->WorldRect().Center()));
            continue;
        }
        std::optional<Vector2> place = PlaceOfHero(wanted);
        if (!place) place = PlaceOfAnswer(wanted);
        return Press(m_right, nullptr, place.value_or(Middle()));
    }
    Lift(m_right);
}

// A thumb is lifted before it comes down on something else.
void PlaytestThumbs::Press(Thumb& thumb, TouchControl* control, Vector2 place) {
    // Changing the control therefore takes two calls: the first only lifts, and the next one
    // presses.
    if (thumb.isDown && thumb.control.Get() != control) return Lift(thumb);
    if (thumb.isDown)
        InputFeed::TouchMove(thumb.finger, place);
    else
        InputFeed::TouchDown(
            thumb.finger, control && Is<TouchStickControl>(control) ? OnScreen(control->WorldRect().Center()) : place);
    thumb.isDown = true;
    thumb.control = control;
}

void PlaytestThumbs::Lift(Thumb& thumb) {
    // The exchange lets Lift be called in any state: a thumb that is already up sends no second
    // TouchUp. Its control stays set, so isDown alone tells whether it touches.
    if (std::exchange(thumb.isDown, false)) InputFeed::TouchUp(thumb.finger);
}

// The buttons that reload and take things share one place.
void PlaytestThumbs::CheckOthers() const {
    // A control is meant if its middle is less than half its width from that of the thumb's
    // control: for a width of 2, less than 1 away. The left thumb is asked too, as its touch is no
    // mistake of the right one.
    auto isMeant = [](const TouchControl& control, const Thumb& thumb) {
        return thumb.control && Vector2::Distance(control.WorldRect().Center(), thumb.control->WorldRect().Center()) <
                                    control.WorldRect().width / 2;
    };
    for (const Ref<TouchControl>& control : TouchManager::TouchControls())
        if (m_right.control && control->HasTouch() && !isMeant(*control, m_left) && !isMeant(*control, m_right))
            Log::Error("A thumb on {0} also presses {1}", m_right.control->Name(), control->Name());
}

void PlaytestThumbs::CountHidden() {
    constexpr float kNear = 8;
    const PlayerController* hero = IsPlaying() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    if (!hero || !hero->CurrentRoom() || !hero->IsInCombat()) return;
    const Camera* view = GameManager::Instance()->MainCameraController()->Camera();
    const std::vector<Rect> thumbs = ThumbRoom::HiddenPlaces();
    for (const AIActor* enemy : hero->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (Vector2::Distance(enemy->CenterPosition(), hero->CenterPosition()) > kNear) continue;
        // From 0 to 1 across the view becomes -1 to 1, with 0 in the middle: 0.75 turns into 0.5.
        const Vector2 place = Vector2(view->WorldToViewport(enemy->CenterPosition())) * 2 - Vector2::One();
        // Counts enemies per call, not different enemies: one that stays near for 60 calls adds
        // 60.
        ++m_near;
        m_hidden += std::ranges::any_of(thumbs, [place](const Rect& thumb) { return thumb.Contains(place); });
    }
}

std::string PlaytestThumbs::Summary() const {
    // With 30 of 200 hidden this says 15.0%. When nobody came near it stays empty, which also
    // avoids a division by zero.
    return m_near > 0 ? Format(", {0:.1f}% of the near enemies under thumbs", 100.0f * m_hidden / m_near) : "";
}
