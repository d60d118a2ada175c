#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Random.h"
#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/breakables/BreakableChunk.h"
#include "world/explosions/Exploder.h"

#include "world/effects/VFXPool.h"

ENUM(BreakableColumnState, Default = 0, Damaged = 1, Destroyed = 2);

// A pillar that only the tank can break: its first hit cracks it, the second one blows it up. It drives through at
// once.
class BreakableColumn : public DungeonPlaceableBehaviour {
public:
    using State = BreakableColumnState;

    std::string damagedSprite;
    std::string destroyedSprite;
    Ref<GameObject> flake;
    VFXPool puff;
    int flakeCount = 0;
    float flakeAreaWidth = 0;
    float flakeAreaHeight = 0;
    float flakeSpawnDuration = 0;
    Ref<ExplosionData> explosionData;

    void WhenStarted() override {
        specRigidbody()->OnPreRigidbodyCollision.Add<&BreakableColumn::HandlePreCollision>(this);
    }

private:
    static bool IsTanks(const Projectile* projectile) {
        static constexpr std::string_view kNames[] = {"VareDezudad_Fast_Projectile", "VareDezudad_Scatter_Projectile",
                                                      "VareDezudad_Spawn_Projectile", "VareDezudad_Rocket_Projectile"};
        return projectile && std::ranges::any_of(kNames, [projectile](std::string_view name) {
                   return projectile->Name().starts_with(name);
               });
    }

    static bool IsRammedBy(const SpeculativeRigidbody& body) {
        constexpr float kFasterThanItWalks = 10;
        return body.aiActor() && body.aiActor()->healthHaver()->IsBoss() &&
               body.Velocity.Magnitude() > kFasterThanItWalks;
    }

    void HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* other, PixelCollider*) {
        const bool isRammed = IsRammedBy(*other);
        if ((!isRammed && !IsTanks(other->projectile())) || m_state == State::Destroyed) return;
        const LinearCastResult* contact = PhysicsEngine::PendingCastResult;
        if (m_state == State::Default && !isRammed) {
            sprite()->SetSprite(sprite()->GetSpriteIdByName(damagedSprite));
            m_state = State::Damaged;
            SpawnFlakes();
            if (!contact->Overlap) return;
        }
        PhysicsEngine::SkipCollision = true;
        BlowUp(*contact);
    }

    void BlowUp(const LinearCastResult& contact) {
        m_state = State::Destroyed;
        Exploder::Explode(contact.Contact, explosionData, contact.Normal);
        sprite()->SetSprite(sprite()->GetSpriteIdByName(destroyedSprite));
        specRigidbody()->SetEnabled(false);
        SetAreaPassable();
        sprite()->SetIsPerpendicular(false);
        sprite()->HeightOffGround = -1.95f;
        sprite()->UpdateZDepth();
        gameObject()->SetLayer(Layers::BG_Critical);
        if (auto* chunk = GetComponent<BreakableChunk>()) chunk->Trigger(false, Vector3(contact.Contact));
    }

    void SpawnFlakes() {
        for (int i = 0; i < flakeCount; ++i) {
            if (flakeSpawnDuration == 0)
                SpawnRandomizeFlakes();
            else
                StartRoutine(SpawnFlakeAfter(Random::Range(0.0f, flakeSpawnDuration)));
        }
    }
    Routine SpawnFlakeAfter(float delay) {
        co_await Seconds(delay);
        SpawnRandomizeFlakes();
    }
    void SpawnRandomizeFlakes() {
        const Vector3 place = transform()->Position() +
                              Vector3(Random::Range(0.0f, flakeAreaWidth), Random::Range(0.0f, flakeAreaHeight), 0);
        puff.SpawnAtPosition(place);
        auto* rubble = GameObject::Instantiate(flake, place)->GetComponent<spkBaseSprite>();
        rubble->HeightOffGround = 0.1f;
        sprite()->AttachRenderer(rubble);
        rubble->UpdateZDepth();
    }

    State m_state = State::Default;
};
CLASS(BreakableColumn, DungeonPlaceableBehaviour, damagedSprite, destroyedSprite, flake, puff, flakeCount,
      flakeAreaWidth, flakeAreaHeight, flakeSpawnDuration, explosionData);
