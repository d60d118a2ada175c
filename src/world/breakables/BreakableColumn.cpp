/*
 * Takes a pillar through three states, whole, cracked and destroyed, and back again. Collisions
 * come in at HandlePreCollision, which picks Crack or BlowUp and then sends the new state to the
 * partner. There s_breaks finds the column by its place, and BecomeAs takes the same step without
 * sending anything on. Cracks and rubble are both drawn through Show, which keeps the untouched
 * looks in m_whole; StandUp needs them to put the column back.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "net/WorldEvent.h"
#include "physics/BecomeSolid.h"
#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "state/IRemembers.h"
#include "world/breakables/BreakableChunk.h"
#include "world/effects/VFXPool.h"
#include "world/explosions/Exploder.h"

// The order of the values counts: BecomeAs compares them and only ever goes upwards.
ENUM(BreakableColumnState, Default = 0, Damaged = 1, Destroyed = 2);

// A pillar that only the tank can break: its first hit cracks it, the second one blows it up. Whatever boss rams it
// goes through at once. It stands again when the fight begins anew.
class BreakableColumn : public DungeonPlaceableBehaviour, public IRemembers {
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
        if (RoomHandler* room = GetAbsoluteParentRoom()) room->OnDarkSoulsReset.Add<&BreakableColumn::StandUp>(this);
    }

    // Restores the looks alone from the remembered m_state. Crack and BlowUp would bring the
    // flakes and the explosion again.
    void GoOnAsRemembered() override {
        if (m_state == State::Damaged) ShowCracks();
        if (m_state == State::Destroyed) LieDown();
    }

    // As the partner has seen it.
    void BecomeAs(State state, Vector2 contact, Vector2 normal) {
        // A message that comes late or twice changes nothing. A whole column that is told
        // Destroyed skips the cracks and blows up directly.
        if (state <= m_state) return;
        state == State::Damaged ? Crack() : BlowUp(contact, normal);
    }

private:
    static bool IsTanks(const Projectile* projectile) {
        // Only the beginning of the name has to match, so "VareDezudad_Rocket_Projectile(Clone)"
        // counts too. Without a projectile the answer is no, which lets HandlePreCollision ask
        // about whatever touches the column.
        static constexpr std::string_view kNames[] = {"VareDezudad_Fast_Projectile", "VareDezudad_Scatter_Projectile",
                                                      "VareDezudad_Spawn_Projectile", "VareDezudad_Rocket_Projectile"};
        return projectile && std::ranges::any_of(kNames, [projectile](std::string_view name) {
                   return projectile->Name().starts_with(name);
               });
    }

    static bool IsRammedBy(const SpeculativeRigidbody& body) {
        // Must be exceeded: a boss that moves at exactly 10 doesn't ram, one at 12 does.
        constexpr float kFasterThanItWalks = 10;
        return body.aiActor() && body.aiActor()->healthHaver()->IsBoss() &&
               body.Velocity.Magnitude() > kFasterThanItWalks;
    }

    // Runs before the collision is resolved, so it can still call it off. A first shot takes
    // Default to Damaged and returns; a second one finds Damaged and goes on to BlowUp. A ramming
    // boss skips the first step in either state.
    void HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* other, PixelCollider*) {
        const bool isRammed = IsRammedBy(*other);
        if ((!isRammed && !IsTanks(other->projectile())) || m_state == State::Destroyed) return;
        const LinearCastResult* contact = PhysicsEngine::PendingCastResult;
        if (m_state == State::Default && !isRammed) {
            Crack();
            // A shot that already overlaps the column doesn't stop at the cracks but goes on to
            // blow it up in the same call. The partner then hears only of Destroyed.
            if (!contact->Overlap) return TellPartner(*contact);
        }
        // Calls off the collision, so that what broke the column isn't stopped by it.
        PhysicsEngine::SkipCollision = true;
        BlowUp(contact->Contact, contact->Normal);
        // Must come after BlowUp, since the message carries m_state as it is now.
        TellPartner(*contact);
    }

    void TellPartner(const LinearCastResult& contact) const;

    void Crack() {
        m_state = State::Damaged;
        ShowCracks();
        SpawnFlakes();
    }

    void ShowCracks() { Show(damagedSprite); }

    void Show(const std::string& picture) {
        // Kept only once, before the first change. When a cracked column is destroyed, m_whole
        // still holds the whole picture and not the cracked one.
        if (!m_whole) m_whole = {sprite()->spriteId(), sprite()->HeightOffGround, gameObject()->Layer()};
        sprite()->SetSprite(sprite()->GetSpriteIdByName(picture));
    }

    void BlowUp(Vector2 contact, Vector2 normal) {
        // Set before the blast, so that a collision handled from here on finds the column
        // Destroyed and leaves it alone.
        m_state = State::Destroyed;
        Exploder::Explode(contact, explosionData, normal);
        SpawnFlakes();
        LieDown();
        // The false keeps the object from being destroyed with its chunks, since StandUp needs it
        // later. The contact point is the origin from which the pieces are driven.
        if (auto* chunk = GetComponent<BreakableChunk>()) chunk->Trigger(false, Vector3(contact));
    }

    void LieDown() {
        // Has to come first: Show stores height and layer, which are overwritten below.
        Show(destroyedSprite);
        specRigidbody()->SetEnabled(false);
        SetAreaPassable();
        sprite()->SetIsPerpendicular(false);
        sprite()->HeightOffGround = -1.95f;
        sprite()->UpdateZDepth();
        gameObject()->SetLayer(Layers::BG_Critical);
    }

    void StandUp() {
        // Empty means that the looks were never changed, so there is nothing to undo.
        if (!m_whole) return;
        // Emptied as it is read, so that the next crack stores the looks afresh.
        const Looks whole = *std::exchange(m_whole, std::nullopt);
        m_state = State::Default;
        sprite()->SetSprite(whole.sprite);
        sprite()->SetIsPerpendicular(true);
        sprite()->HeightOffGround = whole.height;
        sprite()->UpdateZDepth();
        gameObject()->SetLayer(whole.layer);
        BecomeSolid(specRigidbody());
        SetAreaPassable();  // until whatever stands there is counted again
    }

    void SpawnFlakes() {
        for (int i = 0; i < flakeCount; ++i) {
            // With no duration all flakes come at once. Otherwise each gets its own random wait: 5
            // flakes over 0.5 seconds come at five separate moments within that half second.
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
        // The area stretches right and up from the column's position, which is its lower left
        // corner.
        const Vector3 place = transform()->Position() +
                              Vector3(Random::Range(0.0f, flakeAreaWidth), Random::Range(0.0f, flakeAreaHeight), 0);
        puff.SpawnAtPosition(place);
        auto* rubble = GameObject::Instantiate(flake, place)->GetComponent<spkBaseSprite>();
        rubble->HeightOffGround = 0.1f;
        sprite()->AttachRenderer(rubble);
        rubble->UpdateZDepth();
    }

    struct Looks {
        int sprite = 0;
        float height = 0;
        int layer = 0;
    };

    State m_state = State::Default;
    std::optional<Looks> m_whole;  // of one that is not
};
CLASS(BreakableColumn, DungeonPlaceableBehaviour, damagedSprite, destroyedSprite, flake, puff, flakeCount,
      flakeAreaWidth, flakeAreaHeight, flakeSpawnDuration, explosionData);
// m_whole isn't part of this, so GoOnAsRemembered must go through Show to fill it.
SHARED_STATE(BreakableColumn, m_state);

// A boss rides past it in the other player's world, or a shot misses it there.
static const WorldEvent<Vector2, BreakableColumnState, Vector2, Vector2> s_breaks(
    "ColumnBreaks", EventPath::ToOthers,
    [](Vector2 place, BreakableColumnState state, Vector2 contact, Vector2 normal) {
        // Columns are told apart by position alone, so one has to stand at the same place in both
        // worlds, to within 0.1.
        constexpr float kSamePlace = 0.1f;
        for (BreakableColumn* column : FindAll<BreakableColumn>(true))
            if (Vector2::Distance(column->transform()->Position(), place) < kSamePlace)
                column->BecomeAs(state, contact, normal);
    });

void BreakableColumn::TellPartner(const LinearCastResult& contact) const {
    s_breaks.Tell(transform()->Position(), m_state, contact.Contact, contact.Normal);
}
