#pragma once
#include "engine/scene/GameObject.h"

class Pack;

// Reads fields from a content file: "./Trail" names an object of the same hierarchy, as seen from the object that has
// the field, everything else names content. Fields for a component take that of the named object.
class ContentReader : public FieldReader {
public:
    // The pack may be null: then names are those of the common pack.
    ContentReader(std::string_view fileName, Pack* pack) : FieldReader(fileName), m_pack(pack) {}

    // The object whose fields come next, and the objects at the top of its file.
    void SetOwner(Transform* owner, std::span<GameObject* const> roots) { m_owner = owner, m_roots = roots; }
    // Content of other classes, and objects that weren't made, are passed over: references to them are null.
    void FollowOnly(std::span<const ClassInfo* const> classes) { m_followed = classes; }

    Ref<Object> FindReference(const ClassInfo& expected, const Value& value) override;

    // The object itself if it is one, or its first component that is; else null.
    static Object* PickOut(Object* object, const ClassInfo& type);

private:
    GameObject* Follow(std::string_view path) const;
    GameObject* FindChild(Transform* parent, std::string_view name) const;

    Pack* m_pack;
    Transform* m_owner = nullptr;
    std::span<GameObject* const> m_roots;
    std::optional<std::span<const ClassInfo* const>> m_followed;
};
