/*
 * Tells in words what keeps a hero from being as he was and as he should be, such as effects that
 * outlast an item; an empty text means nothing. Remember has to come before Missing, which
 * compares his speed and roll with the remembered ones and judges the rest by fixed expectations.
 * MissingInPicture looks at the camera, time and picture, needs no hero, and is also the last part
 * of Missing.
 */
#include "playtest/PlaytestPoise.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/gfx/Renderer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

PlaytestPoise::Measures PlaytestPoise::Measure(const PlayerController& hero) {
    // The roll's methods take a hero who isn't const, while the callers here only have one who is.
    auto& self = const_cast<PlayerController&>(hero);
    return {.speed = hero.stats->GetStatValue(PlayerStatsStatType::MovementSpeed),
            .rollDistance = hero.rollStats.GetModifiedDistance(&self),
            .rollTime = hero.rollStats.GetModifiedTime(&self)};
}

void PlaytestPoise::Remember(const PlayerController& hero) { m_before = Measure(hero); }

static bool IsPictureWhole() {
    const Pixelator* picture = Pixelator::Instance();
    // Where there is no Pixelator nothing can be dark or pale, so that counts as whole.
    return !picture || (picture->fade >= 1 && picture->saturation == 1);
}

using Faults = std::initializer_list<std::pair<bool, const char*>>;
static std::string List(const Faults& faults) {
    std::string list;
    // The comma goes before each fault but the first, as in "he flies, he can't fall".
    for (const auto& [isSo, fault] : faults)
        if (isSo) list += (list.empty() ? "" : ", ") + std::string(fault);
    return list;
}

std::string PlaytestPoise::MissingInPicture() {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    return List({
        {camera->ManualControl(), "the camera doesn't follow him"},
        {camera->OverrideZoomScale() != 1 || camera->PreventAimLook.Value(), "the camera sees more or less"},
        {Time::TimeScale() != 1, "time is faster or slower"},
        {!IsPictureWhole(), "the picture is dark or pale"},
    });
}

std::string PlaytestPoise::Missing(const PlayerController& hero) const {
    constexpr float kSame = 0.01f;
    // One percent of the earlier value is allowed, which takes up rounding: with 7 before, 7.05 is
    // the same and 7.1 is not. With 0 before, every change counts.
    const auto differs = [](float before, float now) { return std::abs(before - now) > kSame * std::abs(before); };
    const Measures now = Measure(hero);
    const SpeculativeRigidbody& body = *hero.specRigidbody();
    const Gun* gun = hero.CurrentGun();
    // All conditions are worked out when the list is built, even after one is true. So a row that
    // uses the gun has to check it for null itself; the row about the missing gun doesn't protect
    // it.
    const std::string missing = List({
        {hero.CurrentInputState() != PlayerInputState::AllInput, "he can't move freely"},
        {hero.IsStationary.Value(), "he can't roll"},
        {hero.IsGunLocked.Value(), "he can't fire"},
        {!gun, "he has no gun in hand"},
        {hero.inventory->GunLocked.Value(), "he can't change his gun"},
        {!hero.IsVisible() || !hero.SelfRenderer()->IsEnabled(), "he can't be seen"},
        {gun && !gun->renderer()->IsEnabled(), "his gun can't be seen"},
        {hero.IsStealthed(), "nobody notices him"},
        {hero.IsFlying(), "he flies"},
        {hero.FallingProhibited || hero.IsCarriedOverPits.Value() || hero.ImmuneToPits.Value(), "he can't fall"},
        {!hero.healthHaver()->IsVulnerable(), "he can't be hurt"},
        {hero.IsEthereal.Value() || !body.IsEnabled() || !body.CollideWithOthers || !body.CollideWithTileMap ||
             body.PrimaryPixelCollider()->CollisionLayerIgnoreOverride != 0,
         "he can't be touched"},
        {!hero.ReceivesTouchDamage(), "touch doesn't hurt him"},
        {differs(m_before.speed, now.speed), "he is faster or slower"},
        {differs(m_before.rollDistance, now.rollDistance) || differs(m_before.rollTime, now.rollTime),
         "he rolls in another way"},
    });
    const std::string inPicture = MissingInPicture();
    // A comma only where both parts have something to say.
    return missing + (missing.empty() || inPicture.empty() ? "" : ", ") + inPicture;
}
