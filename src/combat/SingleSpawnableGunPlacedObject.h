#pragma once

class Gun;

// What a gun sets down when it reloads, one at a time.
struct SingleSpawnableGunPlacedObject {
    virtual ~SingleSpawnableGunPlacedObject() = default;
    virtual void Initialize(Gun* sourceGun) = 0;
    virtual void Deactivate() = 0;
};
