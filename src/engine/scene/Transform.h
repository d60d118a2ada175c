#pragma once
#include "engine/math/Matrix4.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Component.h"

// Where an object is, relative to its parent. Every object has exactly one.
class Transform final : public Component {
public:
    Vector3 LocalPosition() const { return m_localPosition; }
    Quaternion LocalRotation() const { return m_localRotation; }
    Vector3 LocalScale() const { return m_localScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const;
    Quaternion Rotation() const;
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetPositionAndRotation(Vector3 position, Quaternion rotation);
    // The scale that all parents make together; exact unless a parent is turned and scaled unevenly.
    Vector3 WorldScale() const;

    // Degrees, 0 to 360.
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    Vector3 LocalEulerAngles() const { return m_localRotation.EulerAngles(); }
    void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }
    void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    void Rotate(float x, float y, float z) { SetLocalRotation(m_localRotation * Quaternion::Euler(x, y, z)); }
    void Translate(Vector3 offset) { SetPosition(Position() + Rotation() * offset); }

    Vector3 Right() const { return Rotation() * Vector3::Right(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }

    const Matrix4& LocalToWorld() const;
    Matrix4 WorldToLocal() const { return LocalToWorld().Inverse(); }
    Vector3 TransformPoint(Vector3 local) const { return LocalToWorld().MultiplyPoint(local); }
    Vector3 InverseTransformPoint(Vector3 world) const { return WorldToLocal().MultiplyPoint(world); }
    Vector3 TransformDirection(Vector3 local) const { return Rotation() * local; }
    Vector3 InverseTransformDirection(Vector3 world) const { return Rotation().Inverse() * world; }

    Transform* Parent() const { return m_parent; }
    // Keeps the place in the world, or with keepWorldPose false the values relative to the parent.
    void SetParent(Transform* parent, bool keepWorldPose = true);
    Transform* Root();
    bool IsChildOf(const Transform* ancestor) const;

    const std::vector<Transform*>& Children() const { return m_children; }
    int ChildCount() const { return static_cast<int>(m_children.size()); }
    Transform* Child(int index) const { return m_children[index]; }
    // By name, or by a path such as "Sprite/trail"; inactive objects too. Null when there is none.
    Transform* Find(std::string_view path) const;
    void DetachChildren();

    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

    // Whether the place in the world has changed since the last call of ClearChanged.
    bool HasChanged() const { return m_hasChanged; }
    void ClearChanged();

private:
    friend class GameObject;
    friend struct Scenes;

    void MarkChanged();
    std::vector<Transform*>* Siblings() const;

    Vector3 m_localPosition;
    Quaternion m_localRotation;
    Vector3 m_localScale = Vector3::One();
    mutable Matrix4 m_localToWorld;
    // False for a transform only when it is false for all its ancestors.
    mutable bool m_isStale = true;
    bool m_hasChanged = true;
    Transform* m_parent = nullptr;
    std::vector<Transform*> m_children;
};
