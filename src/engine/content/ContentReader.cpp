/*
 * Turns names in content files into objects. FindReference sends a name with a leading dot along
 * the hierarchy, by Follow and FindChild, and any other to a finder or to Resources; PickOut then
 * takes the object or component that fits the field. SetOwner has to come first, or paths lead
 * nowhere.
 */
#include "engine/content/ContentReader.h"

#include "engine/content/AssetLoader.h"
#include "engine/content/Resources.h"

Ref<Object> ContentReader::FindReference(const ClassInfo& expected, const Value& value) {
    std::string name = value.AsText();
    if (!name.starts_with('.')) {
        // Passed over on purpose, so no fault is reported.
        if (m_followed && std::ranges::find(*m_followed, &expected) == m_followed->end()) return nullptr;
        AssetFinder::Find find = AssetFinder::Of(expected);
        Object* found = find ? find(name) : Resources::Load(name, expected, m_pack);
        if (!found) ReportFault(value, Format("there is no {0} '{1}'", expected.name, name));
        return found;
    }
    GameObject* object = Follow(name);
    if (!object && m_followed) return nullptr;  // without its children
    if (!object) {
        ReportFault(value, Format("'{0}' leads to no object", name));
        return nullptr;
    }
    Object* found = PickOut(object, expected);
    if (!found) ReportFault(value, Format("'{0}' has no {1}", name, expected.name));
    return found;
}

Object* ContentReader::PickOut(Object* object, const ClassInfo& type) {
    if (object->GetClass().Is(type)) return object;
    auto* gameObject = As<GameObject>(object);
    if (!gameObject) return nullptr;
    for (const Ref<Component>& component : gameObject->Components())
        if (component->GetClass().Is(type)) return component;
    return nullptr;
}

// "../Trail" goes up to the owner's parent and down to its child Trail. From a root, ".." leads to
// the top, where the next step is sought among m_roots.
GameObject* ContentReader::Follow(std::string_view path) const {
    if (!m_owner) return nullptr;
    Transform* at = m_owner;  // null at the top, where the roots are
    while (!path.empty()) {
        size_t end = std::min(path.find('/'), path.size());
        std::string_view step = path.substr(0, end);
        // The last step has no slash behind it, so the cut is held to the path's size.
        path.remove_prefix(std::min(end + 1, path.size()));
        if (step == ".") continue;
        if (step == "..") {
            if (!at) return nullptr;
            at = at->Parent();
            continue;
        }
        GameObject* child = FindChild(at, step);
        if (!child) return nullptr;
        at = child->transform();
    }
    // A path that ends at the top names no object.
    return at ? at->gameObject() : nullptr;
}

GameObject* ContentReader::FindChild(Transform* parent, std::string_view name) const {
    if (!parent) {
        auto found = std::ranges::find(m_roots, name, &GameObject::Name);
        return found == m_roots.end() ? nullptr : *found;
    }
    for (Transform* child : parent->Children())
        if (child->Name() == name) return child->gameObject();
    return nullptr;
}
