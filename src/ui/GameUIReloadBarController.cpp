/*
 * Moves a slider over the player for reloading and charging, with bars for poison, drain, fire and
 * curse above it. TriggerReload lays out the window for a well-timed press and starts
 * HandlePlayerReloadBar, which moves the slider until AttemptActiveReload hits the window, the
 * time is up or CancelReload is called. UpdateStatusBars attaches the bars to the player and lets
 * ShowCharge use the same slider, but not while m_isReloading is set. That flag outlasts
 * m_reloadIsActive by the pause in which a hit is celebrated. The final place is set when the
 * camera has finished its frame.
 */
#include "ui/GameUIReloadBarController.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvProgressBar.h"
#include "guikit/qvSlider.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudRow.h"
#include "view/camera/CameraController.h"

CLASS(GameUIReloadBarController, OrvikBehaviour, activeReloadSprite, progressSlider, celebrationSprite, startValue,
      endValue, lieFactor, follower, initialDelay, finalDelay, statusBarDrain, statusBarPoison, statusBarFire,
      statusBarCurse);

void GameUIReloadBarController::WhenCreated() {
    // The panel is found through the drain bar, as the parent they hang from, and is later moved
    // as a whole.
    if (statusBarDrain) StatusBarPanel = statusBarDrain->transform()->Parent()->gameObject()->GetComponent<qvPanel>();
}

void GameUIReloadBarController::WhenStarted() {
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    if (camera) camera->OnFinishedFrame.Add<&GameUIReloadBarController::OnMainCameraFinishedFrame>(this);
}

void GameUIReloadBarController::WhenDestroyed() {
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    // Taken off again so that the camera doesn't call a destroyed object. The manager may itself
    // be gone by then, hence the check.
    if (camera) camera->OnFinishedFrame.Remove<&GameUIReloadBarController::OnMainCameraFinishedFrame>(this);
    OrvikBehaviour::WhenDestroyed();
}

// --- Reloading ---

void GameUIReloadBarController::AttachTo(PlayerController* player, Vector3 offset) {
    m_attachPlayer = player;
    // In units of the world; it is added to the player's centre each time the camera has finished.
    m_worldOffset = offset;
}

void GameUIReloadBarController::TriggerReload(PlayerController* attachParent, Vector3 offset, float duration,
                                              float activeReloadStartPercent, int pixelWidth) {
    // The inverse scale cancels the GUI's own: at a scalar of 2 the slider is drawn at 0.5.
    progressSlider->transform()->SetLocalScale(Vector3::One() / GameUIRoot::GameUIScalar());
    progressSlider->SetIsVisible(true);
    AttachTo(attachParent, offset);
    m_reloadIsActive = true;
    m_showsCharge = false;
    progressSlider->Thumb()->SetIsVisible(true);
    auto* celebration = celebrationSprite->GetComponent<qvSpriteAnimation>();
    // A celebration of the last reload may still be playing, so it is put back to its first frame
    // and hidden.
    celebration->Stop();
    celebration->SetFrameExternal(0);
    celebrationSprite->SetIsVisible(false);
    progressSlider->SetColor(Color::White());

    const float pixel = HudRow::Pixel(), perValue = progressSlider->Width() / progressSlider->MaxValue();
    const auto start = static_cast<float>(startValue), end = static_cast<float>(endValue);
    // Turns the share of the way into a position on the slider. With a width of 200, a maximum of
    // 100 and values from 0 to 100, a share of 0.5 lies at 100.
    Vector3 place(perValue * Mathf::Lerp(start, end, activeReloadStartPercent),
                  activeReloadSprite->RelativePosition().y);
    place = GameUIUtility::QuantizeUIPosition(place);
    activeReloadSprite->SetRelativePosition(place);
    celebrationSprite->SetRelativePosition(place - Vector3(pixel, 2 * pixel));
    activeReloadSprite->SetWidth(pixel * static_cast<float>(pixelWidth));
    // The window that counts depends on lieFactor, not on pixelWidth, which sets just the width of
    // the drawn mark. With values from 0 to 100, a share of 0.5 and a lieFactor of 10, it reaches
    // from 45 to 55.
    m_activeReloadStartValue = startValue + Mathf::RoundToInt((end - start) * activeReloadStartPercent) - lieFactor / 2;
    m_activeReloadEndValue = m_activeReloadStartValue + lieFactor;

    const Gun* gun = attachParent->CurrentGun();
    // The mark appears if the gun itself has the ability or if it is switched on for this player.
    activeReloadSprite->SetIsVisible(
        (gun && gun->LocalActiveReload) ||
        (attachParent->IsPrimaryPlayer() ? Gun::ActiveReloadActivated : Gun::ActiveReloadActivatedPlayerTwo));
    // Left running, the old routine would clear m_isReloading at its end and let ShowCharge take
    // the slider during the new reload.
    StopRoutine(m_reloading);  // may still celebrate
    m_reloading = StartRoutine(HandlePlayerReloadBar(duration));
}

Routine GameUIReloadBarController::HandlePlayerReloadBar(float duration) {
    m_isReloading = true;
    for (float elapsed = 0; m_reloadIsActive;) {
        elapsed += OrvikTime::DeltaTime();
        if (elapsed > duration) co_return CancelReload();  // the gun is ready
        // The slider rests during initialDelay and covers its way in the time left: with a
        // duration of 2 and a delay of 0.5, it is halfway at 1.25.
        float part = Mathf::Clamp01(std::max(0.0f, elapsed - initialDelay) / (duration - initialDelay));
        // Rounded to whole steps, like the window it is compared with.
        progressSlider->SetValue(
            static_cast<float>(startValue + Mathf::RoundToInt(part * static_cast<float>(endValue - startValue))));
        // Hiding the slider doesn't stop the time; it reappears at the place it has reached by
        // then.
        progressSlider->SetIsVisible(!m_isInvisible.Value() && !(m_attachPlayer && m_attachPlayer->IsFalling()));
        co_await NextFrame();
    }
    // Reached when the loop ends without the time being up. After a hit m_isReloading is still
    // set, which keeps ShowCharge away from the slider during the pause.
    co_await Over(finalDelay, [&] { return m_isReloading; });  // in which a hit of the window is celebrated
    if (!m_reloadIsActive) {
        progressSlider->SetValue(static_cast<float>(startValue));
        progressSlider->SetIsVisible(false);
    }
    m_isReloading = false;
}

bool GameUIReloadBarController::AttemptActiveReload() {
    if (!m_reloadIsActive) return false;
    const float value = progressSlider->Value();
    // Both ends belong to the window: of 45 to 55, both 45 and 55 are hits. A miss colours the
    // slider but leaves the reload running to its normal end.
    if (value < static_cast<float>(m_activeReloadStartValue) || value > static_cast<float>(m_activeReloadEndValue)) {
        progressSlider->SetColor(Color::Red());
        return false;
    }
    progressSlider->SetColor(Color::Green());
    Audio::Post("Play_WPN_active_reload_01", gameObject());
    celebrationSprite->SetIsVisible(true);
    activeReloadSprite->SetIsVisible(false);
    progressSlider->Thumb()->SetIsVisible(false);
    // Ends the loop in HandlePlayerReloadBar, which then holds the slider for finalDelay and hides
    // it.
    m_reloadIsActive = false;
    celebrationSprite->GetComponent<qvSpriteAnimation>()->Play();
    return true;
}

bool GameUIReloadBarController::IsActiveReloadGracePeriod() const {
    // Covers the first three tenths of the slider's range, so with a maximum of 100 a value of 30
    // still belongs to it.
    return progressSlider->Value() <= 0.3f * progressSlider->MaxValue();
}

void GameUIReloadBarController::CancelReload() {
    // Clearing both flags is what makes a running routine end; it isn't stopped here.
    m_reloadIsActive = m_isReloading = false;
    progressSlider->SetIsVisible(false);
}

void GameUIReloadBarController::SetInvisibility(bool visible, const std::string& reason) {
    // True means hidden here, whatever the parameter's name suggests. The value is stored under
    // its reason, so a caller must give the same reason to take it back.
    m_isInvisible.SetOverride(reason, visible);
}

// --- Charging ---

// Green as soon as the gun would fire. Whoever lets go before sees in red that it was too early.
void GameUIReloadBarController::ShowCharge(const Gun* gun) {
    if (gun && gun->IsCharging()) {
        const bool isReady = gun->HasChargedProjectileReady();
        // Set anew in each frame of charging, so on release it holds finalDelay if the shot wasn't
        // ready and 0 if it was.
        m_tooEarlyFor = isReady ? 0 : finalDelay;
        m_showsCharge = true;
        progressSlider->transform()->SetLocalScale(Vector3::One() / GameUIRoot::GameUIScalar());
        progressSlider->SetIsVisible(!m_isInvisible.Value());
        progressSlider->SetColor(isReady ? Color::Green() : Color::White());
        progressSlider->SetValue(
            Mathf::Lerp(static_cast<float>(startValue), static_cast<float>(endValue), gun->GetChargeFraction()));
        progressSlider->Thumb()->SetIsVisible(true);
        activeReloadSprite->SetIsVisible(false);
        celebrationSprite->SetIsVisible(false);
    } else if (std::exchange(m_showsCharge, m_tooEarlyFor > 0)) {
        // Counts down after the release. With 0.25 and frames of 0.1 the slider is red for two
        // frames and hidden in the third; the branch runs once more and then rests. After a ready
        // shot it hides at once.
        m_tooEarlyFor -= OrvikTime::DeltaTime();
        progressSlider->SetColor(Color::Red());
        progressSlider->SetIsVisible(gun && m_tooEarlyFor > 0 && !m_isInvisible.Value());
    }
}

// --- What the player suffers ---

void GameUIReloadBarController::UpdateStatusBars(PlayerController* player) {
    if (!statusBarPoison || !statusBarDrain) return;
    const float scalar = GameUIRoot::GameUIScalar();
    StatusBarPanel->transform()->SetLocalScale(Vector3::One() / scalar);
    // The test for a player comes first and guards the calls behind it. When this is false, the
    // bars and the charge are hidden together.
    const bool isShown =
        player && !player->healthHaver()->IsDead() && !player->IsFalling() && !GameManager::Instance()->IsPaused();
    // Half the sprite's height and a little more: a height of 1.5 gives an offset of 1 upwards.
    if (isShown) AttachTo(player, {0.1f, player->SpriteDimensions().y * 0.5f + 0.25f, 0});

    if (!m_isReloading) ShowCharge(isShown ? player->CurrentGun() : nullptr);

    std::vector<qvProgressBar*> shown;
    // Collects the bars that are visible, so that they can stand side by side without gaps for the
    // others.
    auto show = [&](qvProgressBar* bar, bool isSuffered, float value) {
        if (!bar) return;
        bar->SetIsVisible(isSuffered);
        if (!isSuffered) return;
        bar->SetValue(value);
        shown.push_back(bar);
    };
    show(statusBarPoison, isShown && player->CurrentPoisonMeterValue > 0,
         isShown ? player->CurrentPoisonMeterValue : 0);
    show(statusBarDrain, isShown && player->CurrentDrainMeterValue > 0, isShown ? player->CurrentDrainMeterValue : 0);
    // Fire goes by whether the player burns, the other three by a value above 0. The 0 passed on
    // otherwise avoids reading from a player who may be null.
    show(statusBarFire, isShown && player->IsOnFire(), isShown ? player->CurrentFireMeterValue : 0);
    show(statusBarCurse, isShown && player->CurrentCurseMeterValue > 0, isShown ? player->CurrentCurseMeterValue : 0);

    constexpr float kStep = 36;
    for (size_t i = 0; i < shown.size(); ++i) {
        // Centres the row around 36: one bar stands at 36, two at 18 and 54, three at 0, 36 and
        // 72. With none the loop doesn't run, so the size minus 1 can't wrap around.
        float fromMiddle = static_cast<float>(i) - static_cast<float>(shown.size() - 1) / 2;
        shown[i]->SetRelativePosition({kStep + kStep * fromMiddle, -12 / scalar, 0});
    }
}

bool GameUIReloadBarController::AnyStatusBarVisible() const {
    return std::ranges::any_of(
        std::initializer_list<const qvProgressBar*>{statusBarDrain, statusBarCurse, statusBarFire, statusBarPoison},
        [](const qvProgressBar* bar) { return bar && bar->IsVisible(); });
}

// --- Over the player ---

Vector3 GameUIReloadBarController::ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera) {
    return qvFollowObject::ConvertWorldSpaces(inPoint, inCamera, outCamera);
}

void GameUIReloadBarController::OnMainCameraFinishedFrame() {
    // Without a player or anything visible the conversion would be wasted.
    if (!m_attachPlayer || (!progressSlider->IsVisible() && !AnyStatusBarVisible())) return;
    constexpr float kAbove = 48;
    const float pixel = progressSlider->PixelsToUnits();
    // Taken after the camera has finished, so that slider and player don't drift apart while it
    // moves.
    Vector3 over = m_attachPlayer->LockedApproximateSpriteCenter() + m_worldOffset;
    over.z = 0;
    Vector3 place = ConvertWorldSpaces(over, GameManager::Instance()->MainCameraController()->Camera(),
                                       progressSlider->GetManager()->RenderCamera());
    place.z = 0;
    // Half the drawn width to the left puts the middle of the slider over the player: 120 wide at
    // a scalar of 2 is 60 on the screen and moves by 30.
    place.x -= progressSlider->Width() / (GameUIRoot::GameUIScalar() * 2) * pixel;
    place = QuantizeFloor(place, GameUIRoot::GridStep(progressSlider));
    progressSlider->transform()->SetPosition(place);
    // Derived from the snapped place, so that the bars keep an even distance of 48 pixels to the
    // slider.
    StatusBarPanel->transform()->SetPosition(place + Vector3(0, kAbove * pixel));
}
