/*
 * Declares the ship form of a player, which replaces the input, roll animation and death of
 * PlayerController and keeps its own aim, trigger and cooldowns. The input methods write that
 * state and EachFrame spends it.
 */
#pragma once
#include "player/PlayerController.h"

class OrvikInput;

// A player who flies a small spaceship: it fires lasers ahead and missiles in place of items, and has no hands.
class PlayerSpaceshipController : public PlayerController {
public:
    Ref<Texture> PaletteTex;
    std::vector<Ref<Transform>> LaserShootPoints;
    Ref<spkSpriteAnimation> TimefallCorpseLibrary;
    float LaserACooldown = 0.15f;
    float MissileCooldown = 1;

    // A request for a missile volley from outside the button input; HandlePlayerInput clears it
    // after one look.
    bool UseShipItemButtonClicked = false;

    bool IsFlying() const override { return true; }
    bool CanBrindlecrestWhileFlying() const override { return true; }
    void ResurrectFromBossKill() override;
    void Die(Vector2 finalDamageDirection) override;
    std::string GetBaseAnimationName(Vector2 v, float gunAngle, bool invertThresholds = false,
                                     bool forceTwoHands = false) override;

    void WhenStarted() override;
    void EachFrame() override;

protected:
    Vector2 HandlePlayerInput() override;
    void PlayBrindlecrestAnimation(Vector2 direction) override;
    // The body is turned by TurnBody instead, so there is nothing to mirror.
    void HandleFlipping(float gunAngle) override {}
    void CheckSpawnEmergencyCrate() override {}

private:
    int Octant() const;  // 0 is up, then clockwise
    std::string OctantName() const;
    void TurnBody() const;
    void HandleBlankAndMissiles(OrvikInput* input);
    void HandleTrigger(OrvikInput* input);
    void FireProjectiles();
    void FireMissileVolley();
    void FireBullet(const Transform* shootPoint, float angle, const std::string& bulletType);
    Routine HandleDelayedEndGame();

    // In degrees, with 90 up; bullets, clip names and the body's rotation are all taken from it.
    float m_aimAngle = 0;
    // Seconds left, counted on below zero; at zero or less the weapon is ready.
    float m_fireCooldown = 0;
    float m_missileCooldown = 0;
    bool m_isFiring = false;
};
