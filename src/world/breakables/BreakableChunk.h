#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

// Something made of pieces, its children, which fly apart. Pieces that are made of pieces themselves break as they
// land.
class BreakableChunk : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> subchunks;
    VFXPool puff;
    int puffCount = 0;
    float puffAreaWidth = 0;
    float puffAreaHeight = 0;
    float puffSpawnDuration = 0;
    float startingHeight = 0;
    float minForce = 0;
    float maxForce = 1;
    float upwardForce = 0;
    float angleVariance = 30;
    float angularVelocity = 90;
    float gravityOverride = 0;
    float minDirectionalForce = 0;  // away from what broke it
    float maxDirectionalForce = 0;
    float directionalAngleVariance = 30;
    int randomDeletions = 0;
    bool slideMode = false;
    bool useOverrideVelocityDir = false;
    Vector3 overrideVelocityDir;

    void Trigger(bool destroyAfterTrigger = true, std::optional<Vector3> directionalOrigin = {});

    void WhenCreated() override;

private:
    Routine EndAfter(float delay);
    void SpawnPuffs();
    Routine SpawnPuffAfter(float delay);
    void SpawnRandomizedPuff();
    void Launch(GameObject* piece, const std::optional<Vector3>& directionalOrigin) const;
    static void BreakLandedPiece(DebrisObject* debris);

    Vector3 m_avgChunkPosition;
};
