#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

class Scene;

// An object of a scene: a name, a place and a list of components that make it what it is.
class GameObject final : public Object {
public:
    static GameObject* Create(std::string name = "New object", Transform* parent = nullptr);

    // Copies a template or a live object with all its children. The copy is named after it with "(Clone)", holds the
    // authored fields as they are now, and references inside the hierarchy point into the copy. It is created before
    // the call returns, unless the original is inactive.
    static GameObject* Instantiate(const GameObject* original, Transform* parent = nullptr);
    static GameObject* Instantiate(const GameObject* original, Vector3 position, Quaternion rotation = {},
                                   Transform* parent = nullptr);

    // At the end of the frame, with all children; until then everything goes on as before.
    void Destroy();
    void Destroy(float delay);
    void DestroyNow();
    static void Destroy(Component* component);
    static void DestroyNow(Component* component);

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::string& Tag() const { return m_tag; }
    void SetTag(std::string tag) { m_tag = std::move(tag); }
    int Layer() const { return m_layer; }
    void SetLayer(int layer) { m_layer = static_cast<uint8_t>(layer); }

    // Its own flag, and whether its parents are active as well.
    bool IsActiveSelf() const { return m_isActiveSelf; }
    bool IsActive() const { return m_isActive; }
    void SetActive(bool isActive);

    Transform* transform() const { return m_transform.operator->(); }
    // Null for a template.
    Scene* GetScene() const { return m_scene; }
    void KeepAcrossScenes();
    // A template isn't part of any scene: it is only there to be copied.
    bool IsTemplate() const { return m_isTemplate; }

    template <class T>
    T* AddComponent() {
        return static_cast<T*>(AddComponent(ClassInfoOf<T>));
    }
    Component* AddComponent(const ClassInfo& info);
    const std::vector<Ref<Component>>& Components() const { return m_components; }
    // The ClassHooks of all components that it has ever had.
    uint8_t Hooks() const { return m_hooks; }

    // T is a class, derived ones included, or an interface. Null or an empty list when there is none.
    template <class T>
    T* GetComponent() const {
        for (const Ref<Component>& component : m_components)
            if (T* found = As<T>(component.operator->())) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        AppendComponents(found);
        return found;
    }
    // On the object itself and below, parents before children; active objects only unless asked otherwise.
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const {
        if (!m_isActive && !includeInactive) return nullptr;
        if (T* found = GetComponent<T>()) return found;
        for (Transform* child : m_transform->Children())
            if (T* found = child->gameObject()->GetComponentInChildren<T>(includeInactive)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<T*> found;
        AppendComponentsInChildren(found, includeInactive);
        return found;
    }
    // On the object itself or its nearest ancestor that has one.
    template <class T>
    T* GetComponentInParent() const {
        for (const Transform* at = transform(); at; at = at->Parent())
            if (T* found = at->gameObject()->GetComponent<T>()) return found;
        return nullptr;
    }

    ~GameObject() override;

private:
    friend struct Scenes;
    friend class Transform;
    friend class TemplateReader;

    GameObject() = default;

    template <class T>
    void AppendComponents(std::vector<T*>& found) const {
        for (const Ref<Component>& component : m_components)
            if (T* match = As<T>(component.operator->())) found.push_back(match);
    }
    template <class T>
    void AppendComponentsInChildren(std::vector<T*>& found, bool includeInactive) const {
        if (!m_isActive && !includeInactive) return;
        AppendComponents(found);
        for (Transform* child : m_transform->Children())
            child->gameObject()->AppendComponentsInChildren(found, includeInactive);
    }

    static GameObject* Nobody();
    static GameObject* New(std::string name, size_t componentCount = 1);
    static GameObject* Copy(const GameObject* original);
    GameObject* CopyStructure() const;
    GameObject* CopyWithoutChildren() const;
    void CopyFieldsTo(GameObject* copy) const;
    void ForgetCopies() const;
    Component* MakeComponent(const ClassInfo& info);
    // Takes its place below the parent or in the active scene, and wakes.
    void Enter(Transform* parent);
    void SetScene(Scene* scene);
    void UpdateActivity();
    void CallDestroyed();
    void End();

    std::string m_name;
    std::string m_tag;
    uint8_t m_layer = 0;
    uint8_t m_hooks = 0;
    bool m_isActiveSelf = true;
    bool m_isActive = false;
    bool m_isTemplate = false;
    bool m_isDestroying = false;
    uint32_t m_room = 0;  // that a copy with all components needs
    Ref<Transform> m_transform;
    Scene* m_scene = nullptr;
    std::vector<Ref<Component>> m_components;
};

template <class T>
T* Component::GetComponent() const {
    return gameObject()->GetComponent<T>();
}
