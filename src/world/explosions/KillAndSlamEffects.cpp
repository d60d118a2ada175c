/*
 * Plays out two effects of heavy blows as timed routines. The first listens to a projectile's
 * hits: a fatal one on an ordinary enemy removes the enemy and leaves a glowing copy of its
 * sprite, which drifts and burns away. That routine runs on the dungeon and holds its own
 * references, because the projectile may be gone before it is done. The second runs on its own
 * object from the moment it spawns and sets down a row of slams with dust beside them.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/effects/VFXPool.h"

// What powerful hits leave behind.
namespace {
// On a projectile: ordinary enemies whom it kills burn away in the air.
class CombineEvaporateEffect : public Component {
public:
    Ref<GameObject> ParticleSystemToSpawn;

    // Needs a Projectile on the same object, as the result is used without a test.
    void WhenStarted() override {
        GetComponent<Projectile>()->OnHitEnemy.Add<&CombineEvaporateEffect::HandleHitEnemy>(this);
    }

private:
    void HandleHitEnemy(Projectile* proj, SpeculativeRigidbody* hitRigidbody, bool fatal) {
        if (!fatal || !hitRigidbody) return;
        auto* enemy = hitRigidbody->GetComponent<AIActor>();
        if (!enemy || !enemy->IsNormalEnemy) return;
        // Bosses are left out even when they count as normal enemies, so their death takes its
        // usual course.
        if (enemy->healthHaver() && enemy->healthHaver()->IsBoss()) return;
        // The floor outlives the projectile.
        GameManager::Instance()->Dungeon()->StartRoutine(
            HandleEnemyDeath(enemy, proj->LastVelocity, ParticleSystemToSpawn));
    }

    // Static and fed by value, so nothing in it reaches back to the component on the projectile
    // after the first wait.
    static FreeRoutine HandleEnemyDeath(Ref<AIActor> target, Vector2 motionDirection, Ref<GameObject> particles) {
        constexpr float kSeconds = 2.5f;
        // No wait may come between this and the copying below, which still reads the enemy's
        // sprite, layer and palette.
        target->EraseFromExistenceWithRewards();
        Ref<Transform> image = CreateEmptySprite(target);
        auto* copy = image->gameObject()->GetComponentInChildren<spkSprite>();
        if (particles) SpreadParticles(particles, copy, image);
        Ref<Material> material = copy->renderer()->OwnMaterial();
        LetGlow(material);
        // Glow climbs from 1 to 10 while the burn goes from 0 to 1, so halfway they stand at 5.5
        // and 0.5. The direction is normalized, so the copy drifts 1 unit a second however fast
        // the projectile flew. The image can vanish during a wait, hence the test here and again
        // after the loop.
        co_await Over(kSeconds, [&](float part) {
            if (!image) return false;
            material->SetFloat("_EmissivePower", Mathf::Lerp(1, 10, part));
            material->SetFloat("_BurnAmount", part);
            image->SetPosition(image->Position() + ToVector3ZUp(motionDirection.Normalized() * OrvikTime::DeltaTime()));
            return true;
        });
        if (image) image->gameObject()->Destroy();
    }

    // The picture of the enemy, below an object in its middle.
    static Transform* CreateEmptySprite(const AIActor* target) {
        GameObject* image = GameObject::Create("suck image");
        image->SetLayer(target->gameObject()->Layer());
        image->transform()->SetPosition(target->sprite()->transform()->Position());
        auto* copy = spkSprite::AddComponent(image, target->sprite()->Collection(), target->sprite()->spriteId());
        // The parent sits at the sprite's centre, and its transform is what the caller moves and
        // destroys; the picture goes along as its child.
        GameObject* parent = GameObject::Create("image parent");
        parent->transform()->SetPosition(copy->WorldCenter());
        image->transform()->SetParent(parent->transform());
        copy->SetUsesOverrideMaterial(true);
        if (target->optionalPalette)
            copy->renderer()->OwnMaterial()->SetTexture("_PaletteTex", target->optionalPalette);
        return parent->transform();
    }

    // The cloud becomes a child of the image's parent, so it drifts and ends with it. Its emitting
    // shape is stretched to the sprite's bounds, so that a large enemy gives off particles over
    // its whole size.
    static void SpreadParticles(const GameObject* particles, const spkSprite* copy, Transform* parent) {
        const Vector2 center = copy->WorldCenter();
        GameObject* cloud = GameObject::Instantiate(particles, ToVector3ZisY(center));
        cloud->transform()->SetParent(parent);
        cloud->transform()->SetPosition(center);
        const Vector3 size = copy->GetBounds().Size();
        if (auto* system = cloud->GetComponent<ParticleSystem>()) system->shapeScale = {size.x, size.y, 0.125f};
    }

    // The keywords come in pairs of opposites, so one is turned off as the other is turned on;
    // otherwise both could be set at once.
    static void LetGlow(Material* material) {
        material->DisableKeyword("TINTING_OFF");
        material->EnableKeyword("TINTING_ON");
        material->DisableKeyword("EMISSIVE_OFF");
        material->EnableKeyword("EMISSIVE_ON");
        material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
        material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
        material->SetFloat("_EmissiveThresholdSensitivity", 5);
        material->SetFloat("_EmissiveColorPower", 1);
    }
};
CLASS(CombineEvaporateEffect, Component, ParticleSystemToSpawn);

// A line of blows into the ground, along the object's right, each with dust on both sides.
class IronKnightSlamVfx : public Component {
public:
    VFXPool SlamVfx;
    float SlamCount = 0;
    float SlamDistance = 0;
    float SlamDelay = 0;
    VFXPool DustVfx;
    float DustOffset = 0;

    void OnSpawned() override { StartRoutine(DoVfx()); }

private:
    Routine DoVfx() {
        // Position and direction are read a frame after the spawn, so that changes made to the
        // transform in between still count. After that the line is fixed, even if the object
        // turns.
        co_await NextFrame();
        const Vector2 direction = transform()->Right();
        const Vector2 side = Rotate(direction, 90);
        Vector2 place = transform()->Position();
        for (int i = 0; static_cast<float>(i) < SlamCount; ++i) {
            SlamVfx.SpawnAtPosition(ToVector3ZUp(place));
            DustVfx.SpawnAtPosition(ToVector3ZUp(place + side * DustOffset));
            DustVfx.SpawnAtPosition(ToVector3ZUp(place - side * DustOffset));
            // No wait follows the last blow. With a SlamCount of 3 and a SlamDistance of 2, blows
            // land at 0, 2 and 4 units with two delays between them. A fractional count rounds up,
            // so 2.5 also gives three.
            if (static_cast<float>(i) >= SlamCount - 1) continue;
            co_await Seconds(SlamDelay);
            place += direction * SlamDistance;
        }
    }
};
CLASS(IronKnightSlamVfx, Component, SlamVfx, SlamCount, SlamDistance, SlamDelay, DustVfx, DustOffset);
}  // namespace
