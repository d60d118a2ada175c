// Challenges in which players see only what is in their light.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "modes/ChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/OrvikUtility_View.h"
#include "view/Pixelator.h"

// What both have in common: a pass over the picture that leaves a cone of light before each player.
class FlashlightChallengeModifier : public ChallengeModifier {
public:
    Ref<Shader> DarknessEffectShader;

    void EachFrameLate() override {
        // The material is null until Darken has made it, and then there is nothing to update.
        // Second() needs no check of its own, for it falls back on First().
        if (!m_material || !First()) return;  // the run may be over
        m_material->SetFloat("_ConeAngle", Cone());
        m_material->SetVector("_Player1ScreenPosition", Light(*First()));
        m_material->SetVector("_Player2ScreenPosition", Light(*Second()));
    }
    void WhenDestroyed() override {
        // Only a modifier that made a material clears the pass. One that found the pass taken and
        // never darkened leaves it alone.
        if (m_material && Pixelator::HasInstance()) Pixelator::Instance()->AdditionalCoreStackRenderPass = nullptr;
    }

protected:
    virtual float Cone() const = 0;  // half its angle
    // Without a Pixelator no material is made, and the later steps that test m_material do
    // nothing.
    void Darken() {
        if (!Pixelator::HasInstance()) return;
        m_material = New<Material>(DarknessEffectShader.Get());
        Pixelator::Instance()->AdditionalCoreStackRenderPass = m_material;
    }
    static PlayerController* First() { return GameManager::Instance()->PrimaryPlayer(); }
    // The first one again for who plays alone.
    static PlayerController* Second() {
        GameManager* game = GameManager::Instance();
        const bool isForTwo = GameManager::IsLocalCoop() || GameNetPortal::IsMultiplayerMode();
        return isForTwo && game->SecondaryPlayer() ? game->SecondaryPlayer() : First();
    }

private:
    static Vector4 Light(const PlayerController& player) {
        const Vector2 place =
            OrvikUtility::WorldPointToViewport(player.CenterPosition(), OrvikUtility::ViewportType::Camera);
        float angle = player.FacingDirection();
        // Folds only the far ends of the range: 300 becomes -60 and -300 becomes 60, while 200
        // stays 200.
        if (angle > 270) angle -= 360;
        if (angle < -270) angle += 360;
        // The shader gets the place in x and y and the angle in z; the last number is unused and
        // stays 0.
        return {place.x, place.y, angle, 0};
    }

    Ref<Material> m_material;
};
CLASS(FlashlightChallengeModifier, ChallengeModifier, DarknessEffectShader);

class DarknessChallengeModifier : public FlashlightChallengeModifier {
public:
    float FlashlightAngle = 25;

    void WhenStarted() override { Darken(); }

protected:
    float Cone() const override { return FlashlightAngle; }
};
CLASS(DarknessChallengeModifier, FlashlightChallengeModifier, FlashlightAngle);

// Enemies stand still in the light, and grow stronger in the dark.
class BooRoomChallengeModifier : public FlashlightChallengeModifier {
public:
    float ConeAngle = 45;

    void WhenStarted() override {
        // Leaves a pass that is already set in place. The rules for enemies in EachFrame work all
        // the same, as they don't depend on the material.
        if (Pixelator::HasInstance() && !Pixelator::Instance()->AdditionalCoreStackRenderPass) Darken();
    }
    void EachFrame() override {
        // The first player's room decides whose enemies are looked at, for the second player too.
        const RoomHandler* room = First() ? First()->CurrentRoom() : nullptr;
        if (!room) return;
        for (const Ref<AIActor>& enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            const HealthHaver* health = enemy ? enemy->healthHaver() : nullptr;
            if (!health || !enemy->IsNormalEnemy || health->IsBoss() || health->IsDead()) continue;
            // The light of one player is enough. For who plays alone both calls test the same
            // player.
            if (IsLit(*First(), *enemy) || IsLit(*Second(), *enemy))
                Freeze(enemy.Get());
            else if (!enemy->IsBlackPhantom())
                enemy->BecomeBlackPhantom();
        }
    }

protected:
    float Cone() const override { return ConeAngle; }

private:
    // Follows the gun where there is one. Ghosts and players without a gun have their angle taken
    // from the body's centre to the aim point.
    static float AimAngle(const PlayerController& player) {
        const Gun* gun = player.CurrentGun();
        return gun && !player.IsGhost
                   ? gun->gunAngle
                   : Vector2Extensions::ToAngle(Vector2(player.unadjustedAimPoint) - player.CenterPosition());
    }
    bool IsLit(const PlayerController& player, const AIActor& enemy) const {
        const float way = Vector2Extensions::ToAngle(enemy.CenterPosition() - player.CenterPosition());
        // DeltaAngle takes the short way round: an aim of 350 and an enemy at 10 differ by 20,
        // which is lit at 45. The limit counts to either side, so 45 covers 90 degrees in all.
        // Neither distance nor walls matter.
        return std::abs(Mathf::DeltaAngle(AimAngle(player), way)) < ConeAngle;
    }
    static void Freeze(AIActor* enemy) {
        constexpr float kDuration = 0.25f;  // until the next frame renews it
        if (enemy->behaviorSpeculator()) enemy->behaviorSpeculator()->Stun(kDuration);
        // Undoes what the dark did, so an enemy changes back and forth as the light passes over
        // it.
        if (enemy->IsBlackPhantom()) enemy->UnbecomeBlackPhantom();
    }
};
CLASS(BooRoomChallengeModifier, FlashlightChallengeModifier, ConeAngle);
