/*
 * Moves transforms to the attach points that the sprite's current picture defines, and creates a
 * child for a name that has none yet. This happens once in WhenCreated and then at each
 * SpriteChanged while the component is enabled. A pass first places the transforms whose names the
 * picture has and notes them as used; the rest are then centred, have their particles stopped or
 * are deactivated, as the settings say.
 */
#include "render/spkSpriteAttachPoint.h"

#include <strings.h>

#include "core/OrvikUtility.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"

CLASS(spkSpriteAttachPoint, Component, sprite, attachPoints, deactivateUnusedAttachPoints,
      disableEmissionOnUnusedParticleSystems, ignorePosition, ignoreScale, ignoreRotation, centerUnusedAttachPoints);

void spkSpriteAttachPoint::WhenCreated() {
    if (!sprite) sprite = GetComponent<spkBaseSprite>();
    HandleSpriteChanged(sprite);
}
void spkSpriteAttachPoint::WhenEnabled() {
    // Only listens from here on; the points move at the next change of picture.
    if (sprite) sprite->SpriteChanged.Add<&spkSpriteAttachPoint::HandleSpriteChanged>(this);
}
void spkSpriteAttachPoint::WhenDisabled() {
    if (sprite) sprite->SpriteChanged.Remove<&spkSpriteAttachPoint::HandleSpriteChanged>(this);
}

void spkSpriteAttachPoint::HandleSpriteChanged(spkBaseSprite* source) {
    if (!source || !source->Collection()) return;
    static const std::vector<spkSpriteDefinitionAttachPoint> none;
    // A picture without attach points gives null, and all transforms then count as unused.
    const auto* points = source->Collection()->inst()->GetAttachPoints(source->spriteId());
    // Runs parallel to attachPoints and has to grow with it when a point is added below.
    std::vector<bool> isUsed(attachPoints.size());
    for (const spkSpriteDefinitionAttachPoint& point : points ? *points : none) {
        bool isKnown = false;
        for (size_t i = 0; i < attachPoints.size(); ++i) {
            // The case counts here, unlike in GetAttachPointByName. The search goes on after a
            // match, so several transforms of one name are all placed.
            if (!attachPoints[i] || attachPoints[i]->Name() != point.name) continue;
            Place(attachPoints[i], point);
            isKnown = isUsed[i] = true;
        }
        if (isKnown) continue;
        Place(AddAttachPoint(point.name), point);
        isUsed.push_back(true);
    }
    for (size_t i = 0; i < attachPoints.size(); ++i) {
        if (!attachPoints[i]) continue;
        // Has to come before the deactivation, because only an object that is still active gets
        // centred.
        if (!isUsed[i]) HandleUnused(attachPoints[i]);
        if (deactivateUnusedAttachPoints) attachPoints[i]->gameObject()->SetActive(isUsed[i]);
    }
}

void spkSpriteAttachPoint::Place(Transform* transform, const spkSpriteDefinitionAttachPoint& point) const {
    Vector3 scale = sprite->scale(), place = point.position;
    // The points are stored for an unscaled sprite: (0.5, 1) at a scale of (-1, 2) becomes (-0.5,
    // 2).
    if (!ignorePosition) transform->SetLocalPosition({place.x * scale.x, place.y * scale.y, place.z * scale.z});
    if (!ignoreScale) transform->SetLocalScale(scale);
    // Mirroring one axis reverses the turn, mirroring both cancels out: 30 degrees become -30 at a
    // scale of (-1, 1) and stay 30 at (-1, -1).
    float turn = Mathf::Sign(scale.x) * Mathf::Sign(scale.y);
    if (!ignoreRotation) transform->SetLocalEulerAngles({0, 0, turn * point.angle});
    auto* particles = disableEmissionOnUnusedParticleSystems ? transform->GetComponent<ParticleSystem>() : nullptr;
    if (particles) OrvikUtility::EnableEmission(particles, true);
}

void spkSpriteAttachPoint::HandleUnused(Transform* transform) const {
    if (centerUnusedAttachPoints && transform->gameObject()->IsActiveSelf()) {
        Vector2 center = sprite->WorldCenter();
        // A place in the world, not a local one as in Place; the depth is kept.
        transform->SetPosition({center.x, center.y, transform->Position().z});
    }
    auto* particles = disableEmissionOnUnusedParticleSystems ? transform->GetComponent<ParticleSystem>() : nullptr;
    if (particles) OrvikUtility::EnableEmission(particles, false);
}

Transform* spkSpriteAttachPoint::AddAttachPoint(const std::string& name) {
    Transform* added = GameObject::Create(name, transform())->transform();
    // Kept in the list, so that later pictures find it by name and don't create it again.
    attachPoints.push_back(added);
    return added;
}

Transform* spkSpriteAttachPoint::GetAttachPointByName(const std::string& name) const {
    for (Transform* point : attachPoints)
        if (point && strcasecmp(point->Name().c_str(), name.c_str()) == 0) return point;
    return nullptr;
}

void spkSpriteAttachPoint::ForceAddAttachPoint(const std::string& name) {
    Transform* added = AddAttachPoint(name);
    // Hidden until a picture has a point of that name.
    if (deactivateUnusedAttachPoints) added->gameObject()->SetActive(false);
}
