/*
 * Stores each pose relative to the parent and derives world values up the parent chain. The world
 * matrix is cached: changes mark the whole branch through MarkChanged, and LocalToWorld rebuilds
 * when asked. Siblings picks the one list that holds a transform, its parent's children or its
 * scene's roots, and parenting and reordering edit that list.
 */
#include "engine/scene/Transform.h"

#include <algorithm>

#include "engine/scene/GameObject.h"
#include "engine/scene/Members.h"
#include "engine/scene/Scene.h"

CLASS(Transform, Component);
PROPERTIES(Transform, Position, Rotation, EulerAngles, LocalPosition, LocalRotation, LocalScale, LocalEulerAngles);

void Transform::SetLocalPosition(Vector3 position) {
    m_localPosition = position;
    MarkChanged();
}

void Transform::SetLocalRotation(Quaternion rotation) {
    m_localRotation = rotation;
    MarkChanged();
}

void Transform::SetLocalScale(Vector3 scale) {
    m_localScale = scale;
    MarkChanged();
}

Vector3 Transform::Position() const { return m_parent ? m_parent->TransformPoint(m_localPosition) : m_localPosition; }

Quaternion Transform::Rotation() const { return m_parent ? m_parent->Rotation() * m_localRotation : m_localRotation; }

void Transform::SetPosition(Vector3 position) {
    SetLocalPosition(m_parent ? m_parent->InverseTransformPoint(position) : position);
}

void Transform::SetRotation(Quaternion rotation) {
    SetLocalRotation(m_parent ? m_parent->Rotation().Inverse() * rotation : rotation);
}

void Transform::SetPositionAndRotation(Vector3 position, Quaternion rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

Vector3 Transform::WorldScale() const {
    return m_parent ? Vector3::Scale(m_parent->WorldScale(), m_localScale) : m_localScale;
}

// Refreshes the ancestors first, so a transform that is not stale has no stale ancestor. A local x
// of 3 below an unturned parent at x 10 with scale 2 ends at 16.
const Matrix4& Transform::LocalToWorld() const {
    if (m_isStale) {
        m_localToWorld = Matrix4::TRS(m_localPosition, m_localRotation, m_localScale);
        if (m_parent) m_localToWorld = m_parent->LocalToWorld() * m_localToWorld;
        m_isStale = false;
    }
    return m_localToWorld;
}

// Both flags are needed to stop early, because reading the matrix clears only m_isStale. A
// transform read since its last change must pass the next one on to its children.
void Transform::MarkChanged() {
    // Below a transform that is stale and marked, all others are as well.
    if (m_isStale && m_hasChanged) return;
    m_isStale = m_hasChanged = true;
    for (Transform* child : m_children) child->MarkChanged();
}

void Transform::ClearChanged() {
    LocalToWorld();  // a marked transform below an unmarked one must not stop the next mark
    m_hasChanged = false;
}

void Transform::SetParent(Transform* parent, bool keepWorldPose) {
    // IsChildOf also holds for the transform itself, so this refuses both itself and its
    // descendants as parent and keeps the tree free of loops.
    if (parent == m_parent || (parent && parent->IsChildOf(this))) return;
    Vector3 position = Position(), scale = WorldScale();
    Quaternion rotation = Rotation();

    // Siblings goes by m_parent and the scene, so the old list is fetched before either changes
    // and the new one after both have.
    std::vector<Transform*>* siblings = Siblings();
    if (siblings) std::erase(*siblings, this);
    m_parent = parent;
    Scene* scene = parent ? parent->gameObject()->GetScene() : Scenes::Active();
    // A lasting object that loses its parent stays lasting instead of moving to the active scene.
    if (!parent && gameObject()->GetScene() == Scenes::Lasting()) scene = Scenes::Lasting();
    gameObject()->SetScene(scene);
    if (std::vector<Transform*>* newSiblings = Siblings()) newSiblings->push_back(this);

    if (keepWorldPose) {
        SetPositionAndRotation(position, rotation);
        Vector3 outer = parent ? parent->WorldScale() : Vector3::One();
        auto divide = [](float a, float b) { return b != 0 ? a / b : 0; };
        // A world scale of 6 below a parent scale of 2 gives 3. A parent scale of 0 gives 0, as
        // nothing could restore the old size.
        m_localScale = {divide(scale.x, outer.x), divide(scale.y, outer.y), divide(scale.z, outer.z)};
    }
    // Needed even if the local values were kept, since the new parent gives them another place in
    // the world.
    MarkChanged();
    gameObject()->UpdateActivity();
}

Transform* Transform::Root() {
    Transform* root = this;
    while (root->m_parent) root = root->m_parent;
    return root;
}

bool Transform::IsChildOf(const Transform* ancestor) const {
    const Transform* at = this;
    while (at && at != ancestor) at = at->m_parent;
    return at != nullptr;
}

// Each part of the path matches direct children only. If the first child named "Sprite" has no
// "trail", the next one of that name is tried.
Transform* Transform::Find(std::string_view path) const {
    size_t end = path.find('/');
    std::string_view name = path.substr(0, end);
    for (Transform* child : m_children) {
        if (child->gameObject()->Name() != name) continue;
        if (end == std::string_view::npos) return child;
        if (Transform* found = child->Find(path.substr(end + 1))) return found;
    }
    return nullptr;
}

// Ends because SetParent takes each child out of m_children.
void Transform::DetachChildren() {
    while (!m_children.empty()) m_children.front()->SetParent(nullptr);
}

std::vector<Transform*>* Transform::Siblings() const {
    if (m_parent) return &m_parent->m_children;
    Scene* scene = gameObject()->GetScene();
    return scene ? &scene->m_roots : nullptr;
}

int Transform::SiblingIndex() const {
    const std::vector<Transform*>* siblings = Siblings();
    return siblings ? static_cast<int>(std::ranges::find(*siblings, this) - siblings->begin()) : 0;
}

void Transform::SetSiblingIndex(int index) {
    std::vector<Transform*>* siblings = Siblings();
    if (!siblings) return;
    std::erase(*siblings, this);
    // The index counts places among the others, as the transform is already out: moving A to 2 in
    // A, B, C, D gives B, C, A, D. Too large an index means the end.
    siblings->insert(siblings->begin() + std::clamp<int64_t>(index, 0, siblings->size()), this);
}
