/*
 * Builds, copies, switches and ends the objects of a scene, each with its components and children.
 * New puts the transform first among the components, so loops that start at 1 leave it out. An
 * object is built or copied without any hook being called; Enter then hangs it into the tree and
 * lets UpdateActivity go down the branch. DestroyNow goes the other way: it switches the branch
 * off, calls WhenDestroyed, takes it out of the tree and hands everything to FrameLoop's graves.
 */
#include "engine/scene/GameObject.h"

#include "engine/core/Log.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/Scene.h"

static const ObjectKind s_kind = ClassInfoOf<GameObject>.kind = ObjectKind::Scene;
CLASS(GameObject, Object);

GameObject::~GameObject() {
    m_components.clear();
    // Whoever still holds the transform finds an object there that says it is destroyed.
    m_transform->m_gameObject = Nobody();
}

GameObject* GameObject::Nobody() {
    static GameObject* const nobody = [] {
        // It never enters a scene or passes through End, so both states are set by hand.
        GameObject* object = New("Destroyed object");
        ObjectHeader::Of(object).state = ObjectState::Destroyed;
        ObjectHeader::Of(object->m_transform.Identity()).state = ObjectState::Destroyed;
        return object;
    }();
    return nobody;
}

GameObject* GameObject::New(std::string name, size_t componentCount) {
    auto* object = new (ClassInfoOf<GameObject>) GameObject;
    object->m_components.reserve(componentCount);
    object->m_name = std::move(name);
    object->m_transform = ::New<Transform>();
    object->m_transform->m_gameObject = object;
    object->m_components.push_back(object->m_transform);
    // The room for the object and its own components, without children. MakeComponent adds to it
    // and DestroyNow of a component subtracts, and CopyWithoutChildren asks for a block of this
    // size, so the three must reckon alike.
    object->m_room = ObjectBlock::RoomFor(sizeof(GameObject)) + ObjectBlock::RoomFor(sizeof(Transform));
    return object;
}

GameObject* GameObject::Create(std::string name, Transform* parent) {
    GameObject* object = New(std::move(name));
    object->Enter(parent);
    return object;
}

void GameObject::Enter(Transform* parent) {
    if (parent) {
        m_transform->m_parent = parent;
        parent->m_children.push_back(m_transform);
        SetScene(parent->gameObject()->m_scene);
        // What is hung under a template becomes one too, so UpdateActivity keeps it inactive and
        // no hook of its components runs.
        m_isTemplate = parent->gameObject()->m_isTemplate;
    } else {
        SetScene(Scenes::Active());
        m_scene->m_roots.push_back(m_transform);
    }
    // Last, because hooks run within it and must find parent and scene in place.
    UpdateActivity();
}

void GameObject::SetScene(Scene* scene) {
    m_scene = scene;
    for (Transform* child : m_transform->m_children) child->gameObject()->SetScene(scene);
}

void GameObject::KeepAcrossScenes() {
    if (m_transform->Parent()) m_transform->SetParent(nullptr);
    Scenes::Move(this, Scenes::Lasting());
}

GameObject* GameObject::Instantiate(const GameObject* original, Transform* parent) {
    GameObject* copy = Copy(original);
    copy->Enter(parent);
    return copy;
}

GameObject* GameObject::Instantiate(const GameObject* original, Vector3 position, Quaternion rotation,
                                    Transform* parent) {
    GameObject* copy = Copy(original);
    // The place is set before Enter, so that WhenCreated and WhenEnabled already find the copy
    // there. With a parent, m_parent must be known before SetPositionAndRotation; Enter sets it
    // once more and adds the copy to the parent's children.
    copy->m_transform->m_localPosition = position;
    copy->m_transform->m_localRotation = rotation;
    if (parent) {
        copy->m_transform->m_parent = parent;
        copy->m_transform->SetPositionAndRotation(position, rotation);
    }
    copy->Enter(parent);
    return copy;
}

GameObject* GameObject::Copy(const GameObject* original) {
    TimedWork time(FrameWork::Copying, original->Name());
    // Two passes: the first makes every object and component of the branch and notes each copy in
    // its original's header, the second copies the fields. So while fields are copied, there is a
    // copy to be found for everything in the branch, even for what comes later in it. The notes
    // are cleared afterwards, ready for the next copy.
    GameObject* copy = original->CopyStructure();
    original->CopyFieldsTo(copy);
    original->ForgetCopies();
    copy->m_name += "(Clone)";
    return copy;
}

GameObject* GameObject::CopyStructure() const {
    GameObject* copy = CopyWithoutChildren();
    Transform& place = *copy->m_transform;
    place.m_localPosition = m_transform->m_localPosition;
    place.m_localRotation = m_transform->m_localRotation;
    place.m_localScale = m_transform->m_localScale;
    place.m_children.reserve(m_transform->m_children.size());
    for (Transform* child : m_transform->m_children) {
        Transform* childCopy = child->gameObject()->CopyStructure()->m_transform;
        // Linked directly and not by Enter, which would call hooks before the fields are copied.
        // The children get their scene when the top of the copy enters one.
        childCopy->m_parent = &place;
        place.m_children.push_back(childCopy);
    }
    return copy;
}

GameObject* GameObject::CopyWithoutChildren() const {
    ObjectBlock block(m_room);

    GameObject* copy = New(m_name, m_components.size());
    if (!m_tag.empty()) copy->m_tag = m_tag;
    copy->m_layer = m_layer;
    // Only the object's own switch is taken over; whether the copy is active is found out in
    // Enter.
    copy->m_isActiveSelf = m_isActiveSelf;
    ObjectHeader::Of(this).copy = copy;
    ObjectHeader::Of(m_transform.Identity()).copy = copy->m_transform;

    for (size_t i = 1; i < m_components.size(); ++i) {
        const Component& original = *m_components[i];
        auto* component = static_cast<Component*>(original.GetClass().create());
        component->m_gameObject = copy;
        component->m_isEnabled = original.m_isEnabled;
        ObjectHeader::Of(&original).copy = component;
        copy->m_components.push_back(Ref<Component>::Adopt(component));
    }
    // Each component but the transform holds a counted reference to its object and drops it in its
    // destructor. They are added in one go here: 3 for a transform and three others.
    ObjectHeader::Of(copy).references += static_cast<uint32_t>(m_components.size() - 1);  // by its components
    copy->m_hooks = m_hooks;
    copy->m_room = m_room;
    return copy;
}

void GameObject::CopyFieldsTo(GameObject* copy) const {
    // Goes by position, so the copy must still have the components and children of the original in
    // the same order, as CopyStructure has made them.
    for (size_t i = 1; i < m_components.size(); ++i)
        m_components[i]->GetClass().CopyFields(copy->m_components[i].operator->(), m_components[i].operator->());
    for (size_t i = 0; i < m_transform->m_children.size(); ++i)
        m_transform->m_children[i]->gameObject()->CopyFieldsTo(copy->m_transform->m_children[i]->gameObject());
}

void GameObject::ForgetCopies() const {
    ObjectHeader::Of(this).copy = nullptr;
    for (const Ref<Component>& component : m_components) ObjectHeader::Of(component.Identity()).copy = nullptr;
    for (Transform* child : m_transform->m_children) child->gameObject()->ForgetCopies();
}

Component* GameObject::MakeComponent(const ClassInfo& info) {
    if (!info.create)
        Fatal(Format("{0} can't be added: it is abstract or has no CLASS line", info.name ? info.name : "A class"));
    auto* component = static_cast<Component*>(info.create());
    component->m_gameObject = this;
    m_hooks |= info.hooks;
    m_room += ObjectBlock::RoomFor(info.size);
    // For the component's pointer to this object; ~Component gives it back.
    AddReference(this);
    m_components.push_back(Ref<Component>::Adopt(component));
    return component;
}

Component* GameObject::AddComponent(const ClassInfo& info) {
    Component* component = MakeComponent(info);
    // On an active object WhenCreated and WhenEnabled run in here, before the caller has the
    // component; WhenStarted waits for StartNew.
    component->UpdateActivity();
    return component;
}

void GameObject::SetActive(bool isActive) {
    m_isActiveSelf = isActive;
    UpdateActivity();
}

void GameObject::UpdateActivity() {
    const Transform* parent = m_transform->m_parent;
    bool isActive = m_isActiveSelf && !m_isTemplate && !IsDestroyed() && (!parent || parent->gameObject()->m_isActive);
    // No change here means none further down, so the branch isn't walked. A child of an inactive
    // parent keeps its own switch and becomes active again with the parent.
    if (isActive == m_isActive) return;
    // Set before any hook runs. If a hook switches the object back, the call within does the whole
    // walk the other way, and the loops here stop as m_isActive differs.
    m_isActive = isActive;
    // Callbacks may add components and children, or switch the object back.
    for (size_t i = 1; i < m_components.size() && m_isActive == isActive; ++i) {
        // Held by a reference of its own, since the hooks may change m_components.
        Ref<Component> component = m_components[i];
        component->UpdateActivity();
        if (!isActive) component->StopAllRoutines();
    }
    const std::vector<Transform*>& children = m_transform->m_children;
    for (size_t i = 0; i < children.size() && m_isActive == isActive;) {
        Transform* child = children[i];
        child->gameObject()->UpdateActivity();
        if (i < children.size() && children[i] == child) ++i;  // it may have gone to another parent
    }
}

void GameObject::Destroy() { FrameLoop::DestroyAtFrameEnd(this, 0); }
void GameObject::Destroy(float delay) { FrameLoop::DestroyAtFrameEnd(this, delay); }
void GameObject::Destroy(Component* component) { FrameLoop::DestroyAtFrameEnd(component, 0); }

void GameObject::DestroyNow() {
    // The second test stops a hook that destroys its own object again while this is still going
    // on.
    if (IsDestroyed() || m_isDestroying) return;
    m_isDestroying = true;
    // Switched off first, so WhenDisabled comes before WhenDestroyed and the routines are stopped.
    // Through both the branch still hangs in the tree, and hooks can reach parents and children;
    // it is taken out only afterwards.
    SetActive(false);
    CallDestroyed();
    if (m_transform->m_parent)
        std::erase(m_transform->m_parent->m_children, m_transform.Get());
    else if (m_scene)
        std::erase(m_scene->m_roots, m_transform.Get());
    End();
}

void GameObject::CallDestroyed() {
    // By index, with the size asked each time, as WhenDestroyed may add components. Parents are
    // called before their children.
    for (size_t i = 1; i < m_components.size(); ++i) {
        Component& component = *m_components[i];
        if (!component.m_wasCreated) continue;
        TimedWork time(FrameWork::Callbacks, &component);
        GuardCallback([&] { component.WhenDestroyed(); });
    }
    for (size_t i = 0; i < m_transform->m_children.size(); ++i)
        m_transform->m_children[i]->gameObject()->CallDestroyed();
}

void GameObject::End() {
    // Children needn't take themselves out of the parent's list, which is cleared as a whole
    // afterwards; erasing them one by one would upset this loop.
    for (Transform* child : m_transform->m_children) child->gameObject()->End();
    m_transform->m_children.clear();
    // The object goes into its grave first, so that it outlasts its components there.
    ObjectHeader::Of(this).state = ObjectState::Destroyed;
    // The grave takes over the reference that the object has had since New. EmptyOldGraves goes
    // through s_dead backwards, so components let go of the object before its own references are
    // counted.
    FrameLoop::Bury(Ref<Object>::Adopt(this));
    for (Ref<Component>& component : m_components) {
        ObjectHeader::Of(component.Identity()).state = ObjectState::Destroyed;
        // The transform gets no grave of its own: m_transform still holds it, and it stays as long
        // as the object.
        if (component.Identity() != m_transform.Identity()) FrameLoop::Bury(std::move(component));
    }
    m_components.clear();
}

void GameObject::DestroyNow(Component* component) {
    if (!IsAlive(component) || component->m_isDestroying) return;
    // Set before the hooks, so that a component that destroys itself again in WhenDisabled or
    // WhenDestroyed is turned away above.
    component->m_isDestroying = true;
    component->StopAllRoutines();
    component->SetEnabled(false);
    if (component->m_wasCreated) GuardCallback([&] { component->WhenDestroyed(); });
    ObjectHeader::Of(component).state = ObjectState::Destroyed;
    // The grave's reference comes before the erasing below, which drops the object's own. Without
    // it the component could be gone while it is still being used here.
    FrameLoop::Bury(component);
    component->m_gameObject->m_room -= ObjectBlock::RoomFor(component->GetClass().size);
    std::erase_if(component->m_gameObject->m_components,
                  [&](const Ref<Component>& other) { return other.Identity() == component; });
}
