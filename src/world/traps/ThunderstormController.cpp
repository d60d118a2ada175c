/*
 * Moves a rain system along with the camera, keeps its sound running, blows the drops sideways and
 * lets lightning strike at random intervals. EachFrame does this in order: the camera step also
 * sets the emission rate, which the sound check then reads. A strike is up to three kinds of
 * routine started together, for the screen, the listed renderers and the ambient light. They share
 * no state and keep in step only through kBetweenFlashes.
 */
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/pasts/TimeTubeCreditsController.h"

// The weather of a floor: rain that follows the camera, wind, and lightning that hurts nobody.
class ThunderstormController : public Component {
public:
    bool DoLighting = true;
    float MinTimeBetweenLightningStrikes = 5;
    float MaxTimeBetweenLightningStrikes = 10;
    Ref<Transform> RainSystemTransform;
    ScreenShakeSettings ThunderShake;
    bool TrackCamera = true;
    // Less rain the further up the camera, or the player, is: from where it is full to where there is none.
    bool DecayVertical = false;
    // x is the height up to which the rain is full, y the height at which it ends.
    Vector2 DecayYRange;
    bool DecayTrackPlayer = false;
    std::vector<Ref<Renderer>> LightningRenderers;  // seen for an instant
    bool ModifyAmbient = false;
    float AmbientBoost = 0.25f;
    float ZOffset = -20;

    void WhenStarted() override {
        // FollowCamera moves the rain by the camera's change since this position, so it has to be
        // known before the first frame.
        m_lastCameraPosition = CameraPosition();
        RainSystemTransform->SetPosition(m_lastCameraPosition + Vector3(0, 20, 20));
        m_lightningTimer = NextDelay();
        m_system = RainSystemTransform->GetComponent<ParticleSystem>();
        // The full rate, read before any decay. Later rates are computed from it and not from the
        // current one, or the rain would thin out further in each frame.
        m_cachedEmissionRate = OrvikUtility::GetEmissionRate(m_system);
    }

    void EachFrame() override {
        // The lightning timer stands still too while a level loads.
        if (GameManager::Instance()->IsLoadingLevel()) return;
        if (TrackCamera) FollowCamera();
        HeldSound::Keep(this, IsRainHeard(), "Play_ENV_rain_loop_01", "Stop_ENV_rain_loop_01");
        if (DoLighting) UpdateLightning();
        BlowRain();
    }

private:
    static constexpr float kBetweenFlashes = 0.4f;

    static Vector3 CameraPosition() { return GameManager::Instance()->MainCameraController()->transform()->Position(); }
    static float FrameTime() {
        // During a boss intro a fixed step replaces the frame's delta, so lightning and wind go on
        // whatever the game's clock does.
        return GameManager::IsBossIntro ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
    }
    float NextDelay() const { return Random::Range(MinTimeBetweenLightningStrikes, MaxTimeBetweenLightningStrikes); }

    void FollowCamera() {
        const Vector3 camera = CameraPosition();
        // Adding only the camera's movement keeps the rain's offset from it. The exchange stores
        // the new position in the same step, so no movement counts twice.
        Vector3 place = RainSystemTransform->Position() + camera - std::exchange(m_lastCameraPosition, camera);
        // Depth follows height: at y 30 with the default offset of -20, z becomes 10.
        place.z = place.y + ZOffset;
        RainSystemTransform->SetPosition(place);
        if (!DecayVertical) return;
        const float y = DecayTrackPlayer ? LeadingPlayer()->CenterPosition().y : camera.y;
        // With a range of 10 to 30 and y at 15, the quotient is 0.25 and three quarters of the
        // full rate remain.
        const float part = Mathf::Lerp(1, 0, (y - DecayYRange.x) / (DecayYRange.y - DecayYRange.x));
        OrvikUtility::SetEmissionRate(m_system, m_cachedEmissionRate * part);
    }

    bool IsRainHeard() const {
        return OrvikUtility::GetEmissionRate(m_system) > 0 && !TimeTubeCreditsController::IsTimeTubing &&
               Book::IsShut();
    }

    void UpdateLightning() {
        m_lightningTimer -= FrameTime();
        if (m_lightningTimer > 0) return;
        // Above the decay range there is no thunder, screen flash or shake, but the renderers and
        // the ambient light still flash.
        if (!DecayVertical || m_lastCameraPosition.y < DecayYRange.y) StartRoutine(DoLightningStrike());
        for (Renderer* target : LightningRenderers) StartRoutine(ProcessLightningRenderer(target));
        if (ModifyAmbient) StartRoutine(HandleLightningAmbientBoost());
        m_lightningTimer = NextDelay();
    }

    void BlowRain() {
        constexpr float kForce = 7, kSlowness = 20;
        // The sine changes sign every 20 pi seconds, so the wind turns about once a minute. Its
        // push adds to each drop's velocity, so older drops drift faster.
        const float wind = kForce * Mathf::Sin(Time::TimeSinceLevelLoad() / kSlowness) * FrameTime();
        for (Particle& drop : m_system->Particles()) drop.velocity.x += wind;
    }

    Routine DoLightningStrike() {
        Audio::Post("Play_ENV_thunder_flash_01", gameObject());
        constexpr Color kFirst(1, 1, 1, 0.3f), kSecond(1, 1, 1, 0.15f);
        Pixelator::Instance()->FadeToColor(0.2f, kFirst, true, 0.05f);
        co_await Seconds(kBetweenFlashes);
        Pixelator::Instance()->FadeToColor(0.3f, kSecond, true, 0.05f);
        co_await Seconds(0.1f);
        // The shake comes half a second after the first flash, 0.4 and then 0.1 s.
        GameManager::Instance()->MainCameraController()->DoScreenShake(ThunderShake, {});
    }

    static Routine InvariantWait(float duration) { co_await InvariantSeconds(duration); }

    static Routine ProcessLightningRenderer(Ref<Renderer> target) {
        target->SetEnabled(true);
        co_await InvariantWait(0.05f);
        target->SetEnabled(false);
        // Takes off the 0.05 s already spent, so the second showing begins 0.4 s after the first,
        // with the second flash.
        co_await InvariantWait(kBetweenFlashes - 0.05f);
        target->SetEnabled(true);
        co_await InvariantWait(0.1f);
        target->SetEnabled(false);
    }

    Routine HandleLightningAmbientBoost() {
        // Read before the override begins, as both fades must end at the colour the floor had.
        const Color usual = AmbientLight::GetColor();
        const Color boosted(usual.r + AmbientBoost, usual.g + AmbientBoost, usual.b + AmbientBoost, 1);
        Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
        floor->OverrideAmbientLight = true;
        // One fade for each flash. The first lasts until the second flash, when the light jumps
        // back to the boosted colour and fades again within 0.3 s.
        for (float duration : {kBetweenFlashes, 0.3f})
            co_await Over(duration, InvariantTime,
                          [&](float part) { floor->OverrideAmbientColor = Color::Lerp(boosted, usual, part); });
        floor->OverrideAmbientLight = false;
    }

    Vector3 m_lastCameraPosition;
    Ref<ParticleSystem> m_system;
    float m_cachedEmissionRate = 0;
    float m_lightningTimer = 0;
};
CLASS(ThunderstormController, Component, DoLighting, MinTimeBetweenLightningStrikes, MaxTimeBetweenLightningStrikes,
      RainSystemTransform, ThunderShake, TrackCamera, DecayVertical, DecayYRange, DecayTrackPlayer, LightningRenderers,
      ModifyAmbient, AmbientBoost, ZOffset);
