#pragma once
#include <vector>

class Gun;
class Value;

// A component of a gun whose state outlives the object: it goes on to the next copy and into the saved run.
struct IGunInheritable {
    virtual ~IGunInheritable() = default;
    virtual void InheritData(Gun* sourceGun) = 0;
    // Entries are appended, and read back from dataIndex on, which moves past them.
    virtual void MidGameSerialize(std::vector<Value>& data, int dataIndex) = 0;
    virtual void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) = 0;
};

// What a gun sets down when it reloads, one at a time.
struct SingleSpawnableGunPlacedObject {
    virtual ~SingleSpawnableGunPlacedObject() = default;
    virtual void Initialize(Gun* sourceGun) = 0;
    virtual void Deactivate() = 0;
};
