/*
 * Places the gun in its holder's hands. The shot points are stored as authored, and a flip sets
 * them and the gun anew, mirrored in y for the left side. The rest answers how many hands hold the
 * gun, whether it sits in front, and where the second hand goes.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

// --- Mirrored to the left ---

void Gun::RememberShotPoints() {
    std::ranges::transform(ShotPoints(), m_authoredShotPoints.begin(),
                           [](const Transform* point) { return point ? point->LocalPosition() : Vector3(); });
}

void Gun::PlaceShotPoints(bool isMirrored) {
    // Starts from the stored positions, not the present ones, so a repeated call with the same
    // value changes nothing. RememberShotPoints has to run before.
    for (size_t i = 0; i < m_authoredShotPoints.size(); ++i) {
        Vector3 position = m_authoredShotPoints[i];
        if (isMirrored) position.y = -position.y;
        if (Transform* point = ShotPoints()[i]) point->SetLocalPosition(position);
    }
}

void Gun::HandleSpriteFlip(bool flipped) {
    bool isMirrored = flipped && !m_isThrown && !usesDirectionalIdleAnimations && !preventRotation;
    // A gun with forceFlat keeps its sprite unflipped, yet its resting position below is still
    // mirrored, for example from y 0.25 to -0.25.
    bool flipsSprite = isMirrored && !forceFlat;
    // The children are mirrored from where they are now, so a second pass would undo the first.
    // That is why this block waits for a real change of the flip.
    if (GetSprite()->FlipY() != flipsSprite) {
        PlaceShotPoints(flipsSprite);
        for (Transform* child : m_childTransformsToFlip) {
            Vector3 position = child->LocalPosition();
            child->SetLocalPosition({position.x, -position.y, position.z});
        }
        GetSprite()->SetFlipY(flipsSprite);
    }
    Vector3 position(m_defaultLocalPosition.x, m_defaultLocalPosition.y * (isMirrored ? -1 : 1), 0);
    if (m_isPreppedForThrow)
        position = Vector3::Lerp(position, ThrowPrepPosition(), Mathf::Clamp01(m_prepThrowTime / kPrepTime));
    transform()->SetLocalPosition(OrvikUtility::QuantizeVector(position));
}

void Gun::AddAdditionalFlipTransform(Transform* t) { m_childTransformsToFlip.emplace_back(t); }

// --- Hands ---

GunHandedness Gun::Handedness() const {
    if (ammo == 0 && overrideOutOfAmmoHandedness != GunHandedness::AutoDetect) return overrideOutOfAmmoHandedness;
    if (IsPreppedForThrow()) return GunHandedness::OneHanded;
    // The cached answer holds until m_cachedGunHandedness is emptied. Ammo, throw and a second gun
    // can change at any time, so they are tested outside it.
    if (!m_cachedGunHandedness) {
        m_cachedGunHandedness = gunHandedness;
        if (gunHandedness == GunHandedness::AutoDetect) {
            const Transform* second = transform()->Find("SecondaryHand");
            // A trick gun can switch its second hand off, so there the child must be active as
            // well as present.
            bool isUsed = second && (!IsTrickGun || !TrickGunAlternatesHandedness || second->gameObject()->IsActive());
            m_cachedGunHandedness = isUsed ? GunHandedness::TwoHanded : GunHandedness::OneHanded;
        }
    }
    const PlayerController* player = OwningPlayer();
    bool isOneOfTwo = player && player->inventory && player->inventory->DualWielding();
    if (m_cachedGunHandedness == GunHandedness::TwoHanded && isOneOfTwo) return GunHandedness::OneHanded;
    return *m_cachedGunHandedness;
}

bool Gun::IsForwardPosition() const {
    switch (gunPosition) {
        case GunPositionOverride::AutoDetect:
            return Handedness() == GunHandedness::OneHanded || Handedness() == GunHandedness::HiddenOneHanded;
        case GunPositionOverride::Back: return false;
        case GunPositionOverride::Forward: return true;
    }
    Log::Warning("Unhandled GunPositionOverride type: {0}", ToText(gunPosition));
    return true;
}

IntVector2 Gun::GetCarryPixelOffset(PlayableCharacters id) const {
    IntVector2 offset = carryPixelOffset;
    // Entries add to the common offset and do not replace it. Two entries for one character would
    // both count.
    if (UsesPerCharacterCarryPixelOffsets)
        for (const CharacterCarryPixelOffset& own : PerCharacterPixelOffsets)
            if (own.character == id) offset += own.carryPixelOffset;
    return offset;
}

Transform* Gun::SecondaryHandAttachPoint() const {
    if (!m_offhandAttachPoint && IsTrickGun && TrickGunAlternatesHandedness) return transform()->Find("SecondaryHand");
    return m_offhandAttachPoint;
}

void Gun::UpdateAttachTransform() { m_attachTransform = transform()->Parent(); }
