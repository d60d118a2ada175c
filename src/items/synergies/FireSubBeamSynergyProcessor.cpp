/*
 * Grows and steers extra beams while the owning player has a synergy. Each frame checks the source
 * and the owner, then either creates the whole set or moves the existing beams along with their
 * source. An empty list means that none were made yet, so a beam that becomes too short gives them
 * up and gets new ones once it is long enough again.
 */
#include "combat/beams/BasicBeamController.h"
#include "combat/beams/RaidenBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikBehaviour.h"
#include "core/Vector2Extensions.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

ENUM(FireSubBeamSynergyProcessorSubBeamMode, FROM_BEAM = 0, FROM_PROJECTILE_CENTER = 1);

namespace {
// Further beams grow out of a beam's sides, or all around out of a flying projectile. Angles are degrees.
class FireSubBeamSynergyProcessor : public OrvikBehaviour {
public:
    using SubBeamMode = FireSubBeamSynergyProcessorSubBeamMode;

    CustomSynergyType SynergyToCheck{};
    SubBeamMode Mode = SubBeamMode::FROM_BEAM;
    Ref<Projectile> SubBeamProjectile;
    int NumberBeams = 3;  // on each side
    float BeamAngle = 90;
    float FromProjectileDamageModifier = 0.5f;

    void WhenCreated() override { m_beam = GetComponent<BasicBeamController>(); }
    void EachFrame() override;
    void WhenDestroyed() override {
        CeaseAll();
        OrvikBehaviour::WhenDestroyed();
    }

private:
    // Keeps the place and angle relative to the source, from which the position and direction are
    // worked out afresh each frame.
    struct SubbeamData {
        Ref<BeamController> subbeam;
        float percent = 0;  // of the way along the beam
        float angle = 0;    // from the direction of the beam or projectile
    };

    bool IsFromBeam() const { return Mode == SubBeamMode::FROM_BEAM; }
    GameActor* Owner() const { return IsFromBeam() ? m_beam->Owner.Get() : projectile()->Owner(); }
    bool IsLongEnough() const;
    Vector2 OriginAt(float percent) const;
    Vector2 DirectionAt(float angle) const {
        return Rotate(IsFromBeam() ? m_beam->Direction : projectile()->Direction, angle);
    }
    void CreateAll();
    void Create(float percent, float angle);
    BeamController* CreateSubBeam(Vector2 position, Vector2 direction) const;
    void CeaseAll();

    Ref<BasicBeamController> m_beam;
    std::vector<SubbeamData> m_subbeams;
};
CLASS(FireSubBeamSynergyProcessor, OrvikBehaviour, SynergyToCheck, Mode, SubBeamProjectile, NumberBeams, BeamAngle,
      FromProjectileDamageModifier);

bool FireSubBeamSynergyProcessor::IsLongEnough() const {
    constexpr float kLeastLength = 1.5f;
    // Measures the straight line between the beam's two ends, not its length along a curve.
    return m_beam->State == BasicBeamController::BeamState::Firing &&
           Vector2::Distance(m_beam->GetPointOnBeam(0), m_beam->GetPointOnBeam(1)) > kLeastLength;
}

Vector2 FireSubBeamSynergyProcessor::OriginAt(float percent) const {
    // From a projectile all beams start at its center, and percent has no effect.
    return IsFromBeam() ? m_beam->GetPointOnBeam(percent) : specRigidbody()->UnitCenter();
}

void FireSubBeamSynergyProcessor::EachFrame() {
    // In beam mode Owner, OriginAt and DirectionAt go through m_beam, so this has to come first.
    if (IsFromBeam() && !m_beam) return;
    const auto* player = As<PlayerController>(Owner());
    if (!player || !player->HasActiveBonusSynergy(SynergyToCheck)) return;
    if (IsFromBeam() && !IsLongEnough()) return CeaseAll();
    if (m_subbeams.empty()) return CreateAll();
    for (const SubbeamData& data : m_subbeams) {
        // A beam that ended by itself keeps its entry, so the list doesn't become empty and no
        // replacement is made.
        if (!data.subbeam) continue;
        data.subbeam->Origin = OriginAt(data.percent);
        data.subbeam->Direction = DirectionAt(data.angle);
        // Moves the beam to the new origin, so that has to be set before.
        data.subbeam->LateUpdatePosition(data.subbeam->Origin);
    }
}

void FireSubBeamSynergyProcessor::CreateAll() {
    for (int i = 0; i < NumberBeams; ++i) {
        // Dividing by one more than the number keeps both ends of the beam free: 3 beams sit at
        // 0.25, 0.5 and 0.75.
        float percent = static_cast<float>(i + 1) / static_cast<float>(NumberBeams + 1);
        if (IsFromBeam()) {
            // One for each side, so NumberBeams = 3 makes six in all.
            Create(percent, BeamAngle);
            Create(percent, -BeamAngle);
        } else {
            // Spreads them evenly over the circle: 3 beams point to 0, 120 and 240 degrees from
            // the flight direction.
            Create(percent, 360.0f / static_cast<float>(NumberBeams) * static_cast<float>(i));
        }
    }
    if (sprite()) sprite()->ForceRotationRebuild();
}

void FireSubBeamSynergyProcessor::Create(float percent, float angle) {
    // Only beams that were really made are listed, which spares the others a null entry.
    if (BeamController* beam = CreateSubBeam(OriginAt(percent), DirectionAt(angle)))
        m_subbeams.push_back({beam, percent, angle});
}

BeamController* FireSubBeamSynergyProcessor::CreateSubBeam(Vector2 position, Vector2 direction) const {
    auto* kind = SubBeamProjectile->GetComponent<BeamController>();
    // The prefab is checked before anything is instantiated, so an unsuitable kind leaves no stray
    // object behind.
    if (!Is<BasicBeamController>(kind) && !Is<RaidenBeamController>(kind)) return nullptr;
    GameObject* object = GameObject::Instantiate(SubBeamProjectile->gameObject(), position);
    object->SetName(Name() + " (Subbeam)");
    auto* beam = object->GetComponent<BeamController>();
    beam->Origin = position;
    beam->Direction = direction;
    beam->usesChargeDelay = beam->HitsPlayers = false;
    beam->HitsEnemies = true;
    beam->projectile()->SetOwner(projectile()->Owner());
    beam->Owner = Owner();
    beam->Gun = IsFromBeam() ? m_beam->Gun : projectile()->PossibleSourceGun;
    // A beam passes its own modifier on unchanged, while a projectile's beams use the fixed
    // factor, 0.5 unless set otherwise.
    beam->DamageModifier = IsFromBeam() ? m_beam->DamageModifier : FromProjectileDamageModifier;
    if (auto* basic = As<BasicBeamController>(beam)) {
        if (IsFromBeam()) basic->playerStatsModified = m_beam->playerStatsModified;
        // Begins in the firing state with its opening animations emptied, so it joins a source
        // that is already under way.
        basic->State = BasicBeamController::BeamState::Firing;
        basic->muzzleAnimation.clear();
        basic->chargeAnimation.clear();
        basic->beamStartAnimation.clear();
        basic->HeightOffset = -0.25f;
    } else {
        // The cast holds because the check above admitted just two kinds, and the other one was
        // handled before.
        static_cast<RaidenBeamController*>(beam)->SelectRandomTarget = true;
    }
    return beam;
}

void FireSubBeamSynergyProcessor::CeaseAll() {
    // Empties the member before the beams are told to cease, so a second call finds nothing to do.
    for (const SubbeamData& data : std::exchange(m_subbeams, {}))
        if (data.subbeam) data.subbeam->CeaseAttack();
}
}  // namespace
