#pragma once
#include "engine/scene/GameObject.h"

// A part of the world that is loaded and unloaded as a whole.
class Scene final {
public:
    explicit Scene(std::string name) : m_name(std::move(name)) {}

    const std::string& Name() const { return m_name; }
    const std::vector<Transform*>& Roots() const { return m_roots; }

private:
    friend class GameObject;
    friend class Transform;
    friend struct Scenes;

    std::string m_name;
    std::vector<Transform*> m_roots;
};

// A scene on its way. Held back, it stays at 0.9; released, its objects wake at the start of the next frame.
class SceneLoad final : public Operation {
public:
    SceneLoad(std::string name, bool isAdditive) : m_name(std::move(name)), m_isAdditive(isAdditive) {}

    bool IsDone() const override { return m_isDone; }
    float Progress() const { return m_isDone ? 1.0f : m_isRead ? 0.9f : 0.0f; }
    void SetActivationAllowed(bool isAllowed) { m_isActivationAllowed = isAllowed; }
    const std::string& SceneName() const { return m_name; }

private:
    friend struct Scenes;

    std::string m_name;
    bool m_isAdditive;
    bool m_isRead = false;
    bool m_isActivationAllowed = true;
    bool m_isDone = false;
    std::vector<GameObject*> m_objects;  // read, but asleep
};

struct Scenes {
    // The scene that new objects go to, and the one of those that survive every load.
    static Scene* Active();
    static Scene* Lasting();
    static const std::vector<Scene*>& Loaded();
    static Scene* Find(std::string_view name);

    // Takes two frames: the content is read in the first, and the objects wake at the start of the second. Unless it is
    // additive, all objects but the lasting ones are destroyed just before.
    static SceneLoad* Load(std::string name, bool isAdditive = false);
    static bool IsLoading();
    static void Unload(Scene* scene);
    static void Move(GameObject* root, Scene* scene);

    // The engine's: wakes what has been read.
    static void ActivateLoaded();
    static void UnloadAll();
    // Makes the objects of a scene, all asleep; set by the content layer. False when there is no such scene.
    static bool (*Read)(const std::string& name, std::vector<GameObject*>& objects);

private:
    static void Activate(SceneLoad& load);
    static void UnloadAllBut(Scene* kept);
};

// Searches all loaded scenes, in the order of their objects. For set-up, not for every frame.
template <class T>
std::vector<T*> FindAll(bool includeInactive = false) {
    std::vector<T*> found;
    for (const Scene* scene : Scenes::Loaded())
        for (const Transform* root : scene->Roots())
            for (T* component : root->gameObject()->GetComponentsInChildren<T>(includeInactive))
                found.push_back(component);
    return found;
}
template <class T>
T* FindFirst(bool includeInactive = false) {
    for (const Scene* scene : Scenes::Loaded())
        for (const Transform* root : scene->Roots())
            if (T* component = root->gameObject()->GetComponentInChildren<T>(includeInactive)) return component;
    return nullptr;
}
// An active object by its name, or by a path from a root such as "Canvas/Window".
GameObject* FindObject(std::string_view path);
GameObject* FindObjectWithTag(std::string_view tag);
