/*
 * Declares a belt that is set up through its fields, builds its look and collider from them when
 * it starts, and afterwards moves the bodies that its trigger has listed.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

struct CollisionData;

// Carries what stands on it.
class ConveyorBelt : public DungeonPlaceableBehaviour {
public:
    float ConveyorWidth = 4;  // cells
    float ConveyorHeight = 3;
    // Cells are not the measure of the step, which follows the animation; the sign chooses between
    // the two lists of clips below.
    float VelocityX = 0;
    float VelocityY = 0;
    bool IsHorizontal = false;
    // Six: edge, middle, edge at the start, then the same at the far end.
    std::vector<Ref<spkBaseSprite>> ShadowObjects;  // its frame
    // Three strips across the belt. The clip lists below share their index, and the first one sets
    // the pace.
    std::vector<Ref<spkSpriteAnimator>> ModuleAnimators;
    std::vector<std::string> NegativeVelocityAnims;
    std::vector<std::string> PositiveVelocityAnims;

    // After the room has set the fields.
    void PostFieldConfiguration(RoomHandler* room);

    void WhenStarted() override;
    void EachFrame() override;

private:
    void LayOut();
    void Put(spkBaseSprite* part, float along, float across) const;
    void Stretch(spkBaseSprite* part, float along, float across) const;
    Routine HookUp();
    void OnEnterTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void OnExitTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source);
    float FramesPerSecond(const spkSpriteAnimator& module) const;
    void Animate(spkSpriteAnimator& module, size_t index, float direction) const;
    IntVector2 PixelStep(float direction) const;
    void Carry(SpeculativeRigidbody& body, IntVector2 step) const;

    Vector2 m_velocity;
    // Each body once. Entries can be null and are skipped.
    std::vector<Ref<SpeculativeRigidbody>> m_rigidbodiesOnPlatform;
};
